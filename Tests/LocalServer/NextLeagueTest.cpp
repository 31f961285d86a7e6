// What changes at home when the player comes into another league, or his league is called anew.
#include "LocalServer/County.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/RankMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

// Follows what the server holds and tells about leagues when the player leaves one, joins another
// or changes his own. Most tests send the exit, then the application with a little time for it to
// be accepted, and then ask for what they want to see. Listeners gather the answers into locals,
// which are compared with the server's own data or with the County's people and leagues. They are
// registered under the fixture and removed at the end of each test that has them.
TEST_F(LeagueAtHome, WhoJoinsALeagueSharesItsDominionsAndItsKing)
{
    constexpr int kSpoons = 3, kGrapes = 13;
    uint64_t king = 0;
    std::set<int> told;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_KING_INFO>(
        this, [&](const auto& m) { king = uint64_t(m.kingPlayerId); });
    // Each message is taken as the whole list, so the old one is cleared; otherwise the dominions
    // of the league he has left would stay in the set.
    messages.registerListener<CMSG_SYNC_DOMINION_INFO>(this, [&](const auto& m) {
        told.clear();
        for (const auto& one : m.dominions)
            told.insert(int(one.dominionId));
    });
    EXPECT_TRUE(isKing(server));
    // The Spoons, his first league, come last, so that he is back among them when the posts are
    // looked at after the loop.
    const std::pair<const County::League&, std::set<int>> leagues[] = {
        {County::kGrapes, {11, kGrapes, 14, 4002, 4003}}, {County::kSpoons, {kSpoons, kThrone}}};
    for (const auto& [league, dominions] : leagues) {
        send(CMSG_EXIT_LEAGUE{});
        // The crown goes with the exit itself, before any new league is chosen. The next message
        // gives the server time to tell who is king now.
        EXPECT_FALSE(isKing(server));
        send(CMSG_KEEP_LIVE_TEST{}, 1);
        EXPECT_EQ(king, uint64_t(County::kMarrow.id));
        send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(league.id)}, 5);
        send(CMSG_QUERY_DOMINION_INFO{});
        EXPECT_EQ(told, dominions) << league.name;
        // Dominion 3 stays with the Spoons and 13 with the Grapes in both rounds: his coming and
        // going moves him, not the land.
        for (const int id : {kSpoons, kGrapes})
            EXPECT_EQ(holderOf(server, id).first.id, (id == kSpoons ? County::kSpoons : County::kGrapes).id);
        EXPECT_EQ(king, uint64_t(County::kMarrow.id)) << "not somebody who has just come";
    }
    // Back in his old league he finds the king's post held by the one who followed him; returning
    // doesn't give him the throne again.
    EXPECT_EQ(ownLeague(server).posts[king], kKingsPost);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatItHasWonStaysItsOwnWhenThePlayerLeaves)
{
    constexpr int kMillHill = 7, kFerryGate = 3;
    takeDominion(server, kMillHill);
    loseDominion(server, kFerryGate);
    // This is a reference to the live data, so each round of the loop sees the levels as the last
    // change of league has left them.
    const auto& levels = server.data<OwnDominions>("Dominions").levels;
    for (const County::League& league : {County::kGrapes, County::kSpoons}) {
        send(CMSG_EXIT_LEAGUE{});
        send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(league.id)}, 5);
        send(CMSG_QUERY_DOMINION_INFO{});
        EXPECT_EQ(holderOf(server, kMillHill).first.id, County::kSpoons.id);
        // The Spoons hold the mill hill in both rounds, but it is among his own dominions only
        // while he is one of them: not with the Grapes, and again once he is back.
        EXPECT_EQ(levels.contains(kMillHill), league.id == County::kSpoons.id);
        // An id of 0 means that nobody holds it. What was lost before he left must not return with
        // any change of league.
        EXPECT_EQ(holderOf(server, kFerryGate).first.id, 0);
    }
}

TEST_F(LeagueAtHome, APostThatWasGivenLatelyIsClosed)
{
    constexpr int kFerryGate = 3, kStillWarm = 4;
    int64_t toldEnd = 0, listedEnd = 0;
    int result = -1;
    auto& messages = MessageSubject::singleton();
    // The end is taken only from an answer that succeeded and names a post. Taking somebody out of
    // his post, with post 0, thus leaves the end that was told for post 2 as it is.
    messages.registerListener<CMSG_SET_DOMINION_OFFICIAL_RESULT>(this, [&](const auto& m) {
        result = m.result;
        if (!m.result && m.dominionPlaceId) toldEnd = m.coolDownEndTime;
    });
    messages.registerListener<CMSG_SYNC_DOMINION_OFFICIAL_INFO>(this, [&](const auto& m) {
        for (const auto& one : m.officials)
            if (one.dominionPlaceId == 2) listedEnd = one.coolDownEndTime;
    });
    // Post 0 takes the post away again, so give(2) followed by give(0) leaves post 2 empty but not
    // yet open to anybody.
    const auto give = [&](int post) {
        send(CMSG_SET_DOMINION_OFFICIAL{
            .dominionId = kFerryGate, .dominionPlaceId = post, .playerId = County::kPike.id});
        return result;
    };
    EXPECT_EQ(give(2), 0);
    EXPECT_EQ(give(0), 0);
    send(CMSG_QUERY_DOMINION_OFFICIAL_INFO{.dominionId = kFerryGate});
    EXPECT_GT(toldEnd, server.now());
    EXPECT_EQ(listedEnd, toldEnd) << "the free post is told, too";
    EXPECT_EQ(give(2), kStillWarm);
    // Time runs exactly to the end that was told, and at that moment the post must be open: the
    // end itself no longer belongs to the wait.
    run(double(toldEnd - server.now()));
    EXPECT_EQ(give(2), 0);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ItsLettersStandBeforeItsMembersNamesOnTheMap)
{
    std::map<int64_t, std::string> letters;
    // A later message overwrites the letters of the same castle. The map is not asked for in this
    // test, so each change has to send the castles by itself.
    MessageSubject::singleton().registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        for (const auto& castle : m.castles)
            letters[castle.objectId] = castle.leagueShortName;
    });
    const auto expect = [&](const std::string& own, const std::string& friends) {
        EXPECT_EQ(letters[server.playerId], own);
        EXPECT_EQ(letters[County::kMarrow.id], friends);
    };
    send(CMSG_MODIFY_LEAGUE_STRING_VALUE{.attrType = ELeagueAttrType::ShortName, .stringValue = "LDL"});
    expect("LDL", "LDL");
    send(CMSG_KICK_MEMBER{.playerId = uint64_t(County::kButtons.id)});
    EXPECT_EQ(letters[County::kButtons.id], "");
    send(CMSG_EXIT_LEAGUE{});
    // After the exit he bears no letters, and his friend goes from "LDL" back to the letters the
    // County gives the Spoons: the change doesn't outlast his leaving.
    expect("", County::kSpoons.shortName);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoAsksItForAPartnerMarriesIntoIt)
{
    std::string league;
    MessageSubject::singleton().registerListener<CMSG_WIFE_CHILD_MARRY_ACCEPT_RETURN>(
        this, [&](const auto& m) { league = m.partner.leagueName; });
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(County::kGrapes.id)}, 5);
    // The request is a line in the league's chat whose extension carries the child's number. It
    // names no partner, so whoever answers must come from the league he has just joined.
    send(CMSG_CHAT_SEND{.channel = eCC_League, .extension = R"({"type":27,"ChildID":9002})"}, 15);
    EXPECT_EQ(league, County::kGrapes.shortName);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, SomebodyAnswersWhoeverPaysToLookForMembers)
{
    OwnLeague& league = ownLeague(server);
    // The first round leaves an applicant behind. He is in the copy made for the second round, so
    // only the newest player is judged there.
    for (const bool opensAtOnce : {false, true}) {
        league.autoJoin = opensAtOnce;
        const auto before = league.ranks;
        send(CMSG_REQUEST_BROADCAST_INVITE{}, 20);
        ASSERT_EQ(league.ranks.size(), before.size() + 1);
        // Whoever was there before is passed over by the first half of the condition. The one
        // newcomer must rank above kApplicant if the league opens at once, and must not if it
        // doesn't.
        for (const auto& [player, rank] : league.ranks)
            EXPECT_TRUE(before.contains(player) || (rank > kApplicant) == opensAtOnce) << player;
    }
}

TEST_F(LeagueAtHome, ItHelpsAlsoWithWhatHeHasBegunBefore)
{
    enum { kBuilding, kResearch };
    constexpr int kUpgrade = 8;
    std::map<int, int> helps;
    MessageSubject::singleton().registerListener<CMSG_NOTIFY_BE_LEAGUE_HELP>(
        this, [&](const auto& m) { ++helps[m.kind]; });
    // The upgrade begins while he has no league, and a minute passes without help. Only then does
    // he join, so the help counted later is for work that is older than his membership.
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgrade, .position = 2}, 60);
    EXPECT_TRUE(helps.empty());
    send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(County::kGrapes.id)}, 5);
    send(CMSG_QUERY_LEAGUE_HELP{}, 60);
    // Two helps are expected for each kind. The research is not begun in this test, so it has to
    // be under way already.
    EXPECT_EQ(helps, (std::map<int, int>{{kBuilding, 2}, {kResearch, 2}}));
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, ItsMembersAskHimForHelpDefendItsDominionsAndHaveWorkedForIt)
{
    std::map<std::string, std::set<uint64_t>> people;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_HELP>(this, [&](const auto& m) {
        for (const auto& one : m.requests)
            people["help"].insert(one.playerId);
    });
    messages.registerListener<CMSG_SYNC_DOMINION_DEFEND_INFO_NEW>(this, [&](const auto& m) {
        for (const auto& one : m.defenders)
            people["land"].insert(uint64_t(one.playerId));
    });
    // Only those with some warfare to their name are taken, and the player himself is left out, so
    // that his own work can't stand for that of the others.
    messages.registerListener<CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN>(this, [&](const auto& m) {
        for (const auto& one : m.members)
            if (one.warfareAll && int64_t(one.playerId) != server.playerId)
                people["work"].insert(one.playerId);
    });
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(County::kGrapes.id)}, 5);
    // What came before or during the change of league is dropped, since names from the old league
    // would fail the check below.
    people.clear();
    send(CMSG_QUERY_LEAGUE_HELP{});
    send(CMSG_QUERY_DOMINION_DEFEND_INFO{.dominionId = 13});
    send(CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST{});
    // A key comes into being only when a person is put under it, so a size of 3 means that each of
    // the three answers named at least one.
    EXPECT_EQ(people.size(), 3u);
    for (const auto& [what, who] : people)
        for (const uint64_t one : who)
            EXPECT_TRUE(ownLeague(server).ranks.contains(one)) << what << ' ' << one;
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatTheOthersSayIsSaidOnceAndStays)
{
    std::map<uint64_t, std::string> lines;
    auto& messages = MessageSubject::singleton();
    // Lines are kept by their id: one that is sent again replaces itself, while the same words
    // under a new id count as a second line.
    messages.registerListener<CMSG_CHAT_HISTORY>(this, [&](const auto& m) {
        for (const auto& line : m.messages)
            lines[line.un64Id] = line.strContent;
    });
    const auto count = [&](const std::string& begin) {
        return std::ranges::count_if(lines, [&](const auto& line) { return line.second.starts_with(begin); });
    };
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(County::kSpoons.id)}, 5);
    send(CMSG_KEEP_LIVE_TEST{}, 1);
    EXPECT_EQ(count("Welcome!"), 1);
    // The map is sorted by id, so its last key is the newest line so far, and what is said later
    // is looked for above it.
    const uint64_t before = lines.rbegin()->first;
    lines.clear();
    for (int day = 0; day < 3; ++day)
        server.obey("/midnight"), run(60);
    // The lines were cleared, so this welcome has come with a history sent since then: it is still
    // kept, and three midnights have not added another.
    EXPECT_EQ(count("Welcome!"), 1);
    std::set<std::string> ofTheDays;
    // Only lines newer than the mark are looked at. The insertion fails for words already in the
    // set, so no two of them may be alike, and three days must give exactly three.
    for (auto line = lines.upper_bound(before); line != lines.end(); ++line)
        EXPECT_TRUE(ofTheDays.insert(line->second).second) << line->second;
    EXPECT_EQ(ofTheDays.size(), 3u);
    messages.unregisterListener(this);
}
