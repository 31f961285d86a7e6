#include "UI/Foundation/MessageBox/PayGold.h"

#include "Logic/PlayerUser.h"
#include "Net/SentOnce.h"

void payGold(int64_t cost, const std::function<void()>& order, bool isBound)
{
    static const SentOnce s_paid;
    if (s_paid.during(order)) GetMainPlayer()->promise({{isBound ? kAttrBoundGold : kAttrGold, int(cost)}});
}
