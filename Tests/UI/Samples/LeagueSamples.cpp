/*
 * Builds one imaginary league with its members, applicant, wars, requests and news, and opens the
 * league screens on it. liveInLeague tells the league to the game and is shared with other
 * samples; the helpers below add search results or battles, or open a screen right after it. The
 * order matters: data is told first and the dialog opened second, because some openers look
 * members up in LeagueDataManager. The people keep their ids throughout, so 1002 is the leader in
 * the league record, the roster, the battles and the help requests alike.
 */
#include "Tests/UI/Samples/LeagueSamples.h"

#include "Logic/League/LeagueDataManager.h"
#include "Logic/League/LeagueSearchManager.h"
#include "Protocol/League/LeagueLatestMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Dominion/CDominionLeagueMemberUI.h"
#include "UI/League/CLeagueDonateUI.h"
#include "UI/League/CLeagueGiftUI.h"
#include "UI/League/CLeagueHelpUI.h"
#include "UI/League/CLeagueShopUI.h"
#include "UI/League/CLeagueTechUI.h"
#include "UI/League/LeagueDominionInfoUI.h"
#include "UI/League/LeagueFlagChangeUI.h"
#include "UI/League/LeagueInfoChangeUI.h"
#include "UI/League/LeagueInfoUI.h"
#include "UI/League/LeagueInviteUI.h"
#include "UI/League/LeagueJoinSearchUI.h"
#include "UI/League/LeagueJoinTipUI.h"
#include "UI/League/LeagueMainUI.h"
#include "UI/League/LeagueManageUI.h"
#include "UI/League/LeagueMemberUI.h"
#include "UI/League/LeagueScrollMsgUI.h"
#include "UI/League/LeagueViewMemberUI.h"
#include "UI/League/War/LeagueWarRallyUI.h"

namespace {

// The one league record behind the roster, the search results and the information page. Its
// leaderId 1002 and adviser 1003 have to be in the roster of liveInLeague. The memberCount of 4
// leaves out the fifth roster entry, who has only applied.
SLeagueInfo spoons()
{
    return {
        .leagueId = 501,
        .leaderId = 1002,
        .leaderName = "Auntie Marrow",
        .language = 1,
        .bannerId = 0x31,
        .leagueName = "The Crooked Spoon",
        .shortName = "SPN",
        .declaration = "We cook, we build, we wash up. In this order.",
        .maxMemberCount = 50,
        .memberCount = 4,
        .power = 1'234'567,
        .protectPermission = 1,
        .joinLevelLimit = 3,
        .joinPowerLimit = 5000,
        .advisers = {{0, 1003}}};
}

} // namespace

// Puts the main player into the league with rank 16, between the leader's 32 and the 8 of Count
// Buttons. It can be called again before each sample, since it tells the same roster with fresh
// times. The main player must exist, because his id is read from him.
void liveInLeague()
{
    // Called for its effect alone: the manager has to exist before the message that fills it is
    // told.
    LeagueDataManager::singleton();
    const uint64_t self = GetMainPlayer()->getQoxID();
    // The ranks are 32, 16, 8, 2 and 1. The entry with rank 1 is the applicant and the only one
    // with an applyText; samples rely on 1008 being a member and 2002 being this applicant. Count
    // Buttons went offline 7200 seconds ago, and the others leave that time at its default.
    tell(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
        .league = spoons(),
        .members = {
            {.playerId = 1002,
             .playerName = "Auntie Marrow",
             .power = 420'000,
             .headId = 21,
             .castleLevel = 10,
             .memberRank = 32},
            {.playerId = self,
             .playerName = "Merrit of Larkstead",
             .power = 184'300,
             .headId = 1,
             .castleLevel = 8,
             .memberRank = 16},
            {.playerId = 1003,
             .playerName = "Count Buttons",
             .power = 99'000,
             .headId = 15,
             .castleLevel = 9,
             .memberRank = 8,
             .lastOfflineTime = uint64_t(SSTimer::getServerTime() - 7200)},
            {.playerId = 1008,
             .playerName = "Finch the New",
             .power = 4200,
             .headId = 17,
             .castleLevel = 3,
             .memberRank = 2},
            {.playerId = 2002,
             .playerName = "Zamir",
             .power = 800,
             .headId = 15,
             .castleLevel = 2,
             .memberRank = 1,
             .applyText = "I bring my own bowl."}}});
}

namespace {

// Plays a search and its answer with as many leagues as asked for. A count of 0 tells an empty
// list.
void search(unsigned count)
{
    // The search is started before the answer is told, the order in which a real request and its
    // reply would come.
    LeagueSearchManager::singleton().search("");
    CMSG_RESP_LEAGUE_INFO_LIST found{.lastPage = 1};
    for (unsigned i = 0; i < count; ++i) {
        found.leagues.push_back(spoons());
        // Each entry is a copy of the same league, so the id is moved on to keep them apart: a
        // count of 12 gives 501 to 512.
        found.leagues.back().leagueId += i;
        // Alternates, so both kinds of league are in the list: 501 gets 0, 502 gets 1, 503 gets 0
        // again.
        found.leagues.back().autoJoin = i % 2;
    }
    tell(found);
}

void wageWar() // a rally on a castle far away, and an attack next door
{
    liveInLeague();
    // Announces battles 601 and 602 and marks the first. The message below must describe the same
    // two ids.
    tell(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}, {602, 1}}, .markedBattles = {{601, 1}}});
    // Read once, so that both battles count from the same moment.
    const auto now = uint32_t(SSTimer::getServerTime());
    // Battle 601 goes in as a buildup battle that gathers for another 240 seconds, 602 as a normal
    // one that arrives in 60. The shift binds tighter than the or, so rallyValue5 holds 650 in its
    // low 16 bits and 660 above them, 43254410 in all. Both numbers must stay below 65536 to fit
    // their halves.
    tell(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
        .buildupBattles =
            {{.battleKind = 0,
              .battleId = 601,
              .buildupType = 1,
              .gatherEndTime = now + 240,
              .rallyValue1 = 630,
              .rallyValue2 = 630,
              .rallyValue3 = 20,
              .rallyValue4 = 20,
              .rallyValue5 = 650 | 660 << 16,
              .rallyText = "SPN;SRG;1;2;45000;70000;0;0;0;0;1",
              .attackers = {{.playerId = 1003, .playerName = "Count Buttons", .headId = 15}},
              .defenders = {{.playerId = 2001, .playerName = "Baron Grumbold", .headId = 12}}}},
        .normalBattles = {
            {.battleId = 602,
             .arriveTime = now + 60,
             .atkPlayerId = 1002,
             .atkName = "Auntie Marrow",
             .atkHead = 21,
             .atkTileX = 628,
             .atkTileY = 624,
             .defPlayerId = 2002,
             .defName = "Zamir",
             .defHead = 15,
             .defTileX = 640,
             .defTileY = 655,
             .battleText = "SPN;SRG;1;1"}}});
}

// Opener for screens that need the league but no arguments. Each instance is a plain function, so
// the table can name it without a lambda.
template <class Screen>
Node* openAtHome()
{
    liveInLeague();
    return showUniqueDialog<Screen>();
}

} // namespace

// Entries that do not go through liveInLeague, search or wageWar pass all they need as arguments,
// or open on whatever the game holds at that moment.
static const Samples s_league({
    {"league", openAtHome<LeagueMainUI>},
    {"league members", openAtHome<LeagueMemberUI>},
    {"league management", openAtHome<LeagueManageUI>},
    {"league settings", openAtHome<LeagueInfoChangeUI>},
    {"league flag", openAtHome<LeagueFlagChangeUI>},
    {"league invite", openAtHome<LeagueInviteUI>},
    {"league rights", openAtHome<LeagueMemberPowerListUI>},
    {"league adviser",
     [] {
         liveInLeague();
         return showUniqueDialog<LeagueAdviserSelectUI>(1);
     }},
    {"league information", [] { return showUniqueDialog<LeagueInfoUI>(spoons()); }},
    {"league application", [] { return showUniqueDialog<LeagueApplyUI>(501); }},
    {"league member",
     [] {
         liveInLeague();
         // getMember is dereferenced at once, so 1008 must be in the roster told one step earlier.
         // 501 is the league id from spoons.
         return showUniqueDialog<LeagueViewMemberUI>({*LeagueDataManager::singleton().getMember(1008), 501});
     }},
    {"league applicant",
     [] {
         liveInLeague();
         // The same dialog as for a member, but 2002 has rank 1, which makes this the applicant's
         // view. He is found through getMember too, although memberCount does not include him.
         return showUniqueDialog<LeagueViewMemberUI>({*LeagueDataManager::singleton().getMember(2002), 501});
     }},
    {"league search",
     [] {
         // The twelve results are told before the screen opens.
         search(12);
         return showUniqueDialog<LeagueJoinSearchUI>();
     }},
    {"league other members", [] { return showUniqueDialog<LeagueOtherMemberUI>({.leagueId = 503}); }},
    {"league join tip",
     [] {
         return showUniqueDialog<LeagueJoinTipUI>(
             {SLeagueJoinTip::Recommended, 503, 0x42, "The Late Breakfast", "LBR"});
     }},
    {"league reward tip", [] { return showUniqueDialog<GuildRewardTipUI>(); }},
    {"league help",
     [] {
         liveInLeague();
         // One request of each sort: a building with 4 of 10 helps, and a research, set apart by
         // kind 1, with 7 of 10. Neither comes from the main player.
         tell(CMSG_SYNC_LEAGUE_HELP{
             .requests = {
                 {.playerId = 1002,
                  .name = "Auntie Marrow",
                  .head = 21,
                  .building = 2,
                  .level = 9,
                  .limit = 10,
                  .helped = 4},
                 {.playerId = 1006,
                  .name = "Tansy Two-Boots",
                  .head = 18,
                  .kind = 1,
                  .research = 101,
                  .level = 2,
                  .limit = 10,
                  .helped = 7}}});
         return showUniqueDialog<CLeagueHelpUI>();
     }},
    {"league research", openAtHome<CLeagueTechUI>},
    {"league research level",
     [] {
         liveInLeague();
         return showUniqueDialog<CLeagueUpradeUI>(2);
     }},
    {"league research help",
     [] {
         liveInLeague();
         // The science being studied, the one with a level and the one the dialog is opened for
         // are all number 1; change them together. The study has 45 seconds left.
         tell(CMSG_LEAGUE_SCIENCE_INFO{.studyingId = 1, .secondsLeft = 45, .levels = {{1, 1}}});
         return showUniqueDialog<CLeagueTechDonate>(1);
     }},
    {"league donation", openAtHome<CLeagueDonateUI>},
    {"league donations",
     [] {
         return showUniqueDialog<CLeagueDonateInBatches>(
             {.title = "guild_donate_batch_title_1",
              .largestCount = 20,
              .unitPrice = 20,
              .rewards = {{9, 50}, {15, 50}}});
     }},
    {"league gifts", openAtHome<CLeagueGiftUI>},
    {"league shop", openAtHome<CLeagueShopUI>},
    {"league wars", [] { return showUniqueDialog<LeagueWarRallyUI>(false); }},
    {"league wars under way",
     [] {
         // The only difference from the sample before it, which opens the same dialog without
         // telling any battle.
         wageWar();
         return showUniqueDialog<LeagueWarRallyUI>(false);
     }},
    {"league dominions", openAtHome<LeagueDominionInfoUI>},
    {"league dominion post",
     [] {
         liveInLeague();
         return showUniqueDialog<CDominionLeagueMemberUI>({3, 1});
     }},
    {"league news",
     [] {
         liveInLeague();
         // The times are fixed and run from newest to oldest, 9000 and then 10000 seconds apart,
         // so they do not move with server time. The third field is JSON, and its keys differ with
         // the number before it: 10 brings a dominion_id, 14 a science_id and a level.
         tell(CMSG_LEAGUE_LATEST_RETURN{
             .news = {
                 {1'699'999'000, 1, R"({"name":"Finch the New"})"},
                 {1'699'990'000, 10, R"({"name":"Count Buttons","dominion_id":3})"},
                 {1'699'980'000, 14, R"({"name":"Old Pike","science_id":1,"level":2})"}}});
         return showUniqueDialog<LeagueScrollMsgUI>();
     }},
});
