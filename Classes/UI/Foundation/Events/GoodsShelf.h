#pragma once
#include "UI/Foundation/Events/OfferCell.h"
#include "UI/Foundation/Lists/List.h"

// One good of a shop: picture, how many are left, and the price as the button that buys it.
class GoodsCell final : public IBaseUIComponent {
public:
    GoodsCell() : IBaseUIComponent("ui/goods_cell.csb") {}
    void bindController() override;
    void show(const SOffer& offer);

private:
    void bindPicture();
    void buy() const;
    SOffer m_offer;
};

// Four of them side by side, below a name if it has one.
struct SShelf {
    std::string name = {}; // a text id
    std::vector<SOffer> goods = {};
};
class GoodsShelf final : public IBaseUIComponent {
public:
    GoodsShelf() : IBaseUIComponent("ui/goods_shelf.csb") {}
    void show(const SShelf& shelf);
};
class GoodsShelfName final : public IBaseUIComponent {
public:
    GoodsShelfName() : IBaseUIComponent("ui/goods_shelf_name.csb") {}
    void show(const std::string& textId) { ui.text("m_pTextName", textId); }
};

void showKeeper(Controls& ui, const char* picture); // who sells them, at "node_spine"

std::vector<SShelf> toShelves(const std::vector<SOffer>& goods);
void fillShelves(List& list, const std::vector<SShelf>& shelves);
