#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The best leagues and players of a war of the leagues. It opens with its kind.
class ActivityOverlordRank final : public UniqueDialog<ActivityOverlordRank, int> {
public:
    ActivityOverlordRank() : UniqueDialog({.layout = "ui/EmperorWarRank.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& kind) override;

private:
    void showRanks();
    List m_ranks{ui, "m_pListView"};
};
