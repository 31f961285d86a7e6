/*
 * Sends resources to another player, together with the number of times he has been helped, taken
 * from the server's list.
 */
#include "Logic/City/CTradeManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Map/Departure.h"

bool CTradeManager::onSendMsgToServerTrade(int64_t playerId, const std::vector<NumberValue>& resources)
{
    CMSG_MARKET_SUPPORT request{.targetId = playerId, .supportCount = 1};
    const auto known = std::ranges::find(m_helped, playerId, &MSG_MARKET_INFO::targetId);
    const bool isKnown = known != m_helped.end();
    if (isKnown) request.supportCount = uint16_t(known->supportCount + 1);
    for (const auto& resource : resources)
        request.resources.push_back(resource);
    const bool isSent = send(request);
    // Raised only after a successful send, so a failed try does not count. With 2 known, the
    // request and then the list say 3.
    if (isSent && isKnown) known->supportCount = request.supportCount;
    awaitDeparture(isSent, playerId);
    return isSent;
}

MADE_HERE(CTradeManager);
