#include "UI/Foundation/MessageBox/SpendGold.h"

#include "Logic/PlayerUser.h"
#include "Net/SentOnce.h"
#include "Net/SentRequests.h"
#include "Protocol/Paid.h"

void spendGold(int64_t cost, const std::function<void()>& order, bool isBound)
{
    static const SentOnce s_spent;
    bool isSent = false; // the same order isn't while it awaits its answer, and takes nothing more
    const Connection sent = SentRequests::singleton().sent.connect(
        [&isSent](unsigned request, const std::string&) { isSent |= findPaid(request) != nullptr; });
    s_spent.during(order);
    if (isSent) GetMainPlayer()->promise({{isBound ? kAttrBoundGold : kAttrGold, int(cost)}});
}
