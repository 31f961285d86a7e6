#pragma once
#include "Config/Xml/Lucky.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/LuckyLineMsg.h"

#include <bitset>

// A board of five by five cards that lie face down. The player pays for one or five, chance decides which are turned. Full
// rows and columns bring something, the whole board the most; then it begins anew.
class LuckyLineManager final : public Manager<LuckyLineManager> {
public:
    static constexpr int kPage = 25; // of the event hub
    static constexpr int kSide = 5, kCards = kSide * kSide;
    using Rules = Lucky_lineXml::Head;
    using Gains = std::vector<NumberValue>;
    using Cards = std::bitset<kCards>; // those that lie face up; from 0, row by row
    struct Opened {
        std::vector<int> cards; // from 0
        Gains rewards;
        bool isAll = false; // the grand prize is among them
    };
    Signal<> changed;
    Signal<const Opened&, bool&> opened; // none: the server refused; set: somebody shows it

    void init();
    void OnGameReloaded() override { m_state = {}; }

    static const Rules* getRules() { return Lucky_lineXml::singleton().getHeadByIndex(0); }
    EventTimes::Round getRound() const;
    const Cards& getCards() const { return m_state.cards; }
    bool isRowFull(int row) const; // from 0
    bool isColumnFull(int column) const;
    int getLuckyLineNeedItemNum() const; // that the player has
    bool canOpen(int count) const;
    void requestLuckyLineOpen(int count) const;
    void resetAllLuckyLineData(); // the full board was seen

private:
    void onInfo(const CMSG_SYNC_LUCKY_LINE_INFO& m);
    void onOpen(const CMSG_LUCKY_LINE_OPEN_RETURN& m);
    void change();
    struct State {
        Cards cards;
        int64_t begin = 0, end = 0;
    } m_state;
};
