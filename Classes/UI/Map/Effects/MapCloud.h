#pragma once
#include "Engine/Scene/Node.h"

// One cloud after the other drifts over the map, wherever the player looks.
class MapCloud final : public Node {
public:
    MapCloud();

private:
    void drift();
};
