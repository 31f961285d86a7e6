#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/League/LeagueTexts.h"

// What can be done about the league itself: its settings, its flag, how it compares, and leaving it.
class LeagueManageUI final : public UniqueDialog<LeagueManageUI> {
public:
    LeagueManageUI() : UniqueDialog({.layout = "ui/alliance_management.csb", .directClose = true}) {}
    void bindController() override;

private:
    void update();
    static void onClickExit();
    LeagueBaseInfoUI m_head{ui};
};
