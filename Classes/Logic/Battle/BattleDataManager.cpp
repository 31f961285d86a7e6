/*
 * Adds up the soldiers of the two sides and turns the hurt that the attackers do into drops. The
 * totals are worked out anew from the object list on each call, while the hurt is kept here as
 * others report it. setDrops puts the drops in order, and update hands out the next one once the
 * hurt has reached it. Late arrivals get their numbers here, too.
 */
#include "Logic/Battle/BattleDataManager.h"

#include "Logic/Battle/Battle.h"
#include "Logic/Battle/BattleHelper.h"

template <class F>
static BattleDataManager::Total sum(const BattleObjectManager& objects, F counts)
{
    BattleDataManager::Total total;
    for (const auto& [id, unit] : objects.getAgents()) {
        const auto& data = unit->getFightData();
        if (!counts(data)) continue;
        total.maximum += data.maximum;
        total.amount += data.amount;
    }
    return total;
}

BattleDataManager::Total BattleDataManager::getTroops(EBattlePlayerType side) const
{
    return sum(m_battle.objects, [&](const SBattleFightData& data) {
        return data.side == side && (data.kind == eBFD_Troop || data.kind == eBFD_Boss);
    });
}

BattleDataManager::Total BattleDataManager::getOwnTroops() const
{
    return sum(m_battle.objects, [](const SBattleFightData& data) {
        return data.side == eBPT_Attacker && data.kind == eBFD_Troop && data.owner == eBO_Player;
    });
}

float BattleDataManager::getPercent(EBattlePlayerType side) const
{
    const Total total = getTroops(side);
    return getLeftHpPercent(total.amount, total.maximum);
}

IBattleAttackableAgent* BattleDataManager::getBoss() const
{
    for (const auto& [id, unit] : m_battle.objects.getAgents())
        if (unit->getFightData().kind == eBFD_Boss) return unit.get();
    return nullptr;
}

void BattleDataManager::setDrops(std::vector<Drop> drops)
{
    // Drops with the same hurt keep the order in which they were given; update relies on the
    // smallest being in front.
    std::ranges::stable_sort(drops, {}, &Drop::hurt);
    m_drops = std::move(drops);
}

void BattleDataManager::update() // one in a step: they fly one after the other
{
    // With drops at 100 and 300 and a hurt of 350, this step hands out the first and the next step
    // the second.
    if (m_drops.empty() || m_hurt < m_drops.front().hurt) return;
    const int effect = m_drops.front().effect;
    m_drops.erase(m_drops.begin());
    m_dropped.push_back(effect);
    m_battle.rewardDropped(effect);
}

void BattleDataManager::updateBattleMiceFightData(EBattlePlayerType side, int64_t soldiers)
{
    m_strategyHurt[side] += soldiers;
    if (side == eBPT_Attacker) m_hurt += soldiers;
}

int BattleDataManager::genCustomObjMapId(bool troop)
{
    if (troop) return m_nextTroop++;
    constexpr int kFirst = 101, kLast = 190;
    // A number comes again after ninety buildings; never that of one that is there, which would be destroyed.
    for (int tries = kFirst; tries <= kLast; ++tries) {
        const int id = m_nextBuilding;
        m_nextBuilding = id == kLast ? kFirst : id + 1;
        if (!m_battle.objects.getBattleAttackableAgent(id)) return id;
    }
    // All ninety, 101 to 190, are taken: the building gets a number from the troops' counter,
    // which begins at 10001.
    return m_nextTroop++;
}
