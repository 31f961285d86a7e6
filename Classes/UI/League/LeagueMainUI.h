#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/League/LeagueTexts.h"

// The home of a league's member: what his league is, what is new, and the way to all that members do together.
class LeagueMainUI final : public UniqueDialog<LeagueMainUI> {
public:
    LeagueMainUI();
    ~LeagueMainUI() override;
    void bindController() override;
    void initData(const NoData&) override;

private:
    void updateBadges();
    void updateLeagueScroll();
    void RefreshTextBlackKnightStage();
    void openMembers();
    LeagueBaseInfoUI m_head{ui};
};
