#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The best groups and players of the war for the crown.
class ActivityEmperorWarRankUI final : public UniqueDialog<ActivityEmperorWarRankUI> {
public:
    ActivityEmperorWarRankUI() : UniqueDialog({.layout = "ui/EmperorWarRank.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void UpdatePageData();
    List m_ranks{ui, "m_pListView"};
};
