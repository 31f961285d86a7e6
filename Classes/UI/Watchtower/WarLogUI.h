#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct FightRecordInfo;

// A fight: the attacker stands on the left, and the winner has the wreath.
class WarLogCellUI final : public IBaseUIComponent {
public:
    WarLogCellUI() : IBaseUIComponent("ui/alliance_war_1.csb") {}
    void show(const FightRecordInfo& fight);
};

// The player's fights, the last one on top.
class WarLogUI final : public UniqueDialog<WarLogUI> {
public:
    WarLogUI() : UniqueDialog({.layout = "ui/alliance_war.csb", .directClose = true, .bottomMargin = 0}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    List m_fights{ui, "m_pListView"};
};
