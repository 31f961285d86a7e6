#pragma once
#include "Base/Listening.h"
#include "UI/Foundation/IBaseUIComponent.h"

// The end of the kingdom: a line along its border, darkness beyond it, and near the view arrows to the neighbours. The
// arrows lie in the flat layer, where they can be tapped.
class MapEdges final : public Node, Listening {
public:
    explicit MapEdges(Node& ground);

private:
    void addBorder(Node& ground);
    void follow(Vec2 centre);
    std::array<Ref<IBaseUIComponent>, 4> m_arrows;
    std::vector<Ref<Node>> m_shades;
};
