#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Where the materials of a forge come from: packs of the shop, and boxes that the player has.
struct SMatShop {
    enum Kind { Pieces, Gems, Materials, Steel } kind = Pieces;
    int type = 1; // of the piece or material
};
class LordEquipMatShop final : public UniqueDialog<LordEquipMatShop, SMatShop> {
public:
    LordEquipMatShop() : UniqueDialog({.layout = "ui/lord_equip_mat_shop.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SMatShop& shop) override;
    void refreshUI();

private:
    List m_sources{ui, "m_pListView"};
};

// What a box may give. Materials of one type share a row, with the qualities that they may have.
struct DropItemShowInfo {
    enum Kind { Resource = 1, Item, MaterialType } kind = Item;
    int id = 0;
    int64_t count = 0;
    int item = 0; // shown for a type
    std::vector<int> qualities = {};
};
std::vector<DropItemShowInfo> contentOfBox(int box);
class LordEquipMatBoxInfoUI final : public UniqueDialog<LordEquipMatBoxInfoUI, int> { // the box
public:
    LordEquipMatBoxInfoUI()
        : UniqueDialog({.layout = "ui/lord_equip_mat_boxInfo.csb", .level = 20, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& box) override;

private:
    List m_content{ui, "m_pListView"};
};
