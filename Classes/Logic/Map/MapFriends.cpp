#include "Logic/Map/MapFriends.h"

#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"

bool MapFriends::isInLeague()
{
    return GetMainPlayer()->getExtraAttr(kExtraLeague) > 0;
}

bool MapFriends::isOwnLeague(int64_t league)
{
    return isInLeague() && league == GetMainPlayer()->getExtraAttr(kExtraLeague);
}

bool MapFriends::isMember(int64_t player)
{
    const MapObject* object = KingdomMap::singleton().getObjects().find(player);
    const auto* castle = object ? object->as<SCastleSynInfoBase>() : nullptr;
    return castle && isOwnLeague(castle->leagueId);
}

bool MapFriends::isLeader()
{
    return false;
}

bool MapFriends::mayRally(int, int64_t, bool)
{
    return true;
}
