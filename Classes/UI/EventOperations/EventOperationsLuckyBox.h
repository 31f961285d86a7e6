#pragma once
#include "Logic/Activity/Games/LogicLuckyBox.h"
#include "Logic/Bag/Gains.h"
#include "UI/Foundation/Events/DrawRun.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Rewards/HeldRewards.h"

// A lucky box: an arrow runs around its ten goods and stops at one. Coins pay for one draw or ten.
class EventOperationsLuckyBox final : public IBaseUIComponent {
public:
    explicit EventOperationsLuckyBox(int box)
        : IBaseUIComponent("ui/event_operations_page_luckybox.csb"),
          m_box(box)
    {
    }
    void bindController() override;

private:
    void refreshUI();
    void showPrizes();
    void showCoins(); // and what they are enough for
    void turn(int turns);
    void showTurned(int place, const std::vector<LogicLuckyBox::Reward>& gained);
    void onHelp() const;
    const int m_box;
    HeldRewards m_won;
    DrawRun m_run{*this, 10, [this](float place) { showCursor(place); }};
    void showCursor(float place);
};
