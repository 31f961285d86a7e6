#include "Logic/Map/MapFriends.h"

#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"

static const LeagueDataManager& league()
{
    return LeagueDataManager::singleton();
}

bool MapFriends::isInLeague()
{
    return league().isSelfInLeague();
}

bool MapFriends::isOwnLeague(int64_t id)
{
    if (BattleMapVisit::isOn(BattleMapVisit::EmperorWar)) // forces fight there
        return id &&
            uint64_t(id) == CEmperorWarActivityManager::singleton().GetSelfWorldBattleGroupSimpInfo().groupId;
    return isInLeague() && uint64_t(id) == league().getLeagueId();
}

bool MapFriends::isMember(int64_t player)
{
    return league().isMember(uint64_t(player));
}

bool MapFriends::ownsDominion(int id)
{
    return league().isOwnedDominion(id);
}

bool MapFriends::ownsBuildingAt(int x, int y)
{
    return CDominionBuildingManager::singleton().getSelfBuildingInfo(x, y);
}

bool MapFriends::isLeader()
{
    return league().isLeader();
}

bool MapFriends::mayBuild()
{
    return isInLeague() && league().may(LeagueRight::Build);
}

bool MapFriends::isOfficer()
{
    return league().may(LeagueRight::SendDefendersHome);
}

bool MapFriends::mayRally(int kind, int64_t target, bool tells)
{
    return league().canBuildupObject(kind, uint64_t(target), tells);
}
