#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The gift of the day while bonuses for hunters run.
class BeginnerSignkillUI final : public UniqueDialog<BeginnerSignkillUI> {
public:
    BeginnerSignkillUI() : UniqueDialog({.layout = "ui/sign_beginner_kill.csb", .fullScreen = false}) {}
    void bindController() override;

private:
    void showGifts();
    void onBtnClaim();
    List m_gifts{ui, "m_pListView"};
};
