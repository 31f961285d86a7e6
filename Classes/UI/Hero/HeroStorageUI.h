#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/TallList.h"

struct HeroCfgInfo;

// A hero's name in the colour of his quality; below 0 in that of the text's own style.
void setHeroNameWithQuality(Controls& ui, Name<TextHolder> name, const char* styleId, int hero, int quality);

// A hero as a card: those of the player lead to their page, who has all his pieces joins, the others show how many there
// are.
class HeroCell final : public IBaseUIComponent {
public:
    HeroCell() : IBaseUIComponent("ui/hero_list_1.csb") {}
    void bindController() override;
    void setHeroID(int hero);
    int getHeroID() const { return m_hero; }
    Widget* getTouchNode(); // for a tutorial

private:
    void onCellClicked();
    void showPieces(const struct ClientHeroInfo& hero);
    int m_hero = 0;
};

// Three cards beside each other, or the line above those who can't join yet.
class HeroListRow final : public IBaseUIComponent {
public:
    static constexpr int kColumns = 3;
    using Heroes = std::array<int, kColumns>; // 0: no card; the line has none at all
    HeroListRow() : IBaseUIComponent("ui/hero_list_row.csb") {}
    void bindController() override;
    void show(const Heroes& heroes);
    HeroCell* findCell(int hero) const; // 0: the first one

private:
    std::vector<HeroCell*> m_cells;
};

// All heroes: those who can join now, the player's by their power, and the others.
class HeroStorageUI final : public UniqueDialog<HeroStorageUI> {
public:
    HeroStorageUI() : UniqueDialog({.layout = "ui/hero_list.csb", .directClose = true, .bottomMargin = 0}) {}
    void bindController() override;
    void initControls() override { updateHeroList(); }
    void getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found) override;
    void updateHeroList();

private:
    void sort();
    std::vector<HeroListRow::Heroes> m_rows;
    TallList<HeroListRow> m_list{
        ui,
        "m_pLayerList",
        TallList<HeroListRow>::Start::Top,
        {.count = [this] { return m_rows.size(); },
         .layout =
             [this](size_t row) { return m_rows[row][0] ? "ui/hero_list_row.csb" : "ui/hero_list_2.csb"; },
         .show = [this](HeroListRow& cell, size_t row) { cell.show(m_rows[row]); }}};
};
