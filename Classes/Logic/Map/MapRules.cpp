#include "Logic/Map/MapRules.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/CUserManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Protocol/Map/MarchKinds.h"

static bool isOnMap(int x, int y)
{
    return x >= 0 && y >= 0 && x < KingdomMap::kSide && y < KingdomMap::kSide;
}

static MapRules::IsBlocked& ground()
{
    static MapRules::IsBlocked s_isBlocked;
    return s_isBlocked;
}

void MapRules::setGround(IsBlocked isBlocked)
{
    ground() = std::move(isBlocked);
}

bool MapRules::checkPlacable(int x, int y)
{
    return isOnMap(x, y) && !KingdomMap::singleton().getObject(x, y) && !(ground() && ground()(x, y));
}

bool MapRules::isAtHome()
{
    const KingdomMap& map = KingdomMap::singleton();
    return !map.getSelfMapType() && map.isSelfServer() && !map.getNoviceMapSceneID();
}

bool MapRules::checkBlackBlock(int x, int y)
{
    const auto isIn = [&](const BlackBlockRect& r) {
        return x >= r.minX && x <= r.maxX && y >= r.minY && y <= r.maxY;
    };
    return isAtHome() && std::ranges::any_of(CGlobalConfig::singleton().BlackBlock, isIn);
}

bool MapRules::checkAreaBlackBlock(const MapSquare& area)
{
    for (int i = 0; i < area.side * area.side; ++i)
        if (checkBlackBlock(area.x + i / area.side, area.y + i % area.side)) return true;
    return false;
}

int64_t MapRules::OpenHolyTime(int dominion)
{
    constexpr int kHolyPlace = 1;
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    const auto* server = CUserManager::singleton().getServerInfo(KingdomMap::singleton().getCurrentServer());
    if (!row || row->Lv != kHolyPlace || !server) return 0;
    const int64_t age = std::max<int64_t>(0, SSTimer::getServerTime() - server->openTime);
    return std::max<int64_t>(0, row->OpenTime - age);
}

bool MapRules::isFoughtOver(const MapObject& target, const ModelMarchInfo& march)
{
    const int kind = march.marchType;
    const auto isFriends = [&](uint64_t league) { return league && league == uint64_t(march.marchRefId); };
    switch (target.kind) {
    case MapKind::Monster:
    case MapKind::HolyMonster: return isOneOf(kind, {kMarchMonster, kMarchHolyMonster});
    case MapKind::Boss: return kind == kMarchBoss && target.as<SBossSyncInfoBase>()->hp;
    case MapKind::Castle: return isOneOf(kind, {3, 7, 13, 16, 22, 24, 29}) && target.as<SCastleSynInfoBase>();
    case MapKind::Dominion: {
        const auto* dominion = target.as<SDominionSynInfoBase>();
        return isOneOf(kind, {kMarchDominionRallyAttack, kMarchDominionRallyAttackAfar}) &&
            !isFriends(uint64_t(dominion->occupierId)) &&
            int64_t(dominion->protectEndTime) <= SSTimer::getServerTime();
    }
    case MapKind::LeagueBuilding:
        return kind == kMarchFortRallyAttack &&
            !isFriends(target.as<SLeagueBuildSynInfoBase>()->ownerLeagueId);
    case MapKind::AlienCastle:
    case MapKind::Anubis:
        return isOneOf(kind, {kMarchInvaderRallyAttack, kMarchAnubisRallyAttack}) &&
            target.as<SAlienSyncInfoBase>()->hpRemaining;
    default: return false;
    }
}

bool MapRules::seesThrone(Vec2 centre)
{
    const float way = std::max(std::abs(centre.x - kThrone), std::abs(centre.y - kThrone));
    return way >= 1 && way < 7;
}

int MapRules::findNearestDominion(int level, bool attackable)
{
    constexpr int kKingsCity = 4;
    const KingdomMap& map = KingdomMap::singleton();
    int best = 0;
    float shortest = 0;
    const int type = OverlordBuffWarManager::getTypeOnMap();
    for (const auto& [id, each] : CDominionConfig::singleton().getAllConfig(map.getSelfMapType(), type)) {
        if (level ? each.Lv != level : each.Lv >= kKingsCity) continue;
        const float way = map.distanceFromMyCastle({float(each.x), float(each.y)});
        if (best && way >= shortest) continue;
        if (attackable && !LeagueDataManager::singleton().checkDominionAttackable(id, false)) continue;
        best = id, shortest = way;
    }
    return best;
}

bool MapRules::isShowCrossAttack()
{
    const auto& expedition = KingdomExpeditionManager::singleton();
    const KingdomMap& map = KingdomMap::singleton();
    return expedition.canAttackOtherKingdom() &&
        (map.isSelfServer() || map.getCurrentServer() == expedition.getMatchServerID());
}

static bool hasMarch(std::initializer_list<int> kinds)
{
    return std::ranges::any_of(KingdomMap::singleton().getOwnerMarches(), [&](const auto& march) {
        return isOneOf(march.second.marchType, kinds);
    });
}

bool MapRules::isInBuildUpAttack()
{
    return hasMarch({7, 10, 13, 15, 18, 38, 43}) || !KingdomMap::singleton().getBuildups().empty();
}

std::string MapRules::FormatMigrateServerTime(int64_t seconds)
{
    const std::string time =
        FormateDateTime(unsigned(seconds > 0 ? seconds : CGlobalConfig::singleton().Migrate.Time));
    return time.substr(0, time.find(' ')); // without the hours
}

bool MapRules::checkAndNoticeShieldUse()
{
    constexpr int kExtraWarEnd = 44;
    const int64_t left = GetMainPlayer()->getExtraAttr(kExtraWarEnd) - SSTimer::getServerTime();
    if (left <= 0) return true;
    showTip({.textId = "main_war_tip", .values = {FormatTimeString(left, 3)}});
    return false;
}
