#pragma once
#include "Protocol/League/LeagueElements.h"
#include "UI/Foundation/IUniqueDialog.h"

struct LeagueViewMemberData {
    SLeagueMemberInfo member;
    uint64_t leagueId = 0;
    std::string leagueShortName = {}; // of another than the viewer's
};

// One player of a league, and what the viewer may do with him.
class LeagueViewMemberUI final : public UniqueDialog<LeagueViewMemberUI, LeagueViewMemberData> {
public:
    LeagueViewMemberUI() : UniqueDialog({.layout = "ui/alliance_view_3.csb"}) {}
    void bindController() override;
    void initData(const LeagueViewMemberData& shown) override;

private:
    void update();
    void addButton(const char* button, bool mayUse);
    void placeButtons();
    void ask(const char* textId, std::function<void()> confirmed);
    std::vector<Node*> m_buttons; // that he may use
};
