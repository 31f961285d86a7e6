/*
 * Checks in each frame how long the game was paused, then ends it, reloads it or runs the frame.
 */
#include "App/Launch/Stage.h"

#include "App/CContinualRunner.h"
#include "Base/SSTimer.h"
#include "Engine/App/Director.h"
#include "Engine/Core/Log.h"
#include "Logic/CGameLogic.h"

#include <cmath>

static constexpr float kReloadAfterSec = 300, kExitAfterSec = 172'799; // whole seconds count

Stage::Stage()
{
    scheduleUpdate(-1); // before all that is scheduled by game code
}

void Stage::update(float seconds)
{
    // A pause of 300.9 s counts as 300 and the frame runs; a clock set back by 400.5 s counts as
    // 400 and reloads.
    const float gapSec = // a clock may have been set back
        std::abs(std::trunc(Director::singleton().getPauseGap()));
    CGameLogic& game = CGameLogic::singleton();
    if (gapSec > kExitAfterSec) {
        logLine("Stage ---> exitGame!!!");
        game.exitGame();
        unscheduleUpdate();
    } else if (gapSec > kReloadAfterSec) {
        game.SetGameState(E_Game_State::Background);
        game.closeConnect();
        game.reloadGame();
    } else {
        // Timers learn of a pause before they are updated, and not of a clock set back.
        if (Director::singleton().getPauseGap() > 0) SSTimer::singleton().wasAway(int64_t(gapSec * 1000));
        tick(seconds);
    }
}

void Stage::tick(float seconds)
{
    SSTimer::singleton().update();
    CContinualRunner::singleton().run();
    CGameLogic::singleton().Update(seconds);
}
