#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <functional>
#include <string>

// What the platform layer asks about the game above it. The manager that knows an answer sets it in its `init`.
class GameFacts final : public Single<GameFacts> {
public:
    // Of the login
    // the login screen offers the kinds of login
    std::function<bool()> isChoosingAccount = [] { return false; };
    // connected, after a quick login, too
    std::function<bool()> isOnGameServer = [] { return false; };

    // Of the main player; 0 without one
    std::function<uint64_t()> accountId = [] { return 0; };
    std::function<int()> serverId = [] { return 0; };
    std::function<int64_t(int attribute)> extraAttribute = [](int) { return 0; };
    std::function<int64_t()> leagueId = [] { return 0; };

    std::function<int()> lastForceGuideID = [] { return 0; }; // of the tutorial
    std::function<std::string(int productId)> productPrice = [](int) { return std::string(); };
};
