#include "Protocol/Account/LoginMsg.h"

#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/PushMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Servers/AttributeServerMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(LoginMsg, Records)
{
    checkRecords<
        CMSG_LOGIN, CMSG_LOGIN_RETURN, CMSG_LOGIN_DISTRIBUTUON_REQUEST, CMSG_LOGIN_DISTRIBUTUON_RETURN,
        CMSG_ENTER_GAME_REQUEST, CMSG_ENTER_GAME_RETURN, CMSG_USERINFO_REQUEST, CMSG_USERINFO_RETURN,
        CMSG_QUICK_LOGIN_REQUEST, CMSG_QUICK_LOGIN_RETURN>();
    packs(
        "user information", CMSG_USERINFO_REQUEST{.playerId = 7, .gameId = 3, .clientVersion = 0x010203},
        "1900 2100 0700000000000000 01 0300000000000000 03020100");
    reads(
        "a login reply cut behind the port", "1200 0c00 0700000000000000 0200 6873 8419",
        CMSG_LOGIN_RETURN{.playerId = 7, .gameServerHost = "hs", .gameServerPort = 6532});
}

TEST(LoginMsg, System)
{
    checkRecords<
        CMSG_KEEPLIVE, CMSG_SYSTEM_MESSAGE, CMSG_KEEP_LIVE_TEST, CMSG_SYN_SERVER_TIME, CMSG_SERVER_MAINTAIN,
        CMSG_REWARD_BOX, CMSG_NPC_HELP_REQUEST, CMSG_NPC_HELP_RETURN, CMSG_TIME_REFRESH, CMSG_WEB_PLACARD,
        CMSG_SYN_CLOSE_PUSH, CMSG_CHANGE_PUSH_REQUEST, CMSG_PM_COMMAND, CMSG_PM_EFFECT_RETURN,
        CMSG_PM_TEST_BATTLE>();
    packs("heartbeat", CMSG_KEEPLIVE{}, "0400 0200");
    reads("a negative count is none", "1000 7e0d ffffffff 0100000002000000", CMSG_REWARD_BOX{});
    reads("last type repeats", "0c00 b80b 03000000 07000000", CMSG_SYN_CLOSE_PUSH{.closedTypes = {7, 7, 7}});
    reads("no type to repeat", "0800 b80b 02000000", CMSG_SYN_CLOSE_PUSH{.closedTypes = {0, 0}});
    packs(
        "waves of a test battle", CMSG_PM_TEST_BATTLE{.testMode = 1, .attackerWaves = {{}, {{1, 2, 3, 4}}}},
        "1a00 880b 01 0200 0000 0100 010000000200000003000000 04 0000");
}

TEST(LoginMsg, Attributes)
{
    checkRecords<
        CMSG_SYN_ATTRIBUTE_CHANGE, CMSG_ATTRIBUTE_INFO, CMSG_CHANGE_NAME_REQUEST, CMSG_CHANGE_NAME_RETURN,
        CMSG_UPDATE_PLAYER_NAME, CMSG_SYN_VERSION_CONTROL, CMSG_CHANGE_LORD_HEAD, CMSG_CHANGE_CHAT_BOX,
        CMSG_CHANGE_SIGNATURE_REQUEST, CMSG_CHANGE_SIGNATURE_RETURN, CMSG_SIGNATURE_UPDATE,
        CMSG_CHANGE_CHAT_BUBBLE, CMSG_USE_ITEM_AND_CHANGE_CHAT_BUBBLE>();
    EXPECT_EQ(packed(CMSG_ATTRIBUTE_INFO{}).size(), 253u);
    reads("a frame with the name only", "0800 cb00 0200 6162", CMSG_CHANGE_NAME_RETURN{.name = "ab"});
    reads(
        "the later version counts", "1200 cc00 0200 0100 05000000 0100 06000000",
        CMSG_SYN_VERSION_CONTROL{.versionTable = {{1, 6}}});
}

TEST(LoginMsg, AttributesBetweenServers)
{
    checkRecords<
        SMSG_UPDATE_CASTLE_SIGNATURE, SMSG_GAMESERVER_REQUEST_CHANGE_NAME, SMSG_INIT_USERNAME,
        SMSG_GAMESERVER_RETURN_CHANGE_NAME, SMSG_GAMESERVER_REQUEST_CHANGE_SERVER_ID,
        SMSG_GAMESERVER_RETURN_CHANGE_SERVER_ID, SMSG_NOTIFY_SERVER_ID_CHANGE, SMSG_REQUEST_SERVER_ID,
        SMSG_RETURN_SERVER_ID, SMSG_COMMAND_CHANGE_NAME_REQUEST, SMSG_COMMAND_CHANGE_NAME_RETURN>();
}
