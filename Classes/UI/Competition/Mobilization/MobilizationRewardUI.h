#pragma once
#include "Base/NumberValue.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// One of the things that a level offers.
class MobilizationRewardItem final : public IBaseUIComponent {
public:
    MobilizationRewardItem() : IBaseUIComponent("ui/event_league_reward_item.csb") {}
    void show(const NumberValue& item, bool canChoose, std::function<void()> choose);
    void setCheck(bool isChosen) { ui.show("m_pImageCheck", isChosen); }
};

// What a level of the league's points offers. The player takes one of it.
struct SRewardLevel {
    int level = 0;
    std::vector<NumberValue> choices;
    bool isReached = true, canChoose = false;
    int chosen = -1;
    std::function<void(int)> choose = {}; // -1: none
};
class MobilizationRewardCell final : public IBaseUIComponent {
public:
    MobilizationRewardCell() : IBaseUIComponent("ui/event_league_reward_cell.csb") {}
    void show(const SRewardLevel& level);

private:
    void onButtonCheck(int item);
    SRewardLevel m_level;
    std::vector<Ref<MobilizationRewardItem>> m_items;
};

// The levels from here on are for leagues of this grade.
class MobilizationRewardTitleUI final : public IBaseUIComponent {
public:
    MobilizationRewardTitleUI() : IBaseUIComponent("ui/event_league_reward_title.csb") {}
    void show(int grade);
};

// What the league's points and its place bring. After the round the player chooses one thing of each level.
class MobilizationRewardUI final : public UniqueDialog<MobilizationRewardUI> {
public:
    MobilizationRewardUI() : UniqueDialog({.layout = "ui/event_league_reward.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void updateLevels();
    void updateButton();
    void showRanks();
    List m_levels{ui, "m_pListViewReward"}, m_ranks{ui, "m_pListViewRank"};
    Tabs m_tabs{
        ui,
        {{"m_pButton_1", "m_pTextTitle1", "m_pImageBtn_1", "m_pPanelReward"},
         {"m_pButton_2", "m_pTextTitle2", "m_pImageBtn_2", "m_pPanelRank"}}};
    std::map<int, int> m_chosen; // by level
};
