#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The settings' hub: account number, version, the world's clock, and the entries to everything else. A button's tag is
// 100 times the slot that it marks, plus its place in the order; those that are shown fill the slots without gaps.
class CSetingUI final : public UniqueDialog<CSetingUI> {
public:
    CSetingUI() : UniqueDialog({.layout = "ui/system.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void updateAgreement();
    void packEntries();
};
