#pragma once
#include "Logic/ReportEnd.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The force in which the player fights for the emperor's crown: who belongs to it, how strong it is, and when its list is
// told anew.
class ForceMemberPage final : public IBaseUIComponent {
public:
    ForceMemberPage() : IBaseUIComponent("ui/alliance_war_member.csb") {}
    void bindController() override;
    void updateData();

private:
    void autoRefreshData();
    List m_members{ui, "m_pListView"};
    ReportedEnd m_next; // of its lists
};

// What a city of that war is worth.
class DominionState2UI final : public UniqueDialog<DominionState2UI, int> { // the city
public:
    DominionState2UI() : UniqueDialog({.layout = "ui/dominion_state_0.csb"}) {}
    void initData(const int& city) override;
};
