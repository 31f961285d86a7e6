#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class OnlineRewardsPageVipBox;

// A box for a VIP level.
class OnlineRewardsPageVipBoxReward final : public IBaseUIComponent {
public:
    OnlineRewardsPageVipBoxReward() : IBaseUIComponent("ui/online_rewards_page_vip_box.csb") {}
    void show(int box, OnlineRewardsPageVipBox* page);
};

// What is in a box, and when it can be opened.
class VipBoxDetailUI final : public UniqueDialog<VipBoxDetailUI, int> { // its number in the table
public:
    VipBoxDetailUI()
        : UniqueDialog(
              {.layout = "ui/task_box_detail.csb", .level = 20, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const int& box) override;

private:
    bool canOpen() const;
};

// Two of them side by side; 0: there is none.
class OnlineRewardsPageVipBoxCell final : public IBaseUIComponent {
public:
    OnlineRewardsPageVipBoxCell() : IBaseUIComponent("ui/online_rewards_page_vip_cell.csb") {}
    void show(int left, int right, OnlineRewardsPageVipBox* page);
};

// All boxes, and the pause after the last one.
class OnlineRewardsPageVipBox final : public IBaseUIComponent {
public:
    OnlineRewardsPageVipBox() : IBaseUIComponent("ui/online_rewards_page_vip.csb") {}
    void bindController() override;
    void open(int box); // with a look at how it opens
    int getOpening() const { return m_opening; }

private:
    void refreshUI();
    void updateTime();
    void updateList();
    int m_opening = 0; // a box, until it is known what was in it
    Pending m_answer{[this] {
        m_opening = 0;
        updateList();
    }};
    List m_boxes{ui, "m_pListView"};
};
