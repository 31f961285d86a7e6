#include "UI/Map/KingdomMapLine.h"

#include "Config/Image.h"
#include "Config/Map.h"
#include "Engine/Scene/Actions.h"
#include "UI/Map/MapGround.h"

#include <algorithm>
#include <cmath>
#include <numbers>

static constexpr float kWidth = 46; // of the strip, on the ground
static constexpr int kFlashTag = 18476799;

void KingdomMapLine::show(const ModelMarchInfo& march)
{
    const MapGround& ground = MapGround::singleton();
    m_march = march;
    const auto [from, to] = KingdomMap::singleton().getWay(march);
    m_from = ground.toNode(from);
    m_to = ground.toNode(to);
    if (!m_strip) {
        const std::string picture = CImagePathConfig::singleton().getPath("main_map_ore_bar_0");
        m_strip = TexRepeateSprite::create(picture);
        if (!m_strip) return;
        m_strip->setAnchorPoint({0, 0.5f});
        addChild(m_strip);
        scheduleUpdate();
    }
    const auto kind = int(KingdomMap::singleton().getMapMarchType(march));
    if (const auto* colour = CClientMapConfig::singleton().getMarchLineColorInfo(kind))
        m_strip->setColor(colour->colour);
    m_strip->setUVSpeed(-float(march.speed) / 100, 0);
    const Vec2 way = m_to - m_from;
    setRotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    update(0);
}

void KingdomMapLine::update(float)
{
    if (!m_strip) return;
    const Vec2 at = m_from + (m_to - m_from) * m_march.getShare();
    const float length = at.distance(m_to);
    const Size picture = m_strip->getContentSize();
    const float scale = kWidth / picture.h;
    setPosition(at);
    m_strip->setScale(length / picture.w, scale);
    m_strip->setUVScale(length / (picture.w * scale), 1);
}

void KingdomMapLine::setFlash(bool on)
{
    if (!m_strip) return;
    m_strip->stopActionByTag(kFlashTag);
    m_strip->setOpacity(255);
    if (!on) return;
    auto flash = act::repeatForever(act::sequence(act::fadeOut(1), act::fadeIn(1)));
    flash->setTag(kFlashTag);
    m_strip->runAction(flash);
}

bool KingdomMapLine::covers(Vec2 screen) const
{
    constexpr float kReach = 26;
    const MapGround& ground = MapGround::singleton();
    const Vec2 a = ground.toScreen(getPosition()), way = ground.toScreen(m_to) - a;
    const float square = way.x * way.x + way.y * way.y;
    if (square < 1) return false;
    const Vec2 d = screen - a;
    const float share = std::clamp((d.x * way.x + d.y * way.y) / square, 0.f, 1.f);
    return screen.distance(a + way * share) < kReach;
}
