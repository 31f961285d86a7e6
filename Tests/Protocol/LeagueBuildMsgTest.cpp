#include "Protocol/League/LeagueBuildMsg.h"

#include "Protocol/Servers/LeagueBuildServerMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(LeagueBuildMsg, Records)
{
    checkRecords<
        CMSG_LEAGUE_BUILDING_OPERAT_REQUEST, CMSG_LEAGUE_BUILDING_OPERAT_RETURN, CMSG_LEAGUEBUILD_SYNC,
        CMSG_SELF_LEAGUEBUILD_SYNC, CMSG_STORE_RESOURCE_REQUEST, CMSG_STORE_RESOURCE_RETURN,
        CMSG_LEAGUE_BUILDING_DETAIL_REQUEST, CMSG_LEAGUE_BUILDING_DETAIL_RETURN,
        CMSG_SYNC_ALL_LEAGUEBUILD_BATTLE_COUNT, CMSG_GET_LEAGUEBUILD_RESOURCE_REQUEST,
        CMSG_STOREHOUSE_INFO_REQUEST, CMSG_STOREHOUSE_INFO_RETURN, CMSG_ADD_LEAGUEBUILD,
        CMSG_UPDATE_LEAGUEBUILD, CMSG_DELETE_LEAGUEBUILD, CMSG_QUERY_LEAGUEBUILD_DEFEND_INFO,
        CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO, CMSG_KICK_LEAGUE_BUILD_DEFEND_ARMY,
        CMSG_QUERY_lEAGUE_BUILD_DESTORY_INFO, CMSG_SYNC_lEAGUE_BUILD_DESTORY_INFO,
        CMSG_UPDATE_lEAGUE_BUILD_STORENUM, CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST,
        CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN>();
    packs(
        "a result has six fields of the building",
        CMSG_LEAGUE_BUILDING_OPERAT_RETURN{
            .operation = 1,
            .result = 1,
            .building =
                {.buildingId = 9,
                 .territoryId = 2,
                 .posX = 3,
                 .posY = 4,
                 .strengthValue = 6,
                 .buildingValue = 5,
                 .buildState = 7}},
        "1b00 cd10 01 01 02000000 0300 0400 05000000 0600000000000000 07");
}

static std::string lastBytes(const std::string& frame, size_t count)
{
    return frame.substr(frame.size() - count);
}

TEST(LeagueBuildMsg, ArmiesGetTheirExtraValuesFromTheEnd)
{
    CMSG_LEAGUE_BUILDING_DETAIL_RETURN detail{
        .queueList = {{.armies = {{.armyExtra = 1}, {.armyExtra = 2}}}, {.armies = {{.armyExtra = 3}}}}};
    std::string frame = packed(detail);
    EXPECT_EQ(lastBytes(frame, 14), bytesOf("0300 01000000 02000000 03000000"));

    frame.erase(frame.size() - 4); // two values for three armies
    frame[frame.size() - 10] = 2;
    frame[0] -= 4;
    getData(detail = {}, frame.data());
    EXPECT_EQ(detail.queueList.at(0).armies.at(1).armyExtra, 2u);
    EXPECT_EQ(detail.queueList.at(1).armies.at(0).armyExtra, 0u);
}

TEST(LeagueBuildMsg, BetweenServers)
{
    checkRecords<
        SMSG_LEAGUE_BUILDING_OPERAT_REQUEST, SMSG_LEAGUE_BUILDING_OPERAT_RETURN,
        SMSG_LEAGUE_BUILDING_DEL_REQUEST, SMSG_ADD_LEAGUEBUILD, SMSG_UPDATE_LEAGUEBUILD,
        SMSG_DELETE_LEAGUEBUILD, SMSG_LEAGUE_BUILDING_DETAIL_REQUEST, SMSG_LEAGUE_BUILDING_DETAIL_RETURN,
        SMSG_UPDATE_STORE_RESOURCE, SMSG_UPDATE_BUILD_SPEED, SMSG_ADD_COLLECT_PLAYER, SMSG_DEL_COLLECT_PLAYER,
        SMSG_STORE_RESOURCE_RESULT, SMSG_GET_RESOURCE_RESULT, SMSG_ATTACK_LEAGUEBUILD,
        SMSG_CANCEL_ATTACK_LEAGUEBUILD, SMSG_ATTACK_LEAGUEBUILD_RESULT,
        SMSG_UPDATE_LEAGUEBUILD_OCCUPY_LEAGUE_ID, SMSG_UPDATE_LEAGUE_BUILDING_LEAGUE_INFO>();
    reads("a reply without its result", "0400 2f56", SMSG_STORE_RESOURCE_RESULT{.result = 3});
}
