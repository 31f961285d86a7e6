#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "Logic/PerPlayer.h"

#include <cstdint>
#include <string>

struct SNotice {
    std::string text; // with markup, unless a player shouts it: names in it are escaped
    int value = 0;
    std::string extraText = {};
    bool isShout = false; // of a player: the game's own notices run before it
    bool isLate = false;  // the game's, but it waits for its turn among the shouts
    bool isChat = true, scrolls = true;
};

// Decides where a notice of the server goes: through the bar at the top of the screen, into the world chat, or both.
class CMarqueeManager final : public Single<CMarqueeManager> {
public:
    Signal<const SNotice&> scrolled;
    Signal<const std::string&> saidToWorld; // with markup

    void pushNotice(const SNotice& notice);
    void closeMarqueeUI(); // the player has closed the bar, and has his peace for a while

private:
    PerPlayer<int64_t> m_closedSec; // server time
};
