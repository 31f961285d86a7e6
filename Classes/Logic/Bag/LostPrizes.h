#pragma once
#include "Logic/Manager.h"
#include "Logic/PerPlayer.h"

#include <optional>

// The prizes of a spin or a throw whose answer was lost with the line, though the server has counted it: the next login
// tells what has come.
class LostPrizes final : public Manager<LostPrizes> {
public:
    void init();
    void OnGameReloaded() override {}
    void expect(); // he plays now, and the game will show them

private:
    template <class Answer>
    void onAnswer(const Answer&)
    {
        m_had->reset();
    }
    void tell();
    struct Had { // before
        int64_t sinceMs = 0;
        std::map<int, int> items = {}; // how many of each
    };
    PerPlayer<std::optional<Had>> m_had;
};
