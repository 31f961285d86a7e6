#pragma once
#include "Logic/ToldAgain.h"
#include "UI/Foundation/Follow.h"

// For a screen that closes when its march or gathering is over.
inline void followMarch(Node& screen, std::function<void()> show)
{
    follow(screen, [show = std::move(show)] {
        if (!isToldAgain()) show();
    });
}
