#pragma once
#include "Base/Listening.h"
#include "Engine/Scene/Node.h"
#include "Logic/Map/FortRange.h"

#include <map>

struct MapObject;

// How far a tower reaches, as a circle on the ground. Null: it can't be shown.
Node* showReach(Node& ground, const struct MapSquare& tower, int range, bool isOwn);

// Lines on the ground around the land of each fort that is known: blue for the player's league, red for others. They are
// drawn anew when the land or its owner changes.
class MapRanges final : public Node, Listening {
public:
    MapRanges();

private:
    struct Shown {
        FortRange range;
        bool isOwn = false;
        Ref<Node> lines;
    };
    void onChanged(const MapObject& building);
    void update(const MapObject& fort);
    std::map<int64_t, Shown> m_shown;
};
