#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// What a player has put up on the map, and the work on it.
class MapPlacementModel final : public MapBaseModel {
public:
    enum State { None = -1, Stands, IsPutUp, IsTakenDown };
    MapPlacementModel() : MapBaseModel("scene/map_placement_1.csb") {}
    void show(const MapObject& object) override;
    void updateState(State state);

private:
    State m_state = None;
};
