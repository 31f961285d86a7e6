#include "Protocol/League/LeagueMsg.h"

#include "Tests/Protocol/MessageCheck.h"

#include <gtest/gtest.h>

TEST(LeagueMsg, Records)
{
    checkRecords<
        CMSG_CREATE_LEAGUE, CMSG_QUERY_LEAGUE, CMSG_RESP_LEAGUE_INFO_LIST, CMSG_QUERY_LEAGUE_PAGE,
        CMSG_APPLY_ENTER_LEAGUE, CMSG_UNAPPLY_ENTER_LEAGUE, CMSG_APPLY_ENTER_LEAGUE_FAST,
        CMSG_APPLY_ENTER_LEAGUE_FAST_RETURN, CMSG_MODIFY_LEAGUE_NUMBER_VALUE, CMSG_MODIFY_LEAGUE_STRING_VALUE,
        CMSG_SYNC_LEAGUE_NUMBER_VALUE, CMSG_SYNC_LEAGUE_STRING_VALUE, CMSG_SYNC_OWNER_LEAGUE_INFO,
        CMSG_INVITE_ENTER_LEAGUE, CMSG_SYNC_LEAGUE_MEMBER_NEW, CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW,
        CMSG_QUERY_LEAGUE_MONEY_REQUEST, CMSG_QUERY_LEAGUE_MONEY_RETURN, CMSG_EXIT_LEAGUE,
        CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE, CMSG_NOTIFY_LEAVE_LEAGUE, CMSG_LEAGUE_ERROR,
        CMSG_QUERY_LEAGUE_MEMBER_INFO, CMSG_LEAGUE_PANEL_CLOSE, CMSG_CHANGE_LEAGUE_MEMBER_LEVEL_NAME,
        CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME, CMSG_READ_LEAGUE_INVITE, CMSG_ADD_LEAGUE_INVITE,
        CMSG_SYNC_LEAGUE_INVITE, CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT, CMSG_CHANGE_MEMBER_POWER,
        CMSG_CHANGE_LEAGUE_LEADER, CMSG_KICK_MEMBER, CMSG_QUERY_OTHER_LEAGUE_INFO, CMSG_CHANGE_LEAGUE_POSTION,
        CMSG_SYNC_OTHER_LEAGUE_INFO, CMSG_QUERY_OTHER_LEAGUE_MEMBER, CMSG_SYNC_OTHER_LEAGUE_MEMBER,
        CMSG_HANDLE_APPLY_ENTER_LEAGUE, CMSG_HANDLE_APPLY_ENTER_LEAGUE_EX,
        CMSG_HANDLE_APPLY_ENTER_LEAGUE_REPLY_EX, CMSG_HANDLE_INVITE_ENTER_LEAGUE, CMSG_NOTIFY_REFUSE_INVITE,
        CMSG_QUERY_LEAGUE_BATTLE, CMSG_QUERY_LEAGUE_BATTLE_RECORD, CMSG_SYNC_LEAGUE_BATTLE_RECORD,
        CMSG_NOTIFY_LEAGUE_BATTLE_COUNT, CMSG_REQUEST_BROADCAST_INVITE, CMSG_LEAGUE_MEMBER_INFO_REQUEST,
        CMSG_QUERY_LEAGUE_INVITE, CMSG_QUERY_LEAGUE_INVITE_PAGE, CMSG_RESP_LEAGUE_INVITE_LIST,
        CMSG_APPLY_ENTER_LEAGUE_EX, CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT, CMSG_LEAGUE_RANK_REQUEST,
        CMSG_LEAGUE_RANK_RESPONSE, CMSG_LEAGUE_SET_COLOR_REQUEST, CMSG_LEAGUE_SET_COLOR_RETURN,
        CMSG_QUERY_LEAGUE_RECHARGE_ACTION, CMSG_SYNC_LEAGUE_RECHARGE_ACTION,
        CMSG_SYNC_LEAGUE_BOSS_ACTION_CONFIG, CMSG_QUERY_RECOMMEND_LEAGUE_REQUEST,
        CMSG_QUERY_RECOMMEND_LEAGUE_RETURN>();
    reads(
        "the value needs a thirteenth byte", "0c00 ad06 04 01000000000000",
        CMSG_MODIFY_LEAGUE_NUMBER_VALUE{.attrType = ELeagueAttrType::Language});
    reads(
        "a reply without its last byte", "0c00 ac06 0700000000000000",
        CMSG_APPLY_ENTER_LEAGUE_FAST_RETURN{.leagueId = 7});
    reads(
        "the later adviser of a position counts",
        "2600 e606 00000000 0200 01000000 0500000000000000 01000000 0600000000000000 00000000",
        CMSG_LEAGUE_RANK_RESPONSE{.rankEntries = {{1, 6}}});
}

static const std::string emptyCore(63, '\0'); // the league's first 15 fields

TEST(LeagueMsg, AListOfLeaguesIsAsLongAsItsSecondCount)
{
    const std::string league = emptyCore + std::string(11, '\0');
    const auto leaguesIn = [&](const char* second) {
        std::string frame = bytesOf("0000 a706 01 0100") + league + bytesOf(second);
        frame[0] = char(frame.size());
        CMSG_RESP_LEAGUE_INFO_LIST list;
        getData(list, frame.data());
        return list.leagues;
    };
    const auto two = leaguesIn("0200 0000 0100 01 0500000000000000 08 09");
    ASSERT_EQ(two.size(), 2u);
    EXPECT_EQ(two[1].advisers.at(1), 5u);
    EXPECT_EQ(two[1].attrValue3, 9);
    EXPECT_EQ(leaguesIn("0000").size(), 0u);
}

TEST(LeagueMsg, BattlesAndPortraitsFollowTheOwnLeague)
{
    const std::string empty = packed(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{.league = {.attrValue3 = 3}});
    EXPECT_EQ(empty.substr(empty.size() - 5), bytesOf("0000 0000 03")); // advisers, members again, attrValue3

    const std::string one = packed(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = {.attrValue3 = 3}, .members = {{.inBattle = 1, .inBattleEndTime = 2, .portraitId = 4}}});
    EXPECT_EQ(one.substr(one.size() - 18), bytesOf("0000 0100 01 0200000000000000 04000000 03"));
    CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW got;
    getData(got, one.data());
    EXPECT_EQ(got.members.at(0).inBattleEndTime, 2u);
    EXPECT_EQ(got.members.at(0).portraitId, 4u);

    std::string more = one;
    more[more.size() - 16] = 2; // counts two members the second time
    CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW held;
    getData(held, more.data());
    EXPECT_EQ(held.members.size(), 1u);
    EXPECT_EQ(held.members.at(0).portraitId, 4u);
    EXPECT_EQ(held.league.attrValue3, 3);
}
