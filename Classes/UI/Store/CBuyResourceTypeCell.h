#pragma once
#include "Protocol/ItemShopMsg.h"
#include "UI/Foundation/IBaseUIComponent.h"

// An item that gives what is missing, in a list: used when the player has it, else bought.
struct SShopUse {
    ItemShopInfo good;
    std::function<void(int item)> use = {}; // in place of the question how many
};
class CBuyResourceTypeCell final : public IBaseUIComponent {
public:
    CBuyResourceTypeCell() : IBaseUIComponent("ui/shop_resources_cell.csb") {}
    void show(const SShopUse& offer);
};
