#pragma once
#include "Logic/ToldAgain.h"
#include "UI/Foundation/Follow.h"

// For a screen that closes, or takes back what the player has chosen, when there is no more of it: after a lost connection
// the managers know of nothing for a moment.
inline void followKnown(Node& screen, std::function<void()> show)
{
    follow(screen, [show = std::move(show)] {
        if (!isToldAgain()) show();
    });
}
