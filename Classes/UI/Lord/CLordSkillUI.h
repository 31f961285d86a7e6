#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

// A skill of the lord in his tree.
class CLordSkillCell final : public CellTemplate {
public:
    CLordSkillCell() : CellTemplate("ui/lord_skill_cell.csb") {}
    void show(int skill);
};

// The lord's skills as a tree, and the points that he has left.
class CLordSkillUI final : public UniqueDialog<CLordSkillUI> {
public:
    CLordSkillUI() : UniqueDialog({.layout = "ui/lord_skill.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void updateSkillNum();

private:
    void loadSkillItem();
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
};
