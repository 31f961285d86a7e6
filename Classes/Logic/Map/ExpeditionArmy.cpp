#include "Logic/Map/ExpeditionArmy.h"

#include "Base/Rate.h"
#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "Config/Xml/Retrieve.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueBattles.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Map/MarchSpeed.h"

#include <algorithm>
#include <cmath>

using Counts = ExpeditionArmy::Counts;

static constexpr float kWhole = 10000; // of the player's effects

static const ClientHeroInfo* heroOf(int id)
{
    return HeroDataManager::singleton().getHeroInfoByID(id);
}

ExpeditionArmy::ExpeditionArmy(const ExpeditionGoal& goal, const Heroes& heroes, bool all) : m_goal(goal)
{
    const float rate = CGlobalConfig::singleton().maxarmy.armyrate;
    std::map<int, Counts> byType;
    for (const int id : heroes)
        if (const auto* hero = heroOf(id))
            byType[hero->getArmyType()][id] = m_capacities[id] = atRate(hero->getSoldierNumEx(), rate);
    for (const auto& [type, capacities] : byType)
        m_soldiers.merge(share(LogicNewSoldier::singleton().getSoldierNumByType(type), capacities));
    if (!all && isCollectType(goal)) trim();
}

Counts ExpeditionArmy::share(int64_t owned, const Counts& capacities)
{
    const int64_t total = sum(capacities);
    if (owned >= total) return capacities;
    Counts shares;
    int64_t rest = owned;
    for (const auto& [hero, capacity] : capacities) {
        const auto part = int64_t(float(owned) / float(total) * float(capacity));
        rest -= shares[hero] = std::min(std::max<int64_t>(1, part), rest);
    }
    for (const auto& [hero, capacity] : capacities) {
        const int64_t more = std::min(rest, capacity - shares[hero]);
        shares[hero] += more;
        rest -= more;
    }
    return shares;
}

void ExpeditionArmy::trim()
{
    const int64_t need = getResourceWeight(m_goal.resourceType) * m_goal.resourceAmount, most = load();
    if (need >= most) return;
    m_isTrimmed = true;
    const Counts all = m_soldiers;
    const float part = float(need) / float(most);
    for (auto& [hero, count] : m_soldiers)
        count = std::min(count, int64_t(std::floor(float(count) * part)));
    auto missing = int(need - load());
    for (auto& [hero, count] : m_soldiers) {
        if (missing < 1) break;
        const int64_t spare = all.at(hero) - count;
        const int type = heroOf(hero)->getArmyType();
        const auto* row = LogicNewSoldier::getSoldierConfigById(LogicNewSoldier::getSoldierId(type));
        if (spare < 1 || !row || row->Load <= 0) continue;
        const int64_t more = std::min(spare, int64_t(std::ceil(missing / row->Load)));
        count += more;
        missing = int(missing - double(more) * row->Load);
    }
}

int64_t ExpeditionArmy::seconds() const
{
    if (!total()) return 0;
    const int kind = m_goal.marchType;
    float bonus = 0;
    for (const int effect : speedEffectsOf(kind))
        bonus += float(GetMainPlayer()->getEffectValue(effect));
    float speed = getSoldierSpeed(getSelectedSoldiers(m_soldiers)) * (bonus + kWhole) / kWhole;
    if (isOneOf(kind, {kMarchMonster, kMarchHolyMonster}))
        speed *= CGlobalConfig::singleton().AttackMonster.Speed;
    const float whole = std::ceil(speed);
    return whole > 0 ? int64_t(m_goal.distance * 1000 / whole) : 0;
}

ExpeditionArmy::Training ExpeditionArmy::getMissingTraining() const
{
    if (m_isTrimmed) return {};
    Counts missing; // by type
    for (const auto& [hero, capacity] : m_capacities)
        if (const int64_t more = capacity - m_soldiers.at(hero); more > 0)
            missing[heroOf(hero)->getArmyType()] += more;
    Training all;
    for (const auto& [type, count] : missing) {
        const int soldier = LogicNewSoldier::getSoldierId(type);
        const auto* row = LogicNewSoldier::getSoldierConfigById(soldier);
        if (!row) return {};
        all.seconds += LogicNewSoldier::getRecruitTimeSpeed(soldier, count * row->OneProTime);
        for (const auto& [resource, amount] : LogicNewSoldier::costToProduce(soldier, count))
            all.resources[resource] += amount;
    }
    return all;
}

int64_t ExpeditionArmy::getBuyArmyGoldCost() const // for the time, and for the resources that he lacks
{
    const Training missing = getMissingTraining();
    std::vector<NumberValue64> due{{100, missing.seconds}};
    for (const auto& [resource, amount] : missing.resources)
        due.push_back({resource, amount});
    return GetMainPlayer()->getResourceAndTimeCost(due);
}

std::vector<NumberValue64> ExpeditionArmy::getBuyArmyResources() const
{
    std::vector<NumberValue64> taken;
    const Training missing = getMissingTraining();
    for (const auto& [resource, amount] : missing.resources)
        if (const int64_t own = std::min(amount, GetMainPlayer()->getResValue(resource)); own > 0)
            taken.push_back({resource, own});
    return taken;
}

// What all of them follow

bool ExpeditionArmy::isCollectType(const ExpeditionGoal& goal)
{
    const bool gathers = goal.marchType == kMarchGather && goal.resourceType != ExpeditionArmy::kWorkers;
    return goal.resourceAmount > 0 && (gathers || goal.marchType == kMarchDefendFort);
}

int64_t ExpeditionArmy::getMoveGrid(int64_t soldiers)
{
    const auto* row = Retrieve_baseXml::singleton().getCellByIndex(0);
    if (!row || row->MoveDistance <= 0) return 0;
    return soldiers > 0 ? std::max<int64_t>(1, soldiers / row->MoveDistance) : 0;
}

static int getMusterHeroNumEx() // how many the war hall lets join a rally; -1: there is none
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kWarHall);
    const auto* hall = CBuildingFunctionConfig::singleton().getWallHallFunction(kWarHall, level);
    return hall ? hall->attack_count : -1;
}

int ExpeditionArmy::getHeroLimit(const ExpeditionGoal& goal)
{
    const bool isRally = goal.heroLimit <= 0 && isBuildUpMarch(goal.marchType);
    const int limit = isRally ? getMusterHeroNumEx() : goal.heroLimit;
    return limit < 0 || limit > kMostHeroes ? kMostHeroes : limit;
}

Counts ExpeditionArmy::getSelectedSoldiers(const Counts& byHero)
{
    Counts soldiers;
    for (const auto& [id, count] : byHero)
        if (const auto* hero = heroOf(id))
            soldiers[LogicNewSoldier::getSoldierId(hero->getArmyType())] += count;
    return soldiers;
}

int64_t ExpeditionArmy::getTroopPower(const Counts& byHero)
{
    int64_t power = 0;
    for (const auto& [id, count] : byHero)
        if (const auto* hero = heroOf(id))
            power += getHeroMarchPower(
                {.heroId = uint32_t(id),
                 .heroQuality = uint8_t(hero->star),
                 .heroLevel = uint32_t(hero->level),
                 .soldierCount = uint32_t(count),
                 .soldierId = uint32_t(LogicNewSoldier::getSoldierId(hero->getArmyType()))});
    return power;
}

int64_t ExpeditionArmy::getArmyLoad(const Counts& soldiers, bool gathering)
{
    constexpr int kEffectLoad = 5, kEffectGatheringLoad = 56;
    const PlayerUser& player = *GetMainPlayer();
    const int bonus =
        player.getEffectValue(kEffectLoad) + (gathering ? player.getEffectValue(kEffectGatheringLoad) : 0);
    int64_t load = 0;
    for (const auto& [soldier, count] : soldiers)
        if (const auto* row = LogicNewSoldier::getSoldierConfigById(soldier))
            load += int64_t(std::floor(double(count) * row->Load * (kWhole + bonus) / kWhole));
    return load;
}

float ExpeditionArmy::getSoldierSpeed(const Counts& soldiers)
{
    float slowest = 0;
    for (const auto& [soldier, count] : soldiers) {
        const auto* row = count > 0 ? LogicNewSoldier::getSoldierConfigById(soldier) : nullptr;
        if (row && (slowest <= 0 || float(row->March_Speed) < slowest)) slowest = float(row->March_Speed);
    }
    return slowest;
}

int64_t ExpeditionArmy::getResourceWeight(int resourceType)
{
    return std::max(1, CTradeConfig::singleton().getResourceWeight(resourceType));
}

int64_t ExpeditionArmy::sum(const Counts& counts)
{
    int64_t total = 0;
    for (const auto& [id, count] : counts)
        total += count;
    return total;
}
