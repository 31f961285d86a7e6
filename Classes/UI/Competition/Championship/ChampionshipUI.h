#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// The season: its level, and how long it goes on. Above the rewards and the stall.
class ChampionshipInfoCell final : public IBaseUIComponent {
public:
    ChampionshipInfoCell() : IBaseUIComponent("ui/championship_info_cell.csb") {}
    void bindController() override;

private:
    void refreshUI();
    void refreshTime();
};

// What the season's stall swaps.
class ChampionshipPageExchange final : public IBaseUIComponent {
public:
    ChampionshipPageExchange() : IBaseUIComponent("ui/championship_page_exchange.csb") {}
    void bindController() override;

private:
    void updateList();
    List m_offers{ui, "m_pListView"};
};

// The championship with its rewards, tasks and stall. It opens with a page, from 1; 0: the rewards.
class ChampionshipUI final : public UniqueDialog<ChampionshipUI, int> {
public:
    ChampionshipUI() : UniqueDialog({.layout = "ui/championship.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const int& page) override { m_tabs.choose(std::clamp(page, 1, 3) - 1); }

private:
    void showPage(int tab);
    void refreshRedPoints();
    Ref<IBaseUIComponent> m_pages[3]; // made when they are first shown
    int m_shown = 0;
    Tabs m_tabs{
        ui,
        {{"m_pBtnReward", "m_pTabButtonText01", "m_pImageBtn_1", ""},
         {"m_pBtnTask", "m_pTabButtonText02", "m_pImageBtn_2", ""},
         {"m_pBtnExchange", "m_pTabButtonText03", "m_pImageBtn_3", ""}},
        [this](int tab) { showPage(tab); }};
};
