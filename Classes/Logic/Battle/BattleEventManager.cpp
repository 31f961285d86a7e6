/*
 * Decides when the events and tasks of a battle take place. Events, tasks and brushes are added
 * first; start then gives the tasks their watches and lets begin note the values to measure
 * against, so the units must be in place by then. Each update finds who crossed the border of an
 * area, tests the listening watches, lets fire mark tasks or start scripts, and then runs the
 * scripts. A victory stores its time and judges the stars that are still open.
 */
#include "Logic/Battle/BattleEventManager.h"

#include "Config/Xml/GridMap.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleTroopAgent.h"

#include <algorithm>

// Kinds of conditions
enum {
    kMapReady = 1,
    kWonWithin,
    kTimePassed,
    kDead,
    kEnters,
    kLeaves,
    kRises,
    kSinks,
    // From here on the kinds compare amounts: begin asks for them with >=, and isMet leaves them
    // to its default.
    kOwnAtMost,
    kOwnAbove,
    kEnemiesAtMost,
    kEnemiesAbove,
    kKinds = kEnemiesAbove
};

// Both addEvent and addTask ask this first, so a watch has at least its kind in args[0], and one
// that isMet can handle.
static bool isKnown(const std::vector<int>& event)
{
    return !event.empty() && event[0] >= kMapReady && event[0] <= kKinds;
}
using Unit = SBattleEventObject;

void BattleEventManager::addEvent(int id)
{
    const auto* row = NewMapEventXml::singleton().getHeadByKey(id);
    const bool isNew = std::ranges::find(m_watches, id, &Watch::event) == m_watches.end();
    if (row && isNew && isKnown(row->EventType)) m_watches.push_back({.event = id, .args = row->EventType});
}

void BattleEventManager::addTask(
    SSBattleTaskMeta::Kind kind, const std::vector<int>& event, const std::string& textId)
{
    if (isKnown(event)) m_tasks.push_back({kind, event, textId});
}

void BattleEventManager::addBrush(int building, int startEvent, int stopEvent)
{
    if (building > 0 && startEvent > 0) m_productions.push_back({building, startEvent, stopEvent});
}

void BattleEventManager::start()
{
    for (size_t i = 0; i < m_tasks.size(); ++i) {
        const int kind = m_tasks[i].event[0];
        // A star of these kinds can be judged only when the battle is won, which judgeStars does;
        // it gets no watch.
        const bool atTheEnd = kind == kWonWithin || kind == kOwnAbove || kind == kEnemiesAbove;
        if (m_tasks[i].kind != SSBattleTaskMeta::Star || !atTheEnd)
            m_watches.push_back({.task = int(i), .args = m_tasks[i].event});
    }
    for (Watch& watch : m_watches)
        begin(watch);
}

// The first timed defeat sets the limit, in whole seconds: 90500 gives 90. Without one the result
// is 0.
int BattleEventManager::getLimitSec() const
{
    for (const auto& task : m_tasks)
        if (task.kind == SSBattleTaskMeta::Defeat && task.event[0] == kTimePassed && task.event.size() > 1)
            return task.event[1] / 1000;
    return 0;
}

bool BattleEventManager::isTriggered(SSBattleTaskMeta::Kind kind) const
{
    return std::ranges::any_of(m_tasks, [&](auto& task) { return task.kind == kind && task.isTriggered; });
}

int BattleEventManager::getStarNum() const
{
    // Without a victory there are no stars. The victory task counts as well: with two stars it
    // makes 3.
    if (!isTaskVictoryTriggered()) return 0;
    return int(std::ranges::count_if(
        m_tasks, [](const auto& task) { return task.kind != SSBattleTaskMeta::Defeat && task.isTriggered; }));
}

// A step

void BattleEventManager::update(float seconds)
{
    // This comes before the watches, since isCrossed reads what it finds.
    updateAreas();
    for (size_t i = 0; i < m_watches.size(); ++i) { // scripts may end some, and none is added
        int trigger = 0;
        if (m_watches[i].isListening && isMet(m_watches[i], trigger)) fire(m_watches[i], trigger);
    }
    // What runs over is kept: 5.2 seconds in a period of 5 leave 0.2, so the rhythm doesn't drift.
    for (auto& production : m_productions)
        if (production.periodSec > 0 && (production.elapsedSec += seconds) >= production.periodSec)
            production.elapsedSec -= production.periodSec;
    // Scripts that fire has just started act in this same step. After an erase the next script has
    // moved to i, so i stays.
    for (size_t i = 0; i < m_scripts.size();)
        if (updateScript(m_scripts[i], seconds))
            ++i;
        else
            m_scripts.erase(m_scripts.begin() + ptrdiff_t(i));
}

// Who is inside is compared once for all conditions: none takes another's event away.
void BattleEventManager::updateAreas()
{
    m_crossings.clear();
    if (m_areas.empty()) return;
    for (const auto& [id, unit] : m_battle.objects.getAgents()) {
        if (unit->getFightData().kind != eBFD_Troop) continue;
        const auto covered = unit->getAgentArea();
        for (auto& [areaId, area] : m_areas) {
            const bool was = area.troops.contains(id);
            const bool is = unit->isValid() && area.area.isIntersectArea(covered);
            // A troop that stands inside isn't noted, so it enters as soon as it moves there; one
            // that a script brought enters at once.
            const bool appears = unit->getFightData().owner == eBO_Script;
            if (was == is || (is && !appears && !unit->isMoving()))
                continue; // who only stands enters nothing
            is ? (void) area.troops.insert(id) : (void) area.troops.erase(id);
            // Whoever is no longer valid is taken out of the area without a crossing, so that
            // doesn't count as leaving.
            if (unit->isValid()) m_crossings.push_back({areaId, id, is});
        }
    }
}

void BattleEventManager::fire(Watch& watch, int trigger)
{
    const bool isArea = watch.args[0] == kEnters || watch.args[0] == kLeaves;
    // Only area conditions can fire again, and only with the repeat flag; all others are done
    // after the first time.
    watch.isListening = isArea && watch.arg(1) != 0;
    if (watch.task < 0) {
        updateProductions(watch.event);
        if (!isTaskVictoryTriggered() && !isTaskDefeateTriggered()) startScript(watch.event, trigger);
        return;
    }
    auto& task = m_tasks[size_t(watch.task)];
    const bool isOver = isTaskVictoryTriggered() || isTaskDefeateTriggered();
    if (isOver && task.kind != SSBattleTaskMeta::Star) return; // who fell first has lost
    task.isTriggered = true;
    if (task.kind == SSBattleTaskMeta::Victory) {
        // The time has to be set before the stars are judged: kWonWithin and the kinds that end in
        // Above take a negative one for a battle not won.
        m_victorySec = m_battle.getElapsedSec();
        judgeStars();
    }
}

void BattleEventManager::judgeStars()
{
    for (auto& task : m_tasks) {
        if (task.kind != SSBattleTaskMeta::Star || task.isTriggered) continue;
        // A new watch is measured from this moment, so a star for rising or sinking values can't
        // be met here; those are found by their own watches during the battle.
        Watch watch{.args = task.event};
        int trigger = 0;
        begin(watch);
        task.isTriggered = isMet(watch, trigger);
    }
}

void BattleEventManager::updateProductions(int event)
{
    for (auto& production : m_productions) {
        if (production.startEvent == event && production.periodSec <= 0) {
            production.elapsedSec = 0;
            if (const auto* row = NewMapEventXml::singleton().getHeadByKey(event))
                for (const auto* action : row->getDataArr())
                    if (action->Actions.size() > 1 && action->Actions[0] == 6) { // the script's first wait
                        // Divided as whole numbers: 2500 gives 2 seconds, and less than 1000
                        // leaves the production off.
                        production.periodSec = float(action->Actions[1] / 1000);
                        break;
                    }
            return;
        }
        if (production.stopEvent == event) {
            production.periodSec = 0;
            return;
        }
    }
}

// Conditions

static bool matches(const SBattleFightData& unit, int type)
{
    // WithId fits everyone here, as the callers compare the number themselves.
    const bool own = unit.owner == eBO_Player;
    switch (type) {
    case Unit::Any:
    case Unit::WithId: return true;
    case Unit::Attacker: return unit.side == eBPT_Attacker;
    case Unit::Defender:
    case Unit::Defenders: return unit.side == eBPT_Defender;
    case Unit::Allies: return unit.side == eBPT_Attacker && !own;
    case Unit::Own:
    case Unit::FirstOwn: return unit.side == eBPT_Attacker && own;
    default: return false;
    }
}

static constexpr int kMaximumOfTroops = 101, kAmountOfTroops = 102, kMaximum = 103; // and `eBA_Soldiers`

static bool isNumber(int ability) // of soldiers; the others tell how strong one is
{
    return ability == eBA_Soldiers || ability >= kMaximumOfTroops;
}

static int64_t valueOf(const Battle& battle, const IBattleAttackableAgent& unit, int ability)
{
    const auto& data = unit.getFightData();
    const bool isTroop = data.kind == eBFD_Troop;
    switch (ability) {
    case kMaximumOfTroops: return isTroop ? data.maximum : 0;
    case kAmountOfTroops: return isTroop ? data.amount : 0;
    case kMaximum: return data.maximum;
    case eBA_Soldiers: return data.amount;
    case eBA_Anger: return int64_t(battle.skills.getAngerPercent(data.objectId));
    // No bonus gives 10000, and a bonus of 0.25 gives 12500.
    default: return int64_t((1 + unit.getBonus(EBattleAbility(ability))) * 10'000); // of its usual strength
    }
}

void BattleEventManager::begin(Watch& watch) const
{
    const int kind = watch.args[0], type = watch.arg(1);
    const size_t next = type == Unit::WithId ? 3 : 2; // behind the object
    const auto& units = m_battle.objects.getAgents();
    // Key 0 holds the total here, not the value of a unit.
    if (kind >= kOwnAtMost) watch.before[0] = getAmount(watch).maximum;
    if (kind == kDead && type == Unit::WithId) watch.units = {watch.arg(2)}; // it may come later
    if (kind == kDead && type != Unit::WithId)
        for (const auto& [id, unit] : units)
            if (unit->getFightData().kind == eBFD_Troop && unit->isValid() &&
                matches(unit->getFightData(), type))
                watch.units.push_back(id);
    if (kind == kRises || kind == kSinks)
        for (const auto& [id, unit] : units)
            if (unit->isValid() &&
                (type == Unit::WithId ? id == newest(watch.arg(2)) : matches(unit->getFightData(), type)))
                watch.before[id] = valueOf(m_battle, *unit, watch.arg(next));
}

bool BattleEventManager::isMet(Watch& watch, int& trigger) const
{
    const float limitSec = float(watch.arg(1)) / 1000;
    switch (watch.args[0]) {
    case kMapReady: return true;
    case kWonWithin: return m_victorySec >= 0 && m_victorySec < limitSec;
    case kTimePassed: return m_battle.getElapsedSec() >= limitSec;
    case kDead: return isDead(watch, trigger);
    case kEnters:
    case kLeaves: return isCrossed(watch, trigger);
    case kRises:
    case kSinks: return hasChanged(watch, trigger);
    default: return isAmount(watch);
    }
}

bool BattleEventManager::isDead(const Watch& watch, int& trigger) const
{
    const int type = watch.arg(1);
    const auto isAlive = [&](int id) {
        // Who isn't there counts as alive, so a unit that is still to come hasn't fallen.
        const auto* unit = m_battle.objects.getBattleAttackableAgent(type == Unit::WithId ? newest(id) : id);
        return !unit || unit->isAlive();
    };
    if (type == Unit::Allies || type == Unit::Defenders || type == Unit::Own) {
        // Whoever has come since counts, too. A group that has not come yet is not dead.
        bool any = false;
        for (const auto& [id, unit] : m_battle.objects.getAgents()) {
            const auto& data = unit->getFightData();
            if (data.kind != eBFD_Troop || !matches(data, type)) continue;
            if (unit->isAlive()) return false;
            any = true;
        }
        return any;
    }
    // Here a single one of those noted at the start is enough, unlike for a group, of which nobody
    // may be left.
    const auto fallen = std::ranges::find_if_not(watch.units, isAlive);
    if (fallen == watch.units.end()) return false;
    trigger = type == Unit::WithId ? newest(*fallen) : *fallen;
    return true;
}

bool BattleEventManager::isCrossed(const Watch& watch, int& trigger) const
{
    const int type = watch.arg(2); // behind the repeat flag
    // The arguments are kind, repeat flag, type and area; with a number behind the type the area
    // moves on by one place: {5, 1, 6, 12, 3} is troop 12 in area 3.
    const int area = type == Unit::WithId && watch.args.size() > 4 ? watch.arg(4) : watch.arg(3);
    for (const Crossing& crossing : m_crossings) {
        if (crossing.enters != (watch.args[0] == kEnters) || crossing.area != area) continue;
        const auto& unit = *m_battle.objects.getBattleAttackableAgent(crossing.troop);
        const bool fits = type == Unit::WithId ? crossing.troop == newest(watch.arg(3))
                                               : matches(unit.getFightData(), type);
        if (!fits) continue;
        trigger = crossing.troop;
        return true;
    }
    return false;
}

static bool hasPassed(int64_t before, int64_t now, int threshold, bool rises)
{
    // In ten-thousandths of the old value: from 200 to 150 is -2500, which meets a threshold of
    // 2500. An old value of 0 can't be divided by, so a single soldier then counts as 10000. A
    // threshold of 0 still asks for some change.
    const int64_t change = before ? (now - before) * 10'000 / before : now * 10'000;
    return rises ? change >= 1 && change >= threshold : change < 0 && -change >= threshold;
}

bool BattleEventManager::hasChanged(const Watch& watch, int& trigger) const
{
    const int type = watch.arg(1);
    const size_t next = type == Unit::WithId ? 3 : 2;
    const int ability = watch.arg(next), threshold = watch.arg(next + 1);
    const bool rises = watch.args[0] == kRises;
    const bool isGroup = type == Unit::Allies || type == Unit::Defenders || type == Unit::Own;
    int64_t before = 0, now = 0;
    for (const auto& [id, old] : watch.before) {
        const auto& unit = *m_battle.objects.getBattleAttackableAgent(id);
        const int64_t value = valueOf(m_battle, unit, ability);
        before += old;
        now += value;
        if (isGroup || !hasPassed(old, value, threshold, rises)) continue;
        trigger = id;
        return true;
    }
    if (!isGroup) return false;
    // Strengths can't be added like this: a third unit at 10000 would make 30000 out of 20000 and
    // look like a rise.
    if (isNumber(ability)) // whoever has come since counts, too
        for (const auto& [id, unit] : m_battle.objects.getAgents())
            if (!watch.before.contains(id) && unit->isValid() && matches(unit->getFightData(), type))
                now += valueOf(m_battle, *unit, ability);
    return hasPassed(before, now, threshold, rises);
}

// Counts the defenders' troops without the boss, unlike getTroops.
BattleDataManager::Total BattleEventManager::getAmount(const Watch& watch) const
{
    const bool own = watch.args[0] == kOwnAtMost || watch.args[0] == kOwnAbove;
    if (own) return m_battle.data.getOwnTroops();
    BattleDataManager::Total total;
    for (const auto& [id, unit] : m_battle.objects.getAgents()) {
        const auto& data = unit->getFightData();
        if (data.kind != eBFD_Troop || data.side != eBPT_Defender) continue;
        total.maximum += data.maximum;
        total.amount += data.amount;
    }
    return total;
}

bool BattleEventManager::isAmount(const Watch& watch) const
{
    const int kind = watch.args[0];
    const int64_t maximum = watch.before.at(0), amount = getAmount(watch).amount;
    // Where no troops were there when the watch began, the condition is never met; this also keeps
    // 0 out of the division.
    if (maximum < 1) return false;
    // 30 of 400 make 750. A last one of 20000 comes to 0, so a limit of 0 also asks for the amount
    // itself to be gone.
    const int64_t share = amount * 10'000 / maximum;
    if (kind == kOwnAtMost || kind == kEnemiesAtMost)
        return watch.arg(1) >= share && (watch.arg(1) > 0 || !amount); // a last soldier still stands
    return m_victorySec >= 0 && watch.arg(1) < share;
}
