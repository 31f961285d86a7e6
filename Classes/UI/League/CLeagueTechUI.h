#pragma once
#include "Logic/League/CLeagueTechManager.h"
#include "UI/Foundation/Events/StepBar.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// What the league studies now.
class CLeagueStudyCell final : public IBaseUIComponent {
public:
    CLeagueStudyCell() : IBaseUIComponent("ui/alliance_technology_study.csb") {}
    void bindController() override;
    void show(const TechInfo* tech);
};

// The title of a branch: a tap shows or hides its technologies.
class CLeagueTechTypeCell final : public IBaseUIComponent {
public:
    CLeagueTechTypeCell() : IBaseUIComponent("ui/alliance_technology_type.csb") {}
    void bindController() override;
    void show(int type, bool isOpen);

private:
    int m_type = 0;
};

// One technology of the branch.
class CLeagueTechCell final : public IBaseUIComponent {
public:
    CLeagueTechCell() : IBaseUIComponent("ui/alliance_technology_cell.csb") {}
    void bindController() override;
    void show(const TechInfo* tech);

private:
    int m_tech = 0;
};

// The day's gifts to the league: the player's score, the boxes along its bar, and when it begins anew.
class CLeagueDonateDetailCell final : public IBaseUIComponent {
public:
    CLeagueDonateDetailCell() : IBaseUIComponent("ui/alliance_technology_reward.csb") {}
    void bindController() override;
    void initController() override;

private:
    void update();
    static void openBox(const RewardStep& box);
    StepBar m_boxes{ui, "m_pLoadingBarScore", "m_pPanelBoxes"};
};

// What the league knows, what it studies, and how the player can help.
class CLeagueTechUI final : public UniqueDialog<CLeagueTechUI> {
public:
    CLeagueTechUI()
        : UniqueDialog({.layout = "ui/alliance_technology.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initControls() override;
    void onClickTechType(int type);   // opens and closes it
    static void openTech(int techId); // to be upgraded, or helped

private:
    void initUI();
    void updateMoney();
    List m_list{ui, "m_pListViewAll"};
    std::set<int> m_openTypes;
    int m_studied = 0; // when the list was filled
};

// A technology that is not studied: what its next level brings and needs.
class CLeagueUpradeUI final : public UniqueDialog<CLeagueUpradeUI, int> {
public:
    CLeagueUpradeUI() : UniqueDialog({.layout = "ui/alliance_technology_up.csb"}) {}
    void bindController() override;
    void initData(const int& techId) override;

private:
    void update();
};
