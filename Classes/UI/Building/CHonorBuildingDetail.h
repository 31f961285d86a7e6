#pragma once
#include "UI/Building/BuildingPicture.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class Refill;
struct SCastleSynInfoBase;

// What one honour level brings: a skill of the lord, an effect, or a value that was lower before.
class CBuildingBuffCell final : public IBaseUIComponent {
public:
    CBuildingBuffCell() : IBaseUIComponent("ui/building_buff_cell.csb") {}
    void show(const std::string& name, const std::string& value) { ui.text("m_pTextName", own, name, value); }
};

class CBuildingSkillCell final : public IBaseUIComponent {
public:
    CBuildingSkillCell() : IBaseUIComponent("ui/building_skill_cell.csb") {}
    void show(int skill, int level);
};

// The heading of what the next honour level needs.
class CHonorBuildingCondCell final : public IBaseUIComponent {
public:
    CHonorBuildingCondCell() : IBaseUIComponent("ui/building_honor_cell_cond.csb") {}
    void bindController() override { ui.localise("Text_title"); }
    void show() {}
};

// One honour level: reached, the next one, or still locked.
class CHonorBuildingLevelButton final : public CellTemplate {
public:
    CHonorBuildingLevelButton() : CellTemplate("ui/building_honor_button.csb") {}
    void show(int honor, bool isLocked, bool isChosen);
};

// Explains a skill of the lord at a level.
struct HonorSkill {
    int skill = 0, level = 1;
};
class CHonorSkillInfoUI final : public UniqueDialog<CHonorSkillInfoUI, HonorSkill> {
public:
    CHonorSkillInfoUI() : UniqueDialog({.layout = "ui/building_honor_skill_info.csb", .level = 20}) {}
    void bindController() override;
    void initData(const HonorSkill& skill) override;
};

// The honour levels that a building reaches beyond its thirtieth: what each of them brings, and what the next one needs.
// It opens with the building's position.
class CHonorBuildingDetail final : public UniqueDialog<CHonorBuildingDetail, int> {
public:
    CHonorBuildingDetail() : UniqueDialog({.layout = "ui/building_honor.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& position) override;
    void showHonor(int level);                             // 0: it has none
    void onClickHonor(int level);                          // of honour, from 1
    static int getSkillLevel(int kind, int buildingLevel); // of the lord's skill that this level raises
    // The castle as the map shows it, in place of an earlier one. Null: there is no such castle.
    static Node* createSelfCityModel(const SCastleSynInfoBase& castle, Node* parent, Node* existing);

private:
    void refresh();
    void order(bool forGold);
    void showPicture(int kind, int level);
    static void showGains(Refill& rows, int kind, int level);
    List m_levels{ui, "m_pPageViewHonor"};
    List m_list{ui, "m_pListViewAll"};
    int m_honor = 1, m_count = 0;
    BuildingPicture m_picture{ui};
    Vec2 m_badgeAt; // as the layout has it
};
