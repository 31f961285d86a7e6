#pragma once
#include "UI/Foundation/IBaseUIComponent.h"

// A gift pack in a list of goods, with its price. A tap shows what is in it and sells it.
class CBuyPackageTypeCell final : public IBaseUIComponent {
public:
    CBuyPackageTypeCell() : IBaseUIComponent("ui/shop_package_cell.csb") {}
    void show(int packType);
};
