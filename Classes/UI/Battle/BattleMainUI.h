#pragma once
#include "Logic/Battle/BattleSkillManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Notices/News.h"

#include <set>

class CMessageBoxConfirm;
class RadialProgress;

// A hero of the battle in the lists of both sides.
class BattleHeroMPItem final : public CellTemplate {
public:
    BattleHeroMPItem() : CellTemplate("ui/battle_hero_mp_item.csb") {}
    void bindController() override;
    void show(const IBattleAttackableAgent& troop);
    void refresh(const Battle& battle);
    void setChecked(bool checked);
    int getTroop() const { return m_troop; }

private:
    int m_troop = 0;
    bool m_isOwn = false, m_isDead = false;
};

// A strategy that one drags onto the battlefield.
class BattleMiceCell final : public IBaseUIComponent {
public:
    BattleMiceCell() : IBaseUIComponent("ui/battle_mice_cell.csb") {}
    void bindController() override;
    void show(const SBattleMiceDispItemMeta& strategy);
    void refresh(const Battle& battle);

private:
    void onTouch(Widget& mask, TouchKind kind);
    SBattleMiceDispItemMeta m_strategy;
    RadialProgress* m_clock = nullptr;
    int m_leftSec = -1;
    bool m_isDragged = false;
};

// What lies over the battlefield: the time, both sides' strength, the heroes, the strategies and the ways out.
class BattleMainUI final : public UniqueDialog<BattleMainUI> {
public:
    BattleMainUI() : UniqueDialog(overlay("ui/battle_main_ui.csb", 2)) {}
    const char* getUIFilePath() const override;
    void bindController() override;
    void initControls() override;
    void update(float seconds) override;
    void onClose() override;
    void onKeyBackImplement() override { askToLeave(); }
    // "m_pMiceListView": the last strategy, which the player has had longest
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    void askToLeave();
    void setUseMiceGuideVisible(bool visible); // a finger where the tutorial wants a strategy
    bool isMiceGuideVisible() const { return m_isGuided; }
    bool isMiceUsed() const { return m_isMiceUsed; } // where it points

private:
    const Undisturbed m_undisturbed;
    void addMissing(); // heroes that are not in the lists yet
    void centreHeroes();
    float emptyPartOfDrawer() const;
    void fitDrawer();
    void updateData();
    void updateBoss(const Battle& battle);
    void updateHeroes(const Battle& battle);
    void setTroopChecked(int troop, bool checked);
    void showAutomatic(bool on);
    void onArrowBtnClicked();
    void stopAsking();
    List m_own{ui, "m_pAttackerHeroListView"}, m_others{ui, "m_pDefenderHeroListView"},
        m_strategies{ui, "m_pMiceListView"};
    CMessageBoxConfirm* m_question = nullptr; // whether to leave
    std::set<int> m_known;
    int m_shownSec = -1, m_bossLevel = 0, m_barsLeft = -1;
    int m_shownHp[2] = {-1, -1}; // hundredths of a percent
    float m_drawerHidden = 0;    // so much of it lies beyond the edge
    float m_heroesMoved = 0;     // to the middle
    bool m_isDrawerOpen = true, m_isGuided = false, m_isMiceUsed = false;
};
