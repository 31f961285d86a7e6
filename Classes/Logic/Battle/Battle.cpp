#include "Logic/Battle/Battle.h"

#include "Logic/Battle/BattleTroopAgent.h"

void Battle::step()
{
    ++m_steps;
    objects.update(kStepSec);
}

void Battle::order(SBattleOrder order)
{
    auto* troop = dynamic_cast<BattleTroopAgent*>(objects.getBattleAttackableAgent(order.troop));
    if (!troop || !troop->isReady()) return;
    order.step = m_steps;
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
