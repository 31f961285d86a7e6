#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IUniqueDialog.h"

// The player's own lord: who he is, what he wears, and the way to all that is his.
class CRoleUI final : public UniqueDialog<CRoleUI>, IUserListener {
public:
    CRoleUI() : UniqueDialog({.layout = "ui/roles_system.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { updateUI(); }
    void onMainPlayerDetail() override { updateUI(); }
    void onMainPlayerNameChange() override { updateUI(); }
    void updateUI();
    void updateExp();
    void updateHead();
    void showEquipment();
    void onSlot(int slot);
    int m_figure = -1;
};
