#pragma once
#include "Protocol/League/LeagueGiftMsg.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

// A row of the list: an energy box that is ready, or a gift.
struct SLeagueGiftRow {
    int box = 0; // 0: it is a gift
    LEAGUE_GIFT_DATA gift;
};

class CLeagueGiftUICell final : public IBaseUIComponent {
public:
    CLeagueGiftUICell() : IBaseUIComponent("ui/alliance_gift_cell_1.csb") {}
    void bindController() override;
    void show(const SLeagueGiftRow& row, int);

private:
    void showBox();
    void showGift();
    SLeagueGiftRow m_row;
};

// What the league gets for the recharges of all its members.
class CLeagueRechargePage final : public IBaseUIComponent {
public:
    CLeagueRechargePage() : IBaseUIComponent("ui/alliance_gift_page_recharge.csb") {}
    void bindController() override;
    void refreshUI();

private:
    List m_stages{ui, "m_pListViewReward"};
    StepBar m_score{ui, "m_pLoadingBarScore", "m_pPanelScore"};
};

// What the members' purchases and the league's energy have brought for everybody, and the event of recharges.
class CLeagueGiftUI final : public UniqueDialog<CLeagueGiftUI> {
public:
    CLeagueGiftUI() : UniqueDialog({.layout = "ui/alliance_gift.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void updatePanel();
    void updateEnergy();
    void onButtonAllReceive();
    void onBtnHelp() const;
    LongList<CLeagueGiftUICell, SLeagueGiftRow> m_gifts{ui, "m_pPanelList"};
    Tabs m_tabs{
        ui,
        {{"m_pButton2_1", "m_pTextTitle2_1", "m_pImageBtn2_1", "m_pPanelGift"},
         {"m_pButton2_2", "m_pTextTitle2_2", "m_pImageBtn2_2", "m_pPanelRecharge"}}};
};
