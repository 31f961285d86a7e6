#pragma once
#include "Logic/Empire/COtherEmpireBattleManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

// A king of the past, or a time without one.
class FameCell final : public IBaseUIComponent {
public:
    FameCell() : IBaseUIComponent("ui/empire_battle_fame_cell.csb") {}
    void show(const History_Data& reign);
};

// A throne, of whatever kingdom: who sits on it, who did before, and when it is fought for.
class ThronePages {
public:
    struct Source {
        std::function<const CEmpireBattleManager::King&()> king;
        std::function<const CEmpireBattleManager::History&()> history;
        std::function<bool()> isKingTold, isFighting;
        std::function<int64_t()> secondsToNextOpen;
        std::function<void()> askKing, askHistory;
    };
    static Source ofPlayer();
    static Source ofOther(); // kingdom, whose map he looks at
    ThronePages(IUniqueDialog& screen, Source source);
    void bindController();
    void open();
    void showKing();
    void showHistory() { m_kings.fill(m_source.history()); }
    void showTime();

private:
    Controls& ui;
    const Source m_source;
    LongList<FameCell, History_Data> m_kings;
    Tabs m_tabs;
};

// The throne of the player's kingdom
class EmpireBattle final : public UniqueDialog<EmpireBattle> {
public:
    EmpireBattle() : UniqueDialog({.layout = "ui/empire_battle.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const NoData&) override { m_throne.open(); }

private:
    ThronePages m_throne{*this, ThronePages::ofPlayer()};
};

// That of another one, whose map he looks at
class OtherEmpireBattle final : public UniqueDialog<OtherEmpireBattle> {
public:
    OtherEmpireBattle()
        : UniqueDialog({.layout = "ui/empire_battle.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const NoData&) override { m_throne.open(); }

private:
    ThronePages m_throne{*this, ThronePages::ofOther()};
};

// A cannon beside the throne: it fires while the throne can be attacked.
class CannonInfo final : public UniqueDialog<CannonInfo> {
public:
    CannonInfo() : UniqueDialog({.layout = "ui/cannon_info_ui.csb", .directClose = true}) {}
    void bindController() override;

private:
    void setTimeUI();
};
