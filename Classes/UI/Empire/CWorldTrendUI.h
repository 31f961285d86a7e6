#pragma once
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A battle for a dominion: who attacks whom, and when it begins. Taps lead to either side on the map.
class CWorldTrendDetailUI final : public IBaseUIComponent {
public:
    CWorldTrendDetailUI() : IBaseUIComponent("ui/ui5_world_trend_1.csb") {}
    void show(const SDominionBattleInfoBase& battle);

private:
    void showTime(const SDominionBattleInfoBase& battle);
};

// A holy place: who holds it, or which monsters still guard it.
class CWorldTrendHolyCell final : public IBaseUIComponent {
public:
    CWorldTrendHolyCell() : IBaseUIComponent("ui/ui5_world_trend_3.csb") {}
    void show(const SHolyPlaceMonsterNum& place);

private:
    void updateOwnPanel(const SHolyPlaceMonsterNum& place);
    void updateDefendPanel(const SHolyPlaceMonsterNum& place);
};

// A league that holds a city of the battlefield.
class CBattleMapForceCell final : public IBaseUIComponent {
public:
    CBattleMapForceCell() : IBaseUIComponent("ui/ui5_world_trend_6.csb") {}
    void show(const LeagueForceBattleMap& force);
};

// What moves the kingdom: battles for dominions, then the holy places, the nearest first. On the battlefield also the
// leagues that hold its cities.
class CWorldTrendUI final : public UniqueDialog<CWorldTrendUI> {
public:
    CWorldTrendUI() : UniqueDialog({.layout = "ui/ui5_world_trend.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    void worldTrendRefreshData();

private:
    enum Tab { World, Forces };
    void showTab(int tab);
    void showTrend();
    void showTutorialData();
    List m_rows{ui, "m_pListView"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnWorld_ForBattle", "m_pTextWorld_ForBattle", "m_pImgBtnFlag_1", ""},
         {"m_pBtnBattleMapForce", "m_pTextBattleMapForce", "m_pImgBtnFlag_2", ""}},
        [this](int tab) { showTab(tab); }};
};
