// The people of the county are the same wherever the player meets them.
#include "LocalServer/County.h"

#include "Base/DateTime.h"
#include "Engine/Core/Json.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Events/RushRankMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/League/LeagueBoardMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/FriendMsg.h"
#include "Protocol/Social/GroupChatMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Social/RankMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

// Plays the part of the game client against the local server and checks that a person, league or
// letter looks the same through whichever message it is asked for, also after it has changed. A
// test registers listeners that store answers in its own locals, sends requests, and compares what
// was stored as soon as send returns, so the answers must have arrived by then. Some tests also
// set or read the server's state directly. enter brings what a login brings, such as the chat
// history, and sleep or run let time pass where the outcome depends on it. Listeners are
// registered under the fixture's own pointer and removed by it.
TEST_F(LeagueAtHome, ALordIsTheSameInTheRankingAndOnHisPage)
{
    CMSG_RANK_INFO_RETURN list;
    ExtraAttributeData page;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_RANK_INFO_RETURN>(this, [&](const auto& m) { list = m; });
    messages.registerListener<CMSG_SYN_OTHER_EXTRA_ATTRIBUTE>(this, [&](const auto& m) { page = m.data; });
    constexpr int kPower = 1, kKills = 2, kWorldPower = 8;
    for (const int type : {kPower, kKills, kWorldPower}) {
        send(CMSG_RANK_INFO_REQUEST{.rankType = type});
        ASSERT_FALSE(list.ranks.empty());
        // The requests inside this loop must not bring another ranking: the listener would
        // overwrite list while its rows are being walked.
        for (const RankInfo& row : list.ranks) {
            if (int64_t(row.id) == server.playerId) continue;
            send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = row.id});
            EXPECT_EQ(page.name, row.name);
            // The ranking has one text where the page has two: with infoText2 "SPN" the row must
            // begin with "(SPN) ", and then comes infoText1. Without a league the row must be
            // empty, not "() ".
            const std::string league = "(" + page.infoText2 + ") " + page.infoText1;
            EXPECT_EQ(row.leagueText, page.leagueId ? league : "") << row.name;
            EXPECT_EQ(int(page.infoValue5), row.iconId) << row.name;
            // The kills stand in another count of the page than the power; types 1 and 8 are both
            // held against infoCount1.
            EXPECT_EQ(type == kKills ? page.infoCount2 : page.infoCount1, row.value) << row.name;
        }
    }
    // The listeners hold references to the locals above, so they have to go before those locals
    // do.
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoIsSentAwayHasNoLeagueAnywhere)
{
    // The question marks show who has not answered. A source that is silent in the first look
    // leaves its "?" in the joined string, and one that is silent in the second leaves the "SPN"
    // of the first, so neither can pass for the empty name.
    std::string onPage = "?", onMap = "?", inRace = "?", onRoad = "?";
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_NAME_INFO>(this, [&](const auto& m) { onRoad = m.leagueShortName; });
    messages.registerListener<CMSG_SYN_OTHER_EXTRA_ATTRIBUTE>(
        this, [&](const auto& m) { onPage = m.data.infoText2; });
    messages.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        for (const auto& castle : m.castles)
            if (castle.objectId == County::kNettle.id) onMap = castle.leagueShortName;
    });
    messages.registerListener<CMSG_SYNC_RUSH_ACTION>(this, [&](const auto& m) {
        for (const auto& one : m.ranks)
            if (one.id == County::kNettle.id) inRace = one.leagueName;
    });
    // Asks all four sources anew, as the strings change only when a message comes. The castles are
    // not asked for by a message: tellCastles makes the server send them, and run(0) follows
    // before anything is compared.
    const auto look = [&] {
        send(CMSG_QUERY_RUSH_ACTION{.rushIndex = 1});
        send(CMSG_QUERY_NAME_INFO{.playerId = County::kNettle.id});
        send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = uint64_t(County::kNettle.id)});
        tellCastles(server);
        run(0);
    };
    server.obey("/event 644 now");
    look();
    // Page, map, race and road in this order, three letters each, so a failure shows which of them
    // differs.
    EXPECT_EQ(onPage + onMap + inRace + onRoad, "SPNSPNSPNSPN");
    send(CMSG_KICK_MEMBER{.playerId = uint64_t(County::kNettle.id)});
    look();
    EXPECT_EQ(onPage + onMap + inRace + onRoad, "");
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AllCanSeeWhoseLordIsHeldAndByWhom)
{
    constexpr int kCaptured = 0x20; // a flag of castles
    std::map<int64_t, std::string> onMap, onPage;
    std::set<int64_t> held;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        // The flags are taken from the newest message alone, so a castle whose lord was freed
        // drops out. The signatures in onMap are overwritten one by one instead.
        held.clear();
        for (const auto& castle : m.castles) {
            // Kind and text are joined to be compared in one go: kind 1 with the text "SPN,Merrit
            // of Larkstead" gives "1SPN,Merrit of Larkstead", and kind 0 without a text gives "0".
            onMap[castle.objectId] = std::to_string(castle.signatureKind) + castle.signatureText;
            if (castle.stateFlags & kCaptured) held.insert(castle.objectId);
        }
    });
    messages.registerListener<CMSG_SYN_OTHER_EXTRA_ATTRIBUTE>(this, [&](const auto& m) {
        onPage[int64_t(m.data.playerId)] = std::to_string(m.data.signatureType) + m.data.signature;
    });
    tellCastles(server);
    run(0);
    // Should castles be told again meanwhile, the listener writes to onMap during this walk; a
    // std::map allows that, even if a new castle is added.
    for (const auto& [id, signature] : onMap)
        send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = uint64_t(id)});
    // Equal maps mean equal keys too, so a castle whose owner's page never came fails here just as
    // a differing signature does.
    EXPECT_EQ(onPage, onMap);
    EXPECT_EQ(onMap[County::kGrumbold.id], "1SPN,Merrit of Larkstead");
    EXPECT_TRUE(held.contains(County::kGrumbold.id));
    send(CMSG_LORD_RELEASE_LORD_REQUEST{.playerId = County::kGrumbold.id});
    // Nothing asks for the castles between the release and this check, so the server has to send
    // them of its own accord; otherwise held and onMap would still show the old state.
    EXPECT_FALSE(held.contains(County::kGrumbold.id)) << "at once";
    EXPECT_EQ(onMap[County::kGrumbold.id], "0");
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoWasAttackedHasFewerSoldiersForAnHour)
{
    const auto& baron = County::kGrumbold;
    // Reads the garrison from the server each time it is called, so the same lambda serves before,
    // between and after the attacks.
    const auto count = [&] {
        int64_t soldiers = 0;
        for (const auto& army : garrisonOf(server, baron))
            soldiers += army.soldierCount;
        return soldiers;
    };
    const int64_t all = count();
    for (const int64_t rest : {60, 3600}) { // the second time some are still in bed
        // Taken anew in each round: the second attack is measured against what the baron has left
        // after the short rest, not against his full number.
        const int64_t before = count();
        CMSG_START_MARCH attack{
            .marchType = kMarchAttack, .targetId = baron.id, .tileX = baron.x, .tileY = baron.y};
        attack.heroes.push_back({1, 500});
        send(attack, 60);
        EXPECT_LT(count(), before);
        run(double(rest));
    }
    // Exact equality, after two attacks and one long rest: no soldier may be lost for good, and
    // none may come back twice because the attacks overlapped.
    EXPECT_EQ(count(), all);
}

TEST_F(LeagueAtHome, TheLeaguesPageKnowsWhatThePlayerHasBecome)
{
    SLeagueMemberInfo self;
    uint64_t power = 0; // of all
    auto& messages = MessageSubject::singleton();
    // The newest member message wins, whoever it is about, so the checks below count on it being
    // the player's own.
    messages.registerListener<CMSG_SYNC_LEAGUE_MEMBER_NEW>(this, [&](const auto& m) { self = m.member; });
    messages.registerListener<CMSG_SYNC_OWNER_LEAGUE_INFO>(
        this, [&](const auto& m) { power = m.league.power; });
    // Gives the power of the player and of his league before anything is earned; without it both
    // would start from zero and the sums below would not fit.
    send(CMSG_QUERY_LEAGUE_MEMBER_INFO{}); // as its screens do
    const uint64_t before = self.power, allBefore = power;
    constexpr int kPower = 12;
    server.earn(kPower, 500);
    constexpr uint8_t kOtherFace = 7;
    send(CMSG_CHANGE_LORD_HEAD{.headId = kOtherFace});
    EXPECT_EQ(self.headId, kOtherFace); // without being asked
    send(CMSG_CHANGE_NAME_REQUEST{.newName = "Merrit the Tall"});
    EXPECT_EQ(self.playerName, "Merrit the Tall");
    send(CMSG_QUERY_LEAGUE_MEMBER_INFO{});
    // The same 500 must show once in his own power and once in the league's; the new face and name
    // must add nothing to either.
    EXPECT_EQ(self.power, before + 500);
    EXPECT_EQ(power, allBefore + 500);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AForbiddenNameIsRefusedAndCostsNothing)
{
    const std::string name = "Old turnipnose";
    constexpr uint64_t kWren = 9003;
    // One string for all answers keeps their order and number as well as their results, so a
    // missing or doubled answer shows too.
    std::string answers;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_CHANGE_NAME_RETURN>(
        this, [&](const auto& m) { answers += "lord " + std::to_string(m.result) + ' '; });
    messages.registerListener<CMSG_WIFE_CHILD_NAME_RETURN>(
        this, [&](const auto& m) { answers += "child " + std::to_string(m.result) + ' '; });
    messages.registerListener<CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT>(
        this, [&](const auto& m) { answers += "league " + std::to_string(m.result) + ' '; });
    const int64_t gold = server.has(kAttrGold);
    send(CMSG_CHANGE_NAME_REQUEST{.newName = name});
    send(CMSG_WIFE_CHILD_NAME_REQUEST{.childId = kWren, .name = name});
    send(CMSG_MODIFY_LEAGUE_STRING_VALUE{.attrType = ELeagueAttrType::LeagueName, .stringValue = name});
    // No listener waits for an answer to this one; only the gold, compared below, tells anything
    // about it.
    send(CMSG_CHANGE_SERVER_NAME_REQUEST{.serverName = name});
    EXPECT_EQ(answers, "lord 1 child 1 league 1 ");
    EXPECT_EQ(server.has(kAttrGold), gold);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ANewLordsFirstNameIsFree)
{
    constexpr int kAccountFlags = 23;
    // With the flags cleared the lord counts as one who has not yet chosen a name. The first
    // change has to leave its mark there or elsewhere, or the second would be free as well.
    server.setExtra(kAccountFlags, 0);
    const int64_t gold = server.has(kAttrGold);
    send(CMSG_CHANGE_NAME_REQUEST{.newName = "Oswin"});
    EXPECT_EQ(server.has(kAttrGold), gold);
    send(CMSG_CHANGE_NAME_REQUEST{.newName = "Osric"});
    // Only that something was paid is checked, not how much, so the price can change without
    // touching this.
    EXPECT_LT(server.has(kAttrGold), gold);
}

TEST_F(LeagueAtHome, WhatIsWrittenOnTheBoardHasNoNumberOfTheChat)
{
    std::set<uint64_t> said, written; // a translation knows its line by the number alone
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_CHAT_HISTORY>(this, [&](const auto& m) {
        // Lines of group chats are left out, so their numbers are not compared with those of the
        // board.
        for (const ChatHistory& line : m.messages)
            if (line.eChannel != eCC_Group) said.insert(line.un64Id);
    });
    messages.registerListener<CMSG_LEAGUE_BOARD_RETURN>(this, [&](const auto& m) {
        for (const ChatHistory& line : m.messages)
            written.insert(line.un64Id);
    });
    enter();
    send(CMSG_LEAGUE_BOARD_REQUEST{.leagueId = uint64_t(County::kSpoons.id), .requestType = 1});
    // Both sets must have something in them, or the loop below would find no shared number simply
    // because nothing was heard.
    EXPECT_FALSE(said.empty());
    EXPECT_FALSE(written.empty());
    for (const uint64_t line : written)
        EXPECT_FALSE(said.contains(line)) << line;
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhatTheCountySaysCanBeReadInBothLanguages)
{
    std::vector<std::string> said;
    auto& messages = MessageSubject::singleton();
    // One lambda serves two kinds of message, since both carry their lines in messages. Empty
    // lines and those that begin with a bracket are not collected, so they need no translation.
    const auto hear = [&](const auto& m) {
        for (const ChatHistory& line : m.messages)
            if (!line.strContent.empty() && !line.strContent.starts_with('['))
                said.push_back(line.strContent);
    };
    messages.registerListener<CMSG_CHAT_HISTORY>(this, hear);
    messages.registerListener<CMSG_LEAGUE_BOARD_RETURN>(this, hear);
    enter();
    send(CMSG_LEAGUE_BOARD_REQUEST{.leagueId = uint64_t(County::kSpoons.id), .requestType = 1});
    // Five empty lines in the open chat, with time after each for the county to speak. The
    // player's own lines have no content, so hear passes over them.
    for (int i = 0; i < 5; ++i)
        send(CMSG_CHAT_SEND{.channel = eCC_World}, 3);
    messages.unregisterListener(this);
    EXPECT_GT(said.size(), 15u);
    // Goes the way of a web request: the text is sent under the key 7, the header of the answer is
    // cut off after its blank line (the 4 is the length of that mark), and the translation is read
    // from under the same key.
    const auto translate = [this](const std::string& text, const char* language) {
        const std::string answer = server.answerWeb(
            std::string("POST /api/translate.php HTTP/1.1\r\n\r\ngameId=1&target=") + language +
            "&texts=[{\"7\":\"" + text + "\"}]");
        return parseJson(answer.substr(answer.find("\r\n\r\n") + 4))["data"]["7"]["t"].asString();
    };
    // A line fails when it gets the same answer as a word the county has no translation for. So
    // the word must stay unknown: were it ever added to the translations, this would no longer
    // find a forgotten line.
    const auto expectKnown = [&](const char* language, const char* unknownWord) {
        for (const std::string& line : said)
            EXPECT_NE(translate(line, language), translate(unknownWord, language)) << line;
    };
    expectKnown("ar", "Brr");
    expectKnown("en", "بررر");
}

TEST_F(LeagueAtHome, WhoWasAskedForFriendshipHimselfAsksNoLonger)
{
    constexpr uint64_t kTansy = 1006; // she would like to be a friend
    // Starts at -1 so that a count that never came is not taken for the 0 expected at the end.
    int asking = -1;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_FRIEND_APPLY_COUNT>(this, [&](const auto& m) { asking = m.count; });
    enter();
    EXPECT_EQ(asking, 1);
    // She has already asked him, so his own request must settle hers, and the new count must come
    // without a query.
    send(CMSG_FRIEND_APPLY_ADD_REQUEST{.playerId = kTansy}, 4);
    EXPECT_EQ(asking, 0);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoeverHasANameCanBeFoundByIt)
{
    std::vector<uint64_t> found;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_FRIEND_SEARCH_RETURN>(this, [&](const auto& m) {
        // Each answer replaces the last, so a person has to be found by his own name and not by an
        // earlier search.
        found.clear();
        for (const auto& one : m.players)
            found.push_back(one.playerId);
    });
    // One from each of four sources, as people who are listed in different places must all be
    // known to the search.
    for (const uint64_t id :
         {uint64_t(County::kPike.id), wanderers()[0], loners()[0], membersOf(4).begin()->first}) {
        send(CMSG_FRIEND_SEARCH_REQUEST{.name = findPerson(id).name, .byName = 1});
        EXPECT_TRUE(std::ranges::count(found, id)) << findPerson(id).name;
    }
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ALetterKeepsItsDate)
{
    constexpr int64_t kBattle = 1;
    // A set, so two equal dates count as one: the size is 1 only if the mailbox and the shared
    // letter agree.
    std::set<int64_t> dates;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_MAILBOX_MAIL>(
        this, [&](const auto& m) { dates.insert(m.mails.at(0).time); });
    messages.registerListener<CMSG_CHAT_READ_SHARE_MAIL_RESULT>(
        this, [&](const auto& m) { dates.insert(m.time); });
    // Time passes between the two readings, so a date reckoned from the moment of reading would
    // come out different the second time.
    send(CMSG_MAILBOX_MAIL_REQUEST{.mailIds = {{kBattle}}}, 100);
    send(CMSG_CHAT_READ_SHARE_MAIL{.mailId = kBattle});
    EXPECT_EQ(dates.size(), 1u);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ALetterSpeaksTheLanguageOfTheGame)
{
    constexpr int64_t kFestival = 4;
    std::set<std::string> titles;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_MAILBOX_MAIL>(
        this, [&](const auto& m) { titles.insert(m.mails.at(0).title); });
    for (const int language : {kEnglish, kArabic}) {
        // The language is told first and the same letter is then asked for again, so its title
        // must be chosen when it is sent, not when it was first written.
        send(CMSG_USERINFO_REQUEST{.language = uint8_t(language)}, 100);
        send(CMSG_MAILBOX_MAIL_REQUEST{.mailIds = {{kFestival}}}, 100);
    }
    EXPECT_EQ(titles, (std::set<std::string>{"The soup festival", "مهرجان الحساء"}));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoLogsInAnotherWayIsStillHimself)
{
    constexpr uint64_t kOther = 777;
    std::set<uint64_t> inGroup;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_GROUP_CHAT_INFO>(this, [&](const auto& m) {
        for (const GroupChatHead& head : m.groups.at(0).heads)
            inGroup.insert(head.playerId);
    });
    OwnLeague& league = ownLeague(server);
    // Copied before the login, so the checks below look for the id he had, whatever the server
    // holds by then.
    const auto self = uint64_t(server.playerId);
    // He gets a rank, the lead and the crown under the old id, so that each has to be carried over
    // to the new one.
    league.leader = self, league.ranks[self] = kLeader;
    server.isNewPlayer = true; // who has founded it
    crownEmperor(server, server.playerId);
    send(CMSG_ENTER_GAME_REQUEST{.playerId = kOther});
    enter();
    EXPECT_EQ(league.leader, kOther);
    EXPECT_EQ(league.ranks[kOther], kLeader);
    // The new id must take the place of the old one; if it were only added, the league would have
    // two leaders and one member too many.
    EXPECT_FALSE(league.ranks.contains(self));
    EXPECT_TRUE(inGroup.contains(kOther));
    EXPECT_FALSE(inGroup.contains(self));
    EXPECT_TRUE(isEmperor(server));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AnAdviserWhoBecomesLeaderAdvisesNoLonger)
{
    // A reference to the server's own league, so the checks after the change see its new state.
    const auto& league = ownLeague(server);
    ASSERT_FALSE(league.advisers.empty());
    // A copy, not a reference, because his entry among the advisers is expected to vanish with the
    // next message.
    const uint64_t adviser = league.advisers.begin()->second;
    send(CMSG_CHANGE_LEAGUE_LEADER{.playerId = adviser});
    EXPECT_EQ(league.leader, adviser);
    for (const auto& [post, player] : league.advisers)
        EXPECT_NE(player, adviser);
}

TEST_F(LeagueAtHome, WhatThePlayerSaidKeepsHisFrameAndBubble)
{
    ChatHistory line;
    MessageSubject::singleton().registerListener<CMSG_CHAT_HISTORY>(this, [&](const auto& m) {
        // The last line of his in the history is kept. Others speak there too, so the sender has
        // to be compared.
        for (const auto& one : m.messages)
            if (int64_t(one.un64SenderId) == server.playerId) line = one;
    });
    send(CMSG_CHANGE_CHAT_BOX{.chatBoxId = 2});
    send(CMSG_CHANGE_CHAT_BUBBLE{.bubbleId = 3});
    // Said after both changes and read back through enter, so the numbers must be stored with the
    // line in the history.
    send(CMSG_CHAT_SEND{.channel = eCC_World, .content = "Look at my new frame."});
    enter();
    EXPECT_EQ(line.nChatBoxID, 2);
    EXPECT_EQ(line.nChatBubbleID, 3);
    MessageSubject::singleton().unregisterListener(this);
}

TEST_F(LeagueAtHome, NobodyHasMorePointsThanTheLeagueOrGroupThatHeFightsFor)
{
    std::map<uint64_t, int64_t> points, sums, told; // of fighters, of a group's members, and of the group
    int64_t friends = -1;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN>(this, [&](const auto& m) {
        friends = 0;
        // Adds up the scores of those fighters who are in the player's league. If two of them have
        // 30 and 20 points, friends is 50, and the league's own score must be 50 or more.
        for (const auto& one : m.personalRanks)
            if (ownLeague(server).ranks.contains(one.ownerId)) friends += one.score;
        const auto own =
            std::ranges::find(m.leagueRanks, ownLeague(server).id, &SBattleMapActivityInfo::ownerId);
        // Ends only this listener when the league is missing, not the whole test, but it keeps the
        // next line from reading past the end.
        ASSERT_NE(own, m.leagueRanks.end());
        EXPECT_LE(friends, own->score);
    });
    messages.registerListener<CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN>(this, [&](const auto& m) {
        for (const auto& one : m.ranks)
            points[one.id] = one.score;
    });
    messages.registerListener<CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN>(this, [&](const auto& m) {
        // The answer names the members without using their points here; these come from the
        // ranking of players, so that must have been heard first. at throws for a member who is
        // not in it.
        for (const auto& one : m.members)
            sums[m.groupId] += points.at(one.playerId);
    });
    messages.registerListener<CMSG_WORLD_BATTLE_GROUP_RANK_RETURN>(this, [&](const auto& m) {
        for (const auto& one : m.ranks)
            told[one.id] = one.score;
    });
    send(CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST{});
    // Makes sure that the comparison in the listener was about real points, and that the 0 after
    // the next war is a change.
    EXPECT_GT(friends, 0);
    sleep(30 * kDaySec); // another war
    enter();
    send(CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_REQUEST{});
    EXPECT_EQ(friends, 0);
    send(CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST{});
    send(CMSG_WORLD_BATTLE_GROUP_RANK_REQUEST{});
    // Each group is asked once, because sums only grows: a second answer would double its total.
    for (const auto& [group, score] : told)
        send(CMSG_WORLD_BATTLE_GROUP_MEMBER_REQUEST{.groupId = group});
    EXPECT_EQ(told.size(), 3u);
    // Here the sums must fit exactly: members with 30 and 20 points need a group with 50, no more
    // and no less.
    EXPECT_EQ(sums, told);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ItsPageComesWithTheEnergyForItsBoxes) // which that message leaves out
{
    std::string heard;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_OWNER_LEAGUE_INFO>(this, [&](const auto&) { heard += "page "; });
    messages.registerListener<CMSG_SYNC_LEAGUE_NUMBER_VALUE>(
        this, [&](const auto& m) { heard += std::to_string(m.numberValue) + ' '; });
    send(CMSG_QUERY_LEAGUE_MEMBER_INFO{});
    // The order counts as much as the numbers: the page first, then its two values. Were they sent
    // ahead of it, this would read "640 1 page ".
    EXPECT_EQ(heard, "page 640 1 ");
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, WhoLooksAtHisOwnPageSeesWhatHeWearsAndIs)
{
    ExtraAttributeData page;
    CMSG_LORD_EQUIP_SYN pieces;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYN_OTHER_EXTRA_ATTRIBUTE>(this, [&](const auto& m) { page = m.data; });
    messages.registerListener<CMSG_LORD_EQUIP_SYN>(this, [&](const auto& m) { pieces = m; });
    // Brings the list of what he wears, which the page asked for next is compared with.
    enter();
    send(CMSG_GET_OTHER_EXTRA_ATTRIBUTE{.playerId = uint64_t(server.playerId)});
    // Stops here if the lengths differ, since the loop uses one index for both lists; it also
    // demands that both have the same order.
    ASSERT_EQ(page.entries.size(), pieces.worn.size());
    for (size_t i = 0; i < page.entries.size(); ++i) {
        EXPECT_EQ(page.entries[i].entryFlag, pieces.worn[i].slot);
        EXPECT_EQ(int(page.entries[i].entryValue2), pieces.worn[i].configId);
        EXPECT_EQ(int(page.entries[i].entryValue3), pieces.worn[i].gems[0]);
    }
    EXPECT_GT(page.infoValues[9], 0u) << "he is the king";
    EXPECT_EQ(page.infoValue6, 1) << "his title";
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ItsPeopleTakeTurnsAndGrowFromDayToDay)
{
    std::set<uint64_t> askers, before;
    std::vector<std::string> heard; // in the open chat
    uint64_t power = 0;
    sleep(86'400);
    // Sent before any listener is there, so the chat lines that come with it are not counted in
    // the first round.
    send(CMSG_QUERY_LEAGUE_HELP{}, 40); // after what a login brings
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_HELP>(this, [&](const auto& m) {
        askers.clear();
        for (const auto& one : m.requests)
            askers.insert(one.playerId);
    });
    messages.registerListener<CMSG_CHAT_HISTORY>(this, [&](const auto& m) {
        for (const auto& line : m.messages)
            heard.push_back(line.strContent);
    });
    // The day passes in the loop's last part, after the checks, so round 0 still belongs to the
    // day of the query above.
    for (int day = 0; day < 4; ++day, sleep(86'400)) {
        heard.clear();
        send(CMSG_QUERY_LEAGUE_HELP{}, 40);
        EXPECT_EQ(askers.size(), 2u);
        // exchange hands back yesterday's askers and stores today's in one step. In round 0 it
        // hands back an empty set; later the two askers may not be the same pair again, though one
        // of them may stay.
        EXPECT_NE(askers, std::exchange(before, askers));
        // Round 0 comes without a new day and must bring no line; each later round must bring
        // exactly one. heard is cleared after the sleep, so it has to come with the query.
        EXPECT_EQ(heard.size(), day ? 1u : 0u);
        const uint64_t now = powerOf(server, uint64_t(County::kMarrow.id));
        // The first round compares with 0; from then on each day's power must be above that of the
        // day before.
        EXPECT_GT(now, std::exchange(power, now));
    }
    messages.unregisterListener(this);
}
