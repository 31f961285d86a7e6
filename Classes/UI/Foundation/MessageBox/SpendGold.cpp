#include "UI/Foundation/MessageBox/SpendGold.h"

#include "Logic/PlayerUser.h"
#include "Net/Taps.h"

void spendGold(int64_t cost, const std::function<void()>& order, bool isBound)
{
    const bool isSent = Taps::singleton().during(order); // the same order takes nothing more
    if (isSent) GetMainPlayer()->promise({{isBound ? kAttrBoundGold : kAttrGold, int(cost)}});
}
