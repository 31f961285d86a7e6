#pragma once
#include "Logic/Activity/EventTimes.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// The boss of the whole kingdom: how he is doing, who has hurt him most, and the way into the fight.
class WoldbossActivityMainUI final : public UniqueDialog<WoldbossActivityMainUI> {
public:
    WoldbossActivityMainUI() : UniqueDialog({.layout = "ui/worldboss_main.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void initData(const NoData&) override;

private:
    void updatePageData();
    void refreshActivityTime();
    void showBoss();
    void showPlaces();
    void updateRecoverTimePanel();
    List m_places{ui, "m_pRankListView"};
};

// What beaten bosses bring, and what the places do.
class WoldbossActivityAwardUI final : public UniqueDialog<WoldbossActivityAwardUI> {
public:
    WoldbossActivityAwardUI() : UniqueDialog({.layout = "ui/wordboss_award.csb", .fullScreen = false}) {}
    void bindController() override;
    void initControls() override;

private:
    void refresh();
    EventPhase m_phase = EventPhase::Hidden; // of the boss
    List m_rewards{ui, "m_pListView"};
    Tabs m_tabs{
        ui,
        {{"m_pBossTabBtn", "m_pTextBoss", "m_pImageBtn_1", ""},
         {"m_pRankTabBtn", "m_pTextRank", "m_pImageBtn_2", ""}},
        [this](int) { m_rewards.clear(), refresh(); }};
};
