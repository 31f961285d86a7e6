#include "Config/League.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Xml/League.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "Logic/League/LeagueNewsManager.h"
#include "Logic/League/LeagueSearchManager.h"
#include "Logic/Tip.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Tests/World.h"

// The player's league, and how others are found. The sample's server puts him into one of nine, as a member.

namespace {
class League : public World {
protected:
    League()
    {
        memoryFiles()[LeagueConfigManager::file] =
            "<r><league/><power><quality id='3' power='48'/><quality id='14' power='2'/></power></r>";
        memoryFiles()[CClientGlobalConfig::file] = "<root><ChangeName min='3' max='12'/></root>";
        GetMainPlayer()->setLoginID(server.playerId, false);
    }
    LeagueDataManager& league = LeagueDataManager::singleton();
    LeagueSearchManager& found = LeagueSearchManager::singleton();
};
} // namespace

TEST_F(League, ARankHoldsTheRightsOfTheTable)
{
    enter();
    ASSERT_TRUE(league.isSelfInLeague());
    const uint64_t self = GetMainPlayer()->getQoxID();
    for (const uint32_t rank : {2u, 16u, 32u}) {
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = self, .memberRank = rank}});
        run();
        EXPECT_EQ(league.may(LeagueRight::ChangeName), rank >= 16) << rank;
        EXPECT_EQ(league.may(LeagueRight::SeeOnline), rank == 2) << rank;
        EXPECT_FALSE(league.may(LeagueRight::Kick)) << "the table does not know it";
    }
    EXPECT_EQ(league.getOwnRank(), 5);
    const std::pair<uint32_t, int> numbers[] = {{0, 0}, {1, 0}, {2, 1}, {4, 2}, {32, 5}, {33, 0}, {64, 0}};
    for (const auto& [rank, number] : numbers)
        EXPECT_EQ(LeagueDataManager::getRankNumber(rank), number) << rank;
}

TEST_F(League, WhatItsPageDoesNotTellStays)
{
    enter();
    server.push(
        CMSG_SYNC_LEAGUE_NUMBER_VALUE{.attrType = ELeagueAttrType::ProtectPermission, .numberValue = 1});
    server.push(CMSG_SYNC_OWNER_LEAGUE_INFO{.league = {.leagueId = league.getLeagueId(), .power = 7}});
    run();
    EXPECT_EQ(league.getLeague().power, 7u);
    EXPECT_EQ(league.getLeague().protectPermission, 1);
}

TEST_F(League, ARankMayHaveANameOfItsOwn)
{
    enter();
    const std::string usual = league.getMemberLevelName(3);
    server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME{.levels = {{4, "Cooks"}}});
    run();
    EXPECT_EQ(league.getMemberLevelName(4), "Cooks");
    EXPECT_EQ(league.getMemberLevelName(3), usual);
}

TEST_F(League, WhatPlayersTypeIsChecked)
{
    const auto fault = [](const char* text) { return std::string(text ? text : ""); };
    const std::pair<std::string, const char*> names[] = {
        {"Wet Dogs", ""},
        {"ab", "msg_guildinfo_guildname_fail"},
        {"thirteen char", "msg_guildinfo_guildname_fail"},
        {"\u0627\u0644\u0643\u0644\u0627\u0628", ""}, // six letters of two bytes
        {"a * b", "setting_kingdom_name_illicit"}};
    for (const auto& [name, wrong] : names)
        EXPECT_EQ(fault(LeagueDataManager::checkName(name)), wrong) << name;
    const std::pair<const char*, const char*> shortNames[] = {
        {"Ab1", ""},
        {"AB", "msg_guildinfo_abbreviation_fail"},
        {"ABCD", "msg_guildinfo_abbreviation_fail"},
        {"A B", "msg_guildinfo_abbreviation_fail"}};
    for (const auto& [name, wrong] : shortNames)
        EXPECT_EQ(fault(LeagueDataManager::checkShortName(name)), wrong) << name;
    EXPECT_EQ(fault(LeagueDataManager::checkDeclaration(std::string(300, 'a'))), "");
    EXPECT_EQ(
        fault(LeagueDataManager::checkDeclaration(std::string(301, 'a'))), "msg_guildinfo_declaration_fail");
}

TEST_F(League, APageOfInvitedPlayersIsPassedOver)
{
    enter();
    constexpr uint64_t kInvited = 901, kFree = 902;
    league.requestInvite(kInvited);
    server.once<CMSG_QUERY_LEAGUE_INVITE>(
        [this](auto&) { server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = kInvited}}}); });
    server.once<CMSG_QUERY_LEAGUE_INVITE_PAGE>([=, this](auto& request) {
        EXPECT_EQ(request.playerId, kInvited);
        server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = kFree}}});
    });
    found.searchPlayers("");
    run();
    ASSERT_EQ(found.getPlayers().size(), 1u);
    EXPECT_EQ(found.getPlayers()[0].playerId, kFree);
    server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = kInvited}); // he had come
    run();
    EXPECT_FALSE(league.isInvited(kInvited)) << "he may be asked back";
}

TEST_F(League, WhoAnswersALeagueAnswersAllItsInvitations)
{
    enter();
    league.doExit();
    server.push(CMSG_SYNC_LEAGUE_INVITE{.invites = {{.leagueId = 77}, {.leagueId = 77}, {.leagueId = 78}}});
    run();
    EXPECT_EQ(league.getUnreadInvites(), 3);
    league.sendInviteResult(77, false);
    EXPECT_EQ(league.getUnreadInvites(), 1);
}

TEST_F(League, AnInvitationThatLeadsNowhereStaysOpen)
{
    enter();
    server.on<CMSG_EXIT_LEAGUE>([](auto&) {}); // nobody else invites him
    server.on<CMSG_HANDLE_INVITE_ENTER_LEAGUE>([](auto&) {});
    league.doExit();
    server.push(CMSG_SYNC_LEAGUE_INVITE{
        .invites = {{.leagueId = 77, .maxMemberCount = 50, .memberCount = 50}, {.leagueId = 78}}});
    run();
    league.sendInviteResult(78, false);
    league.sendInviteResult(77, true);
    run(10);
    EXPECT_EQ(league.getUnreadInvites(), 1);
    EXPECT_EQ(tips, std::vector<std::string>{"box_reject_all_number_full"});
}

TEST_F(League, InvitationsOutliveAConnectionButNotTheLeague)
{
    enter();
    constexpr uint64_t kInvited = 901;
    league.requestInvite(kInvited);
    league.onQuickLogin();
    EXPECT_TRUE(league.isInvited(kInvited));
    server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = GetMainPlayer()->getQoxID()});
    run();
    EXPECT_FALSE(league.isInvited(kInvited)) << "the next league may ask him";
}

TEST_F(League, OnlyTheLastNameThatWasLookedForBringsPlayers)
{
    enter();
    server.on<CMSG_QUERY_LEAGUE_INVITE>([](auto&) {}); // it is slow today
    found.searchPlayers("");
    found.searchPlayers("Bram");
    server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = 1}, {.playerId = 2}}});
    run();
    EXPECT_TRUE(found.getPlayers().empty());
    server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = 3}}});
    run();
    ASSERT_EQ(found.getPlayers().size(), 1u);
    EXPECT_EQ(found.getPlayers()[0].playerId, 3u);
}

TEST_F(League, ASearchWhoseAnswerWasLostIsMadeAgain)
{
    enter();
    server.on<CMSG_QUERY_LEAGUE_INVITE>([](auto&) {});
    server.on<CMSG_QUERY_LEAGUE>([](auto&) {});
    found.searchPlayers("Bram");
    found.searchPlayers("Bram"); // he can't wait
    found.search("Dogs");
    server.sent();
    CGameLogic::singleton().userInfoComplete();
    EXPECT_EQ(server.sent(), "CMSG_QUERY_LEAGUE \"Dogs\" 1\nCMSG_QUERY_LEAGUE_INVITE \"Bram\" 1");
    server.push(CMSG_RESP_LEAGUE_INVITE_LIST{.players = {{.playerId = 3}}});
    run();
    EXPECT_EQ(found.getPlayers().size(), 1u);
}

TEST_F(League, AnOpenedBoxCountsAlsoWhenItsKindWaitsAgain)
{
    enter();
    const int before = league.countOpenedBoxes();
    server.push(CMSG_SYS_LEAGUE_GIFT_BINARY{.energyBoxMask = 1});
    run();
    EXPECT_EQ(league.countOpenedBoxes(), before) << "it has only come";
    server.push(CMSG_SYS_LEAGUE_GIFT_BINARY{.energyBoxMask = 1, .rewards = {{10001, 1}}});
    run();
    EXPECT_EQ(league.countOpenedBoxes(), before + 1);
}

TEST_F(League, OnlyHisOwnChangeIsToldAndOnce)
{
    enter();
    const auto changed = [this](const char* name) {
        server.push(
            CMSG_SYNC_LEAGUE_STRING_VALUE{.attrType = ELeagueAttrType::LeagueName, .stringValue = name});
        run();
    };
    changed("One");
    EXPECT_EQ(tips.size(), 0u); // somebody else's
    server.once<CMSG_MODIFY_LEAGUE_STRING_VALUE>([](auto&) {});
    league.reqRename("Two");
    run();
    changed("Two");
    changed("Three");
    EXPECT_EQ(tips, std::vector<std::string>{"msg_guildinfo_guildname_ok"});
    EXPECT_EQ(league.getLeague().leagueName, "Three");
}

TEST_F(League, ARefusedChangeIsNoSuccessLater)
{
    enter();
    server.once<CMSG_MODIFY_LEAGUE_STRING_VALUE>([this](auto&) {
        server.push(
            CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{.attrType = ELeagueAttrType::LeagueName, .result = 2});
    });
    league.reqRename("Taken");
    run();
    server.push(
        CMSG_SYNC_LEAGUE_STRING_VALUE{.attrType = ELeagueAttrType::LeagueName, .stringValue = "Other"});
    run();
    EXPECT_EQ(tips, std::vector<std::string>{"msg_guildinfo_guildname_repeat"});
}

TEST_F(League, EachOfSeveralOrdersIsConfirmed)
{
    enter();
    const uint64_t kBoth[] = {1003, 1004};
    for (const uint64_t id : kBoth)
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = id, .memberRank = 2}});
    run();
    server.on<CMSG_KICK_MEMBER>([](auto&) {});
    server.on<CMSG_MODIFY_LEAGUE_STRING_VALUE>([](auto&) {});
    for (const uint64_t id : kBoth)
        league.requestKick(id);
    league.reqRename("Two");
    league.reqRenameShortName("TWO");
    using enum ELeagueAttrType;
    server.push(CMSG_SYNC_LEAGUE_STRING_VALUE{.attrType = LeagueName, .stringValue = "Two"});
    server.push(CMSG_SYNC_LEAGUE_STRING_VALUE{.attrType = ShortName, .stringValue = "TWO"});
    for (const uint64_t id : kBoth)
        server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = id});
    run();
    EXPECT_EQ(
        tips,
        (std::vector<std::string>{
            "msg_guildinfo_guildname_ok", "msg_guildinfo_abbreviation_ok", "guild_msg_except_check_ok",
            "guild_msg_except_check_ok"}));
}

TEST_F(League, ARefusedSettingIsAsItWas)
{
    enter();
    const auto settings = [this] {
        const SLeagueInfo& now = league.getLeague();
        return std::vector<uint64_t>{now.language, now.autoJoin, now.joinLevelLimit, now.joinPowerLimit};
    };
    const auto change = [this] {
        league.setLanguage(9);
        league.setLeagueAutoEnter(!league.getLeague().autoJoin);
        league.setLeagueNumberValue(ELeagueAttrType::JoinLevelLimit, 7);
        league.setLeagueNumberValue(ELeagueAttrType::JoinPowerLimit, 700);
    };
    const auto before = settings();
    for (int time = 0; time < 4; ++time)
        server.once<CMSG_MODIFY_LEAGUE_NUMBER_VALUE>([this](auto& request) {
            server.push(CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{.attrType = request.attrType, .result = 1});
        });
    change();
    EXPECT_NE(settings(), before);
    run();
    EXPECT_EQ(settings(), before);
    change();
    const auto wanted = settings();
    run();
    EXPECT_EQ(settings(), wanted);
}

TEST_F(League, WhatCostsNothingIsSetAsOftenAsThePlayerLikes)
{
    enter();
    server.on<CMSG_MODIFY_LEAGUE_NUMBER_VALUE>([](auto&) {}); // it takes its time
    const auto sends = [this](auto change) {
        server.sent();
        change();
        return !server.sent().empty();
    };
    for (const int language : {1, 2, 1})
        EXPECT_TRUE(sends([=, this] { league.setLanguage(language); })) << language;
    EXPECT_TRUE(sends([this] { league.setBanner(5); }));
    EXPECT_FALSE(sends([this] { league.setBanner(5); })) << "a flag is paid once";
}

TEST_F(League, OnlyWhoHasCalledHearsThatTheWorldReadsIt)
{
    enter();
    std::string tips;
    const Connection listening =
        Tips::singleton().shown.connect([&](const STip& tip) { tips += tip.textId + ' '; });
    server.push(CMSG_LEAGUE_ERROR{.errorCode = 1}); // the league was founded
    run();
    EXPECT_EQ(tips, "");
    server.once<CMSG_REQUEST_BROADCAST_INVITE>(
        [this](auto&) { server.push(CMSG_LEAGUE_ERROR{.errorCode = 1}); });
    league.requestBroadcast();
    run();
    EXPECT_EQ(tips, "guild_invite_called ");
}

TEST_F(League, ARefusedDeclarationDoesNotStandAndCanBeSentAgain)
{
    enter();
    const std::string before = league.getLeague().declaration;
    int refusals = 0;
    for (int tries = 0; tries < 2; ++tries) {
        server.once<CMSG_MODIFY_LEAGUE_STRING_VALUE>([&](auto&) {
            ++refusals;
            server.push(CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT{
                .attrType = ELeagueAttrType::Declaration, .result = 1});
        });
        league.reqSendDeclaration("Soup for all");
        run();
        EXPECT_EQ(league.getLeague().declaration, before);
    }
    EXPECT_EQ(refusals, 2);
    league.reqSendDeclaration("Soup for all");
    run();
    EXPECT_EQ(league.getLeague().declaration, "Soup for all");
}

TEST_F(League, BetweenServersHisForceTakesItsPlace)
{
    enter();
    const uint64_t self = GetMainPlayer()->getQoxID(), stranger = 77;
    ASSERT_FALSE(league.isMember(stranger));
    const std::string home = league.getShortName();
    GetMainPlayer()->setValue(kAttrMap, 2);
    server.push(CMSG_SYNC_FORCE_POWER_INFO_RETURN{
        .syncMask = 63,
        .members = {{.playerId = stranger, .playerName = "Far"}, {.playerId = self, .authority = 16}}});
    run();
    EXPECT_TRUE(league.isMember(stranger));
    EXPECT_TRUE(league.may(LeagueRight::ChangeName)) << "a deputy";
    EXPECT_NE(league.getShortName(), home);
    GetMainPlayer()->setValue(kAttrMap, 0);
    EXPECT_FALSE(league.isMember(stranger));
    EXPECT_EQ(league.getShortName(), home);
    GetMainPlayer()->setValue(kAttrMap, 2);
    league.onQuickLogin();
    EXPECT_TRUE(league.isMember(stranger)) << "it isn't told again";
}

TEST_F(League, AStudyTakesTheTimeOfTheLevelThatItLeaves)
{
    memoryFiles()[CLeagueTechConfig::file] =
        "<r><t ID='1' Type='1'><l Lv='0' Time='60'/><l Lv='1' Time='90'/><l Lv='2' Time='0'/></t>"
        "<t ID='9' Type='9'><l Lv='0'/><l Lv='1'/></t></r>";
    auto& techs = CLeagueTechManager::singleton();
    server.push(CMSG_LEAGUE_SCIENCE_INFO{.studyingId = 1, .secondsLeft = 90, .levels = {{1, 1}, {9, 1}}});
    run();
    EXPECT_EQ(techs.job().totalSec, 90);
    EXPECT_EQ(techs.getCurAllTotalLevel(), 1) << "only three branches count";
}

TEST_F(League, TheHighestBoxOpensFirst)
{
    server.push(CMSG_SYS_LEAGUE_GIFT_BINARY{.energyBoxMask = 0b1010});
    run();
    EXPECT_EQ(league.getEnergyBoxNum(), 2);
    EXPECT_EQ(league.getEnergyBoxIDByIndex(0), 4);
    EXPECT_EQ(league.getEnergyBoxIDByIndex(1), 2);
    EXPECT_EQ(league.getEnergyBoxIDByIndex(2), 0);
}

TEST_F(League, PagesListEachLeagueOnceAndOneIsAskedForAtATime)
{
    EXPECT_TRUE(found.search(""));
    EXPECT_FALSE(found.search("")); // the answer is on its way
    run();
    EXPECT_EQ(found.getLeagues().size(), 10u);
    server.sent();
    EXPECT_TRUE(found.askMoreLeagues());
    EXPECT_FALSE(found.askMoreLeagues());
    EXPECT_EQ(server.sent(), "CMSG_QUERY_LEAGUE_PAGE 1");
    run();
    EXPECT_EQ(found.getLeagues().size(), 20u);
    server.push(CMSG_RESP_LEAGUE_INFO_LIST{.lastPage = 0, .leagues = found.getLeagues()});
    run();
    EXPECT_EQ(found.getLeagues().size(), 20u);
}

TEST_F(League, BattlesAreAskedForInBatches)
{
    LeagueBattles battles;
    CMSG_SYNC_LEAGUE_BATTLE_COUNT all;
    for (uint64_t id = 1; id <= 13; ++id)
        all.battles.push_back({.battleId = id, .battleVersion = 1});
    battles.sync(all);
    battles.ask(battles.nextNumber(0), battles.getChanged(0));
    EXPECT_EQ(battles.takeQuestion().battleIds.size(), 10u);
    EXPECT_EQ(battles.takeQuestion().battleIds.size(), 3u);
    EXPECT_FALSE(battles.isAsking());
}

TEST_F(League, WhoJoinsARallyIsSeenInIt)
{
    enter();
    league.reqBattleInfo();
    run(2);
    const auto* rally = league.battles().findRally(601);
    ASSERT_TRUE(rally);
    EXPECT_EQ(rally->attackers.size(), 2u);
    EXPECT_EQ(rally->targetPos, 7u);
    EXPECT_EQ(league.battles().attacks().size(), 1u);
    CMSG_JOIN_BUILDUP join{.battleType = 1, .buildupId = 601};
    join.heroes.push_back({1, 300});
    MessageSubject::singleton().send(join);
    run();
    league.reqBattleInfo();
    run(2);
    ASSERT_EQ(league.battles().findRally(601)->attackers.size(), 3u);
    EXPECT_TRUE(GetMainPlayer()->isSelf(uint64_t(league.battles().findRally(601)->attackers[2].playerId)));
}

TEST_F(League, ARallyIsKnownWhileTheLineIsMadeAnew)
{
    enter();
    league.reqBattleInfo();
    run(2);
    league.onQuickLogin();
    EXPECT_TRUE(league.battles().findRally(601));
    CGameLogic::singleton().userInfoComplete();
    EXPECT_TRUE(league.battles().findRally(601));
    run(10); // and nobody told of a war
    EXPECT_FALSE(league.battles().findRally(601));
}

TEST_F(League, OnlyWhoMayGivesPosts)
{
    memoryFiles()[LeagueConfigManager::file] = "<r><league/><power><quality id='19' power='16'/></power></r>";
    enter();
    const auto givePost = [this](uint32_t ownRank) {
        const uint64_t self = GetMainPlayer()->getQoxID();
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = self, .memberRank = ownRank}});
        run();
        CDominionMemberManager::singleton().grantPlayer(3, 1, 1005);
        run();
        return league.getMember(1005)->officialPlaceId;
    };
    EXPECT_EQ(givePost(2), 0u);
    EXPECT_EQ(givePost(16), 1u);
}

TEST_F(League, WhoLeavesKeepsWhatIsHis)
{
    enter();
    auto& techs = CLeagueTechManager::singleton();
    server.push(CMSG_SYNC_LEAGUE_DONATE_INFO_NEW{.donateTimes = 6});
    server.push(CMSG_SYN_LEAGUE_DONATE_REWARD_INFO{.donatePoints = 30});
    server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = GetMainPlayer()->getQoxID()});
    run();
    ASSERT_FALSE(league.isSelfInLeague());
    EXPECT_EQ(techs.getFreeTimes(), 6);
    EXPECT_EQ(techs.getDonateScore(), 30);
}

TEST_F(League, ABoxOfTheDayIsShownWhenTheScoreCameFirst)
{
    memoryFiles()[Daily_guild_rewardXml::file] =
        "<b><Box ID='1' Point='50' RewardItem='5,1'/><Box ID='2' Point='90' RewardItem='6,1'/></b>";
    std::vector<int> shown;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { shown.push_back(gains.rewards[0].id); });
    CLeagueTechManager::singleton();
    server.push(CMSG_SYN_LEAGUE_DONATE_REWARD_INFO{.rewardMask = 0b11, .donatePoints = 90});
    server.push(CMSG_LEAGUE_DONATE_REWARD_RETURN{.rewardMask = 0b10, .result = 0});
    run();
    EXPECT_EQ(shown, std::vector{6});
}

TEST_F(League, TheGoldForTheFirstOneIsTold)
{
    memoryFiles()[CGlobalConfig::file] = "<global><LeagueJoinOrCreate Reward='200'/></global>";
    enter();
    std::vector<int64_t> gold;
    listen(
        ItemManager::singleton().rewardsCame, [&](auto& gains) { gold.push_back(gains.rewards[0].count); });
    const uint64_t self = GetMainPlayer()->getQoxID();
    for (const int former : {0, 501}) {
        server.push(CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE{.playerId = self});
        server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = kExtraLeague, .value = former});
        server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{.league = {.leagueId = 502}});
        run();
    }
    EXPECT_EQ(gold, std::vector<int64_t>{200});
}

TEST_F(League, AnAnswerIsForTheLeagueAskedLast)
{
    for (const uint64_t silent : {502, 504}) {
        server.once<CMSG_QUERY_OTHER_LEAGUE_MEMBER>([](auto&) {});
        league.requestOtherMembers(silent);
        run();
    }
    league.requestOtherMembers(503);
    run();
    EXPECT_FALSE(league.getOtherMembers(503).empty());
}

TEST_F(League, TwoHalvesLeaveARallyItsTarget)
{
    constexpr int64_t kRally = 601;
    LeagueBattles battles;
    battles.sync({.battles = {{kRally, 1}}, .markedBattles = {{kRally, 1}}});
    battles.take(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
        .buildupBattles = {
            {.battleKind = 5,
             .battleId = kRally,
             .rallyText = "SPN;;1;1;0;0;0;0;0;0;1;0;7",
             .attackers = {{}}}}});
    ASSERT_EQ(battles.findRally(kRally)->invasionId, 7u);
    battles.take(CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW{
        .buildupAtk = {{.battleKind = 5, .battleId = kRally}},
        .buildupDef = {{.battleKind = 5, .battleId = kRally}}});
    EXPECT_EQ(battles.findRally(kRally)->invasionId, 7u);
}

TEST_F(League, OlderNewsFollowTheOthersOnce)
{
    enter();
    auto& news = LeagueNewsManager::singleton();
    news.requestNews();
    run();
    const size_t first = news.getNews().size();
    const uint64_t newest = news.getNews().front().newsTime;
    for (int i = 0; i < 2; ++i) {
        news.requestOlder();
        run();
    }
    EXPECT_EQ(news.getNews().size(), first + 2);
    EXPECT_EQ(news.getNews().front().newsTime, newest);
    run(1);
    server.sent();
    news.requestNewer();
    news.requestNewer();
    EXPECT_EQ(server.sent(), "CMSG_LEAGUE_LATEST_REQUEST 2") << "after the last answer's";
}

TEST_F(League, AFoundedLeagueHasNothingOfTheFormerOne)
{
    auto& helps = LeagueHelpDataManager::singleton();
    auto& techs = CLeagueTechManager::singleton();
    enter();
    server.push(CMSG_SYNC_LEAGUE_HELP_COUNT_EX{.count = 2});
    run();
    const size_t gifts = league.getGifts().size();
    ASSERT_GT(gifts, 0u);
    ASSERT_GT(helps.getCountUnDeal(), 0);
    league.doExit();
    run();
    found.create("the sour grapes", "");
    run(1);
    EXPECT_FALSE(league.getLeagueId()) << "there is one of that name";
    found.create("Long Table", "");
    run(1);
    enter(); // he comes again
    EXPECT_TRUE(league.isLeader());
    EXPECT_EQ(helps.getCountUnDeal(), 0);
    EXPECT_EQ(league.getGifts().size(), gifts) << "what he has not opened is his own";
    EXPECT_EQ(techs.getDonateScore(), 30) << "what he gave today is his own";
}

TEST_F(League, AllApplicationsAreHandledOnceAtATime)
{
    enter();
    for (const uint32_t rank : {0u, 1u})
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{.member = {.playerId = 3000 + rank, .memberRank = rank}});
    run();
    std::vector<uint32_t> serials;
    server.on<CMSG_HANDLE_APPLY_ENTER_LEAGUE_EX>([&](auto& request) {
        serials.push_back(request.requestSerial);
        for (const uint64_t applicant : {3000u, 3001u})
            EXPECT_EQ(std::ranges::count(request.playerIds, applicant), 1) << applicant;
    });
    league.handleAllApplications(false);
    league.handleAllApplications(false);
    EXPECT_EQ(serials, std::vector<uint32_t>{1});
    EXPECT_TRUE(league.isHandlingAll());
    server.push(CMSG_HANDLE_APPLY_ENTER_LEAGUE_REPLY_EX{});
    run();
    league.handleAllApplications(false);
    EXPECT_EQ(serials, (std::vector<uint32_t>{1, 2}));
}

TEST_F(League, WhoIsSentAwayWhileTheConnectionIsLostHasLeft)
{
    enter();
    int times = 0;
    listen(league.left, [&] { ++times; });
    league.onQuickLogin();
    enter();
    CGameLogic::singleton().userInfoComplete();
    EXPECT_EQ(times, 0);
    league.onQuickLogin();
    league.onQuickLogin();                      // it took two attempts
    CGameLogic::singleton().userInfoComplete(); // the server has told of no league
    EXPECT_EQ(times, 1);
}
