#include "UI/Map/Effects/MapRanges.h"

#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/ImageView.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapFriends.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/MapGround.h"

#include <cmath>
#include <numbers>

Node* showReach(Node& ground, const MapSquare& tower, int range, bool isOwn)
{
    constexpr int kReach = 1160, kUsual = 5; // an effect, and the range for which it is made
    IEffect* effect = IEffect::createFromID(kReach, &ground, isOwn ? "blue" : "red");
    if (!effect) return nullptr;
    effect->setPosition(MapGround::singleton().toNode(tower.centre()));
    effect->setScale(float(range) / kUsual);
    return effect;
}

MapRanges::MapRanges()
{
    KingdomMap& map = KingdomMap::singleton();
    listen(map.objectChanged, [this](const MapObject& object) {
        if (object.kind == MapKind::LeagueBuilding) onChanged(object);
    });
    listen(map.objectGone, [this](const MapObject& object, KingdomMap::Gone) {
        if (const auto shown = m_shown.extract(object.id)) shown.mapped().lines->removeFromParent();
        if (object.kind == MapKind::LeagueBuilding) onChanged(object); // its neighbours have more land now
    });
    const auto recolour = [this] {
        for (const auto& [id, shown] : std::map(m_shown))
            if (const MapObject* fort = KingdomMap::singleton().getObjects().find(id)) update(*fort);
    };
    listen(LeagueDataManager::singleton().left, recolour);
    listen(LeagueDataManager::singleton().ownerInfoCame, recolour);
    listen(map.cleared, [this] {
        m_shown.clear();
        removeAllChildren();
    });
}

void MapRanges::onChanged(const MapObject& building)
{
    constexpr int kReach = 40;
    const MapSquare& at = building.tiles;
    KingdomMap::singleton().getObjects().eachIn(
        at.x - kReach, at.y - kReach, at.x + kReach, at.y + kReach, [this](const MapObject& object) {
            if (object.kind == MapKind::LeagueBuilding) update(object);
        });
}

// A border runs where a tile belongs to the fort and the next one does not.
static void addBorder(Node& lines, const FortRange& range, Color colour)
{
    constexpr float kWidth = 22;
    const MapGround& ground = MapGround::singleton();
    const auto add = [&](Vec2 from, Vec2 to) {
        const Vec2 a = ground.toNode(from - Vec2{0.5f, 0.5f}), way = ground.toNode(to - Vec2{0.5f, 0.5f}) - a;
        auto line = make<ImageView>();
        line->setPicture("map/land_border.png");
        line->setContentSize({way.length(), kWidth});
        line->setAnchorPoint({0, 0.5f});
        line->setPosition(a);
        line->setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
        line->setColor(colour);
        line->setTouchEnabled(false);
        lines.addChild(line);
    };
    for (int row = 0; row <= range.side;
         ++row) // both directions at once; a stretch ends where the border does
        for (int step = 0, across = -1, down = -1; step <= range.side; ++step) {
            const int x = range.x, y = range.y;
            const bool isAcross =
                step < range.side && range.has(x + step, y + row) != range.has(x + step, y + row - 1);
            const bool isDown =
                step < range.side && range.has(x + row, y + step) != range.has(x + row - 1, y + step);
            if (isAcross && across < 0) across = step;
            if (isDown && down < 0) down = step;
            if (!isAcross && across >= 0) {
                add({float(x + across), float(y + row)}, {float(x + step), float(y + row)});
                across = -1;
            }
            if (!isDown && down >= 0) {
                add({float(x + row), float(y + down)}, {float(x + row), float(y + step)});
                down = -1;
            }
        }
}

void MapRanges::update(const MapObject& fort)
{
    const FortRange range = FortRange::of(fort);
    if (!range.side) return;
    const bool isOwn = MapFriends::isOwnLeague(int64_t(fort.as<SLeagueBuildSynInfoBase>()->ownerLeagueId));
    Shown& shown = m_shown[fort.id];
    if (shown.lines && shown.range == range && shown.isOwn == isOwn) return;
    if (shown.lines) shown.lines->removeFromParent();
    shown = {range, isOwn, make<Node>()};
    shown.lines->setCascadeOpacity(true);
    const Color colour = isOwn ? Color{90, 190, 255, 255} : Color{255, 90, 70, 255};
    addBorder(*shown.lines, range, colour);
    const Vec2 middle = MapGround::singleton().toNode(fort.tiles.centre());
    auto wave = make<Node>(), lines = make<Node>(); // from the fort to its border
    wave->setPosition(middle);
    wave->setCascadeOpacity(true);
    lines->setPosition(Vec2() - middle);
    lines->setCascadeOpacity(true);
    addBorder(*lines, range, colour);
    wave->addChild(lines);
    wave->setScale(0);
    constexpr float kSec = 5;
    wave->runAction(act::repeatForever(act::sequence(
        act::together(act::scaleTo(kSec, 1), act::fadeTo(kSec, 200)), act::call([wave = wave.get()] {
            wave->setScale(0);
            wave->setOpacity(255);
        }))));
    shown.lines->addChild(wave);
    addChild(shown.lines);
}
