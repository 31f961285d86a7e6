#pragma once
#include "Logic/Bag/Gains.h"
#include "Logic/Manager.h"
#include "Logic/PerPlayer.h"

#include <array>
#include <optional>

// What the server gave, though its answer was lost with the line: the next login tells what has come.
class LostPrizes final : public Manager<LostPrizes> {
public:
    Signal<bool&> told;     // set: he sees what came of it, or the same answer is asked for again
    Signal<GainList&> came; // items: whoever shows how he has won them takes them out
    void init();
    void OnGameReloaded() override {}
    void expect();    // he plays now, and the game will show them
    void lineBroke(); // just before the bag forgets what he has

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
        std::array<int64_t, 6> purse = {};
        bool inDialog = true;
    };
    PerPlayer<std::optional<Had>> m_had;
    std::array<int64_t, 6> m_purse = {};       // gold and resources, as the line broke
    int64_t m_askedMs = -SSTimer::kPatienceMs; // when he last asked for anything
    DelayCallerPtr m_lost;                     // tells of orders
};
