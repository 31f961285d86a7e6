#pragma once
#include "Logic/Hero/ClientHeroInfo.h"
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"

// A kind of book, and how many there are.
class HeroUpgreadItemCell final : public CellTemplate {
public:
    HeroUpgreadItemCell() : CellTemplate("ui/hero_interface_list_0.csb") {}
    void show(int item);
    void setSelected(bool selected) { ui.show("m_pImgHighlightFrame", selected); }
};

// Books for a hero: which, how many, and how far they take him.
class HeroUpgreadItemUI final : public UniqueDialog<HeroUpgreadItemUI, int> { // the hero
public:
    HeroUpgreadItemUI() : UniqueDialog({.layout = "ui/hero_arms_creeps_3.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& hero) override;
    bool isFor(int hero) const { return data == hero; }

private:
    const ClientHeroInfo* hero() const;
    void updateBooks();
    void chooseBook(int item, int64_t count);
    void onCount(int64_t count);
    void chooseCount(int64_t count);
    void updateHero();
    void onHeroChanged(const ClientHeroInfo& hero);
    void showPreview(ClientHeroInfo::Growth next);
    void runBar(ClientHeroInfo::Growth from, ClientHeroInfo::Growth to);
    void onSureButtonClicked();

    DetailGrid<HeroUpgreadItemCell, int> m_books{ui, "m_pListView", 5};
    AmountChooser m_count{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t count) {
            onCount(count);
        }};
    int m_book = 0;
    int64_t m_usable = 0;      // of the chosen books, until he has learned all that he can now
    bool m_hasChosen = false;  // how many, since he asked
    bool m_isChoosing = false; // another kind: how many there are changes without anybody's wish
    ClientHeroInfo::Growth m_shown{0, 0};
    int m_level = 0, m_exp = 0, m_power = 0, m_soldiers = 0; // as the server last told
};

// A hero to read an item's book to.
class HeroAddExpCell final : public CellTemplate {
public:
    HeroAddExpCell() : CellTemplate("ui/hero_bag_exp_1.csb") {}
    void show(int hero);
};

class HeroAddExpUI final : public UniqueDialog<HeroAddExpUI, int> { // the item
public:
    HeroAddExpUI() : UniqueDialog({.layout = "ui/hero_bag_exp.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& item) override;

private:
    void update();
    void read(int hero);
    DetailGrid<HeroAddExpCell, int> m_heroes{ui, "m_pListView", 4};
};
