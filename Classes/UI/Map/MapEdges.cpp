/*
 * Draws the border of the kingdom with dark strips outside it and runs the arrows that lead to
 * neighbouring kingdoms. The constructor lays border and strips on the ground once, then listens:
 * a move of the view goes to follow, which places or hides the arrows, and a change of server
 * shows or hides the strips. kEdges and m_arrows share their index, so their order and length must
 * agree. MapGround needs its layer before construction, since the corners are computed there and
 * then.
 */
#include "UI/Map/MapEdges.h"

#include "Config/Image.h"
#include "Config/Map.h"
#include "Engine/Widgets/ImageView.h"
#include "Logic/CUserManager.h"
#include "Render/TexRepeateSprite.h"
#include "UI/Map/CMapSwitchUI.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"
#include "UI/Map/MapWays.h"

#include <cmath>
#include <numbers>

static constexpr float kLast = KingdomMap::kSide - 1;

struct Edge {
    const char* picture;
    bool isMirrored;
    int MapNeighbourConfig::Info::*neighbour;
    Vec2 (*nearest)(Vec2 tile); // the point of the edge beside it
    Vec2 (*landing)(Vec2 tile); // where one comes out over there
};
// landing keeps the coordinate along the edge and puts the other at the opposite end: from a
// centre at 3, 40, prevX comes out at kLast, 40.
static const Edge kEdges[] = {
    {"map_edge_arrow_1", false, &MapNeighbourConfig::Info::prevX,
     [](Vec2 t) {
         return Vec2{0, t.y};
     },
     [](Vec2 t) {
         return Vec2{kLast, t.y};
     }},
    {"map_edge_arrow_1", true, &MapNeighbourConfig::Info::prevY,
     [](Vec2 t) {
         return Vec2{t.x, 0};
     },
     [](Vec2 t) {
         return Vec2{t.x, kLast};
     }},
    {"map_edge_arrow_2", true, &MapNeighbourConfig::Info::nextY,
     [](Vec2 t) {
         return Vec2{t.x, kLast};
     },
     [](Vec2 t) {
         return Vec2{t.x, 0};
     }},
    {"map_edge_arrow_2", false, &MapNeighbourConfig::Info::nextX,
     [](Vec2 t) {
         return Vec2{kLast, t.y};
     },
     [](Vec2 t) {
         return Vec2{0, t.y};
     }},
};

static int neighbourOf(const Edge& edge) // of the kingdom that is looked at; 0: there is none to look at
{
    const auto* info = MapNeighbourConfig::singleton().getInfo(KingdomMap::singleton().getCurrentServer());
    const int id = info ? info->*edge.neighbour : 0;
    const auto* server = CUserManager::singleton().getServerInfo(id);
    // A missing config, an unknown server and a locked view all give 0, which hides the arrow in
    // follow and makes a tap do nothing.
    return server && !server->viewLocked ? id : 0;
}

MapEdges::MapEdges(Node& ground)
{
    addBorder(ground);
    for (size_t i = 0; i < m_arrows.size(); ++i) {
        const Edge& edge = kEdges[i];
        m_arrows[i] = makeCell<IBaseUIComponent>("ui/map_edge_arrow.csb");
        if (!m_arrows[i]) continue;
        Controls& ui = m_arrows[i]->ui;
        ui.image("m_pImgArrow", CImagePathConfig::singleton().getPath(edge.picture));
        if (Node* arrow = ui.find(Name<>("m_pImgArrow"))) arrow->setScale(edge.isMirrored ? -1 : 1, 1);
        // edge refers into the static table, so it outlives the constructor. Centre and neighbour
        // are read at the tap, as both may have changed since the arrow was made.
        ui.click("m_pBtnGo", [&edge] {
            const Vec2 to = edge.landing(KingdomMapView::singleton().getCenterPos());
            if (const int server = neighbourOf(edge)) goToPlace({server, to});
        });
        addChild(m_arrows[i]);
    }
    listen(KingdomMapView::singleton().moved, [this](Vec2 centre) { follow(centre); });
    const auto showShades = [this] { // another kingdom ends as it is drawn
        for (const Ref<Node>& shade : m_shades)
            shade->setVisible(KingdomMap::singleton().isSelfServer());
    };
    listen(KingdomMap::singleton().serverChanged, showShades);
    showShades(); // a war's land is built when it is looked at already
}

void MapEdges::addBorder(Node& ground)
{
    constexpr float kWidth = 30, kDark = 6000; // beyond the border, on the ground
    const MapGround& map = MapGround::singleton();
    // toNode gives the middle of a tile, so half a tile more reaches the outer corners: tile 0
    // ends at -0.5.
    const Vec2 corners[] = {// left, top, right, bottom
                            map.toNode({-0.5f, kLast + 0.5f}), map.toNode({-0.5f, -0.5f}),
                            map.toNode({kLast + 0.5f, -0.5f}), map.toNode({kLast + 0.5f, kLast + 0.5f})};
    for (int i = 0; i < 4; ++i) {
        const Vec2 from = corners[i], to = corners[(i + 1) % 4], before = corners[(i + 3) % 4];
        // out carries on the direction of the edge before, which past this corner leads away from
        // the map.
        const Vec2 along = to - from, out = from - before;
        const float length = along.length();
        // Each strip begins at a corner, reaches beyond the next one, and leans as the edge before it: they fit together.
        const Vec2 u = along * (1 + kDark / length), v = out * (kDark / out.length());
        auto dark = make<ImageView>();
        dark->setPicture("theme/shade.png");
        dark->setAnchorPoint({});
        dark->setContentSize({100, 100});
        dark->setTouchEnabled(false);
        Mat4 lean;
        // Maps the 100 by 100 picture onto the strip: its local point 100, 0 goes to u and 0, 100
        // goes to v.
        lean.m[0] = u.x / 100, lean.m[1] = u.y / 100, lean.m[4] = v.x / 100, lean.m[5] = v.y / 100;
        dark->setAdditionalTransform(&lean);
        dark->setPosition(from);
        ground.addChild(dark, 0);
        m_shades.push_back(dark);
        auto line = TexRepeateSprite::create(CImagePathConfig::singleton().getPath("World_line"));
        if (!line) continue;
        const Size picture = line->getContentSize();
        const float scale = kWidth / picture.h;
        line->setAnchorPoint({0, 0.5f});
        line->setScale(length / picture.w, scale);
        // Repeats the picture instead of stretching it. One 60 by 15 gets a scale of 2, so each
        // repeat is 120 long and a border of 1200 takes 10.
        line->setUVScale(length / (picture.w * scale), 1);
        line->setRotation(-std::atan2(along.y, along.x) * 180 / std::numbers::pi_v<float>);
        line->setPosition(from);
        ground.addChild(line, 0);
    }
}

static Vec2 besideButtons(Vec2 at) // they stand in columns at both sides, two of them below
{
    constexpr float kArrow = 60, kColumn = 96, kLow = 1356; // half of it; a low screen has two
    auto* hud = CMapSwitchUI::_getDialog();
    const Node* second = hud ? hud->ui.find(Name<>("m_pPanelBtnRight")) : nullptr;
    const Size view = hud ? hud->getContentSize() : Size();
    // Clamping a point out of view would pull its arrow back in beside the buttons.
    if (!second || at.x < -kArrow || at.x > view.w + kArrow) return at; // out of view
    const Rect box = second->getBoundingBox();
    const float edge = kArrow + kColumn * (at.y < box.y + box.h + kArrow || view.h < kLow ? 2.f : 1.f);
    // The max keeps the bounds in order: a view 400 wide with an edge of 252 would otherwise give
    // an upper bound of 148, and clamp is undefined for that.
    return {std::clamp(at.x, edge, std::max(edge, view.w - edge)), at.y};
}

void MapEdges::follow(Vec2 centre)
{
    constexpr float kSeen = 14, kCorner = 2; // tiles
    const MapGround& map = MapGround::singleton();
    // Keeps the arrows apart at a corner: with the centre at 0, 0 two of them would both fall on
    // 0, 0, but now they go to 0, 2 and 2, 0.
    const Vec2 beside{
        std::clamp(centre.x, kCorner, kLast - kCorner), std::clamp(centre.y, kCorner, kLast - kCorner)};
    for (size_t i = 0; i < m_arrows.size(); ++i) {
        if (!m_arrows[i]) continue;
        const Vec2 at = kEdges[i].nearest(beside);
        const bool isShown = at.distance(centre) < kSeen && neighbourOf(kEdges[i]);
        m_arrows[i]->setVisible(isShown);
        if (isShown) m_arrows[i]->setPosition(besideButtons(map.toScreen(map.toNode(at))));
    }
}
