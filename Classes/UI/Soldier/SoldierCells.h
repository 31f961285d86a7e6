#pragma once
#include "Logic/Soldier/LogicNewSoldier.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"

// A soldier's picture with the badge of his level; in a parent it is as high as that.
class CSoldierImageCell final : public IBaseUIComponent {
public:
    CSoldierImageCell() : IBaseUIComponent("ui/soldier_image_cell.csb") {}
    static Ref<CSoldierImageCell> createCell(int soldier, Node* parent);
    void setInfo(int soldier);
    void setLevelVisible(bool visible) { ui.show("m_pPanelLv", visible); }
};

// As large as he is, in a picture's place: the figure that moves, or the picture.
void showSoldierFigure(Controls& ui, const char* picture, const LogicNewSoldier::Cell& soldier);

// What soldiers can; a tap tells more.
class CSoldierSkillIconCell final : public IBaseUIComponent {
public:
    CSoldierSkillIconCell() : IBaseUIComponent("ui/soldier_skill_cell.csb") {}
    static void showIn(Node* holder, int skill); // in place of what it held
    void bindController() override;
    void setInfo(int skill);

private:
    int m_skill = 0;
};

std::string soldierSkillText(int skill);
std::vector<int> skillsOf(const LogicNewSoldier::Cell& soldier); // up to the first that nobody knows

// Beside the tapped icon, until the next touch.
class CSoldierSkillInfoUI final : public UniqueDialog<CSoldierSkillInfoUI, int> {
public:
    CSoldierSkillInfoUI()
        : UniqueDialog(
              {.layout = "ui/soldier_skill_info.csb", .level = 20, .directClose = true, .fullScreen = false})
    {
    }
    void initData(const int& skill) override;
    void setContentPosition(Vec2 world);
};
