#include "Config/Building.h"
#include "Config/Hero.h"
#include "Config/Mail.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CHideSoldierManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Soldier/CTrapManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Lord/HeroMsg.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

#include <fstream>

namespace {

class Soldier : public World {
protected:
    Soldier()
    {
        for (const char* name : {SoldiersXml::file, CClientBuildingConfigManager::file}) {
            const std::string path(name);
            std::ifstream table(kSampleDir + "resource/xml/" + path.substr(path.rfind('/') + 1));
            memoryFiles()[path] = {std::istreambuf_iterator(table), {}};
        }
        CBuildingDataManager::singleton();
        listen(soldiers.canClaim, [this](int type) { claims.push_back(type); });
        listen(
            ItemManager::singleton().rewardsCame, [this](const SRewards& came) { rewards = came.rewards; });
    }
    void build(int kind, int level)
    {
        CMSG_BUILDING_INFO info;
        info.buildings.push_back({.position = 5, .kind = int16_t(kind), .level = int16_t(level)});
        server.push(info);
        run();
    }
    LogicNewSoldier& soldiers = LogicNewSoldier::singleton();
    std::vector<int> claims;
    std::vector<SRewards::Reward> rewards;
};

} // namespace

TEST_F(Soldier, TenOfATenthArePowerForOne)
{
    memoryFiles()[SoldiersXml::file] = "<s><Type ID='1'><Level ArmID='1001' Power='0.1'/></Type></s>";
    server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{{1001, 10}}}});
    run();
    EXPECT_EQ(HeroDataManager::getAllSoldierPower(), 1);
}

TEST_F(Soldier, ThePhoneRingsForNobodyWhoWasCalledToArmsElsewhere)
{
    memoryFiles()[NotifyConfig::file] = "<root Disabletime='86400,0'/>";
    soldiers.requestSoldierNormalProduce(1001, 50);
    run();
    EXPECT_EQ(NotifyMessage::singleton().getLocalNotifyData().size(), 1u);
    server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{{1001, 50}}}}); // after a lost connection
    run();
    EXPECT_EQ(NotifyMessage::singleton().getLocalNotifyData().size(), 0u);
}

TEST_F(Soldier, TrainingIsToldWhenItBeginsAndWhenItCanBeCollected)
{
    server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{{1001, 1200}}}});
    run();
    soldiers.requestSoldierNormalProduce(1001, 50);
    run();
    EXPECT_EQ(claims, std::vector{1});
    EXPECT_EQ(soldiers.getSpecTrainRemainTime(1), 50);
    run(49);
    EXPECT_FALSE(soldiers.isCanClaim(1));
    run(1);
    EXPECT_EQ(claims, (std::vector{1, 1}));
    EXPECT_TRUE(soldiers.isCanClaim(1));
    server.sent();
    soldiers.collectSoldierProduce();
    run();
    EXPECT_EQ(server.sent(), "CMSG_SOLDIER_PRODUCE_OVER_REQUEST [ 1 ]");
    EXPECT_EQ(soldiers.getProduceInfo(1), nullptr);
    soldiers.collectSoldierProduce(); // a second tap
    EXPECT_EQ(server.sent(), "");
}

TEST_F(Soldier, HeroesWhoHireSoldiersLeaveThoseInTraining)
{
    soldiers.requestSoldierNormalProduce(1001, 50);
    run();
    server.push(CMSG_HERO_SOLDIER_RECRUIT_RETURN{.result = 1, .soldiers = {{1, 5000}}});
    run();
    EXPECT_EQ(soldiers.getSoldierNumByType(1), 5000);
    EXPECT_EQ(soldiers.getSpecTrainRemainTime(1), 50);
}

TEST_F(Soldier, GoldMayCoverAllThatIsMissing)
{
    soldiers.requestSoldierNormalProduce(1001, 5);
    soldiers.requestSoldierNormalProduce(1001, 5, std::vector<NumberValue>()); // he has no boxes of it
    soldiers.requestSoldierNormalCure({{1001, 5}}, std::vector<NumberValue>());
    EXPECT_EQ(
        server.sent(),
        "CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST 1 5 0 [ ]\nCMSG_SOLDIER_NORMAL_PRODUCE_REQUEST 1 5 1 [ ]\n"
        "CMSG_SOLDIER_NORMAL_CURE_REQUEST [ 1 5 ] 1 [ ]");
}

TEST_F(Soldier, ThoseOfALowerLevelAreCountedOnce)
{
    build(28, 4);
    server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{{1001, 100}}}});
    server.push(CMSG_SOLDIER_PRODUCE_OVER_RETURN{.soldierType = 1, .count = 150});
    run();
    EXPECT_EQ(soldiers.getAllSoldierNum(), 150);
    EXPECT_EQ(soldiers.getSoldierNumById(1002), 150);
}

TEST_F(Soldier, TheirLevelMayBeToldAfterThem)
{
    server.push(CMSG_SYS_SOLDIER_INFO{
        .soldiers = {{{1002, 1200}}}, .injured = {{{1, 60}}}, .training = {{{1, 50, server.now() + 60}}}});
    build(28, 4);
    EXPECT_EQ(soldiers.getProduceInfo(1)->soldierId, 1002);
    EXPECT_EQ(soldiers.getAllInjuredData().at(1).soldierId, 1002);
}

TEST_F(Soldier, WhoWasHealedWhileTheGameWasClosedGetsUp)
{
    server.push(CMSG_SYS_SOLDIER_INFO{
        .soldiers = {{{1001, 1200}}}, .healing = {{{1, 20}}}, .healEndTime = server.now() - 30});
    server.sent();
    run(1);
    EXPECT_EQ(server.sent(), "CMSG_SOLDIER_CURE_OVER_REQUEST");
}

TEST_F(Soldier, HealingEndsByItself)
{
    server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{{1001, 1200}}}, .injured = {{{1, 60}}}});
    run();
    soldiers.requestSoldierNormalCure({{1001, 15}, {1002, 5}}); // two kinds of one type
    run();
    EXPECT_EQ(soldiers.getInjuredNum(1), 40);
    EXPECT_EQ(soldiers.getCureInfo(1)->num, 20);
    EXPECT_EQ(soldiers.getRemainCureTime(), 20);
    run(21);
    EXPECT_EQ(soldiers.getAllSoldierNum(), 1220);
    EXPECT_EQ(soldiers.getCureEndTime(), 0);
    EXPECT_TRUE(soldiers.getAllCureInfo().empty());
}

TEST_F(Soldier, OnlyADismissalGivesSomethingBack)
{
    server.push(CMSG_SYS_SOLDIER_INFO{.soldiers = {{{1001, 30}}}});
    server.push(CMSG_SOLDIER_DISMISS_RETURN{.soldierType = 1, .count = 0});
    run();
    EXPECT_TRUE(rewards.empty());
    for (const auto& [gone, left] : {std::pair(31, 30), {30, 0}}) { // the first: their new number came before
        rewards.clear();
        server.push(CMSG_SOLDIER_DISMISS_RETURN{.soldierType = 1, .count = gone});
        run();
        ASSERT_EQ(rewards.size(), 1u);
        EXPECT_EQ(rewards[0].count, gone * 10);
        EXPECT_EQ(soldiers.getAllSoldierNum(), left);
    }
}

TEST_F(Soldier, TheBuildingDecidesWhoCanBeTrained)
{
    const struct {
        const char* name;
        int building, level;
        bool second, third;
    } cases[] = {
        {"none", 0, 1, false, false},
        {"first", 3, 1, false, false},
        {"second", 4, 2, true, false},
        {"all", 10, 3, true, true},
    };
    for (const auto& c : cases) {
        build(28, c.building);
        EXPECT_EQ(soldiers.getSoldierLevel(1), c.level) << c.name;
        EXPECT_EQ(soldiers.isSoldierValid(1002), c.second) << c.name;
        EXPECT_EQ(soldiers.isSoldierValid(1, 3), c.third) << c.name;
    }
    std::vector<int> best;
    soldiers.getValidHeighestLvSoldiers(best);
    EXPECT_EQ(best, std::vector{1003});
    EXPECT_EQ(soldiers.buySolider(1001, 25), 3);
}

TEST_F(Soldier, TheLastNumberBelongsToTheAccount)
{
    GetMainPlayer()->setLoginID(1, false);
    EXPECT_EQ(soldiers.getRecordRecruitNum(1001), 10);
    build(1, 5);
    soldiers.setRecordRecruitNum(1001, 30);
    GameReloadManager::singleton().doReloaded();
    build(1, 5);
    EXPECT_EQ(soldiers.getRecordRecruitNum(1001), 30);
    EXPECT_EQ(soldiers.getLastRecruitSoldier(1), 1001);
    GetMainPlayer()->setLoginID(2, false);
    GameReloadManager::singleton().doReloaded();
    build(1, 5);
    EXPECT_EQ(soldiers.getRecordRecruitNum(1001), -1);
    EXPECT_EQ(soldiers.getLastRecruitSoldier(1), 0);
}

TEST_F(Soldier, HeroesInAMarchAreAway)
{
    memoryFiles()[HeroConfig::file] =
        "<h><Hero ID='1' arms='1'/><Hero ID='2' arms='1'/><Hero ID='3' arms='2'/></h>";
    auto& heroes = HeroDataManager::singleton();
    auto& queues = HeroQueueDataManager::singleton();
    server.push(CMSG_HERO_INFO{.heroes = {{{.heroId = 1}, {.heroId = 2}, {.heroId = 3}}}});
    server.push(CMSG_HERO_QUEUE_EXPEDITION_INFO{
        .expeditions = {
            {{.expeditionId = 7, .heroes = {{{1, 100}, {2, 50}}}},
             {.expeditionId = 8, .heroes = {{{3, 7}}}}}}});
    run();
    EXPECT_EQ(heroes.getHeroHomeNum(), 0);
    EXPECT_EQ(queues.getExpeditionSoldierNumByType(1), 150);
    EXPECT_EQ(queues.getAllExpeditionSoldierNum(), 157);
    server.push(CMSG_HERO_QUEUE_ARMY_RETURN{.expeditionId = 7});
    run();
    EXPECT_EQ(heroes.getHeroHomeNum(), 2);
    EXPECT_TRUE(queues.haveExpedition());
}

TEST_F(Soldier, PreparedTeamsMoveUpWhenOneGoes)
{
    auto& queues = HeroQueueDataManager::singleton();
    for (const int index : {0, 1, 2, 4})
        queues.onHeroPresetQueueInfoChanged(kMarchQueue, index, {{index + 1}});
    queues.removePresetQueueInfoByIndex(kMarchQueue, 1);
    std::string left;
    for (const auto& [index, queue] : queues.getPresetQueueInfoByType(kMarchQueue))
        left += std::to_string(index) + ':' + std::to_string(queue.heroes[0]) + ' ';
    EXPECT_EQ(left, "0:1 1:3 3:5 ");
}

TEST_F(Soldier, SavedDefendersAreToldOfRoomOnlyWhereItIs)
{
    memoryFiles()[CBuildingFunctionConfig::file] =
        "<r><wall><item><info level='1' scale='2'/><info level='2' scale='7'/></item></wall></r>";
    std::string& table = memoryFiles()[HeroConfig::file] = "<h>";
    CMSG_HERO_INFO home;
    for (int hero = 1; hero <= 6; ++hero) {
        table += "<Hero ID='" + std::to_string(hero) + "' arms='1'/>";
        home.heroes.push_back({.heroId = hero});
    }
    table += "</h>";
    HeroDataManager::singleton();
    server.push(home);
    const struct {
        int wall;
        std::vector<int32_t> defenders;
        const char* tip;
    } cases[] = {
        {1, {1}, "msg_wall_defend_save_ok_1"},
        {1, {1, 2}, "msg_wall_defend_save_ok"},
        {2, {1, 2}, "msg_wall_defend_save_ok_1"},
        {2, {1, 2, 3, 4, 5}, "msg_wall_defend_save_ok"}};
    for (const auto& c : cases) {
        build(kWall, c.wall);
        tips.clear();
        HeroQueueDataManager::singleton().requestSetDefendQueue({c.defenders}, true);
        EXPECT_EQ(tips, std::vector<std::string>{c.tip}) << c.wall << ' ' << c.defenders.size();
    }
}

TEST_F(Soldier, DestroyedTrapsGiveHalfBack)
{
    memoryFiles()[CTrapConfigManager::file] =
        "<t><TrapCost><trap id='1' sort_id='1' time='10' cost='3,5;4,7;5,1'/></TrapCost></t>";
    auto& traps = CTrapManager::singleton();
    server.push(CMSG_TRAP_CONSTRUCTOR_INFO{.buildingId = 1, .secondsLeft = 60, .buildingCount = 6});
    server.push(CMSG_TRAP_DESTROY_RETURN{.trapId = 1, .count = 3});
    run(20);
    EXPECT_EQ(traps.getRemainTime(), 40);
    ASSERT_EQ(rewards.size(), 3u);
    EXPECT_EQ(rewards[0].count, 7);
    EXPECT_EQ(rewards[1].count, 10);
    EXPECT_EQ(rewards[2].count, 1);
}

TEST_F(Soldier, APatrolTakesAsManyOfEachKind)
{
    using Counts = std::vector<int64_t>;
    const struct {
        int64_t room;
        Counts owned, expected;
    } cases[] = {
        {100, {10, 50, 200}, {10, 45, 45}},
        {1000, {10, 50, 200}, {10, 50, 200}},
        {2, {5, 5, 5}, {1, 1, 0}},
        {7, {0, 9}, {0, 7}},
        {0, {5}, {0}},
        {5, {}, {}}};
    for (const auto& c : cases)
        EXPECT_EQ(CHideSoldierManager::spread(c.room, c.owned), c.expected) << c.room;
}
