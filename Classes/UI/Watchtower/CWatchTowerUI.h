#pragma once
#include "Logic/Map/CWatchTowerManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct MarchOnMe {
    CWatchTowerManager::MarchInfoKey key;
    MarchOnMeInfo march;
};

// A march towards the player: who, from where, how many and when, as far as his watchtower tells.
class CWatchTowerQueue final : public IBaseUIComponent {
public:
    CWatchTowerQueue() : IBaseUIComponent("ui/city_watchtower_list_1.csb") {}
    void bindController() override;
    void show(const MarchOnMe& march);
    void setJumpEnable(bool on) { ui.show("m_pLayerDian", on); } // a tap tells more

private:
    void showArrival();
    int getOwnQueue() const; // that is where the march goes; 0: none
    void onClickQueueDetail();
    MarchOnMe m_shown;
};

// What the player can do against an attack.
class CWatchTowerDefBuff final : public IBaseUIComponent {
public:
    CWatchTowerDefBuff() : IBaseUIComponent("ui/city_watchtower_list_5.csb") {}
    void bindController() override;
    void show() {}
};

struct CWatchTowerView final : IBaseUIComponent { // in times of peace
    CWatchTowerView() : IBaseUIComponent("ui/city_watchtower_view.csb") {}
    void show() {}
};

// One sentence where a list is empty.
class CNoneCellText final : public IBaseUIComponent {
public:
    CNoneCellText() : IBaseUIComponent("ui/city_watchtower_list_2.csb") {}
    void show(const char* textId)
    {
        if (textId) ui.text("m_pTextInformation", textId);
    }
};

// Who comes: one row for each march, hostile ones on red.
class CWatchTowerUI final : public UniqueDialog<CWatchTowerUI> {
public:
    CWatchTowerUI() : UniqueDialog({.layout = "ui/city_watchtower.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override { updateWatchTowerInfo(); }

private:
    void updateWatchTowerInfo();
    List m_marches{ui, "m_pListView"};
};

// A hero of a march, with his soldiers if the tower counts them. A tap shows what he can do.
class HeroCellTeamInfo final : public CellTemplate {
public:
    HeroCellTeamInfo() : CellTemplate("ui/hero_list_7.csb") {}
    void show(const MarchOnMeInfo::MarchHeroInfo& hero);
};

// Who takes part in a march.
class CWatchTowerQueueDetailUI final
    : public UniqueDialog<CWatchTowerQueueDetailUI, CWatchTowerManager::MarchInfoKey> {
public:
    CWatchTowerQueueDetailUI() : UniqueDialog({.layout = "ui/city_watchtower_1.csb"}) {}
    void bindController() override;
    void initData(const CWatchTowerManager::MarchInfoKey& key) override;
    // in their order
    static std::vector<MarchOnMeInfo::MarchAttacker> getShowInfo(const MarchOnMeInfo& march);

private:
    List m_heroes{ui, "m_pListView"};
};

// Red light around the screen while somebody marches against the player. It takes no touch.
class WarEffectUI final : public UniqueDialog<WarEffectUI> {
public:
    WarEffectUI() : UniqueDialog(overlay("effect/e_ui_tower_attack.csb", 42)) {}
};
