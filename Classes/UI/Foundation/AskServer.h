#pragma once
#include "Engine/App/Scheduler.h"
#include "Logic/CGameLogic.h"

// Asks the server for what a screen shows: now, and again after each new login, as what it said meanwhile is lost.
inline void askServer(Node& screen, std::function<void()> ask)
{
    ask();
    const auto isDue = std::make_shared<bool>(false);
    const auto login = std::make_shared<Connection>(
        CGameLogic::singleton().userInfoComplete.connect([isDue] { *isDue = true; }));
    Scheduler::singleton().schedule(screen, "ask", {}, [=](float) {
        if (login && std::exchange(*isDue, false)) ask();
    });
}
