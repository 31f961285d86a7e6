#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A hero's first skill, the one that counts on a march.
class CHeroMarchSkillList final : public IBaseUIComponent {
public:
    CHeroMarchSkillList() : IBaseUIComponent("ui/hero_march_skill_cell.csb") {}
    void show(int skill, int level);
};

// The march skills of some heroes.
class CHeroMarchSkillUI final : public UniqueDialog<CHeroMarchSkillUI, std::vector<int>> {
public:
    CHeroMarchSkillUI()
        : UniqueDialog({.layout = "ui/hero_march_skill.csb", .level = 12, .directClose = true})
    {
    }
    void bindController() override { ui.localise("Text_Skill"); }
    void initControls() override;

private:
    List m_skills{ui, "m_pListViewSkill"};
};
