#pragma once
#include "UI/Map/Models/MapBaseModel.h"

#include <array>
#include <vector>

// The player's castle while he looks for a new place, or a building of his league: it follows the finger, green where it
// may stand, red where not.
class MapCastleMovingModel final : public MapBaseModel {
public:
    explicit MapCastleMovingModel(int territory);
    ~MapCastleMovingModel() override;
    void bindController() override;
    void show(const MapObject&) override {} // it is no object yet
    void setPos(int x, int y);

private:
    static constexpr int kMarked = 2; // tiles of each side, however large it is
    std::array<bool, kMarked * kMarked> getFree() const;
    void arrangeTiles();
    void showFree();
    void showCost();
    void showReaches();
    void onMoveCastle();
    void onCreateGuildBuilding();
    const int m_territory, m_side; // 0: the castle; tiles
    int m_x = -1, m_y = -1;
    std::vector<Ref<Node>> m_reaches; // of a tower, and of those that stand: they may not touch
};
