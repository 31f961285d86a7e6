#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// Pages of the gift shop that are more than a shelf of packs.

// A small pack: all that is in it, and its price.
class CDailySmallGiftCell final : public IBaseUIComponent {
public:
    CDailySmallGiftCell() : IBaseUIComponent("ui/event_page_dailysmallgift_cell.csb") {}
    void show(int packType);
};

// Small packs, and a box that is free every day.
class CGiftPackDailySmallGift final : public IBaseUIComponent {
public:
    CGiftPackDailySmallGift() : IBaseUIComponent("ui/event_page_dailysmallgift.csb") {}
    void bindController() override;

private:
    void refreshUI();
    List m_packs{ui, "m_pListView"};
};

// What the points of all recharges open next.
class CGiftPackAccRebate final : public IBaseUIComponent {
public:
    CGiftPackAccRebate() : IBaseUIComponent("ui/event_page_accumulated_rebate.csb") {}
    void bindController() override;

private:
    void refreshUI();
};
