#pragma once
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

class KingdomStages;

// The head of an event's page: its clock, the player's points, the boxes on the way to the next ones.
class ActivityDetailCellUI final : public IBaseUIComponent {
public:
    ActivityDetailCellUI() : IBaseUIComponent("ui/event_cell_1.csb") {}
    void bindController() override;
    void show(unsigned activity);

private:
    unsigned m_activity = 0;
    StepBar m_steps{ui, "m_pLoadingBarBar", "m_pPanelBox"};
};

// Something that earns points.
struct SEventTarget {
    std::string icon, name, text;         // text ids
    std::vector<int64_t> marks = {};      // the values of the text
    std::vector<std::string> places = {}; // and those behind them
    int64_t limit = 0;                    // of the points that it can earn; 0: there is none
};

// Two of them, side by side.
class ActivityDetailImageCellUI final : public IBaseUIComponent {
public:
    ActivityDetailImageCellUI() : IBaseUIComponent("ui/event_cell_2.csb") {}
    void show(const std::vector<SEventTarget>& targets); // one or two
};
void fillTargets(List& list, const std::vector<SEventTarget>& targets); // at the end of what it holds

// The boxes on a way of points, and what they bring, the most precious first.
void showEventBoxes(StepBar& bar, const RewardSteps& steps); // a tap tells what one holds
void fillMarks(List& list, const RewardSteps& steps);

// What the open event's page lists: how one earns points, what they bring, and what the best get.
void fillEventDetails(List& list, unsigned activity, bool isOver); // that stage of it
void fillEventMarks(List& list);
void fillEventRanks(List& list);

// The page of every listed event that has none of its own: what earns points, what they bring, what the best get. It
// opens with the event's number.
class ActivityRandDetailUI final : public UniqueDialog<ActivityRandDetailUI, unsigned> {
public:
    ActivityRandDetailUI();
    ~ActivityRandDetailUI() override;
    const char* getUIFilePath() const override;
    void bindController() override;
    void initData(const unsigned& activity) override;
    void onClose() override;

private:
    void updateUiInfo();
    void updateFeature();
    void showTab(int tab);
    void showRankInfo();
    void askForStanding();
    std::unique_ptr<KingdomStages> m_stages; // of the kingdom expedition
    int64_t m_round = 0;                     // its begin
    List m_info{ui, "m_pListView_Info"}, m_marks{ui, "m_pListView_Reward"},
        m_ranks{ui, "m_pListView_RankReward"};
    Tabs m_tabs{
        ui,
        {{"m_pButton_Info", "m_pTextAct_title_1", "m_pCheckBox_1", "m_pListView_Info"},
         {"m_pButton_Reward_1", "m_pTextAct_title_2", "m_pCheckBox_2", "m_pListView_Reward"},
         {"m_pButton_Reward_2", "m_pTextAct_title_3", "m_pCheckBox_3", "m_pListView_RankReward"}},
        [this](int tab) { showTab(tab); }};
};
