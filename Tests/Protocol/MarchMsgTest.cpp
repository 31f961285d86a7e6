#include "Protocol/Map/MarchMsg.h"

#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/Servers/WatchTowerServerMsg.h"
#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(MarchMsg, Records)
{
    checkRecords<
        CMSG_SYNC_REMOVE_MARCH, CMSG_NOTIFY_OWNER_MARCH, CMSG_START_MARCH, CMSG_CANCEL_MARCH,
        CMSG_NOTIFY_COLLECT_INFO, CMSG_NOTIFY_STOP_COLLECT, CMSG_NOTIFY_MARCH_END, CMSG_NOTIFY_CANCEL_COLLECT,
        CMSG_MARCH_USE_ITEM, CMSG_QUERY_MARCH_ARMY_INFO, CMSG_START_MARCH_EX, CMSG_SYNC_MARCH_NEW,
        CMSG_SYNC_MARCH_ARMY_INFO_NEW, CMSG_SELF_MARCH_QUEUE_REQUEST, CMSG_SELF_MARCH_QUEUE_RETURN,
        CMSG_SYNC_RUN_ATTACK_MARCH>();

    SMarchSyncInfo march;
    march.copyFrom(
        {.marchId = 1, .marchType = 2, .destTileY = 3, .marchFlag = 4, .marchRefId = 5, .originTileY = 6});
    march.travelled = 7;
    const std::string route =
        "0100000000000000 0000 0000000000000000 02 00000000 0000 0000 0000 0300 07000000 0000 0000";
    packs(
        "an own march ends with two fields of its base",
        CMSG_NOTIFY_OWNER_MARCH{.march = march, .ownerMarchValue = 8},
        ("3800 c609" + route + "08000000 04 0500000000000000").c_str());
    reads(
        "an own march without them", ("2f00 c609" + route + "08000000").c_str(),
        CMSG_NOTIFY_OWNER_MARCH{
            .march = {{.marchId = 1, .marchType = 2, .destTileY = 3}, 7}, .ownerMarchValue = 8});

    // The armies' extra values come last, one after the other as long as there are any.
    const SMarchArmyInfo army{1, 2, 3, 4, 5, 6, 0}, first{1, 2, 3, 4, 5, 6, 7}, second{1, 2, 3, 4, 5, 6, 8};
    const std::string bytes = "01000000 02 03000000 04000000 05000000 06000000";
    reads(
        "armies of two marches, extra values for the first two",
        ("5900 f009 0000 0200 0100" + bytes + "0200" + bytes + bytes + "0000 0000 0200 07000000 08000000")
            .c_str(),
        CMSG_SYNC_MARCH_NEW{.marchArmies = {{0, {first}}, {0, {second, army}}}});
    reads(
        "a queue takes extra values only if all armies have one",
        ("3700 f809 0200" + bytes + bytes + "00 0100 07000000").c_str(),
        CMSG_SELF_MARCH_QUEUE_RETURN{.armies = {army, army}});
}

TEST(WatchTowerMsg, Records)
{
    checkRecords<CMSG_FIGHT_RECORD_REQUEST, CMSG_SYN_FIGHT_RECORD, CMSG_TOWER_MILITARY_SITUATION>();
}

TEST(WatchTowerServerMsg, Records)
{
    checkRecords<
        SMSG_MARCH_INFO_REQUEST, SMSG_MARCH_INFO_RETURN, SMSG_MARCH_INFORMATION_REQUEST,
        SMSG_MARCH_INFORMATION_RESPONSE>();
}
