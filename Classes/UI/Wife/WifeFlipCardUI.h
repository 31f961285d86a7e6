#pragma once
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Wife/SmallGame.h"

#include <bit>

// Not the goose: six cards, the player and she turn one after the other. Who finds the goose has lost. The server knows
// where she is.
class WifeFlipCardUI : public SmallGame {
public:
    WifeFlipCardUI() : SmallGame("ui/wife_flip_card.csb", 5) {}
    void bindController() override;

protected:
    void getReady() override; // the cards are dealt
    void begin() override;
    void end() override {}
    bool isClockStopped() const override { return m_answer.isRunning(); } // a slow line costs no time
    void send(int score) override;
    bool isEndedByServer() const override { return true; }
    float getFarewellSec() const override { return isGooseFound() ? 2.f : 0.f; } // the goose is looked at
    std::string getRewardTitle() const override { return tr(m_title); }
    virtual void choose(int card, WifeDataManager::Turn turn);
    virtual void goOn(); // the player has turned his card: hers follows
    void showCard(int card, WifeDataManager::Turn turn, bool isGoose);
    int countTurned() const { return std::popcount(unsigned(m_turned)); }
    int getWifeFlipIndex() const; // a card that nobody has turned; -1: there is none
    void turnHers();

private:
    static constexpr const char *kDraw = "wife_poker_pingju", *kLost = "wife_poker_loser",
                                *kWon = "wife_poker_winner";
    void onPukeClick(int card);
    void showTurn(bool isPlayers);
    bool isGooseFound() const { return m_title != kDraw; }
    const char* m_title = kDraw;
    int m_turned = 0; // a bit for each card
    bool m_isMyTurn = false;
    Pending m_answer; // which card it is
};

// The same as a tutorial shows it: nobody waits for a clock or a server. The script says when she turns her card and
// when it is over; the player's second card is the goose.
class WifeFlipCardByGuideUI final : public WifeFlipCardUI {
public:
    void bindController() override;
    Widget* getEmptyCard(); // to point at
    void setTextTip(const std::string& textId);
    bool isHersNext() const { return countTurned() % 2; } // or the player's card was the goose

private:
    bool hasClock() const override { return false; }
    void choose(int card, WifeDataManager::Turn turn) override;
    void goOn() override {}
    void updateUI(int what);
};
