#pragma once
#include "Base/Listening.h"
#include "Config/Xml/WorldMap.h"
#include "Engine/Scene/Node.h"

namespace vellow {
class TMXTiledMap;
}

// What moves on the land itself: waves on its waters, dust over its sands. The drawn map says where; only what is near
// the player plays.
class MapWaters final : public Node, Listening {
public:
    MapWaters(const vellow::TMXTiledMap& map, int margin);

private:
    struct Place {
        const Map_hide_blockXml::Cell* look;
        Vec2 tile;
        Size size;
        Ref<Node> shown;
    };
    void lookAt(Vec2 centre);
    static Ref<Node> create(const Place& place);
    std::vector<Place> m_places;
    static constexpr Vec2 kNowhere{-100, -100};
    Vec2 m_last = kNowhere;
};
