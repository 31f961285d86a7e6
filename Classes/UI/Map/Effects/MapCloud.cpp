#include "UI/Map/Effects/MapCloud.h"

#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/ImageView.h"
#include "Render/RenderMgr.h"

#include <random>

MapCloud::MapCloud()
{
    scheduleOnce(
        "first", [this](float) { drift(); }, 2);
}

void MapCloud::drift()
{
    constexpr uint8_t kFaint = 64;
    constexpr float kSize = 1400, kSec = 36, kPauseSec = 30;
    static std::minstd_rand s_random;
    const auto share = [] { return std::uniform_real_distribution<float>(0, 1)(s_random); };
    const Rect seen = RenderMgr::singleton().GetVisiableRectOfMap();
    const Vec2 from{seen.x - kSize, seen.y + seen.h * share()},
        to{seen.right() + kSize, seen.y + seen.h * share()};
    auto cloud = make<ImageView>();
    cloud->setPicture("map/cloud.png");
    cloud->setContentSize({kSize, kSize / 2});
    cloud->setPosition(from);
    cloud->setOpacity(0);
    cloud->setTouchEnabled(false);
    addChild(cloud);
    cloud->runAction(act::moveTo(kSec, to));
    cloud->runAction(act::sequence(
        act::fadeTo(4, kFaint), act::delay(kSec - 10), act::fadeOut(6), act::delay(kPauseSec),
        act::call([this] { drift(); }), act::removeSelf()));
}
