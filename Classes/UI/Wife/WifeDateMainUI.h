#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class WifeDateCell final : public IBaseUIComponent {
public:
    WifeDateCell() : IBaseUIComponent("ui/wife_date_cell.csb") {}
    void bindController() override { ui.localise("m_pTextQuickDate"); }
    void show(int wife, int date);

private:
    void showDateStar(int reached, int endings);
};

// What one can do with a wife: her dates, and how many of their endings the player knows. One whose endings are all known
// can be had in one go.
class WifeDateMainUI final : public UniqueDialog<WifeDateMainUI, int> { // of this wife
public:
    WifeDateMainUI() : UniqueDialog({.layout = "ui/wife_date_mainview.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& wife) override;

private:
    void refresh();
    List m_dates{ui, "m_pListView"};
};

// More dates for today: invitations from the bag, or from the shop.
class CBuyLetterCell final : public IBaseUIComponent {
public:
    CBuyLetterCell() : IBaseUIComponent("ui/wife_buy_letter_cell.csb") {}
    void bindController() override { ui.localise("m_pBtnUse"); }
    void show(int good, int wife);
};
class CBuyLetterUI final : public UniqueDialog<CBuyLetterUI, int> { // for this wife
public:
    CBuyLetterUI() : UniqueDialog({.layout = "ui/wife_buy_letter.csb", .level = 12, .fullScreen = false}) {}
    void bindController() override;

private:
    void refresh();
    List m_goods{ui, "m_pListView"};
};
