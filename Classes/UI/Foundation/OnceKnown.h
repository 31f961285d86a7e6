#pragma once
#include "Logic/CGameLogic.h"
#include "Logic/ToldAgain.h"

#include <functional>
#include <memory>
#include <utility>
#include <vector>

// What a screen hears while a lost connection is made anew.
class HeardEarly final : public std::enable_shared_from_this<HeardEarly>, Listening {
public:
    HeardEarly()
    {
        listen(CGameLogic::singleton().userInfoComplete, [this] {
            const auto self = weak_from_this(); // what it hears may close the screen
            for (const auto& hear : std::exchange(calls, {}))
                if (!self.expired()) hear();
        });
    }
    std::vector<std::function<void()>> calls;
};

// For a listener that shows what the server tells in several messages: it hears of them once the last has come, else the
// screen would show an empty purse or another league for a moment. `follow` does the same by itself.
//   listen(boxes().changed, onceKnown([this](int box) { ... }));
template <class Hear>
auto onceKnown(Hear hear)
{
    return [early = std::make_shared<HeardEarly>(), hear](const auto&... told) {
        if (!isToldAgain()) return hear(told...);
        early->calls.push_back([=] { hear(told...); });
    };
}
