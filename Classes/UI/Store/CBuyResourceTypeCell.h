#pragma once
#include "Protocol/Store/ItemShopMsg.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/Lists/List.h"

// An item that gives what is missing, in a list: used when the player has it, else bought. One that is missing itself
// is only bought.
struct SShopUse {
    ItemShopInfo good;
    std::function<void(int item)> use = {}; // of a single one, in place of the question how many
    int64_t missing = 0;
};
class CBuyResourceTypeCell : public IBaseUIComponent {
public:
    explicit CBuyResourceTypeCell(const char* layout = "ui/shop_resources_cell.csb")
        : IBaseUIComponent(layout)
    {
    }
    void show(const SShopUse& offer);
};

// All that a kind of the item shop has against a lack: a month card if it is offered, gift packs that bring it, items.
void fillWithHelp(List& list, int shopType, int64_t missing, int card = 0);
