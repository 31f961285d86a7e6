#include "Protocol/Map/MapBattleMsg.h"

#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(MapBattleMsg, Records)
{
    checkRecords<
        CMSG_QUERY_BUILDUP_BATTLE_ATK_TIME, CMSG_SYNC_BUILDUP_BATTLE_ATK_TIME, CMSG_SYNC_BATTLE_INFO,
        CMSG_REQUEST_BATTLE_TARGET, CMSG_RESPONSE_BATTLE_TARGET, CMSG_SYNC_DEFEND_HERO_INFO_NEW,
        CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW, CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW,
        CMSG_SYNC_DOMINION_DETAIL_INFO_NEW, CMSG_SYNC_DOMINION_DEFEND_INFO_NEW>();

    const SMarchArmyInfo army{1, 2, 3, 4, 5, 6, 0}, first{1, 2, 3, 4, 5, 6, 9}, second{1, 2, 3, 4, 5, 6, 8};
    const std::string bytes = "01000000 02 03000000 04000000 05000000 06000000",
                      player = "0100000000000000 0000 00000000";
    reads(
        "the attackers' armies take the extra values first",
        ("9900 f209 00000000 0100 00 0000000000000000 00 00000000 00000000 0000 0000 0000 0000 00000000 0000 "
         "0100" +
         player + "0100" + bytes + "0100" + player + "0200" + bytes + bytes + "0000 0200 09000000 08000000")
            .c_str(),
        CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
            .buildupBattles = {
                {.attackers = {{1, "", 0, {first}}}, .defenders = {{1, "", 0, {second, army}}}}}});
}
