/*
 * Plays the fight around the boss from timers, animation callbacks and chance; no hit points are
 * counted here. begin sets up the soldiers, whose idle and attack callbacks keep each other going,
 * and a one-second tick that lets the boss strike. play marks him busy until his animation is
 * over, and neither a strike nor a flinch starts in between. The caller hears back when a boss has
 * entered and when a shot has landed.
 */
#include "UI/Competition/SecretBossScene.h"

#include "App/AudioManager.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/ProgressActions.h"

#include <cmath>

static constexpr Name<> kBossPlace{"m_pBossNode"}, kSoldiers{"m_pSoliderNode"}, kShots{"m_pShotNode"},
    kEffects{"m_pEffectNode"};
enum {
    kEmbers = 14100,
    kStone = 14102,
    kStoneHits,
    kFire,
    kFireHits,
    kStamp = 14114,
    kArrow = 14116,
    kImpact = 10005
}; // effects

// Takes the origin of node through world space into holder's coordinates, so that things with
// different parents can be aimed at each other.
static Vec2 placeIn(const Node& holder, const Node& node)
{
    return holder.toNodeSpace(node.toWorldSpace({}));
}

void SecretBossScene::begin()
{
    Node *places = m_ui.find(kSoldiers), *boss = m_ui.find(kBossPlace);
    // Once soldiers stand, a second call does nothing, so the tick below is not doubled.
    if (!places || !boss || !m_soldiers.empty()) return;
    static constexpr int kFigures[] = {1003, 4003, 2003, 4002, 1002};
    for (size_t i = 0; const auto& place : places->getChildren()) {
        auto soldier = make<CSoldier>(kFigures[i++ % std::size(kFigures)]);
        const Vec2 way = placeIn(*place, *boss);
        soldier->setAngle(std::atan2(way.y, way.x));
        soldier->setScale(1.3f);
        place->addChild(soldier);
        m_soldiers.push_back(soldier);
        fight(*soldier);
    }
    m_ui.effect("m_pSceneNode", kEmbers);
    // The tick runs on the place, not on the boss, so it outlives each of them.
    boss->runAction(act::repeatForever(act::sequence(act::delay(1), act::call([this] { letTimePass(); }))));
}

// The boss

void SecretBossScene::showBoss(const std::string& layout, std::function<void()> came)
{
    if (!m_boss) return enter(layout, came);
    m_isBusy = true;
    // m_boss is emptied at once, so hasBoss is false during the 1.2 seconds of dying. The dying
    // one's own action brings in the next, just before it removes itself.
    const auto dead = std::exchange(m_boss, nullptr);
    dead->ui.reader.PlayAnimation("die");
    constexpr float kDyingSec = 1.2f;
    dead->runAction(act::sequence(
        act::delay(kDyingSec), act::call([this, layout, came] { enter(layout, came); }), act::removeSelf()));
}

void SecretBossScene::enter(const std::string& layout, const std::function<void()>& came)
{
    Node* place = m_ui.find(kBossPlace);
    auto boss = make<IBaseUIComponent>();
    // In these cases came is not called.
    if (m_boss || !place || !boss->load(layout)) return;
    m_boss = boss;
    place->addChild(boss);
    play("relive");
    came();
}

void SecretBossScene::removeBoss()
{
    if (m_boss) m_boss->removeFromParent();
    m_boss = nullptr;
}

void SecretBossScene::play(const char* action, std::function<void()> done)
{
    m_isBusy = true;
    const auto goOn = [this, done, boss = m_boss.get()] {
        boss->runAction(
            act::sequence(act::delay(0.1f), act::call([this, done, boss] { // after this frame of it
                              // If he was replaced or removed meanwhile, m_isBusy is no longer his
                              // to clear, and done is dropped.
                              if (m_boss.get() != boss) return;
                              m_isBusy = false;
                              boss->ui.reader.PlayAnimation("idle");
                              if (done) done();
                          })));
    };
    auto& reader = m_boss->ui.reader;
    // An action that his layout lacks goes straight to the end, so done still comes.
    reader.IsAnimationInfoExists(action) ? reader.PlayAnimation(action, goOn) : goOn(); // not all can do all
}

void SecretBossScene::letTimePass()
{
    // Both counters stand still while he is busy: they count free seconds.
    if (!m_boss || m_isBusy) return;
    --m_untilBlow, --m_untilStamp;
    // The stamp goes before the blow. In free seconds from the start, blows come at 1, 4 and 7; at
    // 10 both are due and he stamps, and the blow left over follows at 11.
    if (m_untilStamp <= 0) {
        m_untilStamp = 10;
        if (Node* place = m_ui.find(kBossPlace)) IEffect::createFromID(kStamp, place);
        play("skill", [this] {
            for (const auto& soldier : m_soldiers)
                if (soldier->isVisible() && randomInt(0, 1)) fall(*soldier);
        });
    } else if (m_untilBlow <= 0) {
        m_untilBlow = 3;
        play("attack", [this] {
            std::vector<CSoldier*> standing;
            for (const auto& soldier : m_soldiers)
                if (soldier->isVisible()) standing.push_back(soldier.get());
            if (!standing.empty() && randomInt(0, 1))
                fall(*standing[size_t(randomInt(0, int(standing.size()) - 1))]);
        });
    }
}

// The soldiers

void SecretBossScene::fight(CSoldier& soldier)
{
    soldier.setAnimationName("idle", randomInt(1, 3), [this, &soldier] {
        soldier.setAnimationName("attack", 1, [this, &soldier] { fight(soldier); });
        // The thousands of a figure's number tell its kind: 4003 and 4002 both give 4, so these
        // shoot as their attack starts.
        constexpr int kArchers = 4;
        if (soldier.getId() / 1000 == kArchers && m_boss) shoot(soldier);
    });
}

void SecretBossScene::shoot(CSoldier& archer)
{
    Node *air = m_ui.find(kEffects), *boss = m_ui.find(kBossPlace);
    IEffect* arrow = air && boss ? IEffect::createFromID(kArrow, air) : nullptr;
    if (!arrow) return;
    constexpr float kFlightSec = 0.7f;
    // One offset serves both the flight and the impact, so the impact appears where the arrow
    // ends.
    const Vec2 aim{float(randomInt(-30, 30)), float(randomInt(60, 160))};
    arrow->RunActionByPoints(kFlightSec, placeIn(*air, archer) + Vec2{0, 30}, placeIn(*air, *boss) + aim);
    leaveTrail(*arrow, kFlightSec);
    const auto hit = [boss = Ref<Node>(boss), aim] {
        if (IEffect* impact = IEffect::createFromID(kImpact, boss.get())) impact->setPosition(aim);
    };
    arrow->runAction(act::sequence(act::delay(kFlightSec), act::call(hit), act::removeSelf()));
}

void SecretBossScene::fall(CSoldier& soldier) // and come back after a while
{
    // While hidden he is left out when the boss strikes. fight is called before he is shown again,
    // so he fades in already moving.
    soldier.setAnimationName("die", 0, [this, &soldier] {
        soldier.runAction(act::sequence(
            act::fadeOut(0.5f), act::hide(), act::delay(float(randomInt(1, 5))),
            act::call([this, &soldier] { fight(soldier); }), act::show(), act::fadeIn(0.5f)));
    });
}

// What flies

void SecretBossScene::load(Shot shot)
{
    Node* holder = m_ui.find(kShots);
    if (!holder) return;
    if (m_loaded) m_loaded->removeFromParent();
    holder->addChild(m_loaded = make<Node>());
    IEffect::createFromID(shot == Shot::Fire ? kFire : kStone, m_loaded.get());
}

void SecretBossScene::throwAt(Shot shot, std::function<void()> hit)
{
    Node *holder = m_ui.find(kShots), *boss = m_ui.find(kBossPlace);
    // With nowhere to throw from or to, the hit is reported at once, so the caller is not left
    // waiting.
    if (!holder || !boss) return hit();
    constexpr float kFlightSec = 0.4f, kHeart = 110;
    enum { kHeavyBang = 71, kBang = 73 }; // sounds
    const bool isFire = shot == Shot::Fire;
    const Vec2 to = placeIn(*holder, *boss) + Vec2{0, kHeart};
    const auto land = [this, isFire, hit, boss] {
        AudioManager::singleton().PlayEffect(isFire ? kHeavyBang : kBang);
        if (IEffect* effect = IEffect::createFromID(isFire ? kFireHits : kStoneHits, boss))
            effect->setPosition({0, kHeart});
        // A flinch must not cut off his attack or arrival; hit is called all the same.
        if (m_boss && !m_isBusy) play("hit");
        hit();
    };
    load(shot);
    // Emptying m_loaded keeps the next load from removing the thing in flight.
    const auto thing = std::exchange(m_loaded, {});
    holder->runAction(act::sequence(act::delay(kFlightSec), act::call([this, shot] {
                                        // Something else may have been laid ready during the
                                        // flight; then that stays.
                                        if (!m_loaded) load(shot);
                                    })));
    thing->runAction(act::sequence(
        act::together(act::jumpTo(kFlightSec, to, 60, 1), act::scaleTo(kFlightSec, 0.6f)), act::call(land),
        act::removeSelf()));
}
