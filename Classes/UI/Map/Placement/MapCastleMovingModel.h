#pragma once
#include "UI/Map/Models/MapBaseModel.h"

// The player's castle while he looks for a new place: it follows the finger, green where it may stand, red where not.
class MapCastleMovingModel final : public MapBaseModel {
public:
    MapCastleMovingModel() : MapBaseModel("scene/castle_2.csb") {}
    void bindController() override;
    void show(const MapObject&) override {} // it is no object yet
    void setPos(int x, int y);

private:
    static constexpr int kSide = 2; // tiles
    bool canPlace() const;
    void showCost();
    void onMoveCastle();
    int m_x = -1, m_y = -1;
};
