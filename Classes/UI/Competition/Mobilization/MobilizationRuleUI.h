#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// How the league's common tasks go.
class MobilizationRuleUI final : public UniqueDialog<MobilizationRuleUI> {
public:
    MobilizationRuleUI() : UniqueDialog({.layout = "ui/event_league_rule.csb", .directClose = true}) {}
    void bindController() override;
};
