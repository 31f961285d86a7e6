#include "Logic/Battle/StageBattle.h"

#include "Config/Xml/GridMap.h"
#include "Config/Xml/Pve.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Village.h"
#include "Engine/Core/Files.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

namespace {

class StageBattleTest : public World {
protected:
    StageBattleTest() { Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"}); }
    static PVEHeroArmyInfo troop(int hero, int soldier, int count)
    {
        PVEHeroArmyInfo info;
        info.heroId = hero;
        info.soldierId = soldier;
        info.soldierCount = count;
        return info;
    }
    static SBattleSetup stage(int chapter, int section, int soldiers = 300)
    {
        return {
            .type = eBT_Pve,
            .chapter = chapter,
            .section = section,
            .progress = 2007,
            .seed = 5,
            .troops = {troop(1, 2002, soldiers), troop(2, 4003, soldiers), troop(3, 1002, soldiers)}};
    }
    // Everybody without an enemy goes for the nearest.
    static void fight(Battle& battle, float mostSec = 300)
    {
        while (!battle.events.isTaskVictoryTriggered() && !battle.events.isTaskDefeateTriggered() &&
               battle.getElapsedSec() < mostSec) {
            battle.step();
            if (battle.getSteps() % 30 != 2) continue;
            for (int id = 1; id <= 5; ++id) {
                const auto* own = battle.objects.getBattleAttackableAgent(id);
                if (!own || !own->isValid() || own->getEnemyAgent()) continue;
                if (const auto* enemy = battle.objects.fineNearestEnemyObjectByRange(*own, 5000))
                    battle.order({.troop = id, .target = enemy->getObjectId()});
            }
        }
    }
    static std::string describe(const Battle& battle)
    {
        return std::to_string(battle.getSteps()) + " steps, " +
            std::to_string(battle.data.getTroops(eBPT_Attacker).amount) + " : " +
            std::to_string(battle.data.getTroops(eBPT_Defender).amount) + ", stars " +
            std::to_string(battle.events.getStarNum());
    }
};

} // namespace

TEST_F(StageBattleTest, ABattleIsWonAtTheStrengthItAdvisesAndAStageLostAtHalfOfIt)
{
    const auto wins = [&](SBattleSetup setup, int power, int castle) {
        constexpr int kHeroPower = 100;
        setup.troops.clear();
        for (const auto& [hero, kind] : {std::pair(2, 4), {1, 2}, {3, 1}}) // a castle brings them, one by one
            if (int(setup.troops.size()) < castle - 1)
                setup.troops.push_back(troop(hero, kind * 1000 + (castle < 4 ? 1 : 2), 0));
        for (auto& troop : setup.troops) {
            const int soldier = troop.soldierId, each = power / int(setup.troops.size()) - kHeroPower;
            const auto* row = SoldiersXml::singleton().getCellByKey(soldier / 1000, soldier);
            troop.soldierCount = std::max(1, int(float(each) / row->Power));
        }
        StageBattle stageBattle(setup);
        fight(stageBattle.battle);
        return stageBattle.battle.events.isTaskVictoryTriggered();
    };
    for (const auto* chapter : Pve_chapterXml::singleton().getDataArr())
        for (const auto* row : chapter->getDataArr()) {
            const auto setup = stage(chapter->ChapterID, row->SectionID);
            EXPECT_TRUE(wins(setup, row->ClientPower, row->UnlockLV)) << setup.getStageId();
            EXPECT_FALSE(wins(setup, row->ClientPower / 2, row->UnlockLV)) << setup.getStageId();
        }
    for (const auto* row : VillageXml::singleton().getDataArr())
        EXPECT_TRUE(
            wins({.type = eBT_Village, .village = row->village_id}, row->village_power, row->unlocklv))
            << row->village_id;
}

TEST_F(StageBattleTest, SoldiersHurtThoseMoreWhomTheyBeat)
{
    const StageBattle stageBattle(stage(1, 1));
    enum { kInfantry = 1, kRiders = 2, kArchers = 4 };
    for (const auto& [troop, beaten, equal] :
         {std::tuple(1, kArchers, kRiders), {2, kInfantry, kArchers}, {3, kRiders, kInfantry}}) {
        const auto& own = *stageBattle.battle.objects.getBattleAttackableAgent(troop);
        EXPECT_FLOAT_EQ(own.getBonus(eBA_Hurt, beaten) - own.getBonus(eBA_Hurt, equal), 0.2f) << troop;
    }
}

TEST_F(StageBattleTest, ARecordIsFoughtAgainToTheSameEnd)
{
    StageBattle first(stage(2, 7));
    fight(first.battle, 20);
    first.battle.order(
        {.place = first.battle.objects.getBattleAttackableAgent(11)->getAgentPosition(), .strategy = 201});
    first.battle.order({.automatic = 1});
    fight(first.battle);
    const std::string text = packBattle(first.getSetup(), first.battle.getOrders(), first.battle.getSteps());
    SBattleRecord record;
    ASSERT_TRUE(unpackBattle(text, record));
    StageBattle again(record.setup);
    again.battle.replay(record.orders, record.steps);
    EXPECT_EQ(describe(again.battle), describe(first.battle));
    EXPECT_EQ(again.battle.data.getHurt(), first.battle.data.getHurt());
    EXPECT_FALSE(unpackBattle("", record));
    EXPECT_FALSE(unpackBattle(text.substr(0, text.size() / 2), record));
}

TEST_F(StageBattleTest, WithoutATapOnlyAutomaticFightingWins)
{
    for (const int automatic : {0, 1}) {
        StageBattle stageBattle(stage(1, 1));
        auto& battle = stageBattle.battle;
        battle.step();
        if (automatic) battle.order({.automatic = 1});
        battle.order({.automatic = automatic}); // twice is once
        for (int i = 0; i < 3000 && !battle.events.isTaskVictoryTriggered(); ++i)
            battle.step();
        EXPECT_EQ(battle.events.isTaskVictoryTriggered(), automatic == 1) << describe(battle);
    }
}

TEST_F(StageBattleTest, AStrategyStrikesOnceAndCools)
{
    StageBattle stageBattle(stage(1, 4));
    auto& battle = stageBattle.battle;
    battle.step();
    const auto& enemy = *battle.objects.getBattleAttackableAgent(11);
    const int64_t before = enemy.getFightData().amount;
    const Vec2 place = enemy.getAgentPosition();
    battle.order({.place = place, .strategy = 201});
    battle.order({.place = place, .strategy = 201}); // it cools
    battle.order({.place = place, .strategy = 999}); // there is none
    EXPECT_EQ(battle.getOrders().size(), 1u);
    battle.step();
    battle.step();
    EXPECT_EQ(before - enemy.getFightData().amount, 100);
    EXPECT_EQ(battle.skills.getUnlockedMiceDispItemMeta(201)->getLeftCooldownTime(), 18);

    battle.order({.place = place, .strategy = 301});
    battle.step();
    battle.step();
    EXPECT_TRUE(enemy.isFrozen());
    for (int i = 0; i < 95; ++i)
        battle.step();
    EXPECT_FALSE(enemy.isFrozen());

    EXPECT_FALSE(battle.skills.checkMicePlacable(401, place)); // on an enemy
    EXPECT_FALSE(battle.skills.checkMicePlacable(401, place + Vec2{140, 0})) << "half of it";
    EXPECT_TRUE(battle.skills.checkMicePlacable(401, place + Vec2{0, 170}));
    const Vec2 own = battle.objects.getBattleAttackableAgent(1)->getAgentPosition();
    battle.order({.place = own + Vec2{0, 170}, .strategy = 401});
    ASSERT_TRUE(battle.objects.getBattleAttackableAgent(101));
    EXPECT_TRUE(battle.objects.getBattleAttackableAgent(101)->isAttacker());
    EXPECT_EQ(battle.objects.getBattleAttackableAgent(101)->getFightData().maximum, 300); // as the table says
}

TEST_F(StageBattleTest, ATrapWaitsForABombAndSetsOffItsNeighbour)
{
    StageBattle stageBattle(stage(1, 4));
    auto& battle = stageBattle.battle;
    battle.step();
    const auto& troop = *battle.objects.getBattleAttackableAgent(1);
    const auto add = [&](int id, float way) {
        SBattleFightData data{.objectId = id, .soldierId = 3211, .side = eBPT_Defender};
        data.maximum = data.amount = 60;
        return BuildingAttackAgent::add(battle, data, troop.getAgentPosition() + Vec2{0, way}, 21);
    };
    const auto *near = add(51, 60), *neighbour = add(52, 200);
    for (int i = 0; i < 60; ++i)
        battle.step();
    EXPECT_EQ(troop.getFightData().amount, 300);
    EXPECT_EQ(near->getShots(), 0);
    battle.order({.place = near->getAgentPosition() - Vec2{0, 150}, .strategy = 201});
    for (int i = 0; i < 60; ++i)
        battle.step();
    EXPECT_FALSE(near->isValid());
    EXPECT_FALSE(neighbour->isValid());

    constexpr int kOfTheBoss = 501;
    const auto* last = add(53, 600);
    battle.skills.playMiceSkillEffect(kOfTheBoss, 1, last->getAgentPosition(), eBPT_Defender);
    for (int i = 0; i < 60; ++i)
        battle.step();
    EXPECT_FALSE(last->isValid());
}

TEST_F(StageBattleTest, WhoEntersAnAreaMeetsMoreEnemies)
{
    StageBattle stageBattle(stage(1, 7));
    auto& battle = stageBattle.battle;
    int stories = 0;
    const Connection listening = battle.story.connect([&](int) { ++stories; });
    const auto count = [&] { return battle.data.getTroops(eBPT_Defender).maximum; };
    const int64_t before = count();
    fight(battle);
    EXPECT_EQ(stories, 1);
    EXPECT_EQ(count(), before + 100);
}

TEST_F(StageBattleTest, NoHeroPutsAnybodyIntoIce)
{
    constexpr int kIce = 99062;
    for (const int hero : {1, 2, 3, 4}) {
        auto setup = stage(2, 7);
        setup.troops = {troop(hero, 1002, 3000)};
        StageBattle stageBattle(setup);
        std::set<int> effects;
        const Connection effect =
            stageBattle.battle.effect.connect([&](int id, Vec2) { effects.insert(id); });
        fight(stageBattle.battle, 60);
        EXPECT_FALSE(effects.empty()) << hero;
        EXPECT_FALSE(effects.contains(kIce)) << hero;
    }
}

TEST_F(StageBattleTest, TheBossHasWonWhenNobodyIsLeft)
{
    auto setup = stage(0, 0, 30);
    setup.type = eBT_Boss;
    setup.bossSet = 1;
    StageBattle stageBattle(setup);
    fight(stageBattle.battle);
    EXPECT_EQ(stageBattle.battle.data.getTroops(eBPT_Attacker).amount, 0);
    EXPECT_LT(stageBattle.battle.getElapsedSec(), 170) << "he need not wait for the end of the time";
}

TEST_F(StageBattleTest, TheBossWarnsStrikesAndRisesAgain)
{
    auto setup = stage(0, 0, 100'000);
    setup.type = eBT_Boss;
    setup.bossSet = 1;
    StageBattle stageBattle(setup);
    ASSERT_TRUE(stageBattle.isReady());
    auto& battle = stageBattle.battle;
    float warned = 0, struck = 0;
    const Connection warning = battle.bossWarned.connect([&](Vec2, float, float left) {
        if (!warned) warned = battle.getElapsedSec() + left;
    });
    const Connection strike = battle.sound.connect([](int) {});
    const Connection effect = battle.effect.connect([&](int, Vec2) {
        if (!struck && warned) struck = battle.getElapsedSec();
    });
    const auto& boss = *dynamic_cast<const BattleBossAgent*>(battle.data.getBoss());
    for (int i = 0; i < 16 * 30; ++i)
        battle.step();
    EXPECT_NEAR(warned, 15, 0.1f);
    EXPECT_NEAR(struck, 15, 0.1f);
    fight(battle, 200);
    EXPECT_GT(battle.data.getHurt(), 500'000) << describe(battle);
    EXPECT_GE(boss.getLevel(), 2);
    EXPECT_EQ(battle.data.getDropped().size(), 2u);
    EXPECT_TRUE(battle.events.isTaskDefeateTriggered()); // the time is over
    EXPECT_EQ(battle.events.getLimitSec(), 180);
}

TEST_F(StageBattleTest, WhoMarchesPassesAGateAsSoonAsItFalls)
{
    StageBattle stageBattle(stage(2, 5));
    auto& battle = stageBattle.battle;
    battle.step();
    const auto& troop = *battle.objects.getBattleAttackableAgent(1);
    auto& gate = *battle.objects.getBattleAttackableAgent(31);
    const Vec2 beyond = battle.objects.getBattleAttackableAgent(11)->getAgentPosition();
    const auto march = [&](int seconds) { // how near it comes
        float least = troop.getAgentPosition().distance(beyond);
        for (int i = 0; i < seconds * 30; ++i) {
            battle.step();
            least = std::min(least, troop.getAgentPosition().distance(beyond));
        }
        return least;
    };
    EXPECT_FALSE(battle.scene.isFree(gate.getAgentPosition(), 2, 2));
    battle.step(); // from now on it takes orders
    battle.order({.troop = 1, .place = beyond});
    EXPECT_GT(march(1), 300);
    gate.forceKillAgent();
    EXPECT_TRUE(battle.scene.isFree(gate.getAgentPosition(), 2, 2));
    EXPECT_LT(march(10), 50);
}

TEST_F(StageBattleTest, WhatNoBattleNamesStandsInTheWayToo)
{
    memoryFiles()[NewMapObjXml::file] = "<r><Map mapType='1'><O Id='1' objType='3' pos='28,28'/>"
                                        "<O Id='11' objType='4' pos='19,17'/>"
                                        "<O Id='31' objType='11' pos='22,20'/></Map></r>";
    const StageBattle stageBattle(stage(1, 1));
    ASSERT_EQ(stageBattle.getObjects().size(), 1u);
    EXPECT_FALSE(stageBattle.battle.scene.isFree(stageBattle.getObjects()[0].place, 2, 2));
}

TEST_F(StageBattleTest, TheBossStrikesAsHardAsItsTimeSays)
{
    auto setup = stage(0, 0);
    setup.type = eBT_Boss;
    setup.bossSet = 1;
    setup.bossHp = 400'000;
    StageBattle stageBattle(setup);
    auto& battle = stageBattle.battle;
    const auto& boss = *battle.data.getBoss();
    EXPECT_EQ(boss.getFightData().amount, 400'000);
    for (const auto& [untilSec, soldiers] : {std::pair(29, 300), {31, 330}, {61, 360}}) {
        while (battle.getElapsedSec() < float(untilSec))
            battle.step();
        EXPECT_EQ(boss.getSelfSoldierAmount(), soldiers) << untilSec;
    }
}
