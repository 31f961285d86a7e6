#include "UI/Map/Effects/MapWaters.h"

#include "App/CSystemEnvironment.h"
#include "Engine/Widgets/ImageView.h"
#include "Render/ShaderMgr.h"
#include "Render/TMXTiledMap.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Map/MapGround.h"

#include <random>

MapWaters::MapWaters(const vellow::TMXTiledMap& map, int margin)
{
    constexpr char kEffects[] = "effect"; // a group of the map, and the table's part for it
    const auto* group = map.getObjectGroup(kEffects);
    const auto* looks = Map_hide_blockXml::singleton().getHeadByKey(kEffects);
    if (!group || !looks) return;
    const float side = map.getTileSize().h;
    for (const TmxMap::Object& object : group->objects) {
        const auto* look = looks->getCellByKey(object.tile);
        if (!look) continue;
        // It stands on the lower corner of its tile.
        const float up = object.box.h / 2 / side + 0.5f + float(margin);
        m_places.push_back(
            {look, {object.box.x / side - up, object.box.y / side - up}, {object.box.w, object.box.h}, {}});
    }
    listen(KingdomMapView::singleton().moved, [this](Vec2 centre) { lookAt(centre); });
    listen<bool>("PARTICLE_SYSTEM_CHANGE_STATE", [this](bool) {
        const Vec2 here = std::exchange(m_last, kNowhere);
        if (here != kNowhere) lookAt(here);
    });
}

void MapWaters::lookAt(Vec2 centre)
{
    constexpr float kNear = 14, kStep = 1; // tiles
    if (centre.distance(m_last) < kStep) return;
    m_last = centre;
    const bool plays = CSystemEnvironment::singleton().isOpenParticleSyetem();
    for (Place& place : m_places) {
        const bool isNear = plays && place.tile.distance(centre) < kNear;
        if (isNear == bool(place.shown)) continue;
        if (!isNear) {
            std::exchange(place.shown, {})->removeFromParent();
            continue;
        }
        place.shown = create(place);
        place.shown->setPosition(MapGround::singleton().toNode(place.tile));
        addChild(place.shown);
    }
}

Ref<Node> MapWaters::create(const Place& place)
{
    constexpr int kWater = 10;
    static std::minstd_rand s_random;
    const auto& effects = place.look->EffectID;
    if (place.look->Type != kWater) {
        auto dust = make<Node>();
        if (!effects.empty()) IEffect::createFromID(effects[s_random() % effects.size()], dust.get());
        return dust;
    }
    auto water = make<ImageView>();
    water->setPicture(place.look->ImagePath);
    water->setContentSize(place.size);
    water->setAnchorPoint({0.5f, 0.5f});
    water->setTouchEnabled(false);
    ShaderMgr::singleton().setOutcityUVWaterEffectShader(water.get());
    if (IEffect* splash = effects.empty() ? nullptr : IEffect::createFromID(effects[0], water.get())) {
        splash->setPosition({place.size.w / 2, place.size.h / 2});
        splash->setScale(2);
    }
    return water;
}
