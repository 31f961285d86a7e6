// What scripts do.
#include "Config/Xml/GridMap.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleEventManager.h"
#include "Logic/Battle/BattleTroopAgent.h"

// The first number of an action says what to do, the rest are its arguments. The values are those
// that the event table holds, so a new kind goes at the end; one put in between would shift the
// meaning of those behind it. startScript drops whatever lies outside kStory to kShowAims, and
// updateProductions counts on kWait being 6.
enum {
    kStory = 1,
    kImage, // nothing
    kSound,
    kViewGoto,
    kFocusOwn,
    kWait,
    kEndEvent,
    kCreateTroop,
    kKill,
    kRaise,
    kLower,
    kGotoObject,
    kPatrolObject,
    kGotoPoint,
    kPatrolPoint,
    kHide,
    kRepeat,
    kShowAims,
};
static constexpr int kOwnTroops = 5; // objects 1 to 5
using Unit = SBattleEventObject;
using Args = std::vector<int>;

// A number that the table leaves out reads as 0, so the callers may read first and check the
// length afterwards.
static int at(const Args& args, size_t i)
{
    return i < args.size() ? args[i] : 0;
}

// Moves next behind what it has read: {9, 6, 12} read from 1 gives type 6 with number 12 and
// leaves next at 3, while {9, 2} leaves it at 2.
static Unit readObject(const Args& args, size_t& next) // a type, and a number behind 6
{
    Unit object{at(args, next++)};
    if (object.type == Unit::WithId) object.id = at(args, next++);
    return object;
}

static Vec2 middleOf(const Battle& battle, float x, float y)
{
    return battle.scene.gridPosToMapPos({x - 0.5f, y - 0.5f});
}

void BattleEventManager::startScript(int event, int trigger)
{
    const auto* row = NewMapEventXml::singleton().getHeadByKey(event);
    if (!row) return;
    Script script{event, trigger};
    bool isFirst = true;
    // Cells without a known action are skipped and don't count as the first. kRepeat is taken only
    // in front; further back it is dropped, and -1 keeps the count that a script has from the
    // start.
    for (const auto* cell : row->getDataArr()) {
        const Args& action = cell->Actions;
        if (action.empty() || action[0] < kStory || action[0] > kShowAims) continue;
        if (action[0] != kRepeat)
            script.actions.push_back(action);
        else if (isFirst && action.size() > 1 && action[1] != -1)
            script.repeats = action[1]; // 0 and less: without end
        isFirst = false;
    }
    // An empty script must not get into the list, as updateScript could reach for an action that
    // isn't there.
    if (script.actions.empty())
        m_battle.scriptEnded(event);
    else
        m_scripts.push_back(std::move(script));
}

bool BattleEventManager::updateScript(Script& script, float seconds) // one action in a step
{
    if (script.isStopped) return false; // nobody hears of its end
    // The wait is over in the step that uses it up, and the next action follows in that same step:
    // 0.5 seconds with steps of 0.2 end in the third. What runs over is lost.
    if (script.waitSec > 0 && (script.waitSec -= seconds) > 0) return true;
    // The end is noticed one step after the last action. A count of 3 goes to 2 and then 1, which
    // makes three rounds; at 0 or less it never falls, so the script goes on until kEndEvent stops
    // it.
    if (script.next == script.actions.size()) {
        if (script.repeats == 1) {
            m_battle.scriptEnded(script.event);
            return false;
        }
        if (script.repeats > 1) --script.repeats;
        script.next = 0;
    }
    return run(script, script.actions[script.next++]);
}

bool BattleEventManager::run(Script& script, const Args& args)
{
    size_t next = 1;
    switch (args[0]) {
    case kStory: m_battle.story(at(args, 1)); break; // whoever shows it lets no time pass
    case kSound: m_battle.sound(at(args, 1)); break;
    case kShowAims: m_battle.aimsDue(); break;
    case kWait: script.waitSec = float(at(args, 1)) / 1000; break;
    case kViewGoto: moveView(args); break;
    case kFocusOwn:
        // From the last number down, so the view goes to the highest that is still listed;
        // FirstOwn in findObject looks from 1 upwards.
        for (int id = kOwnTroops; id > 0; --id)
            if (const auto* unit = m_battle.objects.getBattleAttackableAgent(id)) {
                m_battle.viewMoved(unit->getAgentPosition());
                break;
            }
        break;
    case kEndEvent:
        // Tasks keep their watches; only events can be silenced.
        for (Watch& watch : m_watches)
            if (watch.task < 0 && watch.event == at(args, 1)) watch.isListening = false;
        // Only marked, not erased: update is walking through this list, and run holds a reference
        // into it. A script may even end itself, and is then dropped in the next step.
        for (Script& other : m_scripts)
            if (other.event == at(args, 1)) {
                other.isStopped = true;
            }
        break;
    case kCreateTroop: createTroop(args); break;
    case kKill:
        for (auto* unit : findObjects(script, readObject(args, next), false))
            unit->forceKillAgent();
        break;
    case kHide:
        for (auto* unit : findObjects(script, readObject(args, next), true))
            unit->hideAgent();
        break;
    case kRaise: adjustAbility(script, args, 1); break;
    case kLower: adjustAbility(script, args, -1); break;
    case kGotoObject:
    case kPatrolObject:
    case kGotoPoint:
    case kPatrolPoint: sendTroops(script, args); break;
    default: break;
    }
    return true;
}

void BattleEventManager::moveView(const Args& args) // to an object, which needn't fight, or to a cell
{
    if (args.size() != 2) {
        // Two numbers are a cell; any other count but one leads to cell 0, 0.
        const Vec2 cell = args.size() == 3 ? Vec2{float(args[1]), float(args[2])} : Vec2{};
        return m_battle.viewMoved(m_battle.scene.gridPosToMapPos(cell));
    }
    if (const auto* unit = m_battle.objects.getBattleAttackableAgent(newest(args[1])))
        m_battle.viewMoved(unit->getAgentPosition());
    else if (const auto place = m_places.find(args[1]); place != m_places.end())
        m_battle.viewMoved(place->second);
}

// The arguments are a row of the unit table, the object, the number that the newcomer shall have
// and the area to appear in. The object only decides the side; with a type that has none, nobody
// comes.
void BattleEventManager::createTroop(const Args& args)
{
    size_t next = 2;
    const Unit object = readObject(args, next);
    const int newId = at(args, next++), areaId = at(args, next);
    const auto* row = NewMapEventUnitXml::singleton().getCellByKey(at(args, 1));
    const auto area = m_areas.find(areaId);
    if (args.size() < 5 || !row || row->Monster.empty() || area == m_areas.end()) return;
    SBattleFightData data;
    switch (object.type) {
    case Unit::Attacker:
    case Unit::Allies:
    case Unit::Own:
    case Unit::FirstOwn: data.side = eBPT_Attacker; break;
    case Unit::Defender:
    case Unit::Defenders:
    case Unit::WithId: data.side = eBPT_Defender; break;
    default: return;
    }
    // One that is there already keeps its number, whatever the script says.
    const bool isFree = newId && !m_battle.objects.getBattleAttackableAgent(newId);
    data.objectId = isFree ? newId : m_battle.data.genCustomObjMapId(true);
    const auto& monster = row->Monster[0];
    // updateAreas lets such a troop enter the area it appears in though it stands still, and
    // getOwnTroops leaves it out.
    data.owner = eBO_Script;
    data.heroId = monster.heroId;
    data.icon = monster.troopIconId;
    data.heroLevel = monster.heroLevel;
    data.heroQuality = monster.heroGrade;
    data.soldierId = monster.soldierId;
    data.maximum = data.amount = monster.soldierCount;

    Vec2 place;
    // If all twenty draws hit ground that is taken, the last one is used all the same.
    constexpr int kTries = 20;
    for (int i = 0; i < kTries; ++i) {
        const auto draw = [&](float from, int size) {
            return from + (size > 1 ? std::floor(m_battle.random(0, float(size))) : 0);
        };
        const auto& ground = area->second;
        place = middleOf(m_battle, draw(ground.origin.x, ground.width), draw(ground.origin.y, ground.height));
        if (m_battle.scene.isFree(place, 2, 2)) break;
    }
    auto* troop = BattleTroopAgent::add(m_battle, data, place);
    if (!troop) return;
    // If 20 was taken and the troop became 10001, later actions that name 20 are led to 10001.
    if (newId) m_newest[newId] = data.objectId;
    troop->startAI();
    constexpr int kArrives = 61102;
    m_battle.effect(kArrives, place);
}

void BattleEventManager::adjustAbility(const Script& script, const Args& args, int sign)
{
    size_t next = 1;
    const Unit object = readObject(args, next);
    const int ability = at(args, next), value = at(args, next + 1) * sign;
    if (args.size() < 4 || ability < eBA_Attack || ability > eBA_GuardRange) return;
    for (auto* unit : findObjects(script, object, false)) {
        // The value is in ten-thousandths: 2500 with kLower makes -0.25. Anger is in hundredths,
        // where 500 gives 5.
        if (ability == eBA_Soldiers)
            unit->adjustSoldierAmount(float(value) / 10'000);
        else if (ability == eBA_Anger)
            m_battle.skills.increaseSkillMP(unit->getObjectId(), float(value) / 100);
        else // a shorter time between hurts is what makes one stronger
            unit->addSkillBonus(
                {.what = EBattleAbility(ability), .value = ability == eBA_AttackSpeed ? -value : value});
    }
}

void BattleEventManager::sendTroops(const Script& script, const Args& args)
{
    size_t next = 1;
    const Unit mover = readObject(args, next);
    IBattleAttackableAgent* target = nullptr;
    Vec2 place;
    if (args[0] == kGotoObject || args[0] == kPatrolObject) {
        if (args.size() <= next) return;
        // Chosen once before the loop, so that a whole group heads for the same target.
        target = findObject(script, readObject(args, next), false);
        if (!target) return;
    } else {
        if (args.size() != next + 2) return;
        place = m_battle.scene.gridPosToMapPos({float(args[next]), float(args[next + 1])});
    }
    // The true lets only troops through, which the cast below relies on.
    for (auto* unit : findObjects(script, mover, true)) {
        auto& troop = static_cast<BattleTroopAgent&>(*unit);
        switch (args[0]) {
        case kGotoObject: troop.gotoAgentPos(*target, false); break;
        case kPatrolObject: troop.patrolToAgent(*target); break;
        case kGotoPoint: troop.gotoMapPos(place, false); break;
        default: troop.patrolToPos(place); break;
        }
    }
}

// Whom a script means

IBattleAttackableAgent* BattleEventManager::findObject(
    const Script& script, Unit object, bool troopsOnly) const
{
    const auto fits = [&](IBattleAttackableAgent* unit) {
        return unit && unit->isValid() && (!troopsOnly || unit->getFightData().kind == eBFD_Troop);
    };
    const auto get = [&](int id) {
        auto* unit = m_battle.objects.getBattleAttackableAgent(id);
        return fits(unit) ? unit : nullptr;
    };
    if (object.type == Unit::WithId) return get(newest(object.id));
    // The trigger is the number of the very unit that set the event off, so it isn't led on
    // through newest.
    if (object.type == Unit::Trigger) return get(script.trigger);
    if (object.type == Unit::FirstOwn) {
        for (int id = 1; id <= kOwnTroops; ++id)
            if (auto* unit = get(id)) return unit;
        return nullptr;
    }
    if (object.type < Unit::Any || object.type > Unit::Defender) return nullptr;
    std::vector<IBattleAttackableAgent*> found;
    for (const auto& [id, unit] : m_battle.objects.getAgents())
        if (fits(unit.get()) &&
            (object.type == Unit::Any || unit->isAttacker() == (object.type == Unit::Attacker)))
            found.push_back(unit.get());
    if (found.empty()) return nullptr;
    // A draw equal to the size would point behind the last one, hence the cap.
    const auto drawn = size_t(m_battle.random(0, float(found.size())));
    return found[std::min(drawn, found.size() - 1)];
}

std::vector<IBattleAttackableAgent*> BattleEventManager::findObjects(
    const Script& script, Unit object, bool moves) const
{
    const bool isGroup =
        object.type == Unit::Allies || object.type == Unit::Defenders || object.type == Unit::Own;
    if (!isGroup) {
        auto* unit = findObject(script, object, moves);
        return unit ? std::vector{unit} : std::vector<IBattleAttackableAgent*>{};
    }
    std::vector<IBattleAttackableAgent*> found;
    for (const auto& [id, unit] : m_battle.objects.getAgents()) {
        const auto& data = unit->getFightData();
        if (!unit->isValid() || (moves && data.kind != eBFD_Troop)) continue;
        const bool isOwn = data.owner == eBO_Player, isAttacker = unit->isAttacker();
        // For Allies these are the attackers that aren't the player's; when moves is set, the
        // defenders' troops are taken along, too.
        const bool fits = object.type == Unit::Own ? isAttacker && isOwn
            : object.type == Unit::Defenders       ? !isAttacker
                                                   : (isAttacker ? !isOwn : moves);
        if (fits) found.push_back(unit.get());
    }
    return found;
}
