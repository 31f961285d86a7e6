#pragma once
#include "Logic/Manager.h"
#include "Protocol/League/MarketMsg.h"

// Resources that the player sends to members of his league.
class CTradeManager final : public Manager<CTradeManager> {
public:
    void init() { receive(&CTradeManager::onRevServerTradeInfo); }
    void OnGameReloaded() override { m_helped.clear(); }
    const std::vector<MSG_MARKET_INFO>& getTradeInfo() const { return m_helped; }
    // False: there is no connection.
    bool onSendMsgToServerTrade(int64_t playerId, const std::vector<NumberValue>& resources);

private:
    void onRevServerTradeInfo(const CMSG_MARKET_INFO& m) { m_helped = m.entries; }
    std::vector<MSG_MARKET_INFO> m_helped; // whom, and how often
};
