#include "Logic/Map/MapRules.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MarchKinds.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

static bool isOnMap(int x, int y)
{
    return x >= 0 && y >= 0 && x < KingdomMap::kSide && y < KingdomMap::kSide;
}

bool MapRules::checkPlacable(int x, int y)
{
    return isOnMap(x, y) && !KingdomMap::singleton().getObject(x, y);
}

bool MapRules::checkBlackBlock(int x, int y)
{
    return isOnMap(x, y) && std::ranges::any_of(CGlobalConfig::singleton().BlackBlock, [&](const auto& r) {
               return x >= r.minX && x <= r.maxX && y >= r.minY && y <= r.maxY;
           });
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

static bool hasMarch(std::initializer_list<int> kinds)
{
    return std::ranges::any_of(KingdomMap::singleton().getOwnerMarches(), [&](const auto& march) {
        return isOneOf(march.second.marchType, kinds);
    });
}

static bool hasRally()
{
    return std::ranges::any_of(KingdomMap::singleton().getBuildups(), [](const KingdomMap::Rally& rally) {
        return rally.buildupEndTime > SSTimer::getServerTime();
    });
}

bool MapRules::isInBuildUpAttack()
{
    return hasMarch({7, 10, 13, 15, 18, 38, 43}) || hasRally();
}

bool MapRules::canUseShield()
{
    return !hasMarch({0, 3, 6, 7, 8, 9, 10, 12, 13, 14, 15, 16, 17, 18, 43}) && !hasRally() &&
        KingdomMap::singleton().getCamps().empty();
}

bool MapRules::checkAndNoticeShieldUse()
{
    constexpr int kExtraWarEnd = 44;
    const int64_t left = GetMainPlayer()->getExtraAttr(kExtraWarEnd) - SSTimer::getServerTime();
    if (left <= 0) return true;
    showTip({.textId = "main_war_tip", .values = {FormatTimeString(left, 3)}});
    return false;
}
