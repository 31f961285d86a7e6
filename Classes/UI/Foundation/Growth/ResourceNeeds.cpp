#include "UI/Foundation/Growth/ResourceNeeds.h"

#include "Logic/PlayerUser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/ItemAnswers.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

std::vector<SNeed> needsOfResources(const std::vector<NumberValue>& costs)
{
    std::vector<SNeed> needs;
    for (const auto& [resource, amount] : costs) {
        needs.push_back(needOfResource(resource, amount));
        needs.back().go = [id = resource, costs] { buyMissing(id, costs); };
    }
    return needs;
}

void buyMissing(int resource, const std::vector<NumberValue>& costs)
{
    const auto cost = std::ranges::find(costs, resource, &NumberValue::id);
    const int64_t missing = cost == costs.end() ? 0 : cost->value - GetMainPlayer()->getResValue(resource);
    if (missing <= 0) return;
    if (resource == kAttrGold) return CMessageBoxMgr::singleton().buyResource(resource, missing);
    if (ItemAnswers::singleton().isAttributeLocked(resource)) return;
    ScreenClasses::openOrTell("CBuyResourceUI", SMissingResource{resource, missing, costs});
}
