#pragma once
#include "Logic/Bag/Gains.h"
#include "UI/Foundation/Events/DrawRun.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

struct CMSG_WHEEL_TURN_RETURN;

// A lucky wheel: one spin or five, and a box for many.
class EventOperationsLuckyWheel final : public IBaseUIComponent {
public:
    explicit EventOperationsLuckyWheel(int wheel)
        : IBaseUIComponent("ui/event_operations_page_luckywheel.csb"),
          m_wheel(wheel)
    {
    }
    void bindController() override;

private:
    void refreshUI();
    void refreshCost(int turns, Name<Text> label, Name<Widget> button);
    void showPrizes();
    void markHit(int place, bool isOneOfMany);
    void showLook();
    void turn(int turns);
    void retLuckyboxReturn(const CMSG_WHEEL_TURN_RETURN& answer);
    const int m_wheel;
    int m_shownKind = -1;      // of round: each has its own prizes and look
    std::map<int, int> m_hits; // in one go, by place
    HeldRewards m_won;
    DrawRun m_run{*this, 10, [this](float place) { showWheel(place); }};
    void showWheel(float place);
};
