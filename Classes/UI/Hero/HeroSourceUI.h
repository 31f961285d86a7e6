#pragma once
#include "Config/Xml/Hero.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A place where a hero's pieces come from, and the way there.
class HeroQualitySourceCell final : public IBaseUIComponent {
public:
    using Source = Hero_source_typeXml::Cell;
    HeroQualitySourceCell() : IBaseUIComponent("ui/hero_quality_source_cell.csb") {}
    void bindController() override;
    void show(int source);

private:
    void onBtnJumpClick();
    int m_source = 0; // its id: the table may be read anew
};

// Where to get more pieces of a hero.
class HeroQualitySourceUI final : public UniqueDialog<HeroQualitySourceUI, int> {
public:
    HeroQualitySourceUI() : UniqueDialog({.layout = "ui/hero_quality_source.csb", .directClose = true}) {}
    static bool isSourceWayUnlock(int source); // whether it is open now
    void bindController() override;
    void initData(const int& hero) override;

private:
    List m_sources{ui, "m_pListView"};
};

// What the pieces of a hero are good for: who he is, and what he can at his best.
class HeroChipInfoUI final : public UniqueDialog<HeroChipInfoUI, int> { // the pieces' item
public:
    HeroChipInfoUI() : UniqueDialog({.layout = "ui/hero_chip_info.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& item) override;

private:
    List m_lines{ui, "m_pListView"};
};
