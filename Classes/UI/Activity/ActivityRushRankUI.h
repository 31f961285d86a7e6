#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/LongList.h"
#include "UI/Foundation/Lists/Tabs.h"

struct SRushPlace {
    int rank = 0;
    int64_t points = 0;
    std::string name, tag; // of a league
    bool isOwn = false;
    bool isShort = false; // points such as 1.2M
};

// A place of the race.
class ActivityRushRankUIRankCell final : public IBaseUIComponent {
public:
    ActivityRushRankUIRankCell() : IBaseUIComponent("ui/event_rush_rank_cell.csb") {}
    void show(const SRushPlace& place);
};

// A race for places: what they bring, and who has them. It opens with the kind of race.
class ActivityRushRankUI final : public UniqueDialog<ActivityRushRankUI, int> {
public:
    ActivityRushRankUI() : UniqueDialog({.layout = "ui/event_rush_rank.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { m_tabs.choose(0); }
    void initData(const int& kind) override;

private:
    void updateUI();
    void askForRanking();
    void showHelp() const;
    int64_t m_begin = 0; // of the race that is shown
    List m_rewards{ui, "m_pListView_Reward"};
    LongList<ActivityRushRankUIRankCell, SRushPlace> m_places{ui, "m_pPanelListPanel"};
    Tabs m_tabs{
        ui,
        {{"m_pTabButton_1", "m_pTextItemTitle_1", "m_pImageTabBtn_1", "m_pPanelRewardPage"},
         {"m_pTabButton_2", "m_pTextItemTitle_2", "m_pImageTabBtn_2", "m_pPanelRankPage"}},
        [this](int) { updateUI(); }};
};
