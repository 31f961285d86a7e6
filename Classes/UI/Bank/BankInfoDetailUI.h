#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

void showOwnGold(Controls& ui); // in "m_pTextStarnum"

// A number of the plan.
class BankInfoDetailCell final : public IBaseUIComponent {
public:
    BankInfoDetailCell() : IBaseUIComponent("ui/bank_detail_info_cell.csb") {}
    void show(int number, int64_t value, int row); // number: of its texts; the last two are gold
};

// A term of the bank: the player puts gold in, gives it up, or takes it out with its interest. Opens with the term.
class BankInfoDetailUI final : public UniqueDialog<BankInfoDetailUI, int> {
public:
    BankInfoDetailUI() : UniqueDialog({.layout = "ui/bank_detail_info.csb"}) {}
    void bindController() override;
    void initData(const int& plan) override;

private:
    void updateGoldNum();
    void updatePanel();
    void showRunning();
    void fillRows();
    void onBtnProcess();
    void onBtnGiveUp();
    int getUnit() const; // the least that the bank takes, and the step

    AmountChooser m_amount{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "m_pSlider", "m_pTextField"}, [this](int64_t) { fillRows(); }};
    List m_rows{ui, "m_pListView"};
};
