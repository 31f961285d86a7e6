#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// A box for a VIP level.
class OnlineRewardsPageVipBoxReward final : public IBaseUIComponent {
public:
    OnlineRewardsPageVipBoxReward() : IBaseUIComponent("ui/online_rewards_page_vip_box.csb") {}
    void show(int box);
};

// Two of them side by side; 0: there is none.
class OnlineRewardsPageVipBoxCell final : public IBaseUIComponent {
public:
    OnlineRewardsPageVipBoxCell() : IBaseUIComponent("ui/online_rewards_page_vip_cell.csb") {}
    void show(int left, int right);
};

// All boxes, and the pause after the last one.
class OnlineRewardsPageVipBox final : public IBaseUIComponent {
public:
    OnlineRewardsPageVipBox() : IBaseUIComponent("ui/online_rewards_page_vip.csb") {}
    void bindController() override;

private:
    void refreshUI();
    void updateTime();
    List m_boxes{ui, "m_pListView"};
};
