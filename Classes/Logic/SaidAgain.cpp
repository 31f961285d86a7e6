/*
 * Repeats orders that may have been lost with the connection. say() runs an order and sends the
 * present time after it; onEcho() drops the orders up to the time that comes back, and those left
 * are said again at userInfoComplete.
 */
#include "Logic/SaidAgain.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLogic.h"
#include "Protocol/Account/SystemMsg.h"

void SaidAgain::init()
{
    receive(&SaidAgain::onEcho);
    listen(game().userInfoComplete, [this] {
        // The list is emptied first, because say() appends each order to it again with a new time.
        for (const Said& lost : std::exchange(*m_unheard, {}))
            say(lost.order);
    });
}

void SaidAgain::say(std::function<void()> order)
{
    order();
    const int64_t nowMs = SSTimer::getTimeCountMS();
    send(CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(nowMs)});
    m_unheard->push_back({std::move(order), nowMs});
}

void SaidAgain::onEcho(const CMSG_KEEP_LIVE_TEST& m) // the server has heard what was said before it
{
    std::erase_if(*m_unheard, [&](const Said& said) { return said.sinceMs <= int64_t(m.clientTimeMs); });
}

MADE_HERE(SaidAgain);
