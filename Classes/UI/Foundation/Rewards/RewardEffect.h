#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

#include <deque>
#include <functional>

class NewRewardEffect;
class Node;

// Shows what the player got: it flies through the screen, or stands in a dialog. Dialogs wait for each other.
class RewardEffect final : public Single<RewardEffect> {
public:
    Signal<const RewardInfo&, Node&> shown; // one that he has seen, a moment before it goes

    void showReward(const Rewards& rewards, const std::function<void()>& done = {});

    using SetUp = std::function<void(NewRewardEffect& dialog)>;
    // One that has to wait stays open until the player closes it.
    void showNewReward(const Rewards& rewards, SetUp setUp = {}, int autoCloseSec = 0);
    enum class Rays { Off, On };
    void showRewardCustomise(const Rewards& rewards, const std::string& title, Rays rays, SetUp setUp = {});
    bool showNextReward(); // false: none waits

    void setCloseCallback(std::function<void()> function) { m_allClosed = std::move(function); } // once
    void clearData() { m_waiting.clear(); }

private:
    struct SWaiting {
        Rewards rewards;
        SetUp setUp;
    };
    std::deque<SWaiting> m_waiting;
    std::function<void()> m_allClosed;
};
