#include "UI/Foundation/Growth/ResourceNeeds.h"

#include "Logic/PlayerUser.h"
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
    const auto buy = [&](bool isChosen) {
        for (const auto& [id, amount] : costs) {
            const int64_t missing = amount - GetMainPlayer()->getResValue(id);
            if ((id == resource) == isChosen && missing > 0 && (isChosen || id != kAttrGold))
                CMessageBoxMgr::singleton().buyResource(id, missing);
        }
    };
    buy(false); // the shop keeps them in mind
    buy(true);
}
