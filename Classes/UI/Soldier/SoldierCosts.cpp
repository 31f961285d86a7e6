#include "UI/Soldier/SoldierCosts.h"

#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Growth/ResourceNeeds.h"

static constexpr int kResources[] = {kAttrWood, kAttrFood, kAttrIron, kAttrSilver}; // by their places

void SoldierCosts::bindController()
{
    int place = 0;
    for (const int resource : kResources)
        m_ui.click(numbered("m_pLayerResource%d", ++place), [this, resource] {
            if (GetMainPlayer()->getResValue(resource) < needed(resource)) buyMissing(resource, m_costs);
        });
}

int SoldierCosts::needed(int resource) const
{
    const auto cost = std::ranges::find(m_costs, resource, &NumberValue::id);
    return cost == m_costs.end() ? 0 : cost->value;
}

void SoldierCosts::show(const NumberValues& costs)
{
    m_costs = costs;
    int place = 0;
    for (const int resource : kResources) {
        const int amount = needed(resource);
        const bool isEnough = GetMainPlayer()->getResValue(resource) >= amount;
        m_ui.text(
            numbered("m_pTextResource%d", ++place), isEnough ? m_enoughId : m_tooFewId,
            FormateNumber(amount));
        m_ui.show(numbered("m_pImageAdd%d", place), !isEnough);
    }
}
