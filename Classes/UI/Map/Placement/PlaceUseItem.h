#pragma once
#include "UI/Bag/CBagItemShopAllUI.h"
#include "UI/Foundation/Growth/DetailGrid.h"

// What the player may put up on a tile of the map: the chosen thing tells what it does, and its button puts it up.
class PlaceUseItem final : public UniqueDialog<PlaceUseItem, Vec2> { // the tile
public:
    PlaceUseItem() : UniqueDialog({.layout = "ui/place_use_item.csb"}) {}
    void bindController() override;
    void initData(const Vec2& tile) override;
    static std::vector<int> getItems(); // the fewest first

private:
    void updateItems();
    void putUp();
    DetailGrid<BagItemCell, int> m_items{ui, "m_pLayerBaglist", 5};
};
