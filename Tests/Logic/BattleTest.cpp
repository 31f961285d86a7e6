#include "Logic/Battle/Battle.h"

#include "Config/Xml/Soldier.h"
#include "Engine/Core/Files.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleGrid.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"
#include "Logic/GridMap/NewMapSearch.h"
#include "Tests/Directories.h"
#include "Tests/World.h"

namespace {

class BattleTest : public World {
protected:
    BattleTest() { Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"}); }
    BattleTroopAgent& addTroop(int id, int soldierId, int soldiers, Vec2 position, EBattlePlayerType side)
    {
        const auto& row = *SoldiersXml::getInstance()->getCellByKey(soldierId / 1000, soldierId);
        const SBattleFightData data{id,       soldierId, soldierId / 1000, side,           soldiers,
                                    soldiers, 0,         float(row.ATK),   float(row.DEF), float(row.HP)};
        return battle->add<BattleTroopAgent>(
            data, BattleTroopAgent::Start{id, row.MapModelID, position, {side ? -1.f : 1.f, 0}});
    }
    void begin(unsigned seed) { battle = std::make_unique<Battle>(seed, *map); }
    void fight(float seconds)
    {
        for (int i = int(seconds / Battle::kStepSec + 0.5f); i > 0; --i)
            battle->step();
    }
    template <class F>
    void fightWhile(F goesOn)
    {
        for (int i = 0; i < 10'000 && goesOn(); ++i)
            battle->step();
        EXPECT_FALSE(goesOn());
    }
    // What happens in a battle, in short. Without orders to repeat, the player gives his own.
    std::string fightToTheEnd(unsigned seed, const std::vector<SBattleOrder>* orders = nullptr, int steps = 0)
    {
        begin(seed);
        addTroop(1, 2002, 120, {200, 300}, eBPT_Attacker);
        addTroop(2, 4001, 100, {150, 500}, eBPT_Attacker);
        addTroop(11, 1001, 200, {700, 380}, eBPT_Defender);
        addTroop(12, 4001, 90, {800, 480}, eBPT_Defender);
        battle->objects.startAI();
        std::string course;
        const Connection listening = battle->hurt.connect([&](auto& unit, int lost, auto) {
            course += std::to_string(battle->getSteps()) + ' ' + std::to_string(unit.getObjectId()) + ' ' +
                std::to_string(lost) + '\n';
        });
        if (orders) {
            battle->replay(*orders, steps);
        } else {
            fight(0.2f);
            battle->order({.troop = 1, .target = 11});
            fight(2);
            battle->order({.troop = 2, .place = {600, 400}});
            fightWhile([&] { return !battle->isOver(); });
        }
        EXPECT_TRUE(battle->isOver());
        for (const auto& [id, unit] : battle->objects.getAgents())
            course += std::to_string(unit->getAgentPosition().x) + ' ';
        return course;
    }
    // The scripts that a battle waits for; area 20 lies between its two sides.
    void write(const std::string& events)
    {
        memoryFiles()["xml/newMapEvent.xml"] = "<events>" + events + "</events>";
        battle->events.addArea(
            20, {.area = SBattleAgentArea::around({300, 0}, {1, 0}, {400, 200}), .origin = {300, 0}});
        for (const int event : {1, 2})
            battle->events.addEvent(event);
        listening.push_back(battle->story.connect([this](int story) { told += std::to_string(story); }));
        battle->objects.startAI();
        battle->events.start();
    }
    std::string told; // their stories
    std::vector<Connection> listening;
    OpenField field;
    const IBattleSceneAgent* map = &field;
    std::unique_ptr<Battle> battle;
};

} // namespace

TEST_F(BattleTest, TheSameOrdersLeadToTheSameEnd)
{
    const std::string course = fightToTheEnd(7);
    EXPECT_GT(std::ranges::count(course, '\n'), 20);
    const auto orders = battle->getOrders();
    EXPECT_EQ(orders.size(), 2u);
    EXPECT_EQ(course, fightToTheEnd(7, &orders, battle->getSteps()));
}

TEST_F(BattleTest, ATroopGuardsUntilAnEnemyComesNear)
{
    begin(1);
    auto& own = addTroop(1, 1001, 100, {0, 0}, eBPT_Attacker);
    auto& enemy = addTroop(11, 1001, 50, {800, 0}, eBPT_Defender);
    fight(1);
    EXPECT_EQ(own.getStatus(), eBTS_Idle); // the battle has not begun
    battle->objects.startAI();
    fight(1);
    EXPECT_EQ(own.getStatus(), eBTS_Guard);
    own.gotoMapPos({500, 0}, true);
    fight(1);
    EXPECT_EQ(own.getStatus(), eBTS_MarchRun);
    fightWhile([&] { return own.getStatus() == eBTS_MarchRun; });
    EXPECT_LT(own.getAgentPosition().x, 490); // it saw the enemy on its way
    fight(3);
    EXPECT_EQ(own.getStatus(), eBTS_Attack);
    EXPECT_EQ(own.getEnemyAgent(), &enemy);
    fightWhile([&] { return enemy.isAlive(); });
    fight(5);
    EXPECT_EQ(enemy.getStatus(), eBTS_Dead);
    EXPECT_FALSE(enemy.isActive());
    EXPECT_EQ(own.getStatus(), eBTS_Guard);
    EXPECT_GT(own.getFightData().amount, 0);
}

TEST_F(BattleTest, WithoutAWayATroopGivesUpWhatItDid)
{
    struct Walled : IBattleSceneAgent {
        std::vector<Vec2> findWaypoints(Vec2, Vec2 to) const override
        {
            return to.x > 1000 ? std::vector<Vec2>() : std::vector{to};
        }
    } walled;
    map = &walled;
    begin(1);
    auto& own = addTroop(1, 1001, 100, {0, 0}, eBPT_Attacker);
    auto& inside = addTroop(11, 1001, 50, {2000, 0}, eBPT_Defender);
    battle->objects.startAI();
    const std::function<void()> orders[] = {
        [&] {
            own.gotoMapPos({2000, 0}, false);
        },
        [&] { own.gotoAgentPos(inside, false); }, [&] { own.attackEnemy(inside); }};
    for (const auto& order : orders) {
        own.gotoMapPos({900, 900}, false);
        fight(0.5f);
        ASSERT_EQ(own.getStatus(), eBTS_MarchRun);
        order();
        fight(0.5f);
        EXPECT_EQ(own.getStatus(), eBTS_Guard);
        EXPECT_FALSE(own.getEnemyAgent());
    }
}

TEST_F(BattleTest, NobodyStrikesAtAnEnemyWhoHasVanished)
{
    begin(1);
    auto& own = addTroop(1, 1001, 100, {0, 0}, eBPT_Attacker);
    auto& enemy = addTroop(11, 1001, 500, {60, 0}, eBPT_Defender);
    battle->objects.startAI();
    fightWhile([&] { return own.getStatus() != eBTS_Attack; });
    enemy.hideAgent();
    const int64_t left = enemy.getFightData().amount;
    fight(5);
    EXPECT_EQ(own.getStatus(), eBTS_Guard);
    EXPECT_EQ(enemy.getFightData().amount, left);
}

TEST_F(BattleTest, FiguresFallAsTheirNumberSinks)
{
    begin(1);
    auto& troop = addTroop(1, 1001, 150, {0, 0}, eBPT_Attacker); // 15 figures, 10 soldiers each
    fight(0.1f);
    const auto count = [](BattleTroopAgent& of) {
        int standing = 0;
        of.eachSoldier([&](auto& soldier) { standing += soldier.isAlive(); });
        return standing;
    };
    const struct {
        int hurt, left, standing;
    } cases[] = {{9, 141, 15}, {1, 140, 14}, {-500, 150, 14}, {0, 150, 14},
                 {149, 1, 1},  {500, 0, 0},  {5, 0, 0}};
    for (const auto& c : cases) {
        troop.onBeenHitHurt(c.hurt, eBFHT_Normal);
        fight(0.1f);
        EXPECT_EQ(troop.getFightData().amount, c.left) << c.hurt;
        EXPECT_EQ(count(troop), c.standing) << c.hurt;
    }
    auto& uneven = addTroop(2, 1001, 280, {0, 0}, eBPT_Attacker);
    fight(0.1f);
    uneven.onBeenHitHurt(279, eBFHT_Normal);
    fight(0.1f);
    EXPECT_EQ(count(uneven), 1) << "who strikes is seen";
}

TEST_F(BattleTest, ATowerShootsAtWhoeverIsNearUnlessFrozen)
{
    begin(1);
    auto& tower = battle->add<BuildingAttackAgent>(
        SBattleFightData{21, 1601, 16, eBPT_Defender, 30, 30, 0, 60, 40, 3000},
        BuildingAttackAgent::Place{{0, 0}, {80, 80}, 300, 1});
    auto& troop = addTroop(1, 1001, 500, {200, 0}, eBPT_Attacker);
    tower.setFrozen(true);
    fight(3);
    EXPECT_EQ(troop.getFightData().amount, 500);
    tower.setFrozen(false);
    fight(3);
    EXPECT_LT(troop.getFightData().amount, 500);
    EXPECT_EQ(tower.m_eAttackStatus, eSAS_Cooling);
}

TEST_F(BattleTest, ABossRisesAgainWhileItHasLevels)
{
    begin(1);
    auto& boss = battle->add<BattleBossAgent>(
        SBattleFightData{11, 6401, 64, eBPT_Defender},
        BattleBossAgent::Nature{
            .size = {240, 240},
            .radius = 150,
            .levels = {
                {100, 1, 0, 100, 300, 100, 500, 150, 0.5f}, {200, 2, 0, 100, 300, 100, 500, 150, 0.5f}}});
    auto& troop = addTroop(1, 1003, 5000, {180, 0}, eBPT_Attacker);
    battle->objects.startAI();
    fight(3);
    EXPECT_EQ(boss.getStatus(), eBBS_Attack);
    EXPECT_LT(troop.getFightData().amount, 5000);
    boss.onBeenHitHurt(1000, eBFHT_Skill);
    fight(1);
    EXPECT_EQ(boss.getStatus(), eBBS_Die_S2);
    fight(1.2f);
    EXPECT_EQ(boss.getFightData().maximum, 200);
    boss.onBeenHitHurt(1000, eBFHT_Skill);
    fight(2);
    EXPECT_EQ(boss.getStatus(), eBBS_Death);
    EXPECT_FALSE(boss.isActive());
}

TEST_F(BattleTest, ABossStrikesAsHardAsItsStageSays)
{
    begin(1);
    const auto& boss = battle->add<BattleBossAgent>(
        SBattleFightData{11, 6401, 64, eBPT_Defender},
        BattleBossAgent::Nature{
            .stages = {{1, 150}, {2, 0}}, .levels = {{100, 1, 0, 100, 300, 100, 500, 150, 0.5f}}});
    for (const int soldiers : {100, 150, 100}) { // 0 %: as usual
        EXPECT_EQ(boss.getSelfSoldierAmount(), soldiers) << battle->getElapsedSec();
        fight(1.1f);
    }
}

TEST_F(BattleTest, ATroopGoesAroundWhatStandsInItsWay)
{
    const BattleGrid grid(1);
    map = &grid;
    begin(1);
    const GridPoint from{24, 12}, to{24, 22}; // a wood lies between them
    ASSERT_FALSE(NewMapSearch(grid.getCells()).checkLine(from, to));
    EXPECT_EQ(grid.mapPosToGirdPos(grid.getMiddle(from)), from);
    auto& troop = addTroop(1, 1001, 100, grid.getMiddle(from), eBPT_Attacker);
    fight(0.1f);
    battle->order({.troop = 1, .place = grid.getMiddle(to)});
    fightWhile([&] {
        EXPECT_FALSE(grid.getCells().isBarrier(grid.mapPosToGirdPos(troop.getAgentPosition())));
        return troop.getAgentPosition() != grid.getMiddle(to);
    });
}

TEST_F(BattleTest, AScriptRepeatsAsItsFirstValidActionSays)
{
    begin(1);
    int views = 0;
    listening.push_back(battle->viewMoved.connect([&](Vec2 place) { views += place == Vec2{7, 8}; }));
    battle->events.addPlace(5, {7, 8}); // no unit stands there
    write(R"(<Event EventId="1" EventType="1"><A ActionsID="1" Actions=""/><A ActionsID="2" Actions="17;3"/>
        <A ActionsID="3" Actions="4;5"/><A ActionsID="4" Actions="17;9"/><A ActionsID="5" Actions="4;6"/></Event>)");
    fight(2);
    EXPECT_EQ(views, 3);
}

TEST_F(BattleTest, WhoStandsInAnAreaEntersItAsHeMoves)
{
    begin(1);
    auto& own = addTroop(1, 1001, 100, {300, 0}, eBPT_Attacker);
    write(R"(<Event EventId="1" EventType="5;0;2;20"><A ActionsID="1" Actions="1;1"/></Event>
        <Event EventId="2" EventType="6;0;2;20"><A ActionsID="1" Actions="1;2"/></Event>)");
    fight(2);
    EXPECT_EQ(told, "");
    own.gotoMapPos({400, 0}, false);
    fight(1);
    EXPECT_EQ(told, "1");
    own.gotoMapPos({900, 0}, false);
    fight(10);
    EXPECT_EQ(told, "12");
}

TEST_F(BattleTest, WhoComesLaterRaisesTheNumberOfHisSide)
{
    begin(1);
    addTroop(11, 1001, 100, {2000, 0}, eBPT_Defender);
    write(R"(<Event EventId="1" EventType="7;5;6;1000"><A ActionsID="1" Actions="1;1"/></Event>
        <Event EventId="2" EventType="3;1000"><A ActionsID="1" Actions="8;1;3;0;20"/></Event>)");
    fight(0.9f);
    EXPECT_EQ(told, "");
    fight(1);
    EXPECT_EQ(told, "1");
}

TEST_F(BattleTest, APatrolEndsAtItsPointHoweverFarTheTroopShoots)
{
    begin(1);
    auto& archers = addTroop(1, 4001, 100, {0, 0}, eBPT_Attacker);
    battle->objects.startAI();
    fight(1);
    archers.patrolToPos({150, 0});
    fight(5);
    EXPECT_EQ(archers.getAgentPosition(), (Vec2{150, 0}));
    EXPECT_EQ(archers.getStatus(), eBTS_Guard);
}

TEST_F(BattleTest, APatrolToAnEnemyGoesAfterHimAlone)
{
    begin(1);
    auto& own = addTroop(1, 1001, 100, {0, 0}, eBPT_Attacker);
    auto& wanted = addTroop(11, 1001, 50, {900, 0}, eBPT_Defender);
    addTroop(12, 1001, 50, {450, 150}, eBPT_Defender); // near the way
    battle->objects.startAI();
    fight(1);
    own.patrolToAgent(wanted);
    fightWhile([&] { return own.getStatus() != eBTS_Attack; });
    EXPECT_EQ(own.getEnemyAgent(), &wanted);
}

TEST_F(BattleTest, WhoStrikesFasterIsSeenToDoSo)
{
    int strikes[2] = {};
    for (const int faster : {0, 1}) {
        begin(1);
        auto& own = addTroop(1, 1001, 100'000, {0, 0}, eBPT_Attacker);
        own.addSkillBonus({.what = eBA_AttackSpeed, .value = -5000 * faster});
        auto& enemy = addTroop(11, 1001, 100'000, {200, 0}, eBPT_Defender);
        const Connection listening = battle->shot.connect([&](const BattleSoldierAgent& soldier) {
            if (&soldier.getTroop() == &own) ++strikes[faster];
        });
        battle->objects.startAI();
        fight(1);
        own.attackEnemy(enemy);
        fight(20);
    }
    EXPECT_GT(strikes[0], 0);
    EXPECT_GT(strikes[1] * 4, strikes[0] * 5);
}

TEST_F(BattleTest, OfSkillsThatAlwaysRaiseATroopTheLastCounts)
{
    memoryFiles()["resource/xml/skillbuff.xml"] =
        R"(<BUFF><buff ID="300101" Type="200" Target="3" Value="1000" trigger="0,0"/>
        <buff ID="300201" Type="200" Target="3" Value="500" trigger="0,0"/></BUFF>)";
    begin(1);
    SBattleFightData data{.objectId = 1, .soldierId = 2002};
    data.maximum = data.amount = 100;
    data.heroId = 1;
    data.heroQuality = 2; // two skills
    EXPECT_FLOAT_EQ(BattleTroopAgent::add(*battle, data, {})->getBonus(eBA_Attack), 0.05f);
}

TEST_F(BattleTest, ABossInIceFinishesItsBlowAfterwards)
{
    begin(1);
    auto& boss = battle->add<BattleBossAgent>(
        SBattleFightData{11, 6401, 64, eBPT_Defender},
        BattleBossAgent::Nature{
            .size = {240, 240}, .radius = 150, .levels = {{100, 1, 0, 100, 300, 100, 500, 150, 0.5f}}});
    const auto& troop = addTroop(1, 1003, 5000, {180, 0}, eBPT_Attacker);
    battle->objects.startAI();
    fightWhile([&] { return boss.m_eAttackStatus != eSAS_Attacking; });
    boss.setFrozen(true);
    fight(5);
    boss.setFrozen(false);
    fight(0.1f);
    EXPECT_EQ(troop.getFightData().amount, 5000);
    fight(1);
    EXPECT_LT(troop.getFightData().amount, 5000);
}

TEST_F(BattleTest, AHeroKeepsHisSkillForHisOwnBlow)
{
    begin(1);
    auto& own = addTroop(1, 1001, 500, {0, 0}, eBPT_Attacker);
    auto& enemy = addTroop(11, 1001, 500, {60, 0}, eBPT_Defender);
    enemy.addSkillBonus({.what = eBA_Hurt, .value = 20'000, .uses = 1});
    enemy.setFrozen(true);
    battle->objects.startAI();
    fight(5);
    EXPECT_LT(enemy.getFightData().amount, 500) << "he is struck";
    EXPECT_EQ(own.getFightData().amount, 500);
    EXPECT_FLOAT_EQ(enemy.getBonus(eBA_Hurt), 2);
    enemy.setFrozen(false);
    fightWhile([&] { return own.getFightData().amount == 500; });
    EXPECT_FLOAT_EQ(enemy.getBonus(eBA_Hurt), 0);
}

TEST_F(BattleTest, WhoIsSentOffInIceRunsWhenItIsGone)
{
    begin(1);
    auto& troop = addTroop(1, 1001, 150, {0, 0}, eBPT_Attacker);
    battle->objects.startAI();
    fight(1);
    troop.setFrozen(true);
    troop.gotoMapPos({500, 0}, false);
    fight(1);
    EXPECT_EQ(troop.getAgentPosition(), Vec2());
    troop.setFrozen(false);
    fight(1);
    EXPECT_GT(troop.getAgentPosition().x, 0);
    troop.eachSoldier([](auto& soldier) { EXPECT_STREQ(soldier.getAct().name, "run"); });
}
