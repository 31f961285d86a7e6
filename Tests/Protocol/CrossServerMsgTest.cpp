#include "Protocol/Servers/CrossServerMsg.h"

#include "Protocol/Servers/BossServerMsg.h"
#include "Protocol/Servers/GameEventPushServerMsg.h"
#include "Protocol/Servers/InviteServerMsg.h"
#include "Protocol/Servers/LeagueBossServerMsg.h"
#include "Protocol/Servers/MigrationServerMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(CrossServerMessages, CrossServer)
{
    checkRecords<
        SMSG_ROUTE_OTHER_SERVER_CLIENT, SMSG_START_LOOK_OTHER_SERVER, SMSG_END_LOOK_OTHER_SERVER,
        SMSG_MODIFY_MARCH_RESOURCE, SMSG_TRANSFER_BY_HARBOR, SMSG_REMOTE_HARBOR_MARCH_BACK,
        SMSG_REQUEST_WORLD_DOMINION_PLAYER_INFO, SMSG_REQUEST_WORLD_PLAYER_INFO,
        SMSG_NOTIFY_INC_BATTLE_VERSION, SMSG_RESPONSE_WORLD_DOMINION_PLAYER_INFO,
        SMSG_RESPONSE_WORLD_PLAYER_INFO, SMSG_REQUEST_OTHER_SERVER_LEAGUE_INFO,
        SMSG_REQUEST_OTHER_SERVER_LEAGUE_MEMBER, SMSG_IMM_HARBOR_ARMY_BACK, SMSG_CROSS_ROLE_RESOURCE,
        SMSG_QUERY_OTHER_SERVER_ALL_DOMINION_INFO>();

    const std::string numbers(108, '0');
    const SMarchArmyInfo first{.heroId = 1, .armyExtra = 7}, second{.heroId = 2, .armyExtra = 8};
    const std::string armies =
        "0000 0100 01000000 00 00000000 00000000 00000000 00000000"
        "0100 0300000000000000 0100 02000000 00 00000000 00000000 00000000 00000000 00 00";
    packs(
        "the extra values of all armies at the end",
        SMSG_TRANSFER_BY_HARBOR{.armies = {first}, .armyGroups = {{3, {second}}}},
        ("8000 6a53" + numbers + armies + "0200 07000000 08000000").c_str());
    reads(
        "fewer extra values than armies", ("7c00 6a53" + numbers + armies + "0100 07000000").c_str(),
        SMSG_TRANSFER_BY_HARBOR{.armies = {first}, .armyGroups = {{3, {{.heroId = 2}}}}});
    packs(
        "a player in short",
        SMSG_RESPONSE_WORLD_DOMINION_PLAYER_INFO{
            .value = 1, .playerInfo = {.id = 9, .value3 = 7, .value4 = 8, .value = 6, .id2 = 5}},
        "2400 6f53 01000000 00000000 00000000 0000 0500000000000000 06000000 0700 0800 0000");
    reads(
        "the last pair repeats", "1a00 6d53 00000000 00000000 0000 0300 0500000000000000 0600",
        SMSG_REQUEST_WORLD_PLAYER_INFO{.pairs = {{5, 6}, {5, 6}, {5, 6}}});
}

TEST(CrossServerMessages, MigrationServer)
{
    checkRecords<
        SMSG_PLAYER_MIGRATE, SMSG_PLAYER_MIGRATE_RESULT, SMSG_PLAYER_INVALID, SMSG_PLAYER_INVALID_RESULT,
        SMSG_PLAYER_MIGRATE_CHECK, SMSG_PLAYER_MIGRATE_CHECK_RESULT, SMSG_PLAYER_MIGRATE_GET_RANK,
        SMSG_PLAYER_MIGRATE_GET_RANK_RESULT>();
}

TEST(CrossServerMessages, GameEventPushServer)
{
    checkRecords<SMSG_GAME_EVENT_PUSH, SMSG_PUSH_MSG>();
}

TEST(CrossServerMessages, BossServer)
{
    checkRecords<SMSG_ATTACK_BOSS_RESULT, SMSG_REFRESH_BOSS, SMSG_CREATE_BOSS, SMSG_DETELE_BOSS>();

    reads("a negative count means none", "0a00 f155 ffff 01000000", SMSG_REFRESH_BOSS{});
}

TEST(CrossServerMessages, LeagueBossServer)
{
    checkRecords<
        SMSG_LEAGUE_BOSS_CREATE_REQUEST, SMSG_LEAGUE_BOSS_CREATE_RETURN, SMSG_ADD_LEAGUE_BOSS,
        SMSG_UPDATE_LEAGUE_BOSS, SMSG_DELETE_LEAGUE_BOSS>();
}

TEST(CrossServerMessages, InviteServer)
{
    checkRecords<
        SMSG_FB_INVITE_REQUEST, SMSG_FB_INVITE_RESP, SMSG_INVITER_CHARGE_GOLD, SMSG_INVITER_CITY_LEVELUPGRADE,
        SMSG_INVITER_CHANGE_NAME>();
}
