#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Rewards/RewardInfo.h"

// Up to three items side by side.
class CWarDamageRecoupCell final : public IBaseUIComponent {
public:
    CWarDamageRecoupCell() : IBaseUIComponent("ui/war_damage_recoup_cell.csb") {}
    void show(const Rewards& items);
};

// Items for soldiers who were lost in war, to be claimed at once.
class CWarDamageRecoupUI final : public UniqueDialog<CWarDamageRecoupUI> {
public:
    CWarDamageRecoupUI() : UniqueDialog({.layout = "ui/war_damage_recoup.csb"}) {}
    void bindController() override;
    void initData(const NoData&) override;

private:
    List m_items{ui, "ListView_item"};
};

// Resources that were lost have come back.
class CLostReturn final : public UniqueDialog<CLostReturn> {
public:
    CLostReturn() : UniqueDialog({.layout = "ui/lost_return.csb"}) {}
    void bindController() override;
    void onClose() override;
};
