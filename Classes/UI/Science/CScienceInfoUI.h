#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// A research with its level: a node of the tree, and the head of both research panels.
class CScienceNameLvInfo final : public IBaseUIComponent {
public:
    CScienceNameLvInfo() : IBaseUIComponent("ui/science_tree_cell.csb") {}
    void show(int scienceId);
    void enableClick(); // it opens the research's panel

private:
    int m_science = 0, m_effect = 0;
};

// The branch, and how much of it is known.
class ScienceTreeHead final : public IBaseUIComponent {
public:
    ScienceTreeHead() : IBaseUIComponent("ui/science_tree_head.csb") {}
    void show(int type);
};

// The tree of one branch: its researches, and lines to those that they need. Row 1 is the lowest.
class ScienceTreeUI final : public Widget {
public:
    explicit ScienceTreeUI(int type);
    CScienceNameLvInfo* getScienceNode(int id) const;
    void updateAllSkill();

private:
    void addNode(const struct Science_Info& science);
    void drawLines(const Science_Info& science);
    const int m_type;
    Ref<ScienceTreeHead> m_head;
    std::map<int, CScienceNameLvInfo*> m_nodes;
    std::vector<std::pair<Ref<Node>, int>> m_lines; // and what it comes from: grey until that is known
};

// Two branches wait until the story or the castle opens them: a lock lies over their buttons, and tells when.
void showBranchLocks(Controls& ui);

// Where guides lead: one that is new to the player, else one with a further level; 0: he can begin none.
int findNextResearch();

// The academy's tree screen: a tab for each branch.
class CScienceInfoUI final : public UniqueDialog<CScienceInfoUI, int> { // a research to show, or none
public:
    CScienceInfoUI() : UniqueDialog({.layout = "ui/science_school_1.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& science) override;
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    void onClickScienceType(int type); // from 0; a closed one tells when it opens
    void JumpToScience(int scienceId); // and an arrow above it
    void clearHighlight();

private:
    void showBranch(int type);
    void scrollTo(const Node& node);
    List m_list{ui, "m_pListViewInfo"};
    Tabs m_branches{
        ui,
        {{"m_pBtnRes", "", "m_pImgSelect1", ""},
         {"m_pBtnLogistics", "", "m_pImgSelect2", ""},
         {"m_pBtnDef", "", "m_pImgSelect3", ""},
         {"m_pBtnMilitary", "", "m_pImgSelect4", ""},
         {"m_pBtnArt", "", "m_pImgSelect5", ""},
         {"m_pBtnFormation", "", "m_pImgSelect6", ""}},
        [this](int type) { showBranch(type); }};
    ScienceTreeUI* m_tree = nullptr; // in the list
    Ref<Node> m_highlight;
};
