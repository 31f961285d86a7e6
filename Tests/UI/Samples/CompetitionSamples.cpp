/*
 * Shows three kinds of contest: the league's common tasks, the wars fought in stages, and the war
 * for the crown. The helpers place an event in time relative to the server's clock, so a sample
 * picks the phase by saying how many days ago it began or how many hours remain. Each schedule is
 * told before its dialog opens, and the scores, ranks or rewards that the dialog asks for are told
 * afterwards. Ids for activities, groups and servers must agree between those messages.
 */
#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Logic/Activity/Wars/CMobilizationManager.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/Activity/Wars/WarKingManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Activity/ActivityMobileDetailCell.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/StageActivityRankHistoryUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarApplyUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarGroupUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarMemberUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarRankUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarRewardUI.h"
#include "UI/Competition/EmperorWar/ActivityEmperorWarScoreUI.h"
#include "UI/Competition/Mobilization/MobilizationEnterUI.h"
#include "UI/Competition/Mobilization/MobilizationRankUI.h"
#include "UI/Competition/Mobilization/MobilizationRewardUI.h"
#include "UI/Competition/Mobilization/MobilizationRuleUI.h"
#include "UI/Competition/Mobilization/MobilizationTaskUI.h"
#include "UI/Competition/WarKingActivityMainUI.h"

// Events in which leagues and kingdoms compete.

// The league's common tasks

static void tellMobilization(int64_t beganDaysAgo, bool joined)
{
    // A round lasts two days. Begun 1 day ago, it is running; 3 days ago, it is over and rewards
    // can be due; -3 puts the start three days ahead.
    const int64_t now = SSTimer::getServerTime();
    CMobilizationManager::singleton();
    tell(CMSG_SYNC_MOBILIZATION_ACTION{
        .firstRoundTime = now - beganDaysAgo * kDaySec,
        .roundDuration = int32_t(2 * kDaySec),
        .roundInterval = int32_t(5 * kDaySec)});
    // One flag drives three fields, so a player who has not joined has task 0 and no reward
    // waiting. The task taken is 2, which is left out of the list of offered ones. Task 4 has a
    // time of its own, 15 minutes ahead.
    tell(CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN{
        .leagueScore = 420,
        .taskId = joined ? 2 : 0,
        .progress = 3,
        .taskEndTime = now + 3000,
        .leagueLevel = 2,
        .joined = joined,
        .rewardAvailable = joined,
        .tasks = {{1}, {3}, {4, now + 900}, {5}}});
}

static Node* leagueTasks()
{
    tellMobilization(1, true);
    return showUniqueDialog<MobilizationTaskUI>();
}

static Node* leagueOutside()
{
    // The league is dropped before the event is told, so that the dialog opens for a player
    // outside any league.
    LeagueDataManager::singleton().OnGameReloaded(); // the player has none
    tellMobilization(-3, false);
    return showUniqueDialog<MobilizationEnterUI>();
}

static Node* leagueRewards()
{
    tellMobilization(3, true);
    Node* screen = showUniqueDialog<MobilizationRewardUI>();
    // The reward lists arrive after the dialog, as the answer it waits for. The first number of
    // each row tells the three lists apart, and the pairs are item and count.
    tell(CMSG_MOBILIZATION_REWARD_CONFIG_RETURN{
        .rewards = {
            {1, {{10001, 2}, {10002, 2}, {10101, 1}}},
            {2, {{10001, 3}, {10002, 3}, {10101, 2}}},
            {3, {{10003, 3}, {10102, 1}, {10420, 1}}}}});
    return screen;
}

static Node* leaguePlaces()
{
    tellMobilization(1, true);
    Node* screen = showUniqueDialog<MobilizationRankUI>();
    CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN answer;
    // The places run from 1 to 8 while the scores fall from 900 to 200, so the order of the rows
    // agrees with the points. The second number cycles through 2, 3 and 1 for variety.
    for (int rank = 1; rank <= 8; ++rank)
        answer.ranks.push_back({rank, 1 + rank % 3, 1000 - 100 * rank, "The Patient Kettles", "KTL"});
    tell(answer);
    return screen;
}

static const Samples s_mobilization({
    {"league tasks", leagueTasks, {}, true},
    {"league tasks outside", leagueOutside, {}, true},
    {"league task rewards", leagueRewards, {}, true},
    {"league task places", leaguePlaces, {}, true},
    {"league task rules", [] { return showUniqueDialog<MobilizationRuleUI>(); }, {}, true},
});

// Wars of stages

static Node* warOfKings(int64_t beganDaysAgo)
{
    // The same id goes into the schedule, the dialog and the progress message; they would not
    // belong together otherwise.
    constexpr uint32_t kWar = 629;
    WarKingManager::singleton();
    tell(CMSG_SYNC_WAR_KING_ACTION_ID{
        .actions = {
            {.activityId = kWar,
             .startTime = SSTimer::getServerTime() - beganDaysAgo * kDaySec,
             .duration = uint32_t(3 * kDaySec),
             .interval = uint32_t(4 * kDaySec),
             .stageLength = int32_t(kDaySec)}}});
    Node* screen = showUniqueDialog<WarKingActivityMainUI>(kWar);
    // Stages last one day each, so a war begun 1 day ago is in stage 2. After 3 days the war is
    // over and there is no stage to report, which is the case for "war of kings to come" with its
    // 4 days.
    if (beganDaysAgo < 3)
        tell(CMSG_SYNC_WAR_KING_ACTION{
            .activityId = kWar,
            .stage = int32_t(beganDaysAgo + 1),
            .stageScore = 640,
            .stageRank = 7,
            .scoreToNextRank = 160,
            .totalScore = 3040,
            .totalRank = 12,
            .taskMarks = {{3, 320}}});
    return screen;
}

static Node* expeditionScreen()
{
    const int64_t now = SSTimer::getServerTime();
    // Protection is switched off in the shared configuration before the servers and the schedule
    // are told.
    CGlobalConfig::singleton().Kingdomexpedition.protectionTime = 0;
    CUserManager::singleton();
    auto& manager = KingdomExpeditionManager::singleton();
    // The player's server must be one of the two listed below, and the matched server is the other
    // one, 2.
    GetMainPlayer()->setServerId(1);
    CMSG_SYNC_SERVER_INFO_LIST servers;
    for (const char* name : {"Pennywold", "Farthingdale"}) {
        auto& server = servers.servers.emplace_back();
        // The id is the size of the list after the new entry is added, so Pennywold gets 1 and
        // Farthingdale 2. The order of the names therefore decides which one is the player's own.
        server.serverId = uint32_t(servers.servers.size());
        server.bannerId = 1;
        server.serverName = name;
        server.openTime = now - 100 * kDaySec;
    }
    tell(servers);
    // The event began one day and 100 seconds ago and is active for three days, so it is in its
    // second day, in line with stage 2 in the message further down.
    tell(CMSG_SYNC_KINGDOM_ACTION_CONFIG{
        .startTime = uint64_t(now - kDaySec - 100),
        .endTime = uint64_t(now + 28 * kDaySec),
        .activeLength = int32_t(3 * kDaySec),
        .pauseLength = int32_t(4 * kDaySec)});
    tell(CMSG_MATCH_SERVER_INFO_RETURN{.matchServerId = 2});
    // The activity id is asked from the manager only after it has heard the schedule. The progress
    // message uses the same source, so both name the same event.
    Node* screen = showUniqueDialog<ActivityRandDetailUI>(manager.getActivityId());
    tell(CMSG_SYNC_KINGDOM_ACTION{
        .stage = 2, .actionId = manager.getActivityId(), .score = 840, .rank = 5, .leagueValue = 3100});
    tell(CMSG_KINGDOM_SERVER_ACTION_VALUE_RETURN{.serverScore = 48'200, .serverValue = 26'900});
    return screen;
}

static const Samples s_competitions({
    {"war of kings", [] { return warOfKings(1); }, {}, true},
    {"war of kings to come", [] { return warOfKings(4); }, {}, true},
    {"kingdom expedition", expeditionScreen, {}, true},
    {"stages best", [] { return showUniqueDialog<StageActivityRankHistoryUI>({.activity = 631}); }, {}, true},
    {"event web page", [] { return showUniqueDialog<ActivityMobileDetailCell>("https://example.com"); }},
});

// The war for the crown

static void tellCrownWar(int64_t hoursToBattle, bool isSignedUp, bool hasGroup)
{
    // The battle follows one hour of preparation, so the round begins an hour before the time
    // asked for. With 10 hours to go it begins in 9; with -10 it began 11 hours ago and is well
    // within its three days of battle.
    constexpr int64_t kPrepareSec = kHourSec;
    const auto begin = uint64_t(SSTimer::getServerTime() + hoursToBattle * kHourSec - kPrepareSec);
    CEmperorWarActivityManager::singleton();
    tell(CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG{
        .firstRoundTime = begin,
        .endTime = begin + 100 * kDaySec,
        .cyclePartA = int32_t(7 * kDaySec),
        .signupLead = 600,
        .battleLength = uint32_t(3 * kDaySec),
        .rewardId = 10602,
        .rewardCount = 10});
    // Without a group only the id becomes 0; the name, power and other fields stay filled. The id
    // is thus what tells the two cases apart.
    tell(CMSG_WORLD_BATTLE_ACTION_RETURN{
        .signedUp = isSignedUp,
        .groupMemberCount = 42,
        .ownGroup = {
            .groupId = hasGroup ? 901u : 0u,
            .serverId = 1,
            .memberCount = 3,
            .power = 240'000,
            .leaderName = "Auntie Marrow",
            .groupName = "The Late Marchers",
            .shortName = "LMR"}});
}

static Node* crownWar(int64_t hoursToBattle, bool isSignedUp, bool hasGroup)
{
    tellCrownWar(hoursToBattle, isSignedUp, hasGroup);
    return showUniqueDialog<ActivityEmperorWarApplyUI>();
}

// The player has a group only on the kMine tab, while both lists are told whichever tab is open.
static Node* crownGroups(int tab)
{
    tellCrownWar(10, true, tab == ActivityEmperorWarGroupUI::kMine);
    Node* screen = showUniqueDialog<ActivityEmperorWarGroupUI>(tab);
    tell(CMSG_WORLD_BATTLE_GROUP_INFO_RETURN{
        .groups = {
            {.groupId = 902,
             .serverId = 1,
             .memberCount = 2,
             .flagId = 34,
             .power = 90'000,
             .leaderName = "Baron Grumbold",
             .groupName = "Crown Polishers",
             .shortName = "CRP"},
            {.groupId = 903,
             .serverId = 2,
             .memberCount = 10,
             .flagId = 51,
             .power = 60'000,
             .leaderName = "Lady Nettle",
             .groupName = "After You, Please",
             .shortName = "AYP"}}});
    // 901 is the id that tellCrownWar() gives the player's own group, and the three members match
    // the count stated there.
    tell(CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN{
        .groupId = 901,
        .members = {
            {.playerId = GetMainPlayer()->getQoxID(),
             .power = 120'000,
             .headId = 1,
             .authority = 32,
             .playerName = "Merrit of Larkstead"},
            {.playerId = 1002, .power = 90'000, .headId = 21, .authority = 16, .playerName = "Auntie Marrow"},
            {.playerId = 1005, .power = 60'000, .headId = 19, .playerName = "Old Pike"}}});
    return screen;
}

static Node* crownRanks()
{
    // Needs no schedule: the two rankings, of players and of groups, are told straight to the open
    // dialog.
    Node* screen = showUniqueDialog<ActivityEmperorWarRankUI>();
    tell(CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN{
        .ranks = {
            {.id = 2001, .rank = 1, .serverId = 1, .score = 490, .name = "Baron Grumbold", .subName = "SRG"},
            {.id = 1005, .rank = 2, .serverId = 1, .score = 380, .name = "Old Pike"}}});
    tell(CMSG_WORLD_BATTLE_GROUP_RANK_RETURN{
        .ranks = {
            {.id = 902,
             .rank = 1,
             .serverId = 1,
             .score = 1500,
             .name = "Crown Polishers",
             .subName = "CRP"}}});
    return screen;
}

static Node* crownScores()
{
    // Ten hours past the start of the battle, signed up and with a group, so there are scores to
    // show.
    tellCrownWar(-10, true, true);
    Node* screen = showUniqueDialog<ActivityEmperorWarScoreUI>();
    // The group has a place while the player has rank 0, so both forms of the line appear in one
    // sample.
    tell(CMSG_WORLD_BATTLE_ACTION_DETAIL_RETURN{
        .groupRank = 2,
        .personalRank = 0,
        .groupGap = 400,
        .personalGap = 25,
        .groupScore = 1100,
        .personalScore = 45});
    return screen;
}

// The three arguments of crownWar() are the hours to the battle, whether the player signed up and
// whether there is a group. Negative hours show the battle under way.
static const Samples s_crown({
    {"crown war sign up", [] { return crownWar(10, false, false); }, {}, true},
    {"crown war without group", [] { return crownWar(10, true, false); }, {}, true},
    {"crown war with group", [] { return crownWar(10, true, true); }, {}, true},
    {"crown war battle", [] { return crownWar(-10, true, true); }, {}, true},
    {"crown war watched", [] { return crownWar(-10, false, false); }, {}, true},
    {"crown war own group", [] { return crownGroups(ActivityEmperorWarGroupUI::kMine); }, {}, true},
    {"crown war groups", [] { return crownGroups(ActivityEmperorWarGroupUI::kAll); }, {}, true},
    {"crown war places", crownRanks, {}, true},
    {"crown war scores", crownScores, {}, true},
    {"crown war rewards", [] { return showUniqueDialog<ActivityEmperorWarRewardUI>(); }, {}, true},
    {"crown war member",
     [] {
         return showUniqueDialog<ActivityEmperorWarMemberOpMenu>(
             {.playerId = 1005, .playerName = "Old Pike", .headId = 19});
     }},
});
