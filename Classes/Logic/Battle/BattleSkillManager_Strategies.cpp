/*
 * Turns the strategy tables into what the player may use and into strikes on the map.
 * loadMiceSkillData fills m_strategies, and before it has run useStrategy finds nothing to use.
 * useStrategy checks cooldown and room, then either puts a unit on the map or plays an effect,
 * whose strike is handed to m_battle.after and lands in strike(). Traps take the same way through
 * goOff, but their chain is worked out beforehand in setOffTraps.
 */
#include "Base/Format.h"
#include "Config/Buff.h"
#include "Config/Model.h"
#include "Config/Xml/GridMap.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Strategy.h"
#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/BuildingAttackAgent.h"

#include <cmath>
#include <set>

int SBattleMiceDispItemMeta::getLeftCooldownTime() const
{
    // Rounds up, so 0.2 seconds still count as 1 and useStrategy refuses until the last fraction
    // is gone. The small threshold keeps a float remainder of the countdown from showing as a
    // whole second.
    return leftSec < 0.000001f ? 0 : int(std::ceil(leftSec));
}

SBattleStrike readStrike(int strategy, int level)
{
    SBattleStrike strike;
    const auto* row = StrategyXml::singleton().getCellByKey(strategy, level);
    // An unknown strategy or level gives an empty strike: radius 0, no soldiers, no bonuses.
    if (!row) return strike;
    // Several effects build one strike together. Later ones overwrite radius, soldiers and mark,
    // while bonuses add up; the size checks guard the indices below.
    for (const int id : row->strategy_skill) {
        const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
        if (!effect) continue;
        const auto& value = effect->Value;
        constexpr int kFreezes = 4;
        if (effect->Type == 500 && value.size() >= 2) {
            strike.radius = float(value[0]);
            strike.soldiers = value[1];
            strike.setsOffTraps = value.size() > 2 && value[2] == 1;
        } else if (effect->Type == 501 && value.size() >= 2) {
            strike.boostStatus = value[0];
            strike.boost = value[1];
        } else if (effect->Type == 503 && value.size() >= 4) {
            strike.radius = float(value[0]);
            strike.soldiers = value[1];
            strike.boostStatus = value[2];
            // The fourth value counts as seconds only when the third is 4. {300, 50, 4, 3} freezes
            // for 3 seconds, {300, 50, 2, 3} not at all.
            strike.freezeSec = value[2] == kFreezes ? float(value[3]) : 0;
        } else if (effect->Type == 213 && value.size() >= 4) {
            // The table holds the loss as a positive number: 500 becomes a bonus of -500. The next
            // entry changes no value and carries only a look.
            if (value[2]) strike.bonuses.push_back({eBA_Hp, -value[2]});
            if (value[3]) strike.bonuses.push_back({.value = 0, .look = value[3]});
        }
    }
    return strike;
}

// What the player may use

static int progressOf(const StrategyXml::CSECTION& section)
{
    // One number that can be compared: chapter 3, section 12 gives 3012. The order holds as long
    // as sections stay below 1000.
    return section.chapter * 1000 + section.section;
}

void BattleSkillManager::loadMiceSkillData(int progress)
{
    // A reload begins from nothing, so cooldowns that are still running are lost and start again
    // at 0.
    m_strategies.clear();
    for (const auto* head : StrategyXml::singleton().getDataArr()) {
        if (!head->show || !IsValidEBattleMiceType(head->strategy_id)) continue;
        const StrategyXml::Cell* best = nullptr;
        for (const auto* cell : head->getDataArr()) {
            // Stops at the first level that is out of reach, so the levels must stand in rising
            // order. With needs of 1003, 2005 and 3001, progress 2005 gives the second level.
            if (progress < progressOf(cell->strategy_lock) || progress < progressOf(cell->strategy_up)) break;
            best = cell;
        }
        // A best level below 1 counts as locked, and the strategy gets no entry.
        if (!best || best->strategy_level < 1) continue;
        SBattleMiceDispItemMeta& strategy = m_strategies[head->strategy_id];
        strategy = {.type = head->strategy_id, .level = best->strategy_level, .itemId = head->strategy_item};
        strategy.unit = best->ArmpveID;
        strategy.cooldownSec = float(best->strategy_cd);
        strategy.image = best->strategy_image;
        strategy.name = best->strategy_name;
        strategy.desc = best->strategy_desc;
        for (const int value : best->skill_value)
            strategy.values.push_back(getFormatCount(value));
        if (!best->skill_value.empty()) strategy.range = best->skill_value[0];
        const auto* unit = Soldiers_pveXml::singleton().getCellByKey(best->ArmpveID / 100, best->ArmpveID);
        // For a trap the range of its unit replaces the first skill value, provided the unit has a
        // row.
        if (IsMiceTrap(strategy.type) && unit) strategy.range = unit->Range;
    }
    findComing(progress);
}

void BattleSkillManager::findComing(int progress)
{
    int unlock = 0, upgrade = 0; // the progress that they need; 0: none
    m_nextUnlock = m_nextUpgrade = {};
    const auto take = [](Coming& coming, int& least, int needed, const Coming& candidate) {
        // The least need wins, and among equal needs the one found first stays. A least of 0 means
        // that nothing has been taken yet.
        if (least && needed >= least) return;
        least = needed;
        coming = candidate;
    };
    for (const auto* head : StrategyXml::singleton().getDataArr()) {
        if (!head->show || !IsValidEBattleMiceType(head->strategy_id)) continue;
        for (const auto* cell : head->getDataArr()) {
            const int lock = progressOf(cell->strategy_lock), up = progressOf(cell->strategy_up);
            const Coming candidate{head->strategy_id, cell->strategy_level};
            // A level whose lock is still ahead counts as an unlock, even if its upgrade condition
            // is unmet too. It becomes an upgrade only once the lock is reached.
            if (progress < lock)
                take(m_nextUnlock, unlock, lock, candidate);
            else if (progress < up)
                take(m_nextUpgrade, upgrade, up, candidate);
        }
    }
    // Only the nearer of the two is announced: an unlock at 2003 removes an upgrade at 2007. If
    // both need the same progress, both stay.
    if (unlock && upgrade && unlock < upgrade) m_nextUpgrade = {};
    if (unlock && upgrade && upgrade < unlock) m_nextUnlock = {};
}

const SBattleMiceDispItemMeta* BattleSkillManager::getUnlockedMiceDispItemMeta(int type) const
{
    const auto found = m_strategies.find(type);
    return found == m_strategies.end() ? nullptr : &found->second;
}

// Use

static int getPlacedSide(int unit) // of what one places, in cells
{
    const auto* row = Soldiers_pveXml::singleton().getCellByKey(unit / 100, unit);
    const auto* model = row ? CModelConfig::singleton().getBattleInfo(row->ModelID) : nullptr;
    // Grid counts half a side: 3 gives 6 cells. Without a row or model the side is 2, so it is
    // even and half of it is a whole number of cells.
    return 2 * std::max(1, model ? model->Grid : 1);
}

static SBattleAgentArea getPlacedArea(const IBattleSceneAgent& scene, Vec2 place, int side)
{
    const float half = float(side) / 2;
    const auto corner = [&](float x, float y) {
        // The difference of the two map positions turns an offset in cells into one on the map,
        // which is then added to the place. The corners below go round the area in order.
        return place + scene.gridPosToMapPos({x, y}) - scene.gridPosToMapPos({0, 0});
    };
    return {{corner(-half, -half), corner(-half, half), corner(half, half), corner(half, -half)}};
}

bool BattleSkillManager::checkMicePlacable(int type, Vec2 place) const
{
    const auto* strategy = getUnlockedMiceDispItemMeta(type);
    if (!strategy) return false;
    // A strategy that places no unit needs no room and may go anywhere.
    if (!strategy->unit) return true;
    const int side = getPlacedSide(strategy->unit);
    if (!m_battle.scene.isFree(place, side, side)) return false;
    const SBattleAgentArea area = getPlacedArea(m_battle.scene, place, side);
    return std::ranges::none_of(m_battle.objects.getAgents(), [&](const auto& unit) {
        // Units that are no longer valid do not block the place.
        return unit.second->isValid() && unit.second->getAgentArea().isIntersectArea(area);
    });
}

bool BattleSkillManager::useStrategy(int type, Vec2 place)
{
    const auto found = m_strategies.find(type);
    if (found == m_strategies.end() || found->second.getLeftCooldownTime() >= 1 ||
        !checkMicePlacable(type, place))
        return false;
    auto& strategy = found->second;
    if (strategy.unit) {
        // Placing fails when the unit has no row in the table. The cooldown below is then not
        // started, so the attempt costs nothing.
        if (!placeUnit(strategy, place)) return false;
    } else {
        playMiceSkillEffect(type, strategy.level, place, eBPT_Attacker);
    }
    strategy.leftSec = strategy.cooldownSec;
    return true;
}

bool BattleSkillManager::placeUnit(const SBattleMiceDispItemMeta& strategy, Vec2 place)
{
    const auto* row = Soldiers_pveXml::singleton().getCellByKey(strategy.unit / 100, strategy.unit);
    if (!row) return false;
    SBattleFightData data{.objectId = m_battle.data.genCustomObjMapId(false), .soldierId = strategy.unit};
    const auto* event = NewMapEventUnitXml::singleton().getCellByKey(strategy.unit);
    // Buildings take their soldiers from the event table if they have a row there; the rest, and
    // buildings without one, take HP.
    const int soldiers = IsMiceBuilding(strategy.type) && event ? event->SkillSoldiers : row->HP;
    // At least one soldier, since a table value of 0 would otherwise put a unit without soldiers
    // on the map.
    data.maximum = data.amount = std::max(1, soldiers);
    data.owner = eBO_Script;
    BuildingAttackAgent::add(m_battle, data, place, EBattleMiceType_to_E_NMapObj(strategy.type));
    return true;
}

void BattleSkillManager::playMiceSkillEffect(int strategy, int level, Vec2 place, EBattlePlayerType by)
{
    goOff(strategy, level, place, by);
    const auto* row = StrategyXml::singleton().getCellByKey(strategy, level);
    // Traps are sought within the first skill value, not within the radius of the strike. Without
    // skill values the circle has radius 0.
    if (row && readStrike(strategy, level).setsOffTraps)
        setOffTraps(place, row->skill_value.empty() ? 0 : float(row->skill_value[0]));
}

void BattleSkillManager::goOff(int strategy, int level, Vec2 place, EBattlePlayerType by)
{
    const auto* head = StrategyXml::singleton().getHeadByKey(strategy);
    if (!head) return;
    if (head->effectId_ground) m_battle.effect(head->effectId_ground, place);
    if (head->effectId) m_battle.effect(head->effectId, place);
    static constexpr std::pair<int, int> kSounds[] = {{201, 214}, {301, 215}, {kTrapStrategy, 216}};
    for (const auto& [kind, sound] : kSounds)
        if (kind == strategy) m_battle.sound(sound);
    // The strike is read now and copied into the callback, so the callback does not depend on the
    // table rows used here.
    m_battle.after(0, [this, place, by, hit = readStrike(strategy, level)] { strike(hit, place, by); });
}

void BattleSkillManager::strike(const SBattleStrike& strike, Vec2 place, EBattlePlayerType by)
{
    int64_t lost = 0;
    // A strike hits the side opposite to the one that caused it.
    const auto other = by == eBPT_Attacker ? eBPT_Defender : eBPT_Attacker;
    for (auto* unit : m_battle.objects.getObjectsByRange(place, strike.radius, other)) {
        // A strike that freezes takes no boost, even against units that bear its mark.
        const bool isBoosted = !strike.freezeSec && unit->isBeenAffectBySkillStatus(strike.boostStatus);
        // With 200 soldiers and a boost of 2500 this is 200 + 50 = 250. The product is taken in 64
        // bits because it can outgrow an int before the division.
        const int64_t soldiers =
            strike.soldiers + (isBoosted ? int64_t(strike.soldiers) * strike.boost / 10'000 : 0);
        for (const auto& bonus : strike.bonuses)
            unit->addSkillBonus(bonus);
        // Adds up what the unit reports as lost, not what the strike was meant to take.
        lost += unit->onBeenHitHurt(soldiers, isBoosted ? eBFHT_SkillBoosted : eBFHT_Skill);
        unit->startBeenFrozen(strike.freezeSec);
    }
    m_battle.data.updateBattleMiceFightData(by, lost);
}

// Traps that stand close enough to each other go off one after the other.
void BattleSkillManager::setOffTraps(Vec2 place, float radius)
{
    std::set<int> found;
    // Circles still to be searched. Each trap that is reached adds its own circle at the end, so
    // the chain spreads outwards from the first place.
    std::deque<std::pair<Vec2, float>> circles{{place, radius}};
    constexpr float kBetweenSec = 0.5f;
    for (; !circles.empty(); circles.pop_front())
        for (const auto& [id, unit] : m_battle.objects.getAgents()) {
            auto* trap = dynamic_cast<BuildingAttackAgent*>(unit.get());
            if (!trap || trap->getFightData().kind != eBFD_Trap || !trap->isValid()) continue;
            const auto [centre, range] = circles.front();
            // The insertion comes last, so only traps that are really reached are marked. Since
            // each gets in once, two traps within reach of each other do not keep the loop going.
            if (!trap->getAgentArea().isIntersectCircle(centre, range) || !found.insert(id).second) continue;
            circles.emplace_back(trap->getAgentPosition(), trap->getPlace().range);
            // The trap is already counted in found: the first goes off after 0 seconds, the second
            // after 0.5, the third after 1. The pointer is kept until then, so the unit must
            // outlive the wait.
            m_battle.after(kBetweenSec * float(found.size() - 1), [this, trap] { setOffTrap(*trap); });
        }
}

void BattleSkillManager::setOffTrap(IBattleAttackableAgent& trap)
{
    // The trap may have gone while it waited for its turn.
    if (!trap.isValid()) return;
    const int soldier = trap.getFightData().soldierId;
    const auto* row = Soldiers_pveXml::singleton().getCellByKey(soldier / 100, soldier);
    // Calls goOff and not playMiceSkillEffect: the chain is already laid out, and each trap would
    // otherwise start the search anew.
    if (row) goOff(row->Type, row->LV, trap.getAgentPosition(), eBPT_Attacker);
    // Holds the trap by reference, so it must still exist when the delay is over.
    m_battle.after(0.2f, [&trap] { trap.hideAgent(); });
}
