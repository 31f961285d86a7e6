#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Prison/RolePrisonPanel.h"
#include "UI/Lord/RoleFacts.h"

// The player's own lord: who he is, what he wears, and the way to all that is his.
class CRoleUI final : public UniqueDialog<CRoleUI> {
public:
    CRoleUI() : UniqueDialog({.layout = "ui/roles_system.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void onKeyBackImplement() override { closeUpper("m_pPanelEdit"); }

private:
    void updateUI();
    void onHelpClicked();
    void onChangeSignature();
    void edit(const char* screen, const std::any& data = {});
    void onSlot(int slot);
    BottomBar m_buttons{ui, 2}; // the second is for skills
    RolePrisonPanel m_prison{ui};
};
