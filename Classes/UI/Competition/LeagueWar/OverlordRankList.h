#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// Lies over the battle map of the leagues' wars: the leading league, which a tap unfolds to all of them, and the buff of
// the war. The points are asked for once a minute.
class OverlordRankList final : public IBaseUIComponent {
public:
    OverlordRankList() : IBaseUIComponent("ui/overlord_rank_list.csb") {}
    void bindController() override;

private:
    void refresh();
    void showBuff(int type);
    void tellBuff(int city); // one that gives a buff was taken
    List m_leagues{ui, "m_pListOverlordRank"}, m_leader{ui, "m_pListLeader"};
    bool m_isUnfolded = false;
    int m_buff = 0; // that is shown
};
