#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class CSoldierSkillList final : public IBaseUIComponent { // a skill and what it does
public:
    CSoldierSkillList() : IBaseUIComponent("ui/soldier_skill_list.csb") {}
    void show(int skill);
};

// All about one kind of soldier, and the levels beside it.
class CSoldierInfoUI final : public UniqueDialog<CSoldierInfoUI, int> { // soldier id
public:
    CSoldierInfoUI() : UniqueDialog({.layout = "ui/soldier_info.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& soldier) override;

private:
    int neighbour(int step) const; // the level beside it in the table; 0: there is none
    List m_skills{ui, "m_pListViewSkill"};
    int m_soldier = 0;
};
