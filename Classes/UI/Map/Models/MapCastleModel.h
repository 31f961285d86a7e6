#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// A player's city: the castle of its level or skin, name with league tag, shield and fire.
class MapCastleModel final : public MapBaseModel {
public:
    MapCastleModel() : MapBaseModel("scene/map_select_grid_2.csb") {}
    void show(const MapObject& object) override;
    static std::string getCityIcon(int level, int skin);
};
