#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/WrappedText.h"

// A text as high as it needs to be.
class HeroIntroductionCell1 final : public IBaseUIComponent {
public:
    HeroIntroductionCell1() : IBaseUIComponent("ui/hero_introduction_cell_1.csb") {}
    void show(const char* styleId, const std::string& text);
};

// A skill at its highest level.
class HeroIntroductionCell2 final : public IBaseUIComponent {
public:
    HeroIntroductionCell2() : IBaseUIComponent("ui/hero_introduction_cell_2.csb") {}
    void show(int skill);
};

class HeroIntroductionCell3 final : public IBaseUIComponent { // a heading
public:
    HeroIntroductionCell3() : IBaseUIComponent("ui/hero_introduction_cell_3.csb") {}
    void show(const char* titleId) { ui.text("m_pTextTitle", own, tr(titleId)); }
};

// Who a hero is, the player's or not: where he is found, what he can, and his story.
class HeroIntroductionUI final : public UniqueDialog<HeroIntroductionUI, int> {
public:
    HeroIntroductionUI() : UniqueDialog({.layout = "ui/hero_introduction.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& hero) override;

private:
    void addTextDes(const char* titleId, const char* styleId, const std::string& text);
    List m_lines{ui, "m_pListView"};
    GrowingPanel m_panel{ui, "Panel_1tt", "m_pListView"};
};

// One of a hero's skills: what it does now, and what each level adds.
struct SHeroSkill {
    int position = 0, id = 0, level = 0; // its place among the hero's skills, from 0
};
class HeroSkillInfoCell final : public IBaseUIComponent {
public:
    struct Level {
        int star = 0, power = 0;
        std::string text;
        bool isCurrent = false;
    };
    HeroSkillInfoCell() : IBaseUIComponent("ui/hero_skill_info_cell.csb") {}
    void show(const Level& level, int row);
};
class HeroSkillInfoUI final : public UniqueDialog<HeroSkillInfoUI, SHeroSkill> {
public:
    HeroSkillInfoUI() : UniqueDialog({.layout = "ui/hero_skill_info.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SHeroSkill& skill) override;

private:
    List m_levels{ui, "m_pListView"};
};

// A hero who has just joined.
class HeroShowUI final : public UniqueDialog<HeroShowUI, int> {
public:
    HeroShowUI() : UniqueDialog({.layout = "ui/hero_show.csb", .directClose = true, .fullScreen = false}) {}
    void bindController() override;
    void initData(const int& hero) override;
};

// His story alone.
class HeroLegendUI final : public UniqueDialog<HeroLegendUI, int> {
public:
    HeroLegendUI() : UniqueDialog({.layout = "ui/hero_legend.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle"); }
    void initData(const int& hero) override;
};
