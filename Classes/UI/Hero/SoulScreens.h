#pragma once
#include "Logic/Hero/CSoulManager.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

#include <set>

// A soul in a grid.
class SoulCell final : public CellTemplate {
public:
    SoulCell() : CellTemplate("ui/soul_item_cell.csb") {}
    void show(int uid);
    void setSelected(bool selected) { ui.show("m_pImgHighlightFrame", selected); }
};

struct SSoulPlace {
    int hero = 0, slot = 0;
    int worn = 0; // uid of the soul that is there; 0: none
};

// The souls that fit into a hero's place. The chosen one is confirmed on a page of its own.
class SoulChoice {
public:
    explicit SoulChoice(Controls& ui);
    SoulChoice(const SoulChoice&) = delete;
    void open(const SSoulPlace& place);
    void update();
    bool isDone(const CMSG_HERO_SOUL_EMBED_RESULT& news); // the place has what he wants there
    const SSoulPlace& place() const { return m_place; }

private:
    void use();
    bool hasSameKind(const ClientHeroSoulInfo& soul) const; // in another place
    Controls& m_ui;
    DetailGrid<SoulCell, int> m_souls;
    SSoulPlace m_place;
};

class SoulUse final : public UniqueDialog<SoulUse, SSoulPlace> { // for a free place
public:
    SoulUse() : UniqueDialog({.layout = "ui/hero_soul_use.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SSoulPlace& place) override { m_choice.open(place); }

private:
    SoulChoice m_choice{ui};
};

class SoulChange final : public UniqueDialog<SoulChange, SSoulPlace> { // in place of the one that is worn
public:
    SoulChange() : UniqueDialog({.layout = "ui/hero_soul_change.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SSoulPlace& place) override;

private:
    void update();
    SoulChoice m_choice{ui};
    List m_effects{ui, "m_pListViewEffect"};
};

// What the hero gains and loses by it.
struct SSoulExchange : SSoulPlace {
    int chosen = 0;
};
class SetHeroSoulCheckUI final : public UniqueDialog<SetHeroSoulCheckUI, SSoulExchange> {
public:
    SetHeroSoulCheckUI() : UniqueDialog({.layout = "ui/ui5_dragon_5.csb", .level = 20, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SSoulExchange& exchange) override;

private:
    void changeSoul();
    List m_lines{ui, "m_pListView"};
};

// A soul that another one may feed on.
class SoulSelectItem final : public CellTemplate {
public:
    SoulSelectItem() : CellTemplate("ui/soul_select_item.csb") {}
    void show(int uid);
};

// One soul grows by others.
class SoulUpgrade final : public UniqueDialog<SoulUpgrade, int> { // uid
public:
    SoulUpgrade() : UniqueDialog({.layout = "ui/hero_soul_up_lv.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& uid) override;
    bool isChosen(int uid) const { return m_chosen.count(uid); }

private:
    struct Growth {
        int level = 0;
        int64_t exp = 0;
    };
    void setHoldSoulInfo();
    bool isFull() const;
    void toggle(int uid);
    void selectBelow(int grade); // 0: none
    void updatePreview();
    Growth growthBy(int64_t exp) const;
    int64_t chosenExp() const;
    void upgrade();

    DetailGrid<SoulSelectItem, int> m_souls{ui, "m_pLayerBaglist", 5};
    List m_effects{ui, "m_pListViewBuffDes"};
    std::set<int> m_chosen;
};
