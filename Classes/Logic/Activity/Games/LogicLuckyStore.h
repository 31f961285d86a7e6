#pragma once
#include "Config/Xml/Lucky.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/LuckyStoreMsg.h"

// A scratch card: under it lies the player's luck, which makes one pack cheaper.
class LogicLuckyStore final : public Manager<LogicLuckyStore> {
public:
    static constexpr int kPage = 17; // of the event hub
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    EventTimes::Round getRound() const; // until the next card
    bool isOpen() const { return m_state.stateFlags & kScratched; }
    bool isComplete() const { return m_state.stateFlags & kBought; }
    float getLuckyRank() const { return float(m_state.luckyRank) / 100; } // luckier than so many percent
    const Lucky_shop_baseXml::Cell* getOffer() const; // null: the server says nothing that the table knows
    const Lucky_shop_newXml::Cell* getLuckyShopRewardItems() const;
    void setOpen(); // he has scratched it

private:
    enum Flags { kScratched = 1, kBought = 2 };
    void onInfo(const CMSG_SYNC_LUCKY_SHOP_INFO& m);
    void onFlags(const CMSG_SYNC_LUCKY_SHOP_FLAG& m);
    void change();
    CMSG_SYNC_LUCKY_SHOP_INFO m_state;
};
