#pragma once
#include "Config/Xml/FlipCard.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Protocol/Events/FlipCardMsg.h"

// Nine treasure cards: the player sees them, they are shuffled, and he turns one after the other. Each costs more than
// the last; some multiply the next gift. A new board is free a few times, then it costs gold. The event has one of three
// looks, each a page of its own.
class CFlipCardManager final : public Manager<CFlipCardManager> {
public:
    static constexpr int kCards = 9;
    static constexpr int kPages[] = {19, 29, 30}; // of the event hub
    using Card = Treasure_card_dropXml::Cell;     // an item, or a multiplier
    enum CardType { Item = 1, Multiplier };
    struct Turned {
        int position = 0; // from 0
        const Card* card = nullptr;
        int64_t count = 0; // of its item, multiplied
    };
    Signal<> changed;
    Signal<> told;                       // that other cards lie open than before
    Signal<> dealt;                      // the cards of a board came
    Signal<const Turned&, bool&> turned; // set: somebody shows it

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void onNewDay() override;

    EventTimes::Round getRound(int page) const;
    int getPage() const { return m_state.info.activityType; } // 0: there is no such event
    const Treasure_card_skinXml::Cell* getSkin() const;
    std::vector<const Card*> getBoard() const; // as it was dealt; null: a card without a record
    const Card* getTurned(int position) const; // null: it lies face down
    int countTurned() const { return int(m_state.info.flippedCards.size()); }
    bool isNewBoardUseful() const { return getRound(getPage()).isRunning() && countTurned() < kCards; }
    int getNextTimes() const;             // that the next gift counts
    NumberValue getUseItemAndNum() const; // of the next card
    bool canPayNext() const;
    int getReflashGoldNum() const; // of another board
    bool isHaveRedTip() const;

    void requestBoard() const { send(CMSG_TREASURE_CARD_REWARD_INFO_REQUEST{}); }
    void requestTurn(int position) const
    {
        send(CMSG_TREASURE_CARD_GET_REWARD_REQUEST{.position = uint8_t(position)});
    }
    void requestNewBoard();

private:
    void onInfo(const CMSG_SYNC_TREASURE_CARD_QUEST_INFO& m);
    void onBoard(const CMSG_TREASURE_CARD_REWARD_INFO_RETURN& m);
    void onTurn(const CMSG_TREASURE_CARD_GET_REWARD_RETURN& m);
    void change();
    struct State {
        CMSG_SYNC_TREASURE_CARD_QUEST_INFO info;
        std::vector<TreasureCardRewardData> board;
        bool isBoardDue = false; // a new one was asked for, however long its answer takes
    } m_state;
};
