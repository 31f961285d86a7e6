#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A box for staying: it ticks, and then it can be opened.
class OnlineRewardsPageOnlineCell final : public CellTemplate {
public:
    OnlineRewardsPageOnlineCell() : CellTemplate("ui/online_rewards_page_online_cell.csb") {}
    void bindController() override;
    void show(int reward); // from 1
    void refresh();
    int reward() const { return m_reward; }

private:
    void onClick();
    int m_reward = 0;
    bool m_isOpening = false;
};

// All of them, one at a time.
class OnlineRewardsPageOnline final : public IBaseUIComponent {
public:
    OnlineRewardsPageOnline() : IBaseUIComponent("ui/online_rewards_page_online.csb") {}
    void bindController() override;
    void initController() override { refreshUI(); }

    void visit(Renderer& renderer, const Mat4& parent, bool parentMoved) override;

private:
    void refreshUI();
    void updateInfo();
    void updateCellSizeAndOrder();
    std::vector<Ref<OnlineRewardsPageOnlineCell>> m_boxes;
};
