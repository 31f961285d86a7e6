#pragma once
#include "Logic/Manager.h"
#include "Logic/PerPlayer.h"

// What the player orders and no message answers, such as that somebody shall be his friend: he is told that it is on its
// way. If it went with the line, it goes out again after the next login.
//   SaidAgain::singleton().say([=, this] { send(CMSG_INVITE_ENTER_LEAGUE{.playerId = playerId}); });
class SaidAgain final : public Manager<SaidAgain> {
public:
    void init();
    void OnGameReloaded() override {}
    void say(std::function<void()> order);

private:
    void onEcho(const struct CMSG_KEEP_LIVE_TEST& m);
    struct Said {
        std::function<void()> order;
        int64_t sinceMs = 0;
    };
    PerPlayer<std::vector<Said>> m_unheard;
};
