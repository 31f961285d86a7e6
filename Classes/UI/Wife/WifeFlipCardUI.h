#pragma once
#include "UI/Wife/SmallGame.h"

struct CMSG_WIFE_CHOOSE_CARD_RETURN;

// Not the goose: six cards, the player and she turn one after the other. Who finds the goose has lost.
class WifeFlipCardUI final : public SmallGame {
public:
    WifeFlipCardUI() : SmallGame("ui/wife_flip_card.csb", 5) {}
    void bindController() override;

private:
    void begin() override;
    void end() override {}
    void send(int score) override;
    void onPukeClick(int card);
    void onWifeChooseCardReturn(const CMSG_WIFE_CHOOSE_CARD_RETURN& m);
    void turnHers();
    void showTurn(bool isPlayers);
    int m_turned = 0; // a bit for each card
    bool m_isMyTurn = false;
};
