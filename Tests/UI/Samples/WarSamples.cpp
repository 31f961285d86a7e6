#include "Base/DateTime.h"
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Competition/BlackKnightActivityMainUI.h"
#include "UI/Competition/BlackKnightActivityScreens.h"
#include "UI/Competition/LeagueWar/ActivityOverlordApplyUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordBuffFightApplyUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordBuffInfoUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordFieldBuffInfoUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordRank.h"
#include "UI/Competition/LeagueWar/ActivityOverlordRewardUI.h"
#include "UI/Competition/LeagueWar/ActivityOverlordScoreUI.h"
#include "UI/Competition/LeagueWar/OverlordMap.h"

enum WarTime { kSignsUp, kMatches, kFights, kRewards };

static void tellWar(int kind, WarTime time)
{
    static constexpr int64_t kPassed[] = {-kHourSec, 60, kHourSec, 9 * kHourSec}; // since the matching
    const int64_t half = 3 * kDaySec,
                  begin = SSTimer::getServerTime() - kPassed[time] - (kind ? half : 0) - 4 * half;
    liveInLeague();
    COverlordActivityManager::singleton();
    OverlordBuffWarManager::singleton();
    tell(CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION{
        .beginTime = uint64_t(begin),
        .endTime = uint64_t(begin + 100 * kDaySec),
        .battlePhaseTime = int32_t(kDaySec),
        .claimTime = int32_t(2 * kDaySec),
        .matchTime = 600,
        .roundCount = 1,
        .roundTime = int32_t(8 * kHourSec)});
    tell(CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN{
        .leagueRank = 2,
        .personalRank = 5,
        .leagueScoreGap = 140,
        .personalScoreGap = 15,
        .leagueScore = 620,
        .personalScore = 85,
        .matched = time != kSignsUp,
        .rewardClaimable = true,
        .conditionMet = true,
        .leagueScoreSources = {{25, 120}, {26, 500}},
        .personalScoreSources = {{26, 50}, {27, 35}}});
}

static const std::vector<SBattleMapActivityInfo> kLeagues = {
    {.ownerId = 502,
     .rank = 1,
     .serverId = 1,
     .score = 760,
     .name = "The Sour Grapes",
     .shortName = "SRG",
     .bannerId = 34},
    {.ownerId = 501,
     .rank = 2,
     .serverId = 1,
     .score = 620,
     .name = "The Crooked Spoon",
     .shortName = "SPN",
     .bannerId = 17}};

static void tellRanks()
{
    tell(CMSG_LEAGUE_BATTLEFIELD_RANK_VIEW_RETURN{
        .leagueRanks = kLeagues,
        .personalRanks = {
            {.ownerId = 1002,
             .rank = 1,
             .serverId = 1,
             .score = 240,
             .name = "Auntie Marrow",
             .shortName = "SPN"}}});
}

template <WarTime time>
static Node* war()
{
    tellWar(0, time);
    Node* screen = showUniqueDialog<ActivityOverlordApplyUI>();
    tellRanks();
    return screen;
}

template <WarTime time>
static Node* buffWar()
{
    tellWar(1, time);
    return showUniqueDialog<ActivityOverlordBuffFightApplyUI>();
}

static Node* ranks()
{
    tellWar(0, kRewards);
    Node* screen = showUniqueDialog<ActivityOverlordRank>(0);
    tellRanks();
    return screen;
}

static Node* rewards()
{
    tellWar(0, kRewards);
    return showUniqueDialog<ActivityOverlordRewardUI>(0);
}

static Node* scores()
{
    tellWar(1, kFights);
    return showUniqueDialog<ActivityOverlordScoreUI>(1);
}

static void enterBattle()
{
    tellWar(1, kFights);
    GetMainPlayer()->setValue(kAttrMap, 1);
    tell(CMSG_LEAGUE_BATTLEFIELD_MAPINFO_RESPONSE{
        .forces = {
            {.leagueId = 501, .leagueName = "The Crooked Spoon", .shortName = "SPN", .dominionId = 5002}}});
}

static Node* battleMap()
{
    enterBattle();
    Node* screen = showUniqueDialog<OverlordMap>();
    tell(CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN{.leaguePoints = kLeagues});
    return screen;
}

static Node* allLeagues()
{
    enterBattle();
    tell(CMSG_LEAGUE_BATTLEFIELD_POINT_VIEW_RETURN{.leaguePoints = kLeagues});
    return showUniqueDialog<OverlordMapLeagueRank>();
}

static Node* fieldBuffs()
{
    enterBattle();
    Node* screen = showUniqueDialog<ActivityOverlordFieldBuffInfoUI>();
    tell(CMSG_LEAGUE_BATTLEFIELD_MAPINFO_RESPONSE{.forces = {{.leagueId = 501, .dominionId = 5002}}});
    return screen;
}

static Node* city()
{
    enterBattle();
    return showUniqueDialog<DominionStateUI>(5002);
}

static Node* warBuff()
{
    tellWar(1, kFights);
    return showUniqueDialog<ActivityOverlordBuffInfoUI>();
}

static void tellKnights()
{
    const int64_t now = SSTimer::getServerTime();
    liveInLeague();
    CBlackKnightActivityManager::singleton();
    tell(CMSG_SYNC_KNIGHT_ACTION_CONFIG{
        .firstRoundTime = now - kDaySec / 2,
        .endTime = now + 100 * kDaySec,
        .roundDuration = int32_t(2 * kDaySec),
        .roundInterval = int32_t(5 * kDaySec)});
    tell(CMSG_KNIGHT_ACTION_RETURN{.battleOpenTime = now + kHourSec, .defendCount = 0});
    tell(CMSG_KNIGHT_ACTION_DETAIL_RETURN{
        .leagueScore = 340,
        .personalScore = 60,
        .defendCount = 6,
        .leagueSources = {{28, 340}},
        .personalSources = {{29, 60}}});
}

template <class Screen>
static Node* knightScreen()
{
    tellKnights();
    Node* screen = showUniqueDialog<Screen>();
    tell(CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN{
        .ranks = {
            {.id = 502,
             .serverId = 1,
             .score = 480,
             .leagueShortName = "SRG",
             .leagueName = "The Sour Grapes",
             .iconId = 34},
            {.id = 501,
             .rank = 1,
             .serverId = 1,
             .score = 340,
             .leagueShortName = "SPN",
             .leagueName = "The Crooked Spoon",
             .iconId = 17}}});
    return screen;
}

static const Samples s_wars({
    {"league war signs up", war<kSignsUp>, {}, true},
    {"league war matches", war<kMatches>, {}, true},
    {"league war fights", war<kFights>, {}, true},
    {"league war ranks", ranks, {}, true},
    {"league war rewards", rewards, {}, true},
    {"league war scores", scores, {}, true},
    {"buff war signs up", buffWar<kSignsUp>, {}, true},
    {"buff war fights", buffWar<kFights>, {}, true},
    {"buff war buff", warBuff, {}, true},
    {"battle map", battleMap, {}, true},
    {"battle map leagues", allLeagues, {}, true},
    {"battle map buffs", fieldBuffs, {}, true},
    {"battle map city", city, {}, true},
    {"black knights", knightScreen<BlackKnightActivityMainUI>, {}, true},
    {"black knight ranks", knightScreen<BlackKnightActivityRankUI>, {}, true},
    {"black knight rewards", knightScreen<BlackKnightActivityRewardUI>, {}, true},
    {"black knight scores", knightScreen<BlackKnightActivityScoreUI>, {}, true},
});
