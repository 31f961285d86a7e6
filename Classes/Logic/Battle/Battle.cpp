#include "Logic/Battle/Battle.h"

#include "Logic/Battle/BattleTroopAgent.h"

#include <algorithm>
#include <cmath>

void Battle::step()
{
    ++m_steps;
    const auto due =
        std::ranges::stable_partition(m_later, [&](auto& later) { return later.step > m_steps; });
    const std::vector<Later> now(due.begin(), due.end()); // they may add others
    m_later.erase(due.begin(), due.end());
    for (const auto& later : now)
        later.then();
    data.update();
    objects.update(kStepSec);
    skills.update(kStepSec);
    events.update(kStepSec);
}

void Battle::after(float seconds, std::function<void()> then)
{
    m_later.push_back({m_steps + std::max(1, int(std::lround(seconds / kStepSec))), std::move(then)});
}

void Battle::order(SBattleOrder order)
{
    order.step = m_steps;
    if (order.strategy || order.automatic) {
        if (order.strategy && !skills.useStrategy(order.strategy, order.place)) return;
        if (order.automatic) objects.setEnableAutoBattle(order.automatic > 0);
        m_orders.push_back(order);
        return;
    }
    auto* troop = dynamic_cast<BattleTroopAgent*>(objects.getBattleAttackableAgent(order.troop));
    if (!troop || !troop->isReady()) return;
    m_orders.push_back(order);
    if (auto* target = objects.getBattleAttackableAgent(order.target))
        troop->attackEnemy(*target);
    else
        troop->gotoMapPos(order.place, false);
}

void Battle::replay(const std::vector<SBattleOrder>& orders, int steps)
{
    for (auto next = orders.begin(); m_steps < steps; step())
        for (; next != orders.end() && next->step == m_steps; ++next)
            order(*next);
}

float Battle::random(float least, float greatest)
{
    // The standard's distributions differ between libraries, its generators do not.
    return least + (greatest - least) * (float(m_random() >> 8) * 0x1p-24f);
}
