#pragma once
#include "UI/Wife/SmallGame.h"

// Dinner for two: every tap is a bite, ten of them empty a plate.
class WifeGameDinner final : public SmallGame {
public:
    WifeGameDinner() : SmallGame("ui/wife_game_dinner.csb", 2) {}
    void bindController() override;

private:
    void begin() override;
    void end() override {}
    void send(int score) override;
    void onClickDinner();
    int m_bites = 0;
};
