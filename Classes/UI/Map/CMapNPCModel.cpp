/*
 * Moves figures over the map in an endless change of pauses and legs, and keeps a few of them near
 * the view. startRun places a walker; from then on wait and run start each other through actions
 * at the end of each pause or leg. MapWalkers::follow drops those too far from the centre and now
 * and then adds one, while clear removes them all.
 */
#include "UI/Map/CMapNPCModel.h"

#include "Config/Model.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Map/MapRules.h"
#include "Render/RenderMgr.h"
#include "UI/Map/MapGround.h"

#include <cmath>
#include <random>

static std::minstd_rand s_random;

static int anyOf(int from, int to)
{
    // Both ends are included, so an index needs the size less one as its upper end.
    return std::uniform_int_distribution(from, to)(s_random);
}

static float anyPart()
{
    return std::uniform_real_distribution<float>(0, 1)(s_random);
}

CMapNPCModel::CMapNPCModel(int index)
{
    constexpr int kEagle = 9102; // a kind of figure
    const auto* info = CModelConfig::singleton().getNPCInfo(index);
    // An unknown row leaves the node without a figure, and run() then returns at once and starts
    // no action.
    if (!info) return;
    const auto figure = make<CSoldier>(info->actId);
    m_isEagle = info->actId == kEagle;
    m_figure = figure.get();
    figure->setScale(info->Scale);
    // The eagle's picture is raised by 160, but the node itself stays at its place on the ground,
    // from which the distances are measured.
    figure->setPosition({info->Offset.x, info->Offset.y + (m_isEagle ? 160 : 0)});
    RenderMgr::singleton().SetUpNode(*this);
    addChild(figure);
}

void CMapNPCModel::startRun(Vec2 tile)
{
    m_tile = tile;
    setPosition(MapGround::singleton().toNode(tile));
    // After setPosition, as the order is taken from the position.
    sort();
    stopAllActions();
    // About 60 of 100 begin with a pause, so they don't all set off together.
    anyPart() > 0.4f ? wait() : run();
}

void CMapNPCModel::wait()
{
    if (m_isEagle || !m_figure) return run();
    m_figure->setAnimationName("idle", -1);
    // A pause lasts 3 to 10 seconds.
    runAction(act::sequence(act::delay(3 + 7 * anyPart()), act::call([this] { run(); })));
}

Vec2 CMapNPCModel::nextTile()
{
    static constexpr std::pair<int, int> kFlights[] = {{-1, -2}, {0, -2}, {1, -2}, {-2, -1}, {0, -1}, {2, -1},
                                                       {-2, 0},  {-1, 0}, {1, 0},  {2, 0},   {-2, 1}, {0, 1},
                                                       {2, 1},   {-1, 2}, {0, 2},  {1, 2}};
    const int x = int(m_tile.x), y = int(m_tile.y);
    if (m_isEagle) {
        // The first call has no heading and picks one. The second keeps it without fail, and from
        // the third on chance decides; whenever a new one is picked, this starts over.
        m_keepsHeading = m_heading >= 0 && (!m_keepsHeading || anyOf(0, 1)); // a new one always for two legs
        if (!m_keepsHeading) m_heading = anyOf(0, int(std::size(kFlights)) - 1);
        const auto [dx, dy] = kFlights[m_heading];
        return {float(x + dx), float(y + dy)};
    }
    // Looks at the 24 tiles around him, up to two away. Only the target is checked, not the way to
    // it.
    std::vector<Vec2> free;
    for (int dy = -2; dy <= 2; ++dy)
        for (int dx = -2; dx <= 2; ++dx)
            if ((dx || dy) && MapRules::checkPlacable(x + dx, y + dy))
                free.push_back({float(x + dx), float(y + dy)});
    // Shut in on all sides, he goes three tiles along one axis unchecked, which takes him beyond
    // the tiles just searched.
    if (free.empty()) return anyOf(0, 1) ? Vec2{float(x + 3), float(y)} : Vec2{float(x), float(y + 3)};
    return free[size_t(anyOf(0, int(free.size()) - 1))];
}

void CMapNPCModel::run()
{
    if (!m_figure) return;
    const MapGround& ground = MapGround::singleton();
    // Up to 0.6 of a tile is added so that walkers don't stand in a grid. nextTile cuts the
    // fraction off again, so it does not add up.
    const Vec2 to = nextTile() + (m_isEagle ? Vec2() : Vec2{anyPart() * 0.6f, anyPart() * 0.6f});
    // A walker takes 4 seconds for a tile and an eagle 2: two tiles are 8 seconds or 4.
    const float seconds = m_tile.distance(to) * (m_isEagle ? 2.f : 4.f);
    m_tile = to;
    // The angle comes from positions on the map's node, not from tiles, so the figure faces the
    // way it is seen to move.
    const Vec2 at = ground.toNode(to), way = at - getPosition();
    m_figure->setAngle(std::atan2(way.y, way.x));
    m_figure->setAnimationName("run", -1);
    runAction(act::sequence(act::moveTo(seconds, at), act::call([this] {
                                sort();
                                wait();
                            })));
}

void CMapNPCModel::sort()
{
    constexpr int kAboveAll = 9;
    const MapGround& ground = MapGround::singleton();
    // An eagle's order does not depend on where it is. A walker's is set anew at the end of each
    // leg.
    setLocalZOrder(m_isEagle ? ground.zOrderAt({}) + kAboveAll : ground.zOrderAt(getPosition()));
}

// All of them

void MapWalkers::follow(Node& ground, Vec2 centre)
{
    constexpr size_t kMost = 4;
    // Newcomers appear 10 tiles from the centre, well inside the 16 at which they are removed;
    // otherwise the next call could take them away again.
    constexpr float kFar = 16, kBeside = 10; // tiles
    const MapGround& map = MapGround::singleton();
    std::erase_if(m_walkers, [&](const Ref<CMapNPCModel>& walker) {
        if (map.toTile(walker->getPosition()).distance(centre) < kFar) return false;
        walker->removeFromParent();
        return true;
    });
    const int kinds = CModelConfig::singleton().getNPCTotal();
    // At most one comes per call, with a chance of one in four, and none once there are four.
    if (m_walkers.size() >= kMost || kinds < 1 || anyPart() > 0.25f) return;
    const float angle = anyPart() * 6.28f;
    // A full turn is about 6.28: with the centre at 100, 100 an angle of 0 gives the tile 110,
    // 100.
    const Vec2 tile = centre + Vec2{std::cos(angle), std::sin(angle)} * kBeside;
    if (!MapRules::checkPlacable(int(tile.x), int(tile.y))) return;
    const auto walker = make<CMapNPCModel>(anyOf(1, kinds));
    ground.addChild(walker);
    walker->startRun(tile);
    m_walkers.push_back(walker);
}

void MapWalkers::clear()
{
    for (const auto& walker : m_walkers)
        walker->removeFromParent();
    m_walkers.clear();
}
