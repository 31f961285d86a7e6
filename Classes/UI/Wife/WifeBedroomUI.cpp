#include "UI/Wife/WifeBedroomUI.h"

#include "Engine/Events/EventDispatcher.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Wife/WifeDataManager.h"

void WifeBedroomUI::bindController()
{
    SmallGame::bindController();
    ui.click("m_pImgDish", [this] { addShakeCount(); });
}

void WifeBedroomUI::begin()
{
    m_hasLast = false;
    m_motion = make<MotionListener>();
    m_motion->moved = [this](const Acceleration& a) { onAccelerated(a.x, a.y, a.z); };
    EventDispatcher::singleton().add(m_motion, *this);
}

void WifeBedroomUI::end()
{
    if (m_motion) EventDispatcher::singleton().remove(m_motion.get());
    m_motion = nullptr;
    if (Node* air = ui.find(Name<>("m_pPanelLove"))) air->removeAllChildren();
}

void WifeBedroomUI::onAccelerated(float x, float y, float z)
{
    constexpr float kShaken = 0.1f; // a difference, squared
    const float now[3] = {x, y, z};
    float change = 0;
    for (int i = 0; i < 3; ++i)
        change += (now[i] - m_last[i]) * (now[i] - m_last[i]), m_last[i] = now[i];
    if (std::exchange(m_hasLast, true) && change > kShaken) addShakeCount();
}

void WifeBedroomUI::addShakeCount()
{
    constexpr int64_t kRestMs = 100;
    const int64_t now = SSTimer::getTimeCountMS();
    auto* air = ui.find(Name<Layout>("m_pPanelLove"));
    if (!isPlaying() || isPaused() || !air || now - m_hitMs < kRestMs) return;
    m_hitMs = now;
    const Size room = air->getContentSize();
    const Vec2 place{randomFloat(80, room.w - 80), randomFloat(80, room.h - 80)};
    addScore(1, place);
    addHearts(*air, place);
    auto pillow = make<ImageView>("family/pillow");
    pillow->setContentSize({150, 120});
    pillow->setAnchorPoint({0.5f, 0.5f});
    pillow->setPosition({room.w / 2, -60});
    pillow->runAction(act::sequence(
        act::together(act::moveTo(0.35f, place), act::rotateTo(0.35f, randomFloat(-120, 120))),
        act::fadeOut(0.25f), act::removeSelf()));
    air->addChild(pillow);
}

void WifeBedroomUI::send(int score)
{
    WifeDataManager::singleton().requestBedroom(wife(), score);
}
