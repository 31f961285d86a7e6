#pragma once
#include "UI/Wife/SmallGame.h"

// The rose garden: each rose gets its water, and she has something to say about it.
class WifeGardenUI final : public SmallGame {
public:
    WifeGardenUI() : SmallGame("ui/wife_garden_view.csb", 3) {}
    void bindController() override;

private:
    void begin() override;
    void end() override {}
    bool hasClock() const override { return false; } // roses have time
    void send(int) override {}                       // each watering has been told
    int countAnswers() const override { return m_times; }
    float getFarewellSec() const override { return 0.6f; } // the last rose grows, too
    void water(int rose);
    void letDry();
    int m_watered = 0; // a bit for each
    int m_times = 0;
};
