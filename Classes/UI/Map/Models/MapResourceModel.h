#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// A field that marches gather: its level, and whose flag flies there.
class MapResourceModel final : public MapBaseModel {
public:
    MapResourceModel() : MapBaseModel("scene/resource.csb") {}
    void show(const MapObject& object) override;
};
