#pragma once
#include "Engine/Core/Geometry.h"
#include "Render/CSoldier.h"

// Somebody who walks about on the kingdom map, or an eagle above it. He needs no reason.
class CMapNPCModel final : public Node {
public:
    explicit CMapNPCModel(int index); // a row of the model table, from 1
    void startRun(Vec2 tile);         // from there on, until he leaves the map
    bool isEagle() const { return m_isEagle; }

private:
    void wait();
    void run();
    void sort();
    Vec2 nextTile();
    CSoldier* m_figure = nullptr;
    Vec2 m_tile;
    int m_heading = -1; // an eagle's, which it keeps for a while
    bool m_isEagle = false, m_keepsHeading = false;
};

// The few of them near the view: who is left behind goes, others come from beside it.
class MapWalkers {
public:
    void follow(Node& ground, Vec2 centre); // after each move of the map
    void clear();

private:
    std::vector<Ref<CMapNPCModel>> m_walkers;
};
