// What a player sees at home on his first day agrees with itself.
#include "Config/Xml/Lord.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Activity/Games/LogicLuckyStore.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/CSoulManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/CLeagueTechManager.h"
#include "Logic/Science/CScienceManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Task/LogicPowerTask.h"
#include "Logic/Task/TaskCount.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Tests/Logic/AtHome.h"

namespace {
struct NewPlayersServer {
    LocalServer home{{}, LocalServer::Player::New};
};
class NewAtHome : protected NewPlayersServer, public Road {
protected:
    NewAtHome() : Road(&home)
    {
        Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
        login();
    }
};
} // namespace

static void expectPowerOfAllHeHas(const char* when = "at first")
{
    constexpr size_t kOfBuildings = 62 - 6; // and research
    const auto& player = *GetMainPlayer();
    const auto* level = Lord_level_growXml::singleton().getCellByKey(int(player.getValue(kAttrLordLevel)));
    EXPECT_EQ(
        player.getValue(kAttrPower),
        level->Power + HeroDataManager::singleton().getActivityHeroTotalPower() +
            HeroDataManager::getAllSoldierPower() +
            CUserManager::singleton().getMyAttrData().detailValues[kOfBuildings])
        << when;
}

TEST_F(NewAtHome, PowerIsThatOfAllHeHas)
{
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    expectPowerOfAllHeHas();
}

TEST_F(NewAtHome, WhoJoinsMarchesWithTheFirstTeam)
{
    constexpr int kHobb = 3, kPieces = 10403;
    const auto& teams = HeroQueueDataManager::singleton();
    EXPECT_TRUE(teams.getHeroInQueues(kMarchQueue, kHobb).empty());
    addItems(home, kPieces, 10);
    HeroDataManager::singleton().reqRecruit(kHobb);
    run();
    EXPECT_EQ(teams.getHeroInQueues(kMarchQueue, kHobb).size(), 1u);
}

TEST_F(NewAtHome, PowerRisesWithTheSoldiers)
{
    constexpr int kInfantry = 1;
    home.earn(kAttrGold, 1'000'000);
    run();
    for (int i = 0; i < 3; ++i) {
        buildings().request(BuildingOperation::UpgradeForGold, kBarracks);
        run(1);
    }
    EXPECT_EQ(LogicNewSoldier::getSoldierLevel(kInfantry), 2);
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    expectPowerOfAllHeHas();
}

TEST_F(AtHome, PowerIsThatOfAllHeHas)
{
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    expectPowerOfAllHeHas();
    constexpr int kHero = 4, kSlot = 0, kSoul = 105, kMossfoot = 10;
    const auto& souls = CSoulManager::singleton();
    const auto feed = [&] {
        constexpr int kEarlyBird = 10801, kMany = 30;
        gainSouls(server, kEarlyBird, kMany);
        run();
        std::vector<int> food;
        for (const auto* soul : souls.getUseSoul(kSoul, -1))
            food.push_back(soul->soulUid);
        souls.reqStrengthen(kSoul, food);
    };
    const std::function<void()> changes[] = {
        [&] { souls.reqEmbed(kHero, kSlot, kSoul); }, feed, [&] { souls.reqEmbed(kHero, kSlot, 0); },
        [&] { server.later(0, [this] { joinAsAward(server, kMossfoot); }); }};
    for (const auto& change : changes) {
        const int64_t before = GetMainPlayer()->getValue(kAttrPower);
        change();
        run();
        EXPECT_NE(GetMainPlayer()->getValue(kAttrPower), before);
        expectPowerOfAllHeHas();
    }
}

TEST_F(AtHome, AnAwardedHeroWhoIsThereBringsPieces)
{
    const ClientHeroInfo& hobb = *heroes().getHeroInfoByID(3);
    const int before = hobb.chipNum();
    joinAsAward(server, hobb.heroId);
    run();
    EXPECT_EQ(hobb.chipNum(), before + hobb.config.CallNeed);
}

TEST_F(AtHome, PowerFollowsAllThatChangesIt)
{
    enum { kFootmen = 1, kFootman = 1002, kBarracks = 28, kField = 71, kPupil = 3 };
    enum { kBook = 10420, kPieces = 10403 };
    auto& subject = MessageSubject::singleton();
    auto& soldiers = LogicNewSoldier::singleton();
    auto& sciences = CScienceManager::singleton();
    const struct {
        const char* name;
        std::function<void()> change;
    } changes[] = {
        {"a research", [&] { sciences.sendGoldSpeedUp(); }},
        {"its next level",
         [&] { sciences.sendGoldStudy(sciences.getAllScienceInfo()->sciences.begin()->first); }},
        {"a building", [] { buildings().request(BuildingOperation::UpgradeForGold, kField); }},
        {"new soldiers", [&] { soldiers.requestSoldierGoldProduce(kFootman, 50); }},
        {"better soldiers, also on a march",
         [&] {
             muster(server, kFootmen, -100);
             buildings().request(BuildingOperation::UpgradeForGold, kBarracks);
             run(1);
             muster(server, kFootmen, 100);
         }},
        {"the fallen", [&] { muster(server, kFootmen, -100), bringFallen(server, kFootmen, 100); }},
        {"those who are well again",
         [&] {
             soldiers.requestSoldierGoldCure({{kFootman, 60}});
         }},
        {"a hero who learns",
         [&] {
             addItems(server, kBook, 99), heroes().reqUseExpBalls(kPupil, {{kBook, 99}});
         }},
        {"his next star", [&] { addItems(server, kPieces, 99), heroes().reqStarUp(kPupil); }},
        {"the lord's level", [&] { server.earn(kAttrLordExp, 100'000); }},
    };
    for (const auto& [name, change] : changes) {
        const int64_t before = server.has(kAttrPower);
        change();
        run(100);
        subject.send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
        run();
        EXPECT_NE(server.has(kAttrPower), before) << name;
        expectPowerOfAllHeHas(name);
    }
}

TEST_F(NewAtHome, NoDayWasMissedBeforeHeCame)
{
    EXPECT_TRUE(CDailySignManager::singleton().isCanSign());
    EXPECT_FALSE(CDailySignManager::singleton().isCanAppendSign());
}

TEST_F(NewAtHome, HeCanBuyWhatHisScratchCardOffers)
{
    const auto* offer = LogicLuckyStore::singleton().getOffer();
    ASSERT_TRUE(offer);
    EXPECT_GT(CGiftPackManager::singleton().getPackageTypeIDBySmallID(offer->luck_shopid), 0);
}

TEST_F(NewAtHome, HeSharesNothingOfALeagueBeforeHeIsInOne)
{
    constexpr uint16_t kSharedSoup = 1;
    EXPECT_EQ(CLeagueTechManager::singleton().getLevel(kSharedSoup), 0);
    EXPECT_EQ(CLeagueTechManager::singleton().getDonateScore(), 0);
}

TEST_F(NewAtHome, ANewLordLevelMovesItsTaskAtOnce)
{
    constexpr int kLordLevel = 118;
    auto& counts = TaskCounts::singleton();
    const int64_t before = counts.get(kLordLevel, 0);
    int64_t told = 0;
    run(1);
    listen(counts.changed, [&] { told = counts.get(kLordLevel, 0); });
    home.earn(kAttrLordExp, 500); // as notes bring it
    run(1);
    EXPECT_GT(told, before);
}

static int chapterOfBuildings()
{
    return LogicPowerTask::singleton().getIdByType(kTaskBuildingLevel);
}

TEST_F(NewAtHome, GrowingBeginsWithSmallSteps)
{
    EXPECT_EQ(chapterOfBuildings(), 1);
}

TEST_F(AtHome, GrowingGoesOnWhereTheCityIs)
{
    EXPECT_EQ(chapterOfBuildings(), 2);
}
