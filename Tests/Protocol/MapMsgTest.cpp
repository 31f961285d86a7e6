#include "Protocol/Map/MapMsg.h"

#include "Protocol/Account/ServerNameMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(MapMsg, Records)
{
    checkRecords<
        CMSG_QUERY_MAP, CMSG_MOVE_CASTLE, CMSG_ENABLE_VIEW, CMSG_CASTLE_SYNC, CMSG_MONSTER_SYNC,
        CMSG_RESOURCE_SYNC, CMSG_OBJECT_LEAVE_SCENE, CMSG_QUERY_MAP_RESULT, CMSG_NOTIFY_OWNER_CASTLE,
        CMSG_DOMINION_SYNC, CMSG_STATION_SYNC, CMSG_HARBOR_SYNC, CMSG_START_LOOK_OTHER_SERVER,
        CMSG_SYNC_SERVER_INFO_LIST, CMSG_QUERY_NAME_INFO, CMSG_SYNC_NAME_INFO, CMSG_MONSTER_DIE,
        CMSG_THIRDFORCE_SYNC, CMSG_NOTIFY_CASTLE_REBUILD, CMSG_ALIEN_SYNC, CMSG_FIREWORKS_SYNC,
        CMSG_REQUEST_MONSTER_POS, CMSG_RESPONSE_MONSTER_POS, CMSG_REQUEST_PLAYER_INFO,
        CMSG_RESPONSE_PLAYER_INFO, CMSG_PLACEMENT_SYNC, CMSG_PLACEMENT_LIMIT_COUNT, CMSG_CAMEL_SYNC,
        CMSG_OBJECT_DELAY_LEAVE>();

    // What follows the server id comes column by column.
    const SCastleSynInfoBase castle{.objectId = 1, .castleLevel = 2, .tileX = 3, .tileY = 4};
    SCastleSynInfoBase signedCastle = castle, mad = castle;
    signedCastle.signatureKind = 6, signedCastle.signatureText = "s";
    mad.crazyEndTime = 7, mad.championTitle = 8;
    const std::string two = "cb09 0200 0100000000000000 02 00000000 0300 0400 00 0000 0000000000000000 0000 "
                            "00000000 0000 00 0000 00000000"
                            "0100000000000000 02 00000000 0300 0400 00 0000 0000000000000000 0000 00000000 "
                            "0000 00 0000 00000000 09000000";
    packs(
        "castles", CMSG_CASTLE_SYNC{.castles = {signedCastle, mad}, .serverId = 9},
        ("7900" + two + "06 0100 73 00 0000 0000000000000000 0700000000000000 00 08").c_str());
    reads(
        "castles without extras", ("6000" + two).c_str(),
        CMSG_CASTLE_SYNC{.castles = {castle, castle}, .serverId = 9});
    reads(
        "castles whose extras end after the first", ("6400" + two + "06 0100 73").c_str(),
        CMSG_CASTLE_SYNC{.castles = {signedCastle, castle}, .serverId = 9});
    packs(
        "the dominion's extra value",
        CMSG_DOMINION_SYNC{.dominions = {{.objectId = 1, .dominionExtra = 2}}, .serverId = 3},
        "3900 d509 0100 0100000000000000 00000000 0000 00000000 00 0000000000000000 0000 00000000 00000000"
        "00000000 0000 03000000 02000000");
    packs(
        "the alien castle's flags",
        CMSG_ALIEN_SYNC{.aliens = {{.objectId = 1, .alienFlags = 2}}, .serverId = 3},
        "2700 e509 0100 0100000000000000 00000000 0000 0000 00000000 0000000000000000 03000000 02");
    packs(
        "monsters are searched by default", CMSG_REQUEST_MONSTER_POS{.searchLevel = 1},
        "0800 e709 01 0200 00");
}

TEST(ServerNameMsg, Records)
{
    checkRecords<
        CMSG_PLAYER_MIGRATE_RESULT, CMSG_CHANGE_SERVER_NAME_REQUEST, CMSG_CHANGE_SERVER_FLAG_REQUEST,
        CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME>();

    reads("no result is no success", "0400 5a0a", CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 255});
}
