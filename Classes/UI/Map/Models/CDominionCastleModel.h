#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// A dominion: the castle that leagues fight over, with its owner.
class CDominionCastleModel final : public MapBaseModel {
public:
    CDominionCastleModel() : MapBaseModel("scene/map_select_grid_3.csb") {}
    void show(const MapObject& object) override;
};
