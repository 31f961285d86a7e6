// What battles cost. "x" says how many times faster than on the screen a whole battle can pass; "ratio" of the trees is
// the time of 500 agents' steps over that of a switch written by hand.
#include "Base/Behaviour.h"
#include "Bench/Compare.h"
#include "Config/Xml/Soldier.h"
#include "Engine/Core/Files.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Tests/Directories.h"

namespace {

// Times the steps of a behaviour tree against a plain switch, then whole battles of ten troops
// stepped in a bare loop. An agent's status picks its branch, and the branch may write the next
// status. Nothing copies that back, so in the timed steps each agent stays on the branch it was
// dealt. Both ways go through compare(), which runs them in turns and sets the ratio. The battles
// have no yardstick and report game seconds per second of computing.
enum Mood : uint32_t { eBorn, eIdle, eGuard, eRun, ePursue, eSeek, eAttack, eDying, eDead, eGone };

struct Agent {
    Mood m_status = eBorn, m_next = eBorn;
    int done = 0;
    void load() {}
    behaviour::Status guard() { return ++done, behaviour::Status::Running; }
    void run() { done += 2; }
    void pursue() { done += 3; }
    void seek() { done += 4; }
    void attack() { done += 5; }
    void die() { done += 6; }
    void end() { done += 7; }
};
constexpr behaviour::Value<&Agent::m_status> status;
constexpr behaviour::Value<&Agent::m_next> next;

using behaviour::when;
// The first part belongs to an agent's birth, and the endless part then picks the branch that fits
// the status. Assignments such as next = eIdle build a step of the tree here and write to an agent
// only when that step runs.
constexpr auto kTree = behaviour::sequence(
    behaviour::sequence(status == eBorn, &Agent::load, next = eIdle),
    behaviour::forever(behaviour::firstOf(
        when(status == eGuard, &Agent::guard), when(status == eRun, &Agent::run),
        when(status == ePursue, &Agent::pursue), when(status == eSeek, &Agent::seek),
        when(status == eAttack, &Agent::attack),
        when(status == eDying, behaviour::sequence(next = eDead, &Agent::die)),
        when(status == eDead, &Agent::end))));

// Has to do the same work as kTree for each status, or the ratio compares unlike things. eDying
// therefore writes m_next before die(), as the tree does, while eBorn, eIdle and eGone do nothing.
void byHand(Agent& agent)
{
    switch (agent.m_status) {
    case eGuard: agent.guard(); break;
    case eRun: agent.run(); break;
    case ePursue: agent.pursue(); break;
    case eSeek: agent.seek(); break;
    case eAttack: agent.attack(); break;
    case eDying:
        agent.m_next = eDead;
        agent.die();
        break;
    case eDead: agent.end(); break;
    default: break;
    }
}

constexpr int kAgents = 500, kSteps = 1000;

void trees(benchmark::State& state)
{
    std::vector<Agent> agents(kAgents), others(kAgents);
    std::vector<behaviour::Progress<Agent>> progress(kAgents, behaviour::Progress(kTree));
    for (size_t i = 0; i < kAgents; ++i) {
        // The tree opens with a test for eBorn, so this step must come before the status is
        // overwritten below. It also keeps the birth out of the timed steps.
        progress[i].step(agents[i]);
        // Ten moods over 500 agents give 50 agents to each, with the same mix in both groups.
        agents[i].m_status = others[i].m_status = Mood(i % (eGone + 1));
    }
    double seconds = 1e9;
    compare(
        state,
        [&] {
            // compare() keeps its times to itself and reports only their ratio, so the shortest
            // run is taken here again for the absolute figure.
            const auto start = std::chrono::steady_clock::now();
            for (int step = 0; step < kSteps; ++step)
                for (size_t i = 0; i < kAgents; ++i)
                    progress[i].step(agents[i]);
            benchmark::DoNotOptimize(agents.data());
            const std::chrono::duration<double> took = std::chrono::steady_clock::now() - start;
            seconds = std::min(seconds, took.count());
        },
        [&] {
            for (int step = 0; step < kSteps; ++step)
                for (size_t i = 0; i < kAgents; ++i) {
                    byHand(others[i]);
                    benchmark::DoNotOptimize(others[i]);
                }
        });
    // A best run of 0.005 s gives 0.005 * 1e9 / 500 / 1000 = 10 ns for one step of one agent.
    state.counters["ns each"] = seconds * 1e9 / kAgents / kSteps;
}
BENCHMARK(trees)->UseManualTime();

void wholeBattle(benchmark::State& state)
{
    Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"});
    const OpenField field;
    double fought = 0, took = 0;
    for (auto _ : state) {
        Battle battle(7, field);
        const auto add = [&](int id, int soldierId, Vec2 place, EBattlePlayerType side) {
            // The thousands of a soldier's id are the first key of the table: 4001 is looked up
            // under 4. The row must exist, since the result is dereferenced at once.
            const auto& row = *SoldiersXml::getInstance()->getCellByKey(soldierId / 1000, soldierId);
            const SBattleFightData data{id,   soldierId, soldierId / 1000, side,           2000,
                                        2000, 0,         float(row.ATK),   float(row.DEF), float(row.HP)};
            battle.add<BattleTroopAgent>(data, BattleTroopAgent::Start{1, row.MapModelID, place, {1, 0}});
        };
        // Attackers get ids 1 to 5 and defenders 11 to 15, so none clash. Even i places 1001
        // against 1002, odd i 4001 against 2001.
        for (int i = 0; i < 5; ++i) {
            add(1 + i, i % 2 ? 4001 : 1001, {100, 200.f * float(i)}, eBPT_Attacker);
            add(11 + i, i % 2 ? 2001 : 1002, {400, 200.f * float(i)}, eBPT_Defender);
        }
        battle.objects.startAI();
        const auto start = std::chrono::steady_clock::now();
        // The limit counts the battle's own seconds, so a fight that nobody wins still ends.
        while (!battle.isOver() && battle.getElapsedSec() < 180)
            battle.step();
        took += std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
        fought += battle.getElapsedSec();
    }
    // Building the battle is outside both sums. 60 s fought in 0.02 s gives 3000.
    state.counters["x"] = fought / took;
}
BENCHMARK(wholeBattle);

} // namespace
