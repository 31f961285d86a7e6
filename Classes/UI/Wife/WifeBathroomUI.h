#pragma once
#include "UI/Wife/SmallGame.h"

// Soap bubbles rise from the wash tub; the player pops them. Small ones are worth more: a duck lives in them.
class WifeBathroomUI final : public SmallGame {
public:
    WifeBathroomUI() : SmallGame("ui/wife_bathroom_view.csb", 4) {}

private:
    void begin() override;
    void end() override;
    void send(int score) override;
    int64_t getSoundRestMs() const override { return 700; }
    void blow();
    void pop(class ImageView& bubble, int kind);
    int64_t m_seed = 0;
    int m_blown = 0;
};
