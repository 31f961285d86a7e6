#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

struct ClientHeroInfo;

// One of a hero's four skills.
class HeroDetailCell final : public CellTemplate {
public:
    HeroDetailCell() : CellTemplate("ui/hero_detail_cell.csb") {}
    void show(const NumberValue& skill);
};

// A hero in the row below, to switch to.
class HeroInfoCell final : public CellTemplate {
public:
    HeroInfoCell() : CellTemplate("ui/hero_info_cell.csb") {}
    void show(int hero);
    void setSelected(bool selected) { ui.show("m_pPanelShadow", selected); }
    int getHeroID() const { return m_hero; }

private:
    int m_hero = 0;
};

// One hero of the player: growth, stars and skills, souls. It follows the hero's changes while it is open.
class HeroDetailUI final : public UniqueDialog<HeroDetailUI, int> { // the hero; 0: the strongest
public:
    enum LabelType { kLevel, kSkills, kSouls };
    HeroDetailUI() : UniqueDialog({.layout = "ui/hero_detail.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& hero) override;
    void onLabelChanged(LabelType tab) { m_tabs.choose(tab); }
    // How a hero has grown is seen here; who looks at something else by then reads it.
    static void tellGrowth(int hero, std::function<bool()> hasGrown, const char* textId);

private:
    const ClientHeroInfo* hero() const; // null: not chosen yet
    void choose(int hero);
    void greet(int hero); // the same, and he speaks
    void update();
    void updateFigure(const ClientHeroInfo& hero);
    void updateHeroLvInfo(const ClientHeroInfo& hero);
    void updateStars(const ClientHeroInfo& hero);
    void updateSouls(const ClientHeroInfo& hero);
    void fillRow();
    void updateRow();
    void onClickBtnUp();
    void onClickBtnLvUp();
    void onSoulSlot(int slot);

    Tabs m_tabs{
        ui,
        {{"m_pBtnTable_1", "m_pBtnText_1", "m_pImgBtnFlag_1", "m_pSubPanel_1"},
         {"m_pBtnTable_2", "m_pBtnText_2", "m_pImgBtnFlag_2", "m_pSubPanel_2"},
         {"m_pBtnTable_3", "m_pBtnText_3", "m_pImgBtnFlag_3", "m_pSubPanel_3"}},
        [this](int) { update(); }};
    List m_skills{ui, "m_pListViewAll"}, m_heroes{ui, "m_pListViewHero"}, m_effects{ui, "m_pListViewEffect"},
        m_next{ui, "m_pListView"};
    int m_hero = 0, m_figure = 0;
    int m_shownLevel = 0, m_shownStar = 0;
};
