#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"

// Boxes for those who stay, and for VIP levels.
class OnlineRewardsUI final : public UniqueDialog<OnlineRewardsUI, int> { // opens with a tab
public:
    enum { kBoxes, kVipBoxes };
    OnlineRewardsUI() : UniqueDialog({.layout = "ui/online_rewards.csb", .fullScreen = false}) {}
    void bindController() override;
    void initControls() override;

private:
    void showPage(int tab);
    Ref<IBaseUIComponent> m_pages[2];
    Tabs m_tabs{
        ui,
        {{"m_pBtnOnline", "m_pTabButtonText01", "m_pImageBtn_1", ""},
         {"m_pBtnVip", "m_pTabButtonText02", "m_pImageBtn_2", ""}},
        [this](int tab) { showPage(tab); }};
};
