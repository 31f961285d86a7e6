// The people of the county are the same wherever the player meets them.
#include "LocalServer/County.h"

#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/RankMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

TEST_F(LeagueAtHome, ALordIsTheSameInTheRankingAndOnHisPage)
{
    CMSG_RANK_INFO_RETURN list;
    ExtraAttributeData page;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_RANK_INFO_RETURN>(this, [&](const auto& m) { list = m; });
    messages.registerListener<CMSG_SYN_OTHER_EXTRA_ATTRIBUTE>(this, [&](const auto& m) { page = m.data; });
    constexpr int kPower = 1, kKills = 2;
    for (const int type : {kPower, kKills}) {
        send(CMSG_RANK_INFO_REQUEST{.rankType = type});
        ASSERT_FALSE(list.ranks.empty());
        for (const RankInfo& row : list.ranks) {
            if (int64_t(row.id) == server.playerId) continue;
            send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = row.id});
            EXPECT_EQ(page.name, row.name);
            EXPECT_EQ(page.infoText2, row.leagueText) << row.name;
            EXPECT_EQ(int(page.infoValue5), row.iconId) << row.name;
            EXPECT_EQ(type == kPower ? page.infoCount1 : page.infoCount2, row.value) << row.name;
        }
    }
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoIsSentAwayHasNoLeagueAnywhere)
{
    std::string onPage = "?", onMap = "?";
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYN_OTHER_EXTRA_ATTRIBUTE>(
        this, [&](const auto& m) { onPage = m.data.infoText2; });
    messages.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        for (const auto& castle : m.castles)
            if (castle.objectId == County::kNettle.id) onMap = castle.leagueShortName;
    });
    const auto look = [&] {
        send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = uint64_t(County::kNettle.id)});
        tellCastles(server);
        run(0);
    };
    look();
    EXPECT_EQ(onPage + onMap, "SPNSPN");
    send(CMSG_KICK_MEMBER{.playerId = uint64_t(County::kNettle.id)});
    look();
    EXPECT_EQ(onPage + onMap, "");
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, TheLeaguesPageKnowsWhatThePlayerHasBecome)
{
    SLeagueMemberInfo self;
    uint64_t power = 0; // of all
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_MEMBER_NEW>(this, [&](const auto& m) { self = m.member; });
    messages.registerListener<CMSG_SYNC_OWNER_LEAGUE_INFO>(
        this, [&](const auto& m) { power = m.league.power; });
    send(CMSG_QUERY_LEAGUE_MEMBER_INFO{}); // as its screens do
    const uint64_t before = self.power, allBefore = power;
    constexpr int kPower = 12;
    server.earn(kPower, 500);
    send(CMSG_CHANGE_NAME_REQUEST{.newName = "Merrit the Tall"});
    send(CMSG_QUERY_LEAGUE_MEMBER_INFO{});
    EXPECT_EQ(self.playerName, "Merrit the Tall");
    EXPECT_EQ(self.power, before + 500);
    EXPECT_EQ(power, allBefore + 500);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatIsWrittenOnTheBoardHasNoNumberOfTheChat)
{
    std::set<uint64_t> said, written; // a translation knows its line by the number alone
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_CHAT_HISTORY>(this, [&](const auto& m) {
        for (const ChatHistory& line : m.messages)
            if (line.eChannel != eCC_Group) said.insert(line.un64Id);
    });
    messages.registerListener<CMSG_LEAGUE_BOARD_RETURN>(this, [&](const auto& m) {
        for (const ChatHistory& line : m.messages)
            written.insert(line.un64Id);
    });
    enter();
    send(CMSG_LEAGUE_BOARD_REQUEST{.leagueId = uint64_t(County::kSpoons.id), .requestType = 1});
    EXPECT_FALSE(said.empty());
    EXPECT_FALSE(written.empty());
    for (const uint64_t line : written)
        EXPECT_FALSE(said.contains(line)) << line;
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AnAdviserWhoBecomesLeaderAdvisesNoLonger)
{
    const auto& league = ownLeague(server);
    ASSERT_FALSE(league.advisers.empty());
    const uint64_t adviser = league.advisers.begin()->second;
    send(CMSG_CHANGE_LEAGUE_LEADER{.playerId = adviser});
    EXPECT_EQ(league.leader, adviser);
    for (const auto& [post, player] : league.advisers)
        EXPECT_NE(player, adviser);
}
