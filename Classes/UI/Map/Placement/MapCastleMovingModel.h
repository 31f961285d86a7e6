#pragma once
#include "UI/Map/Models/MapBaseModel.h"

#include <array>
#include <vector>

// The player's castle while he looks for a new place, or a building of his league: it follows the finger, green where it
// may stand, red where not.
class MapCastleMovingModel final : public MapBaseModel {
public:
    explicit MapCastleMovingModel(int territory) : MapBaseModel("scene/castle_2.csb"), m_territory(territory)
    {
    }
    ~MapCastleMovingModel() override;
    void bindController() override;
    void show(const MapObject&) override {} // it is no object yet
    void setPos(int x, int y);

private:
    static constexpr int kSide = 2; // tiles
    std::array<bool, kSide * kSide> getFree() const;
    void showCost();
    void showReaches();
    void onMoveCastle();
    void onCreateGuildBuilding();
    int m_territory = 0; // 0: the castle
    int m_x = -1, m_y = -1;
    std::vector<Ref<Node>> m_reaches; // of a tower, and of those that stand: they may not touch
};
