#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Inputs/NameInput.h"

// The lord's new name, for a rename item or for gold.
class ChangeRoleNameUI final : public UniqueDialog<ChangeRoleNameUI> {
public:
    ChangeRoleNameUI() : UniqueDialog({.layout = "ui/castlerename.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const NoData&) override;
    // Tells the player that he has no name of his own yet.
    void onClose() override;
    void showChangeNameTip(bool shown) { ui.show("m_pTextLockTip", shown); }

private:
    void showCost();
    void confirm();
    void request(int item);
    void answered(int result);
    NameInput m_name{ui};
    int m_item = 0; // 0: he pays with gold
};
