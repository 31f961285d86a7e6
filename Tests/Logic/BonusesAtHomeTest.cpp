// Bonuses that one side alone could not know of.
#include "Config/Grants.h"
#include "Config/Xml/EmperorWar.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/Raids.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueHelpDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Lord/LordSkillMsg.h"
#include "Tests/Logic/AtHome.h"

static int effect(int type)
{
    return GetMainPlayer()->getEffectValue(type);
}

TEST_F(AtHome, HeroesLeadMoreWithTheirSkillsAndSouls)
{
    constexpr int kLargerTroops = 3, kMoreSoldiers = 4;
    int larger = 0;
    for (const int id : heroes().getActiveHeroID()) {
        const ClientHeroInfo& hero = *heroes().getHeroInfoByID(id);
        const int usual =
            hero.soldierNum() * (10'000 + effect(kLargerTroops)) / 10'000 + effect(kMoreSoldiers);
        larger += hero.getSoldierNumEx() > usual + 1;
    }
    EXPECT_GT(larger, 1);
}

TEST_F(AtHome, AHeroReachesAllThatHisPagesPromise)
{
    constexpr int kHighestHall = 10;
    const auto& rules = HeroConfig::singleton();
    EXPECT_EQ(rules.getHeroMaxLevelByHomeLevel(kHighestHall), rules._getMaxLevel(1));
    for (const auto& [id, hero] : rules.getAllHeroCfg()) {
        const auto last = std::prev(hero.stars.end());
        for (const auto& [skill, highest] : getSpecHeroSkill(id, last->first)) {
            const auto& levels = HeroSkillConfig::singleton().getSkillInfo(skill)->levels;
            EXPECT_EQ(levels.back().LV, highest) << "skill " << skill;
            for (const auto& level : levels)
                EXPECT_EQ(level.Power, last->second.Power - std::prev(last)->second.Power) << skill;
        }
    }
}

TEST_F(AtHome, HisSheetNamesTheLargestArmyThatCanMarch)
{
    constexpr size_t kLargestArmy = 11 - 6;
    std::vector<int> best = heroes().getActiveHeroID();
    std::ranges::sort(
        best, std::greater(), [](int id) { return heroes().getHeroInfoByID(id)->getSoldierNumEx(); });
    best.resize(ExpeditionArmy::kMostHeroes);
    MessageSubject::singleton().send(CMSG_GET_MYSELF_EXTRA_ATTRIBUTE{});
    run();
    EXPECT_EQ(
        CUserManager::singleton().getMyAttrData().detailValues[kLargestArmy],
        ExpeditionArmy({}, best).totalCapacity());
}

TEST_F(AtHome, AHigherBuildingHelpsAsItsPageSays)
{
    enum { kFasterMarches = 1, kMoreSoldiers = 4 };
    enum { kCastle = 1, kHarbour = 13, kAssemblyHall = 32 }; // their positions, too
    static constexpr int kCases[][3] = {
        {kCastle, kMoreSoldiers, 20}, {kAssemblyHall, kMoreSoldiers, 30}, {kHarbour, kFasterMarches, 100}};
    for (const auto& [building, type, more] : kCases) {
        const int before = effect(type);
        buildings().request(BuildingOperation::UpgradeForGold, building);
        run(1);
        EXPECT_EQ(effect(type), before + more) << "building " << building;
    }
}

static constexpr int kField = 71, kAllProduction = 150, kWoodProduction = 152;

static int64_t collect(LocalServer& server)
{
    enum { kCollect = 12 };
    const int64_t before = server.has(kAttrWood);
    MessageSubject::singleton().send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kCollect, .position = kField});
    return server.has(kAttrWood) - before;
}

TEST_F(AtHome, AFullFieldHoldsAsMuchAsItsPageSays)
{
    sleep(86'400);
    run(10); // the game comes back after the silence
    const double more = (effect(kAllProduction) + effect(kWoodProduction)) / 10'000.;
    EXPECT_GT(more, 0);
    const double room = buildings().getBuilding(kField)->getResourceFunction()->max_capacity;
    EXPECT_NEAR(double(collect(server)), room * (1 + more), 1);
}

TEST_F(AtHome, AHarvestSongHelpsForItsHourWheneverTheFieldIsCollected)
{
    constexpr int kHarvestSong = 10, kHour = 3600, kMore = 1500;
    const double usual = 10'000 + effect(kAllProduction) + effect(kWoodProduction);
    collect(server);
    sleep(kHour);
    const auto anHour = double(collect(server));
    run(10); // the game comes back after the silence
    MessageSubject::singleton().send(CMSG_LORD_SKILL_UPGRADE_REQUEST{.skillId = kHarvestSong});
    MessageSubject::singleton().send(CMSG_LORD_SKILL_USE_ACTIVE_REQUEST{.skillId = kHarvestSong});
    run(2 * kHour);
    EXPECT_NEAR(double(collect(server)) / anHour, 2 + kMore / usual, 0.02);
}

TEST_F(AtHome, GuestsHelpInAttacksAndAHeldLordIsMissed)
{
    constexpr int kSilver = 154;
    const auto strength = [this] {
        return raidOf(server, {.troops = {{1, 100}}}, garrisonOf(1)).ours.strength;
    };
    const double before = strength();
    openPrison(server);
    EXPECT_GT(before, strength());
    const int silver = effect(kSilver);
    MessageSubject::singleton().send(CMSG_PM_COMMAND{.command = "/captured"});
    for (const double seconds : {1, 3650}) { // into the second part of his stay
        run(seconds);
        EXPECT_EQ(effect(kSilver), silver - 500);
    }
    LogicLordPrison::singleton().requestPayRansom();
    run(1);
    EXPECT_EQ(effect(kSilver), silver);
}

TEST_F(AtHome, BarracksMakeTheirOwnSoldiersFasterOnly)
{
    constexpr int kCount = 500;
    for (const int type : {1, 2, 4, 8}) { // their barracks differ in level
        const int id = LogicNewSoldier::getSoldierId(type);
        const int64_t usual = int64_t(LogicNewSoldier::getSoldierConfigById(id)->OneProTime) * kCount;
        soldiers().requestSoldierNormalProduce(id, kCount);
        run();
        EXPECT_NEAR(
            soldiers().getSpecTrainRemainTime(type), LogicNewSoldier::getRecruitTimeSpeed(id, usual), 1)
            << type;
    }
}

TEST_F(AtHome, TheEmperorsLuckIsShared)
{
    for (const auto* luck : World_champion_event_leaderXml::singleton().getDataArr())
        EXPECT_GE(effect(luck->Type), luck->Value) << luck->TID;
}

TEST_F(AtHome, AHarvestEndsNoHelpForAFieldOfItsKind)
{
    constexpr int kSawmill = 71, kOtherSawmill = 75;
    auto& fields = CBuildingDataManager::singleton();
    fields.request(BuildingOperation::Upgrade, kSawmill);
    run();
    ASSERT_EQ(LeagueHelpDataManager::singleton().getOwn().size(), 1u);
    fields.collect(kOtherSawmill);
    run();
    EXPECT_EQ(LeagueHelpDataManager::singleton().getOwn().size(), 1u);
}
