#pragma once
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The academy's first page: a seal for each branch, and the running research.
class CScienceMainUI final : public UniqueDialog<CScienceMainUI> {
public:
    CScienceMainUI() : UniqueDialog({.layout = "ui/science_main.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    // "next": the branch where he can study something new.
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void updateSkill();
    JobView m_job{ui, {"m_pLoadingBar", "m_pTextStudySkillTime", "m_pTextGold_num"}};
    int m_shining = 0; // the branch with the running research
};

// What each level of a research gives, or of a technology of the league.
struct SScienceKey {
    int id = 0;
    bool isOfLeague = false;
};
struct SScienceLevel {
    int level = 0, power = 0;
    std::string bonus;
    bool isCurrent = false;
};
class ScienceUpgradTipCell final : public IBaseUIComponent {
public:
    ScienceUpgradTipCell() : IBaseUIComponent("ui/hero_arms_up_tip_cell.csb") {}
    void show(const SScienceLevel& level, int row);
};
class ScienceUpgradTipUI final : public UniqueDialog<ScienceUpgradTipUI, SScienceKey> {
public:
    ScienceUpgradTipUI() : UniqueDialog({.layout = "ui/hero_arms_up_tip.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SScienceKey& science) override;

private:
    void showLeagueTech(int tech);
    List m_levels{ui, "m_pListView"};
};
