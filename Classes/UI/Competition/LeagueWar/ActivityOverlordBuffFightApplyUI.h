#pragma once
#include "UI/Competition/LeagueWar/LeagueWarPage.h"

// The war of the leagues with a buff: as the one without, and which buff it is this time.
class ActivityOverlordBuffFightApplyUI final : public UniqueDialog<ActivityOverlordBuffFightApplyUI> {
public:
    ActivityOverlordBuffFightApplyUI()
        : UniqueDialog({.layout = "ui/overlord_buff_fight_apply.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override;
    void jumpToSpecPage(int page) const { m_page.jumpToSpecPage(page); }

private:
    void showBuff();
    void showReadiness();
    LeagueWarPage m_page{*this, LeagueWar::WithBuff};
    int m_buff = 0; // whose effects play
};
