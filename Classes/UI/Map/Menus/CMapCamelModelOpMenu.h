#pragma once
#include "UI/Map/Menus/MenuInfos.h"

// Around a camel: an arrow for each direction in which it can be driven, with the city that lies there.
class CMapCamelModelOpMenu final : public IBaseUIComponent {
public:
    CMapCamelModelOpMenu() : IBaseUIComponent("scene/camel_1.csb") {}
    void show(const MapObject& camel);

private:
    void showArrow(int direction, const struct SLocateCamelCity& city);
};
