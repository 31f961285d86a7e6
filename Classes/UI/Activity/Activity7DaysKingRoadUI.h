#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A day of the road, or a theme of that day: a tab with its red dot.
struct SRoadTab {
    std::string text;
    int tips = 0;
    bool isLocked = false, isChosen = false;
    std::function<void()> choose;
};
class ActivityRoadTab : public IBaseUIComponent {
public:
    explicit ActivityRoadTab(const char* layout = "ui/7DaysKingRoadUI_day.csb") : IBaseUIComponent(layout) {}
    void bindController() override;
    void show(const SRoadTab& tab);

private:
    std::function<void()> m_choose;
};

class ActivityRoadTheme final : public ActivityRoadTab {
public:
    ActivityRoadTheme() : ActivityRoadTab("ui/7DaysKingRoadUI_theme.csb") {}
};

// The king's road: its days, their themes and tasks, and the last reward.
class Activity7DaysKingRoadUI final : public UniqueDialog<Activity7DaysKingRoadUI> {
public:
    Activity7DaysKingRoadUI() : UniqueDialog({.layout = "ui/7DaysKingRoadUI.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void chooseDay(int day);
    void chooseTheme(int theme);
    void refresh();
    void updateLastReward();
    void takeLastReward();
    List m_days{ui, "m_pDayListView"}, m_themes{ui, "m_pTypeListView"}, m_tasks{ui, "m_pRewardPanel"};
    int m_day = 1, m_theme = 0;
};
