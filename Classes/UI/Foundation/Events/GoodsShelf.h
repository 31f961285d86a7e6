#pragma once
#include "UI/Foundation/Events/OfferCell.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Lists/List.h"

// One good of a shop: picture, how many are left, and the price as the button that buys it.
class GoodsCell : public IBaseUIComponent {
public:
    static constexpr const char* kShelf = "ui/goods_shelf.csb";
    explicit GoodsCell(const char* layout = "ui/goods_cell.csb") : IBaseUIComponent(layout) {}
    void bindController() override;
    void show(const SOffer& offer);

private:
    void bindPicture();
    void buy();
    SOffer m_offer;
};

class NamedGoodsCell final : public GoodsCell {
public:
    static constexpr const char* kShelf = "ui/goods_shelf_named.csb";
    NamedGoodsCell() : GoodsCell("ui/goods_cell_named.csb") {}
};

// Four of them side by side, below a name if it has one.
struct SShelf {
    std::string name = {}; // a text id
    std::vector<SOffer> goods = {};
};
template <class Cell>
class ShelfOf final : public IBaseUIComponent {
public:
    ShelfOf() : IBaseUIComponent(Cell::kShelf) {}
    void show(const SShelf& shelf);
};
using GoodsShelf = ShelfOf<GoodsCell>;
using NamedGoodsShelf = ShelfOf<NamedGoodsCell>;
class GoodsShelfName final : public IBaseUIComponent {
public:
    GoodsShelfName() : IBaseUIComponent("ui/goods_shelf_name.csb") {}
    void show(const std::string& textId) { ui.text("m_pTextName", textId); }
};

void showKeeper(Controls& ui, const char* picture); // who sells them, at "node_spine"

std::vector<SShelf> toShelves(const std::vector<SOffer>& goods);
template <class Shelf = GoodsShelf>
void fillShelves(List& list, const std::vector<SShelf>& shelves)
{
    Refill rows(list);
    for (const SShelf& shelf : shelves) {
        if (!shelf.name.empty()) rows.add<GoodsShelfName>(shelf.name);
        rows.add<Shelf>(shelf);
    }
}
