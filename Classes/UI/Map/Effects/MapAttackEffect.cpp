#include "UI/Map/Effects/MapAttackEffect.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/Text.h"
#include "Logic/Dominion/DominionTimes.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/ProgressActions.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/Models/CDominionCastleModel.h"

#include <cmath>
#include <random>

using DominionTimes::kCannon, DominionTimes::kKingsCity;

static float between(float from, float to)
{
    static std::minstd_rand s_random;
    return std::uniform_real_distribution<float>(from, to)(s_random);
}

struct Stronghold {
    const SDominionSynInfoBase* record = nullptr;
    CDominionCastleModel* model = nullptr; // null: it is out of view
    int kind = 0;
    Vec2 place; // on the ground
};

static std::vector<Stronghold> strongholds() // the king's city and the cannons
{
    std::vector<Stronghold> all;
    for (const auto& [id, row] : CDominionConfig::singleton().getAllConfig(0)) {
        if (row.Lv != kKingsCity && row.Lv != kCannon) continue;
        const MapObject* object = KingdomMap::singleton().getObject(row.x, row.y);
        const auto* record = object ? object->as<SDominionSynInfoBase>() : nullptr;
        if (!record) continue;
        auto* model = dynamic_cast<CDominionCastleModel*>(KingdomMapView::singleton().findMapObj(object->id));
        all.push_back({record, model, row.Lv, MapGround::singleton().toNode(object->tiles.centre())});
    }
    return all;
}

static bool isFighting(const std::vector<Stronghold>& all) // for the throne that he looks at
{
    if (KingdomMap::singleton().isSelfServer()) return CEmpireBattleManager::singleton().isFighting();
    const auto king = std::ranges::find(all, int(kKingsCity), &Stronghold::kind);
    return king != all.end() && !DominionTimes::isProtected(*king->record);
}

static std::optional<Vec2> findKingsCity() // the server may not have told of it yet
{
    for (const auto& [id, row] : CDominionConfig::singleton().getAllConfig(0))
        if (row.Lv == kKingsCity) return MapGround::singleton().toNode({float(row.x), float(row.y)});
    return {};
}

MapAttackEffect::MapAttackEffect()
{
    listen(KingdomMap::singleton().cannonsFired, [this](const CMSG_CANNON_BATTLE_DAMAGE& m) {
        retCannonBattleDamage(m);
    });
    schedule(
        "cannons", [this](float) { tick(); }, 0.2f);
}

void MapAttackEffect::tick()
{
    constexpr int kAskAgainMs = 3000;
    constexpr int kLongestSec = 20;
    constexpr double kFiresSec = 1.5;
    constexpr float kReach = 13; // tiles
    const Vec2 way = KingdomMapView::singleton().getCenterPos() - Vec2{MapRules::kThrone, MapRules::kThrone};
    if (std::max(std::abs(way.x), std::abs(way.y)) >= kReach) return; // he looks elsewhere
    const auto all = strongholds();
    const bool isWar = isFighting(all);
    const auto war = CEmpireBattleManager::singleton().getDominionFightState(
        CEmpireBattleManager::Target::Palace, KingdomMap::singleton().getCurrentServer());
    const int given = CGlobalConfig::singleton().DominionAction.CannonAttackTime;
    const int period = given < 1 ? kLongestSec : given;
    const double passed = double(SSTimer::getServerTime() - war.beginSec);
    const double share = std::fmod(std::max(0.0, passed), period) / std::max(1.0, period - kFiresSec);
    for (const Stronghold& each : all)
        if (each.kind == kCannon && each.model)
            each.model->updateConnonProgress(isWar && war.hasBegun, float(std::min(1.0, share)));
    std::vector<int> ours; // how many defend them, their league sees
    for (const Stronghold& each : all)
        if (isWar && war.hasBegun && each.model && MapFriends::isOwnLeague(each.record->occupierId))
            ours.push_back(int(each.record->dominionConfigId));
    const int64_t now = SSTimer::getTimeCountMS();
    if (ours.empty() || now < m_askAgainMs) return;
    m_askAgainMs = now + kAskAgainMs;
    CEmpireBattleManager::singleton().queryDominionDefendNum(ours);
}

void MapAttackEffect::retCannonBattleDamage(const CMSG_CANNON_BATTLE_DAMAGE& m)
{
    const auto all = strongholds();
    const auto king = std::ranges::find(all, int(kKingsCity), &Stronghold::kind);
    if (king != all.end() && DominionTimes::isProtected(*king->record)) return;
    const std::optional<Vec2> target = king != all.end() ? king->place : findKingsCity();
    if (!target) return;
    for (const NumberValue& hit : m.damages) {
        const auto cannon = std::ranges::find_if(all, [&](const Stronghold& each) {
            return each.kind == kCannon && int64_t(each.record->dominionConfigId) == int64_t(hit.id);
        });
        if (cannon == all.end()) continue;
        if (DominionTimes::isProtected(*cannon->record)) return;
        if (cannon->model) cannon->model->connonFire();
        fire(cannon->place, *target, hit.value);
    }
}

void MapAttackEffect::fire(Vec2 cannon, Vec2 king, int64_t damage)
{
    constexpr int kBall = 6005, kHits = 6006; // effects
    const Vec2 from = cannon + Vec2{0, 60}, to = king + Vec2{between(-60, 60), between(20, 90)};
    IEffect* ball = IEffect::createFromID(kBall, this);
    if (!ball) return;
    const float seconds = between(0.9f, 1.1f);
    ball->RunActionByPoints(seconds, from, to);
    ball->runAction(act::sequence(
        act::delay(seconds), act::call([this, to, damage] {
            if (IEffect* hit = IEffect::createFromID(kHits, this)) hit->setPosition(to);
            playerHPAction(damage, to);
        }),
        act::removeSelf()));
}

void MapAttackEffect::playerHPAction(int64_t damage, Vec2 at)
{
    constexpr int64_t kApartMs = 300;
    const int64_t now = SSTimer::getTimeCountMS();
    m_nextLabelMs = std::max(now, m_nextLabelMs) + kApartMs;
    auto text = make<Text>();
    text->setTextStyle({.size = 30, .color = {255, 90, 70, 255}, .outline = 3});
    text->setText('-' + getFormatCount(damage));
    text->setPosition(at + Vec2{0, 50});
    text->setVisible(false);
    addChild(text, 10);
    text->runAction(act::sequence(
        act::delay(float(m_nextLabelMs - now) / 1000), act::show(), act::scaleTo(0.2f, 1.5f),
        act::moveBy(1.1f, {between(-15, 15), between(80, 90)}), act::removeSelf()));
}

void shootAt(Node& march, int trajectory, Vec2 from, Vec2 to)
{
    enum { kArrow = 10002, kStone = 10003 }; // effects
    const bool isArrow = trajectory == 1;
    IEffect* missile = IEffect::createFromID(isArrow ? kArrow : kStone, &march);
    if (!missile) return;
    missile->setScale(isArrow ? 0.7f : 0.4f);
    missile->setLocalZOrder(1000);
    const float seconds = (isArrow ? 0.35f : 0.3f) + between(0, 0.09f);
    missile->RunActionByPoints(seconds, from + Vec2{0, 30}, to + Vec2{between(-5, 5), between(15, 25)});
    if (isArrow) leaveTrail(*missile, seconds);
    missile->runAction(act::sequence(act::delay(seconds), act::removeSelf()));
}
