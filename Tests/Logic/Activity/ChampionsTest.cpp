// The boss of the kingdom, the championship, the ruins and the lamp.
#include "Base/DateTime.h"
#include "Logic/Activity/ChampionshipManager.h"
#include "Logic/Activity/CommonExchangeManager.h"
#include "Logic/Activity/Games/RuinsManager.h"
#include "Logic/Activity/Games/WishMasterManager.h"
#include "Logic/Activity/Wars/CWorldBossActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Tests/World.h"

namespace {
// Gives the tests a small set of tables in memory and lets them play the server. The tables are
// filled in the constructor, before a test first asks for a manager. A test then pushes messages,
// lets them arrive with run() and reads the manager's state; once() answers a single request in
// the server's place, and sent() returns the names of what has gone out since it was last asked.
class Champions : public World {
protected:
    Champions()
    {
        Files::singleton(); // settings are written when the world ends
        auto& files = memoryFiles();
        files["xml/world_boss.xml"] =
            R"(<b><Event ID="1" ActivityID="604" max_attack="5" show_time="600" comein_times="120" lv="6"/></b>)";
        files["xml/world_boss_set.xml"] =
            R"(<b><S ID="7" lv="3" hp="1000"/><S ID="8" lv="4" hp="0000"/></b>)";
        // MarkAward is the level that a step pays for, and level n has bit n - 1 in the reward
        // mask.
        files["xml/world_boss_reward.xml"] =
            R"(<r><R ID="3"><C ID="1" MarkAward="1" MarkReward="5,1"/><C ID="2" MarkAward="2" MarkReward="5,2"/>
               <C ID="3" MarkAward="3" MarkReward="5,3"/><C ID="4" MarkAward="4" MarkReward="5,4"/></R></r>)";
        files["xml/championship_base.xml"] =
            R"(<s><S ID="1" ShopID="648" CheckInExp="50" WeekExpMax="100" Open="1"/></s>)";
        // 150 points reach level 2 here but not 3. The pair 0,0 stands for no reward. There are
        // two rounds, so a third season takes round 1 again.
        files["xml/championship_lv.xml"] =
            R"(<r><R Round="1"><L ID="1" UpgradeExp="10" OrdinaryReward="5,1" AdvancedReward="6,1;7,2"/>
               <L ID="2" UpgradeExp="100" OrdinaryReward="0,0" AdvancedReward="6,2"/>
               <L ID="3" UpgradeExp="300" OrdinaryReward="5,3"/></R><R Round="2"><L ID="1" UpgradeExp="10" OrdinaryReward="8,1"/></R></r>)";
        files["resource/xml/global.xml"] =
            R"(<g><SecretGambling lv="1" ordinary="10" Fulleffort="50" currency="1000" Fulleffort_vip="3"/></g>)";
        files["xml/secret_boss.xml"] = R"(<b><B id="2" Hp="1000"/><B id="12" Hp="1000"/></b>)";
        files["xml/wish.xml"] =
            R"(<w><W Id="1" New_Server_Time="604800" Progress="10;20" reward="9,3"/></w>)";
    }
    // The value has arrived when the method returns, since run() delivers what was pushed.
    void setAttribute(int attribute, int64_t value)
    {
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = attribute, .value = value});
        run();
    }
};
} // namespace

TEST_F(Champions, BeatenBossesPayWhileARoundRunsAndAWhileAfterIt)
{
    auto& boss = CWorldBossActivityManager::singleton();
    const int64_t now = server.now();
    server.push(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
        .firstRoundStart = now + 100, .eventEndTime = now + 5000, .battleSeconds = 1000, .restSeconds = 700});
    const struct {
        const char* name;
        // Counted from the row before: the rows stand at 0, 100, 100, 980, 1100 and 1700 seconds.
        // The fight lasts from 100 to 1100, its last 120 seconds (comein_times) are too late to
        // enter, and the rewards stay for 600 more (show_time).
        int wait;
        int64_t hp;
        // One digit for each level from 1 to 4. Mask 1 marks level 1 as taken; while boss 7, of
        // level 3, lives, level 2 is ready and 3 locked, which gives 2100. His fall makes it 2110.
        const char* states; // 0 locked, 1 ready, 2 taken
        CWorldBossActivityManager::Entry entry;
    } cases[] = {
        {"he is coming", 0, 1, "0000", CWorldBossActivityManager::Entry::Closed},
        {"his level is not beaten as long as he lives", 100, 1, "2100",
         CWorldBossActivityManager::Entry::Open},
        {"he falls", 0, 0, "2110", CWorldBossActivityManager::Entry::Open},
        {"too late for a fight", 880, 0, "2110", CWorldBossActivityManager::Entry::TooLate},
        {"time for rewards", 120, 0, "2110", CWorldBossActivityManager::Entry::Closed},
        {"it is over", 600, 0, "0000", CWorldBossActivityManager::Entry::Closed},
    };
    for (const auto& c : cases) {
        run(c.wait);
        server.push(CMSG_WORLD_BOSS_ACTION_RETURN{.bossId = 7, .bossHp = c.hp, .rewardMask = 1});
        run();
        std::string states;
        for (const auto& step : boss.getKillRewards().all())
            states += std::to_string(step.state);
        EXPECT_EQ(states, c.states) << c.name;
        EXPECT_EQ(boss.canEnterBattleScene(), c.entry) << c.name;
    }
}

TEST_F(Champions, ABossIsPaidByHisLevelWhateverTheTableLeavesOut)
{
    // Replaced before the manager is first asked for. Level 2 is left out, so the step with ID 2
    // pays for level 3 and its place no longer matches its level.
    memoryFiles()["xml/world_boss_reward.xml"] =
        R"(<r><R ID="3"><C ID="1" MarkAward="1" MarkReward="5,1"/><C ID="2" MarkAward="3" MarkReward="5,3"/></R></r>)";
    auto& boss = CWorldBossActivityManager::singleton();
    const int64_t now = server.now();
    server.push(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
        .firstRoundStart = now - 1, .eventEndTime = now + 5000, .battleSeconds = 1000, .restSeconds = 700});
    run();
    server.push(CMSG_WORLD_BOSS_ACTION_RETURN{.bossId = 7, .bossHp = 0, .rewardMask = 1 << 2});
    run();
    const auto steps = boss.getKillRewards();
    ASSERT_EQ(steps.all().size(), 2u);
    EXPECT_EQ(steps.all()[0].state, RewardStep::Ready);
    // 1 << 2 is the bit of level 3. Looked up by place or ID, it would belong to a third step, and
    // this one would show as Ready.
    EXPECT_EQ(steps.all()[1].state, RewardStep::Taken) << "that of level 3";
}

TEST_F(Champions, ALostFightComesBackWhenTheServerIsAsked)
{
    // Called just to have the manager there before the message comes.
    CWorldBossActivityManager::singleton();
    server.push(CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES{.attackLeftTimes = 4, .recoverTime = server.now() + 100});
    // Takes the first request and answers nothing, so the manager has to ask a second time.
    server.once<CMSG_WORLD_BOSS_TIMES_CD_END>([](auto&) {});
    run(101);
    EXPECT_EQ(server.sent(), "");
    run(200);
    EXPECT_EQ(server.sent(), "CMSG_WORLD_BOSS_TIMES_CD_END\nCMSG_WORLD_BOSS_TIMES_CD_END") << "one is lost";
}

TEST_F(Champions, SeasonsHaveWeeksAndBreaks)
{
    auto& season = ChampionshipManager::singleton();
    // The seasons of 28 days with 7 of break begin on days 2, 37 and 72, the breaks on 30 and 65.
    // The end on day 77 cuts the third season short after 5 days.
    const int64_t begin = server.now() + 2 * kDaySec;
    server.push(CMSG_SYNC_CHAMPIONSHIP_CONFIG{
        .beginTime = uint64_t(begin),
        .endTime = uint64_t(begin + 75 * kDaySec),
        .seasonDuration = uint32_t(28 * kDaySec),
        .breakDuration = uint32_t(7 * kDaySec),
        .weekDuration = uint32_t(7 * kDaySec),
        .advanceDisplayTime = uint32_t(kDaySec)});
    const struct {
        const char* name;
        // The week counts from the season's beginning: on day 29 it is 27 / 7 + 1 = 4, in the
        // break 28 / 7 + 1 = 5. After the end it stays as the end found it.
        int days, week, number, round;
        bool isActive, isShown;
    } cases[] = {
        {"before it is announced", 0, 1, 1, 1, false, false},
        {"announced", 1, 1, 1, 1, false, true},
        {"the first second", 2, 1, 1, 1, true, true},
        {"the last week", 29, 4, 1, 1, true, true},
        {"the break", 30, 5, 1, 1, false, false},
        {"the second season", 37, 1, 2, 2, true, true},
        {"its break", 65, 5, 2, 2, false, false},
        {"a third one", 72, 1, 3, 1, true, true},
        {"it ends with all of them", 77, 1, 3, 1, false, false},
        {"the end", 100, 1, 3, 1, false, false},
    };
    int day = 0;
    for (const auto& c : cases) {
        // The table counts days from the start, run() goes on from the present: exchange hands
        // back the day of the last row and keeps the new one.
        run(int((c.days - std::exchange(day, c.days)) * kDaySec));
        EXPECT_EQ(season.getCurrentWeek(), c.week) << c.name;
        EXPECT_EQ(season.getCurrentSeasonID(), c.number) << c.name;
        EXPECT_EQ(season.getCurRewardRounds(), c.round) << c.name;
        EXPECT_EQ(season.isActive(), c.isActive) << c.name;
        EXPECT_EQ(season.canShowChampionShip(), c.isShown) << c.name;
    }
    // The first season began 65 days ago, the second 30, and all ends in 5 days. 30 is past the
    // season's 28, so this is its break, and no third one follows.
    const int64_t second =
        server.now() - 30 * kDaySec; // was the last one: its break belongs to it all the same
    server.push(CMSG_SYNC_CHAMPIONSHIP_CONFIG{
        .beginTime = uint64_t(second - 35 * kDaySec),
        .endTime = uint64_t(second + 35 * kDaySec),
        .seasonDuration = uint32_t(28 * kDaySec),
        .breakDuration = uint32_t(7 * kDaySec),
        .weekDuration = uint32_t(7 * kDaySec)});
    run();
    EXPECT_EQ(season.getCurrentSeasonID(), 2);
    EXPECT_EQ(season.getCurRewardRounds(), 2);
}

TEST_F(Champions, ALevelPaysOnceAndAPackOpensTheRest)
{
    auto& season = ChampionshipManager::singleton();
    std::string gained;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) {
        for (const auto& reward : gains.rewards)
            gained += std::to_string(reward.id) + 'x' + std::to_string(reward.count) + ' ';
    });
    setAttribute(kAttrChampionPoints, 150);
    EXPECT_EQ(season.getRewardLevel(), 2);
    EXPECT_EQ(CommonExchangeManager::singleton().championLevel(), 2);
    EXPECT_EQ(season.getReceiveFlag(1), ChampionshipManager::kOrdinary);
    EXPECT_EQ(season.getReceiveFlag(2), 0); // it has nothing for all
    server.push(CMSG_SYNC_CHAMPIONSHIP_GIFT_ID{.giftId = 3811});
    run();
    // The gift opens the advanced part of level 2; the ordinary part is 0,0 and adds no flag.
    EXPECT_EQ(season.getReceiveFlag(2), ChampionshipManager::kAdvanced);
    server.once<CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP>(
        [&](auto&) { server.push(CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP{.result = 0}); });
    season.requestGainReward();
    run();
    EXPECT_EQ(gained, ""); // refused
    EXPECT_TRUE(season.isRewardCanGet());
    server.once<CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP>([&](auto& request) {
        EXPECT_EQ(request.claimFlags.size(), 2u);
        // 3 means both parts of level 1, and 2 the advanced part of level 2: 5,1 with 6,1 and 7,2,
        // then 6,2.
        server.push(CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP{
            .result = 1, .receivedRewards = {{1, 3}, {2, 2}}, .rewardRound = 1});
    });
    season.requestGainReward();
    run();
    EXPECT_EQ(gained, "5x1 6x1 7x2 6x2 ");
    EXPECT_FALSE(season.isRewardCanGet());
}

TEST_F(Champions, TheFirstThrowOfADayIsFreeTheOthersCostTheirStake)
{
    using Throw = RuinsManager::Throw;
    auto& ruins = RuinsManager::singleton();
    setAttribute(8, 19);
    const auto tellBoss = [&](int freeTimes) {
        server.push(CMSG_SECRET_BOSS_RETURN{
            .bossId = 2, .bossHp = 1000, .leaveTime = server.now() + 60, .freeTimes = freeTimes});
    };
    server.once<CMSG_SECRET_BOSS_REQUEST>([&](auto&) { tellBoss(0); });
    ruins.enter();
    run();
    EXPECT_EQ(ruins.getThrow(), Throw::Free);
    ruins.beginThrow();
    EXPECT_EQ(ruins.getStakeGold(), 19);
    EXPECT_EQ(ruins.getThrow(), Throw::Paid);
    ruins.beginThrow();
    // The stake is taken off at once, 19 - 10 = 9, so that the next throw cannot count on gold
    // already spent.
    EXPECT_EQ(ruins.getStakeGold(), 9); // before the server has answered
    EXPECT_EQ(ruins.getThrow(), Throw::TooDear);
    EXPECT_FALSE(ruins.changeMode(RuinsManager::kFullEffort)); // something is in the air
    server.push(CMSG_ATTACK_SECRET_BOSS_RETURN{.bossId = 2, .bossHp = 900});
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = 8, .value = 9});
    server.push(CMSG_ATTACK_SECRET_BOSS_RETURN{.bossId = 2, .bossHp = 800});
    run();
    // The server's 9 already has the stake paid. Were the throw still counted as open, 10 more
    // would go off.
    EXPECT_EQ(ruins.getStakeGold(), 9);
    EXPECT_EQ(ruins.getHp(), 800);
    server.sent();
    int fled = 0;
    listen(ruins.fled, [&](int boss) { fled = boss; });
    // Gives no answer, so what follows the leave time comes from the manager itself.
    server.once<CMSG_SECRET_BOSS_LEAVE>([](auto&) {});
    run(65);
    EXPECT_EQ(fled, 2);
    EXPECT_EQ(ruins.getThrow(), Throw::None);
    const std::string sent = server.sent();
    EXPECT_EQ(sent.find("BOSS_LEAVE"), sent.rfind("BOSS_LEAVE")) << "the next one would go, too";
}

TEST_F(Champions, AThrowAtABossKnownFromBeforeIsCountedOnce)
{
    auto& ruins = RuinsManager::singleton();
    setAttribute(8, 19);
    const CMSG_SECRET_BOSS_RETURN boss{.bossId = 2, .bossHp = 1000, .leaveTime = server.now() + 60};
    server.push(boss); // with the login
    run();
    // Leaves the request open; its answer is pushed by hand after the throw, so that the two
    // cross.
    server.once<CMSG_SECRET_BOSS_REQUEST>([](auto&) {});
    ruins.enter();
    ruins.beginThrow();
    // It still tells of the state before the throw. Taken as it is, it would make the next throw
    // free again.
    server.push(boss); // the answer to his coming, from before the throw
    run();
    EXPECT_EQ(ruins.getThrow(), RuinsManager::Throw::Paid);
}

TEST_F(Champions, WhoWaitsInVainForTheNextBossAsksForHim)
{
    RuinsManager::singleton().enter();
    run();
    // Hp 0 ends this boss and no message brings the next, so after some seconds the manager must
    // ask.
    server.push(CMSG_ATTACK_SECRET_BOSS_RETURN{.bossId = 2, .bossHp = 0});
    run();
    server.sent();
    run(9);
    EXPECT_NE(server.sent().find("CMSG_SECRET_BOSS_REQUEST"), std::string::npos);

    RuinsManager::singleton().leave();
    server.push(CMSG_ATTACK_SECRET_BOSS_RETURN{.bossId = 2, .bossHp = 0}); // of the last hit
    run();
    server.sent();
    run(9);
    EXPECT_EQ(server.sent().find("CMSG_SECRET_"), std::string::npos);
}

TEST_F(Champions, AWishIsThereTheNextDay)
{
    using Stage = WishMasterManager::Stage;
    auto& lamp = WishMasterManager::singleton();
    // Registered a day ago, within the 604800 seconds (seven days) of the table's row; the target
    // is the second of its Progress numbers.
    GetMainPlayer()->setRegiesterTime(server.now() - kDaySec);
    EXPECT_EQ(lamp.getTaskTarget(), 20);
    server.push(CMSG_SYNC_WISHMASTER_INFO{.taskProgress = 20, .wishCount = 1});
    run();
    server.once<CMSG_WIPE_WISHMASTER_REQUEST>([&](auto&) {
        server.push(CMSG_WIPE_WISHMASTER_RETURN{.result = 1, .offeredRewards = {{5, 1}, {6, 2}}});
    });
    lamp.requestWishMasterReward();
    run();
    EXPECT_EQ(server.sent(), "CMSG_WIPE_WISHMASTER_REQUEST");
    EXPECT_EQ(lamp.getStage(), Stage::Offered);
    server.push(CMSG_TIME_REFRESH{.refreshType = 2}); // a day without a choice
    run();
    EXPECT_EQ(lamp.getStage(), Stage::Lamp);
    EXPECT_FALSE(lamp.canWish());
    // Brings an offer again without a request, so that this time a choice can follow.
    server.push(CMSG_WIPE_WISHMASTER_RETURN{.result = 1, .offeredRewards = {{5, 1}, {6, 2}}});
    run();
    server.push(CMSG_CHOOSE_WISHMASTER_REWARD_RETURN{.result = 1, .chosenRewards = {{6, 2}}});
    run();
    EXPECT_EQ(lamp.getStage(), Stage::Waiting);
    // Runs to the next midnight of the server's time: 80000 seconds into the day that is 86400 -
    // 80000 = 6400.
    run(int(kDaySec - server.now() % kDaySec));
    EXPECT_EQ(lamp.getStage(), Stage::Ready);
    server.push(CMSG_GET_WISHMASTER_REWARD_RETURN{.result = 0}); // refused
    run();
    EXPECT_EQ(lamp.getStage(), Stage::Ready);
    server.push(CMSG_GET_WISHMASTER_REWARD_RETURN{.result = 1});
    run();
    EXPECT_EQ(lamp.getStage(), Stage::Lamp);
}
