#pragma once
#include "Config/Xml/Lord.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A skill of the lord in his tree.
class CLordSkillCell final : public CellTemplate {
public:
    CLordSkillCell() : CellTemplate("ui/lord_skill_cell.csb") {}
    void show(int skill);
};

// A skill that another one needs, and its level there. Grey: it isn't learnt so far.
class CLordSkillNeededCell final : public IBaseUIComponent {
public:
    CLordSkillNeededCell() : IBaseUIComponent("ui/lord_skill_needed.csb") {}
    void show(const Lord_skillXml::CPREVIOUS& needed);
};

// The lord's skills as a tree, and the points that he has left.
class CLordSkillUI final : public UniqueDialog<CLordSkillUI, int> { // a skill to show first; 0: none
public:
    CLordSkillUI() : UniqueDialog({.layout = "ui/lord_skill.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void updateSkillNum();

private:
    void loadSkillItem();
    void bringIntoView(int skill);
    List m_list{ui, "m_pListView"};
    std::map<int, CLordSkillCell*> m_cells;
};

// One of them: what it does now and next, to learn or to use.
class CLordSkillInfoUI final : public UniqueDialog<CLordSkillInfoUI, int> {
public:
    CLordSkillInfoUI() : UniqueDialog({.layout = "ui/lord_skill_check.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& skill) override;

private:
    void update();
    void onLearnClick();
    List m_needed{ui, "m_pPreSkillList"};
};
