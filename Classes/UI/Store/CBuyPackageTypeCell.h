#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A gift pack in a list of goods, as the item that the item shop has for it. A tap shows what is in it and sells it.
class CBuyPackageTypeCell : public IBaseUIComponent {
public:
    explicit CBuyPackageTypeCell(const char* layout = "ui/shop_package_cell.csb") : IBaseUIComponent(layout) {}
    void show(int packType);

protected:
    void showPack(int packType, const std::function<void()>& tapped);
};

// Those of a page of packs, in its order. One that is being bought stays until the goods have come: no other one comes
// under the finger.
std::vector<int> packsInList(int page);

// In the gift shop it tells its gold, and a tap buys it.
class CGiftShopPackageCell final : public CBuyPackageTypeCell {
public:
    CGiftShopPackageCell() : CBuyPackageTypeCell("ui/gift_shop_package_cell.csb") {}
    void show(int packType);
};

// A card that pays a resource every day, above the goods that bring the same.
class CBuyPackageWeekCardCell final : public IBaseUIComponent {
public:
    CBuyPackageWeekCardCell() : IBaseUIComponent("ui/shop_resources_week_card_cell.csb") {}
    void show(int card);
};

// A pack as a small picture with its name, on screens of other features.
class CGiftPackIcon final : public IBaseUIComponent {
public:
    CGiftPackIcon() : IBaseUIComponent("ui/gift_shop_cell_icon.csb") {}
    void show(int packType);
};
