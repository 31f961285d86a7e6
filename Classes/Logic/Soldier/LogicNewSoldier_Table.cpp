/*
 * Works out levels, ids, costs and times of soldiers from the table, the buildings' highest levels
 * and the player's effects, without touching the state of the army. A type leads to its row, whose
 * cells are the levels, and a cell's ArmID is the soldier id used elsewhere. Most questions of
 * what is unlocked compare a cell's Upgrade_Build with the level of the building that trains the
 * type. Costs and times multiply the cell's figure for one soldier by the count, then apply
 * effects; the gold prices are built from those results.
 */
#include "Config/Image.h"
#include "Config/Text.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Shares.h"
#include "Logic/Soldier/LogicNewSoldier.h"

#include <cmath>

// What the table of soldiers, the buildings and the player's effects say.

static const SoldiersXml::Head* kindOf(int type)
{
    return SoldiersXml::singleton().getHeadByKey(type);
}
static int levelOf(int building)
{
    return CBuildingDataManager::singleton().getHighestLvl(building);
}

int LogicNewSoldier::getSoldierLevel(int type)
{
    const auto* kind = kindOf(type);
    int level = 1;
    if (!kind) return level;
    const int building = levelOf(kind->BuildID);
    // Stops at the first level that the building can't give yet, so the cells must be sorted by
    // Upgrade_Build. With needs of 1, 4 and 7 and a building of level 5, the second cell's level
    // is the answer. If even the first is locked, it stays 1.
    for (const Cell* cell : kind->getDataArr()) {
        if (cell->Upgrade_Build > building) break;
        level = cell->LV;
    }
    return level;
}

int LogicNewSoldier::getMaxLevel(int type)
{
    const auto* kind = kindOf(type);
    // The number of cells stands for the highest level, so levels have to run from 1 without gaps.
    // Lookups by type and level rely on the same order when they take the cell at level - 1.
    return kind ? int(kind->getDataArr().size()) : 1;
}

const LogicNewSoldier::Cell* LogicNewSoldier::getSoldierConfigById(int id)
{
    return SoldiersXml::singleton().getCellByKey(getSoldierType(id), id);
}

bool LogicNewSoldier::isSoldierValid(int id)
{
    const Cell* cell = getSoldierConfigById(id);
    return cell && levelOf(getBuildingTypeBySoldierType(getSoldierType(id))) >= cell->Upgrade_Build;
}

bool LogicNewSoldier::isSoldierValid(int type, int level)
{
    const auto* kind = kindOf(type);
    // The level is tested before the cast, since 0 - 1 would become a huge unsigned index.
    const Cell* cell = kind && level >= 1 ? kind->getCellByIndex(unsigned(level - 1)) : nullptr;
    return cell && levelOf(kind->BuildID) >= cell->Upgrade_Build;
}

int LogicNewSoldier::getSoldierTypeByBuildingType(int building)
{
    for (const auto* kind : SoldiersXml::singleton().getDataArr())
        if (kind->BuildID == building) return kind->ID;
    return 0;
}

int LogicNewSoldier::getBuildingTypeBySoldierType(int type)
{
    const auto* kind = kindOf(type);
    return kind ? kind->BuildID : 0;
}

int LogicNewSoldier::getSoldierIdByBuildingType(int building)
{
    // Keeps overwriting the id with the next unlocked level, so the last one wins; 0 if none is
    // unlocked. The break leaves only the levels of this kind, and the search goes on with the
    // next kind.
    int id = 0;
    for (const auto* kind : SoldiersXml::singleton().getDataArr()) {
        if (kind->BuildID != building) continue;
        for (const Cell* cell : kind->getDataArr()) {
            if (cell->Upgrade_Build > levelOf(building)) break;
            id = cell->ArmID;
        }
    }
    return id;
}

int LogicNewSoldier::getSoldierTypeByArmyType(int armyType)
{
    for (const auto* kind : SoldiersXml::singleton().getDataArr())
        for (const Cell* cell : kind->getDataArr())
            if (cell->Type == armyType) return kind->ID;
    return 0;
}

bool LogicNewSoldier::isAttackSoldierBySoldierId(int id)
{
    const Cell* cell = getSoldierConfigById(id);
    // An id that the table doesn't know counts as an attacking soldier.
    return !cell || isAttackSoldierBySubtype(cell->Type);
}

std::string LogicNewSoldier::getSoldierTypeIconPath(int type)
{
    return fillText(CImagePathConfig::singleton().getPath("soldier_type_icon"), {type});
}

std::string LogicNewSoldier::getSoldierTypeName(int type)
{
    switch (type) {
    case 1: return tr("i_s_n1201");
    case 2: return tr("i_s_n1202");
    case 4: return tr("i_s_n1203");
    case 8: return tr("i_s_n1204");
    }
    return {};
}

void LogicNewSoldier::getSoldierVectorByType(int type, std::vector<int>& out)
{
    out.clear();
    if (const auto* kind = kindOf(type))
        for (const Cell* cell : kind->getDataArr())
            out.push_back(cell->ArmID);
}

void LogicNewSoldier::getSoldierVectorByLv(std::vector<int>& out, int level)
{
    out.clear();
    for (const auto* kind : SoldiersXml::singleton().getDataArr())
        for (const Cell* cell : kind->getDataArr())
            if (cell->LV == level) out.push_back(cell->ArmID);
}

void LogicNewSoldier::getValidHeighestLvSoldiers(std::vector<int>& out)
{
    std::map<int, const Cell*> best; // by army type
    for (const auto* kind : SoldiersXml::singleton().getDataArr())
        for (const Cell* cell : kind->getDataArr()) {
            // Skips and goes on, so this search doesn't depend on the order of the cells.
            if (cell->Upgrade_Build > levelOf(kind->BuildID)) continue;
            const Cell*& known = best[cell->Type];
            // A new entry in the map starts as null and is filled at once. Of two cells with the
            // same need the earlier one stays.
            if (!known || cell->Upgrade_Build > known->Upgrade_Build) known = cell;
        }
    out.clear();
    for (const auto& [armyType, cell] : best)
        out.push_back(cell->ArmID);
}

void LogicNewSoldier::getValidSoldierVector(std::vector<int>& out)
{
    out.clear();
    for (const auto* kind : SoldiersXml::singleton().getDataArr())
        for (const Cell* cell : kind->getDataArr())
            if (cell->LV <= levelOf(kind->BuildID)) out.push_back(cell->ArmID);
}

// Effects

static int ofType(int type, int first) // effects of the four types follow each other
{
    // Types are 1, 2, 4 and 8, but their effects have no gaps: with 136 as the first, type 4 gets
    // 138. Callers take 0 as no effect of its own.
    switch (type) {
    case 1: return first;
    case 2: return first + 1;
    case 4: return first + 2;
    case 8: return first + 3;
    }
    return 0;
}

int LogicNewSoldier::getRecruitTimeSpeed(int id, int64_t seconds)
{
    std::vector<int> effects{107};
    if (const int own = ofType(getSoldierType(id), 136)) effects.push_back(own);
    return int(GetMainPlayer()->getTimeSpeed(effects, unsigned(seconds)));
}

float LogicNewSoldier::getProduceBuff(int id)
{
    const auto& player = *GetMainPlayer();
    const int own = ofType(getSoldierType(id), 132);
    // A share, not a percentage: 0.1 for all soldiers and 0.05 for this type make 0.15, which
    // costToProduce takes off the price.
    return player.getLordEffectPerValue(118) + (own ? player.getLordEffectPerValue(own) : 0);
}

int LogicNewSoldier::getRecruitMaxNum(int id)
{
    constexpr int kEffectMoreTrained = 106;
    const int building = getBuildingTypeBySoldierType(getSoldierType(id));
    const auto* row = CBuildingFunctionConfig::singleton().getSoldierFunction(building, levelOf(building));
    if (!row) return 0;
    return int(withEffects(row->fair_info, {kEffectMoreTrained}));
}

int64_t LogicNewSoldier::buySolider(int id, int64_t count)
{
    const Cell* cell = getSoldierConfigById(id);
    // Rounds up to whole gold. The small amount taken off first absorbs floating point noise: a
    // product of 3.0000001 costs 3, while 3.2 still costs 4.
    return cell && count > 0 ? int64_t(std::ceil(double(count) * double(cell->OneBuyNeedG) - 1e-6)) : 0;
}

int64_t LogicNewSoldier::buySolider(int type, int level, int64_t count)
{
    const auto* kind = kindOf(type);
    const Cell* cell = kind && level >= 1 ? kind->getCellByIndex(unsigned(level - 1)) : nullptr;
    return cell ? buySolider(cell->ArmID, count) : 0;
}

// Costs

// An amount that effects make smaller by this share: never below nothing, nor more than a cost can say.
static int lowered(int64_t amount, double share)
{
    return int(std::min<int64_t>(atRate(amount, std::max(0., 1 - share)), INT32_MAX));
}

NumberValues LogicNewSoldier::costToProduce(int id, int64_t count)
{
    NumberValues costs;
    const Cell* cell = getSoldierConfigById(id);
    if (!cell) return costs;
    // The whole batch is multiplied before the share comes off, so the reduction is worked out
    // once for each resource and not for each soldier.
    for (const auto& [resource, amount] : cell->OneProNeedR)
        costs.push_back({resource, lowered(count * amount, double(getProduceBuff(id)))});
    return costs;
}

NumberValues LogicNewSoldier::costToCure(const Counts& soldiers)
{
    constexpr int kEffectCheaperHealing = 105;
    // Adds up over all soldiers first, so each resource appears once: 10 soldiers at 3 and 5 at 4
    // make one entry of 50, before the effect. Unknown ids cost nothing, and resources that sum to
    // zero are left out.
    std::map<int, int64_t> sums;
    for (const auto& [id, count] : soldiers)
        if (const Cell* cell = getSoldierConfigById(id))
            for (const auto& [resource, amount] : cell->OneReliveNeedr)
                sums[resource] += count * amount;
    const double share = double(GetMainPlayer()->getLordEffectPerValue(kEffectCheaperHealing));
    NumberValues costs;
    for (const auto& [resource, amount] : sums)
        if (amount > 0) costs.push_back({resource, lowered(amount, share)});
    return costs;
}

int64_t LogicNewSoldier::baseSecondsToCure(const Counts& soldiers)
{
    int64_t seconds = 0;
    // Soldiers are counted as healed one after the other: 10 at 6 seconds and 5 at 12 take 120
    // seconds before effects.
    for (const auto& [id, count] : soldiers)
        if (const Cell* cell = getSoldierConfigById(id)) seconds += count * cell->OneReliveTime;
    return seconds;
}

int64_t LogicNewSoldier::secondsToCure(const Counts& soldiers)
{
    constexpr int kEffectFasterHealing = 104;
    return GetMainPlayer()->getTimeSpeed(kEffectFasterHealing, unsigned(baseSecondsToCure(soldiers)));
}

static int64_t goldFor(const NumberValues& costs, int64_t seconds)
{
    // Time goes in as one more entry, with the number 100 and its seconds as the amount, so that a
    // single call prices it together with the resources.
    std::vector<NumberValue64> all{{100, seconds}};
    for (const auto& [resource, amount] : costs)
        all.push_back({resource, amount});
    return GetMainPlayer()->getResourceAndTimeCost(all);
}

int64_t LogicNewSoldier::goldToProduce(int id, int64_t count)
{
    const Cell* cell = getSoldierConfigById(id);
    // A count below one must end here: as a negative time it would turn into a huge one in the
    // unsigned cast of getRecruitTimeSpeed.
    if (!cell || count < 1) return 0;
    return goldFor(costToProduce(id, count), getRecruitTimeSpeed(id, count * cell->OneProTime));
}

int64_t LogicNewSoldier::goldToCure(const Counts& soldiers)
{
    return goldFor(costToCure(soldiers), secondsToCure(soldiers));
}

int LogicNewSoldier::beds()
{
    constexpr int kEffectMoreBeds = 103;
    int beds = 0;
    // Buildings without a row in the hospital table add nothing. The effect is applied once, to
    // the sum of all hospitals.
    for (const auto& [position, building] : CBuildingDataManager::singleton().getAllBuildings())
        if (const auto* row = CBuildingFunctionConfig::singleton().getHospitalFnction(
                building.getBuildTpye(), building.getLevel()))
            beds += row->max_cure;
    return int(withEffects(beds, {kEffectMoreBeds}));
}
