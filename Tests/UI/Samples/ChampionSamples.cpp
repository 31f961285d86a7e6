// The boss of the kingdom, the championship, the ruins, the lamp and the palace.
#include "Base/DateTime.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Activity/Games/WishMasterManager.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Battle/PVEAttackInfoUI.h"
#include "UI/Competition/ActivityWishMasterUI.h"
#include "UI/Competition/CPalaceUI.h"
#include "UI/Competition/CSecretBossUI.h"
#include "UI/Competition/Championship/ChampionshipPackageUI.h"
#include "UI/Competition/Championship/ChampionshipPageReward.h"
#include "UI/Competition/Championship/ChampionshipPageTask.h"
#include "UI/Competition/Championship/ChampionshipShopUI.h"
#include "UI/Competition/Championship/ChampionshipUI.h"
#include "UI/Competition/WoldbossActivityMainUI.h"

static void tellBoss()
{
    // Times are set relative to now, so the screens look the same whenever they are opened.
    const int64_t now = SSTimer::getServerTime();
    // Created first so that it is there to take in the messages below.
    CWorldBossActivityManager::singleton();
    // The round began ten minutes ago and lasts seven days, so it is still on whenever the sample
    // is looked at, and the pause of 600 seconds is far off.
    tell(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
        .firstRoundStart = now - 600,
        .eventEndTime = now + 7 * kDaySec,
        .battleSeconds = int32_t(7 * kDaySec),
        .restSeconds = 600});
    tell(CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES{.attackLeftTimes = 3, .recoverTime = now + 900});
    // The player's own line is the one with 41,300 points. Its second value is 2, like myRank, and
    // these values start at 0, so it stands third in the list.
    tell(CMSG_WORLD_BOSS_ACTION_RETURN{
        .myRank = 2,
        .myScore = 41'300,
        .bossId = 3,
        .bossHp = 710'000,
        .rewardMask = 1,
        .rankList = {
            {1, 0, 96'000, "Auntie Marrow", "SPN"},
            {2, 1, 64'000, "Baron Grumbold", "SRG"},
            {3, 2, 41'300, "Merrit", ""},
            {4, 3, 28'000, "Lady Nettle", "SPN"}}});
}

// Fills the managers for the championship screens and has to run before one of them opens. The
// packages are those already bought; without an argument there are none.
static void tellSeason(std::set<uint32_t> packages = {})
{
    const int64_t now = SSTimer::getServerTime();
    // Both managers must exist before the messages below are told.
    ChampionshipManager::singleton();
    CommonExchangeManager::singleton();
    GetMainPlayer()->setValue(kAttrChampionPoints, 330);
    // The exchange opened yesterday and closes tomorrow, so it is open now.
    tell(CMSG_SYNC_COMMON_EXCHAGE_ACTIVITY_INFO{.exchanges = {{648, now - kDaySec, now + kDaySec}}});
    // Eight days after the beginning, with weeks of seven days, the second week is in its second
    // day. The season of 28 days has four such weeks, which is why the loop below runs from 1 to
    // 4.
    tell(CMSG_SYNC_CHAMPIONSHIP_CONFIG{
        .beginTime = uint64_t(now - 8 * kDaySec),
        .endTime = uint64_t(now + 300 * kDaySec),
        .seasonDuration = uint32_t(28 * kDaySec),
        .breakDuration = uint32_t(7 * kDaySec),
        .weekDuration = uint32_t(7 * kDaySec),
        .advanceDisplayTime = uint32_t(kDaySec)});
    CMSG_SYN_ALL_QUEST_CHAMPIONSHIP all;
    enum : uint32_t { kRuns = 1, kFinished = 3 };
    // Each week gets the same five quest ids, so a quest is told apart by its week and id
    // together. The set mixes one finished quest, two with some progress and two without.
    for (uint32_t week = 1; week <= 4; ++week)
        all.quests.insert(
            all.quests.end(),
            {{.questId = 1, .finishCount = 1, .week = week, .state = kFinished},
             {.questId = 2, .progress = 2, .finishCount = 4, .week = week, .state = kRuns},
             {.questId = 3, .week = week, .state = kRuns},
             {.questId = 4, .progress = 1, .finishCount = 3, .week = week, .state = kRuns},
             {.questId = 5, .week = week, .state = kRuns}});
    // No week is given, which sets these two apart from the weekly ones.
    all.quests.push_back({.questId = 11, .progress = 8, .state = kRuns}); // of the whole season
    all.quests.push_back({.questId = 12, .progress = 100, .finishCount = 1, .state = kFinished});
    all.boughtPackages = packages;
    all.receivedRewards = {{1, 1}};
    tell(all);
}

// The page is handed on to the dialog as the one to open; the data is told first, so the page
// finds it.
static Node* championship(int page, std::set<uint32_t> packages = {})
{
    tellSeason(std::move(packages));
    return showUniqueDialog<ChampionshipUI>(page);
}

static Node* ruins()
{
    GetMainPlayer()->setValue(8, 640);
    // Opened before the messages are told, unlike the other samples here: the replies reach a
    // screen that is already there.
    Node* screen = showUniqueDialog<CSecretBossUI>();
    // He leaves in 3000 seconds, which is 50 minutes.
    tell(CMSG_SECRET_BOSS_RETURN{
        .bossId = 2, .bossHp = 640, .leaveTime = SSTimer::getServerTime() + 3000, .freeTimes = 1});
    CMSG_SECRET_REWARD_INFO_RETURN info{.poolGold = 123'450};
    info.ranks = {{1, 2'400, 1, "Old Pike"}, {2, 950, 1, "Lady Nettle"}};
    tell(info);
    return screen;
}

// The stages build on each other: 0 has no offers yet, 1 adds seven of them, and 2 also has the
// chosen wish and the time when its reward begins.
static Node* lamp(int stage)
{
    const int64_t now = SSTimer::getServerTime();
    WishMasterManager::singleton();
    // The account is a day old.
    GetMainPlayer()->setRegiesterTime(now - kDaySec);
    CMSG_SYNC_WISHMASTER_INFO info{.taskProgress = 25, .wishCount = 1};
    if (stage > 0)
        info.offeredRewards = {{10009, 2},  {10102, 5}, {10001, 20}, {10101, 10},
                               {10002, 20}, {10501, 3}, {10007, 1}};
    // The comma keeps both assignments under the one condition. The wish must be one of the
    // offers, as {10102, 5} is, and its reward begins in 5000 seconds.
    if (stage > 1) info.rewardBeginTime = now + 5000, info.chosenRewards = {{10102, 5}};
    tell(info);
    return showUniqueDialog<ActivityWishMasterUI>();
}

// Most rows tell their data and then open a screen, and these end in true; the two that open a
// screen without telling anything leave it out. The empty braces before it stand where a sample
// could name a step for cleaning up. Rows that pass 3811 show the championship with that pack
// bought, the others without.
static const Samples s_champions({
    {"world boss",
     [] {
         tellBoss();
         return showUniqueDialog<WoldbossActivityMainUI>();
     },
     {},
     true},
    {"world boss rewards",
     [] {
         tellBoss();
         return showUniqueDialog<WoldbossActivityAwardUI>();
     },
     {},
     true},
    {"campaign star rewards",
     [] {
         return showUniqueDialog<DungeonBoxDetailUI>({{1, 7}, 2});
     }},
    {"championship", [] { return championship(1); }, {}, true},
    {"championship with a pack", [] { return championship(1, {3811}); }, {}, true},
    {"championship tasks", [] { return championship(2, {3811}); }, {}, true},
    {"championship stall", [] { return championship(3); }, {}, true},
    {"championship of the season",
     [] {
         tellSeason();
         return showUniqueDialog<ChampionshipChallengeUI>();
     },
     {},
     true},
    {"championship in all",
     [] {
         tellSeason();
         return showUniqueDialog<ChampionshipPreviewUI>();
     },
     {},
     true},
    {"championship points",
     [] {
         tellSeason();
         return showUniqueDialog<ChampionshipShopUI>();
     },
     {},
     true},
    {"championship packs",
     [] {
         tellSeason();
         return showUniqueDialog<ChampionshipPackageUI>();
     },
     {},
     true},
    {"ruins", ruins, {}, true},
    {"lamp", [] { return lamp(0); }, {}, true},
    {"lamp offers", [] { return lamp(1); }, {}, true},
    {"lamp has a wish", [] { return lamp(2); }, {}, true},
    {"lamp wish",
     [] {
         // Opens the lamp with its offers first and the choice on top of it; the node returned is
         // the choice.
         lamp(1);
         return showUniqueDialog<WishMasterChooseUI>();
     },
     {},
     true},
    {"palace", [] { return showUniqueDialog<CPalaceUI>(); }},
});
