// What passes: numbers, arrows, effects, warnings.
#include "App/AudioManager.h"
#include "Config/Battle.h"
#include "Engine/Core/Random.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"
#include "Render/RenderMgr.h"
#include "UI/Battle/BattleBossKillCDUi.h"
#include "UI/Battle/BattleHaloCellUi.h"
#include "UI/Battle/BattlePoptipObject.h"
#include "UI/Battle/BattleTroopInfoUi.h"
#include "UI/Battle/BattleView.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/ProgressActions.h"

#include <cmath>
#include <numbers>

static constexpr float kOfFigures = 0.4f; // the scale of what single figures throw
// The flyer of soldier type 4 in kLooks; fly compares with it, so that only this flyer draws a
// trail.
static constexpr int kArrow = 10008;

// Null when the cache has no bullet for the effect, which both callers test. The bullet is only
// placed and attached here: addEffect starts it with Play, fly with PlayBallist.
Ref<BallisticNode> BattleView::addBullet(int effect, Vec2 place, float scale)
{
    auto bullet = m_effects.getFreeBullet(effect);
    if (!bullet) return bullet;
    bullet->setPosition(place);
    bullet->setScale(scale);
    m_passing->addChild(bullet);
    return bullet;
}

void BattleView::addEffect(int id, Vec2 place, float delaySec, float scale)
{
    if (const auto bullet = addBullet(id, place, scale)) bullet->Play(delaySec);
}

// Shows what hurt has gathered and then empties it. It does not test nextSec itself, so the caller
// has to wait for that moment.
void BattleView::popNumber(const IBattleAttackableAgent& unit, Hurt& hurt)
{
    const bool isSkill = hurt.type != eBFHT_Normal;
    const float around = unit.getAgentArea().getRadius();
    const auto drift = [](float range) { return float(randomInt(-100, 100)) / 100 * range; };
    auto number =
        make<BattlePoptipObject>(hurt.soldiers, "battle_main_value_" + std::to_string(int(hurt.type)));
    const auto* boss = dynamic_cast<const BattleBossAgent*>(&unit);
    const float height = boss ? boss->getNature().size.h / 2 : 0; // up to the plate, which stays readable
    number->setPosition(unit.getAgentPosition() + Vec2{drift(0.4f * around), height});
    m_passing->addChild(number, 1);
    number->playAnim(isSkill ? 2 : 1, isSkill ? 160 : 110);
    // A fresh Hurt starts again at 0 soldiers and the normal type, which is why isSkill was read
    // at the top. At battle second 10, nextSec becomes 11 after a skill and 10.5 after a normal
    // hit.
    hurt = {.nextSec = m_battle.getElapsedSec() + (isSkill ? 1.f : 0.5f)};
    const auto panel = m_panels.find(unit.getObjectId());
    if (isSkill && panel != m_panels.end()) panel->second->playSkillHurtEffect();
}

// Shots

BattleView::Hit BattleView::fly(int effect, int kind, Vec2 from, const IBattleHitAgent& enemy, Arc arc)
{
    constexpr float kLeastSec = 0.1f, kUsualSec = 0.5f;
    const auto* shot = BallisticActConfig::singleton().getBallisticParamData(kind);
    // Without a row nothing flies: the hit is where the enemy stands, after 0 seconds, so the
    // caller's impact plays at once.
    if (!shot) return {enemy.getAgentPosition()};
    const Vec2 way = enemy.getAgentPosition() - from;
    // The offset of the start depends on the direction. The way is measured before the offset is
    // added, so the flight time counts from the shooter's own place, the jump height from the
    // shifted one.
    const IntPoint source = shot->GetSrcOffset(std::atan2(way.y, way.x));
    from += {float(source.x), float(source.y)};
    // At speed 600 a way of 300 takes 0.5 s; a way of 30 would take 0.05 s and is raised to 0.1. A
    // speed of 0 or less is not divided by and gives 0.5 s.
    const float seconds =
        shot->speed > 0 ? std::max(kLeastSec, way.length() / float(shot->speed)) : kUsualSec;
    // Aims at where the enemy is expected when the shot arrives, so the time has to be known
    // first.
    const Vec2 to = enemy.getAgentPosition() + enemy.estimateMovingDistance(seconds) +
        Vec2{float(shot->dstOffset.x), float(shot->dstOffset.y)};
    const int height = arc == Arc::Bent ? shot->GetJumpHeight(from.distance(to)) : 0;
    // If there is no bullet, the hit keeps its place and time, and the impact still follows.
    if (const auto bullet = addBullet(effect, from, kOfFigures)) {
        bullet->PlayBallist(seconds, to, float(height));
        if (effect == kArrow) leaveTrail(*bullet, seconds);
    }
    return {to, seconds};
}

void BattleView::shoot(const BattleSoldierAgent& soldier)
{
    struct Look {
        int type, flyer, hit, dust;
    };
    // Found by the soldierType of the troop. A flyer of 0 strikes without a shot, a dust of 0 adds
    // neither dust nor the two sounds below. A type with no row shows nothing.
    static constexpr Look kLooks[] = {
        {1, 0, 10004, 0}, {2, 0, 10004, 0}, {4, kArrow, 10005, 0}, {8, 10003, 10006, 10007}};
    const int type = soldier.getTroop().getFightData().soldierType;
    const auto* look = std::ranges::find(kLooks, type, &Look::type);
    const IBattleHitAgent* enemy = soldier.getEnemyAgent();
    if (look == std::end(kLooks) || !enemy) return;
    Hit hit;
    if (look->flyer) {
        constexpr float kUpright = 0.26f; // within 15 degrees one sees no arc
        // For a heading of length 1, 0.26 is about the sine of 15 degrees from the vertical: an x
        // of 0.2 flies flat, 0.5 in an arc.
        const Arc arc = std::abs(soldier.getHeading().x) < kUpright ? Arc::Flat : Arc::Bent;
        hit = fly(look->flyer, type, soldier.getAgentPosition(), *enemy, arc);
    } else {
        // A blow without a flyer lands after 0.05 to 0.14 s; the random delay keeps many figures
        // from striking in step.
        hit.seconds = float(randomInt(5, 14)) / 100;
        hit.place = enemy->getAgentPosition() + enemy->estimateMovingDistance(hit.seconds);
    }
    addEffect(look->hit, hit.place, hit.seconds, kOfFigures);
    if (!look->dust) return;
    addEffect(look->dust, hit.place, hit.seconds, kOfFigures);
    constexpr int kLands = 68, kCrashes = 69;
    constexpr float kCrashSec = 0.3f;
    m_passing->runAction(act::sequence(
        act::delay(hit.seconds), act::call([] { AudioManager::singleton().PlayEffect(kLands); }),
        act::delay(kCrashSec), act::call([] { AudioManager::singleton().PlayEffect(kCrashes); })));
}

void BattleView::shoot(const BuildingAttackAgent& building)
{
    constexpr int kTower = 16, kBall = 10009, kBlast = 10010;
    if (!building.getEnemyAgent()) return;
    // kTower picks the row of flight parameters, kBall the picture. fly shrinks the ball to
    // kOfFigures, while the blast keeps its full scale.
    const Hit hit = fly(kBall, kTower, building.getAgentPosition(), *building.getEnemyAgent(), Arc::Bent);
    addEffect(kBlast, hit.place, hit.seconds);
}

void BattleView::playSkill(int troop)
{
    const auto panel = m_panels.find(troop);
    if (panel == m_panels.end()) return;
    panel->second->playSkillShifaEffect();
    const auto* agent = m_battle.objects.getBattleAttackableAgent(troop);
    // Not every enemy that can be hit has an object id, so the cast decides whether there is a
    // panel to look for. Without a panel for the troop itself, the enemy's panel stays still too.
    const auto* enemy = agent ? dynamic_cast<const IBattleAttackableAgent*>(agent->getEnemyAgent()) : nullptr;
    const auto aimed = enemy ? m_panels.find(enemy->getObjectId()) : m_panels.end();
    if (aimed != m_panels.end()) aimed->second->playSkillRiestEffect(0.2f);
}

// The boss

void BattleView::dropReward(int effect)
{
    const auto* boss = dynamic_cast<const BattleBossAgent*>(m_battle.data.getBoss());
    if (!boss) return;
    constexpr float kFar = 520, kSpeed = 170, kHeight = 120;
    constexpr int kApart = 4, kTries = 181;
    int angle = 0;
    for (int i = 0; i < kTries; ++i) {
        angle = randomInt(0, 180);
        // Looks for the first taken angle from angle - 3 on; the place is free if that one is at
        // least angle + 4. With 90 taken, 87 to 93 are refused, 86 and 94 pass. When the fan is
        // full the last try is used anyway, so the loop ends.
        const auto near = m_dropAngles.lower_bound(angle - kApart + 1);
        if (near == m_dropAngles.end() || *near >= angle + kApart) break;
    }
    m_dropAngles.insert(angle);
    const float radians = float(angle) * std::numbers::pi_v<float> / 180;
    const Vec2 place = boss->getAgentPosition();
    Node& stand = addUpright(place + Vec2{0, 1.4f * boss->getNature().size.h}, kNumbers);
    IEffect::createFromID(effect, &stand);
    const Vec2 to = place + Vec2{std::cos(radians), std::sin(radians)} * kFar;
    // The flight takes 520 / 170, about 3 s, in the layer of the numbers. Only put gives the box
    // its depth among what stands on the field.
    stand.runAction(act::sequence( // where it lands it stays
        act::easeIn(FlyAction::create(kFar / kSpeed, to, kHeight, FlyAction::Turn::Never), 0.75f),
        act::callWith([this](Node& box) { put(box, box.getPosition()); })));
}

void BattleView::showWarning(Vec2 place, float radius, float seconds)
{
    const auto* boss = dynamic_cast<const BattleBossAgent*>(m_battle.data.getBoss());
    if (!boss || radius <= 0) return;
    // Built at the first warning and reused by later ones: the area moves each time, the clock
    // stays beside the place the boss had then.
    if (!m_warning.area) {
        m_warning.area = make<BattleHaloCellUi>();
        m_warning.area->load();
        addChild(m_warning.area, kGround);
        m_warning.clock = make<BattleBossKillCDUi>();
        m_warning.clock->load();
        m_warning.clock->setAnchorPoint({0.5f, 0});
        RenderMgr::singleton().SetUpNode(*m_warning.clock);
        const Vec2 beside{textDirection().rightToLeft ? -190.f : 190.f, 20}; // clear of "Auto"
        m_warning.clock->setScale(BattleTroopFacadeConfig::singleton().Params.troop_infoui_scale);
        m_warning.clock->setPosition(boss->getAgentPosition() + beside);
        addChild(m_warning.clock, kPanels);
    }
    m_warning.area->showBossSkillArea(radius);
    m_warning.area->setPosition(place);
    m_warning.totalSec = seconds;
    m_warning.endSec = m_battle.getElapsedSec() + seconds;
    updateWarning();
}

void BattleView::updateWarning() // it stands still with the battle
{
    if (!m_warning.area) return;
    constexpr float kAfterSec = 0.1f;
    // Negative once the strike is due. A warning of 2 s begun at battle second 30 ends at 32 and
    // vanishes at 32.1; with a total of 0 the area shows without a clock.
    const float left = m_warning.endSec - m_battle.getElapsedSec();
    m_warning.area->setVisible(left > -kAfterSec);
    m_warning.clock->setVisible(left > -kAfterSec && m_warning.totalSec > 0);
    if (m_warning.clock->isVisible()) m_warning.clock->show(left, m_warning.totalSec);
}
