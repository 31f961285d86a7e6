#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// One of the terms for which the bank takes gold.
class BankInfoCell final : public IBaseUIComponent {
public:
    BankInfoCell() : IBaseUIComponent("ui/bank_info_cell.csb") {}
    void bindController() override;
    void show(int plan);

private:
    int m_plan = 0;
};

// The bank's terms, and which of them runs.
class BankInfoUI final : public UniqueDialog<BankInfoUI> {
public:
    BankInfoUI() : UniqueDialog({.layout = "ui/bank_info.csb"}) {}
    void bindController() override;

private:
    List m_plans{ui, "m_pListView"};
};
