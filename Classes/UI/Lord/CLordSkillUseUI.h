#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

void useLordSkill(int skill); // if it can't be used now, the player is told why

// A skill that the lord uses by hand: whether it works, rests or is ready.
class CLordSkillUseCell final : public CellTemplate {
public:
    CLordSkillUseCell() : CellTemplate("ui/lord_skill_use_cell.csb") {}
    void show(int skill);
    void setSelected(bool selected) { ui.show("Selected", selected); }
    void glow();
    int skill() const { return m_skill; }

private:
    void playUseState();
    int m_skill = 0;
};

// The lord's skills that are used by hand, for peace and for war.
class CLordSkillUseUI final : public UniqueDialog<CLordSkillUseUI> {
public:
    CLordSkillUseUI()
        : UniqueDialog({.layout = "ui/lord_skill_use.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initControls() override { m_pages.choose(0); }
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;

private:
    void onTableChange(int page);
    void choose(int skill);
    void update();
    void onUseClick();
    void onGoClick();
    CLordSkillUseCell* cellOf(int skill) const;
    List m_skills{ui, "m_pSkillListView"};
    Tabs m_pages{
        ui,
        {{"m_pTableBtn1", "m_pText_1", "m_pImgSel0", ""}, {"m_pTableBtn2", "m_pText_2", "m_pImgSel1", ""}},
        [this](int page) { onTableChange(page); }};
    int m_skill = 0;
    bool m_isTold = false; // that this one works by itself
};
