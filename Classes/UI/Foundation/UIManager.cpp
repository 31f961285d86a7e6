#include "UI/Foundation/UIManager.h"

#include "Base/Listening.h"
#include "Base/SSTimer.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Layout/LayoutFile.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Texture.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/Button.h"
#include "Net/PaidOnce.h"
#include "Render/RenderMgr.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/LayoutParts.h"

static constexpr int kTouchPriority = -10001, kTouchEffectZ = 3000;
static constexpr float kTouchEffectSec = 0.8f;
static constexpr int64_t kRestMs = 3000;

namespace {
// Whoever taps the same spot again has not seen yet what became of the button there. When he has paid, it may use up
// another item by now, or cost gold where the first try was free; when its screen has closed, what lay below it is there.
// That tap is lost, on whatever screen. So is one that was on its way to what stood there before things changed by
// themselves.
class TappedSpot final : public Single<TappedSpot> {
public:
    int64_t closedMs = -1;          // when a screen did last,
    bool wasLast = false;           // and no other lay below it
    void changed(const Node& thing) // it has just come there, and not by his tap
    {
        const Size size = thing.getContentSize();
        std::erase_if(m_changes, [](const auto& change) { return !isUnseen(change.first); });
        m_changes.emplace_back(
            SSTimer::getAwakeMS(), transformed({0, 0, size.w, size.h}, thing.getNodeToWorld()));
    }
    bool isTappedUnseen(Vec2 at)
    {
        constexpr float kSameSpot = 40;
        constexpr int64_t kTwiceMs = 200;      // who closes one after the other is slower
        constexpr int64_t kOnGroundMs = 500;   // nobody aims at the city through a button of a window
        constexpr int64_t kImpatientMs = 1500; // else he has come back to a button that he knows
        const int64_t nowMs = SSTimer::getAwakeMS();
        for (const auto& [whenMs, place] : m_changes)
            if (isUnseen(whenMs) && place.contains(at)) return true;
        const auto hasChanged = [=, this](int64_t whenMs, int64_t unseenMs) {
            return m_sinceMs <= whenMs && nowMs - whenMs < unseenMs;
        };
        const bool isSecond = nowMs - m_sinceMs < kImpatientMs;
        const bool isOther = hasChanged(PaidOnce::singleton().changedMs, kUnseenMs) ||
            (isSecond && hasChanged(closedMs, wasLast ? kOnGroundMs : kTwiceMs));
        if (isOther && at.distance(m_at) < kSameSpot) return true;
        m_at = at;
        m_sinceMs = nowMs;
        return false;
    }

private:
    static constexpr int64_t kUnseenMs = 300;
    static bool isUnseen(int64_t sinceMs) { return SSTimer::getAwakeMS() - sinceMs < kUnseenMs; }
    Vec2 m_at;
    int64_t m_sinceMs = 0;
    std::vector<std::pair<int64_t, Rect>> m_changes;
};
} // namespace

bool UIManager::initialize(Scene* scene)
{
    if (!scene) return false;
    m_scene = scene;
    m_mainLayer = RenderMgr::singleton().CreateUINode(*scene);
    m_mainLayer->setLocalZOrder(kMainLayerZ);
    m_mainLayer->setContentSize(View::singleton().getDesignSize());
    m_effectLayer = make<Widget>();
    m_effectLayer->setIgnoreAnchorForPosition(true);
    m_effectLayer->setContentSize(View::singleton().getDesignSize());
    scene->addChild(m_effectLayer, kEffectLayerZ);

    auto keys = make<KeyListener>();
    keys->released = [this](int key) { onKeyReleased(key); };
    EventDispatcher::singleton().add(keys, *m_mainLayer); // below every screen: it hears last
    auto touches = make<TouchListener>();
    touches->began = [this, listener = touches.get()](Touch& touch) {
        listener->swallow = TappedSpot::singleton().isTappedUnseen(touch.getLocation());
        showTouch(touch.getLocation());
        onTouched();
        return true;
    };
    EventDispatcher::singleton().add(touches, kTouchPriority);
    return true;
}

bool UIManager::addGameUI(Node* screen, int level)
{
    if (!m_mainLayer || !screen) return false;
    m_mainLayer->addChild(Ref<Node>(screen), level, level);
    if (m_onAdd) m_onAdd(*screen);
    return true;
}

void UIManager::refreshOrderVisible()
{
    if (!m_mainLayer) return;
    const auto screens = m_mainLayer->getChildren(); // a copy, in drawing order
    bool covered = false;
    for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
        (*screen)->setVisible(!covered);
        const auto* dialog = dynamic_cast<const IUniqueDialog*>(screen->get());
        covered |= dialog && dialog->isFullScreen();
    }
    if (Camera* ground = RenderMgr::singleton().getCameraGround()) ground->setVisible(!covered);
}

std::vector<IUniqueDialog*> UIManager::getOpenScreens() const
{
    std::vector<IUniqueDialog*> screens;
    if (m_mainLayer)
        for (const auto& child : m_mainLayer->getChildren())
            if (auto* dialog = dynamic_cast<IUniqueDialog*>(child.get())) screens.push_back(dialog);
    return screens;
}

IUniqueDialog* UIManager::findScreen(const std::string& className) const
{
    for (IUniqueDialog* screen : getOpenScreens())
        if (screen->isOpen() && screen->getScreenName() == className) return screen;
    return nullptr;
}

void UIManager::closeAllAutoCloseDialog()
{
    std::vector<Ref<IUniqueDialog>> screens;
    for (IUniqueDialog* screen : getOpenScreens())
        screens.emplace_back(screen);
    for (const auto& screen : screens)
        if (screen->isAutoClosable()) screen->closeDirectly();
    raise("ALL_SCREENS_CLOSED");
}

void UIManager::screenClosed()
{
    TappedSpot::singleton().closedMs = SSTimer::getAwakeMS();
    TappedSpot::singleton().wasLast = std::ranges::none_of(
        getOpenScreens(), [](const auto* other) { return other->isOpen() && other->isAutoClosable(); });
}

void UIManager::purge()
{
    LayoutCache::singleton().purge();
    TextureCache::singleton().purgeUnused();
}

bool UIManager::isAtRest() const
{
    return SSTimer::getAwakeMS() - m_touchedMs >= kRestMs;
}

void UIManager::whenAtRest(Node& node, std::function<void()> move) const
{
    node.schedule(
        "rest",
        [=, this, &node](float) {
            if (!isAtRest()) return;
            node.unschedule("rest");
            TappedSpot::singleton().changed(node);
            move();
        },
        kRestMs / 1000.f);
}

static void noteButtons(const Node& node)
{
    if (!node.isVisible()) return;
    if (dynamic_cast<const Button*>(&node)) TappedSpot::singleton().changed(node);
    for (const auto& child : node.getChildren())
        noteButtons(*child);
}

void UIManager::cameUp(const Node& control) const
{
    constexpr int64_t kByHisTapMs = 300;
    const bool isByItself = SSTimer::getAwakeMS() - m_touchedMs >= kByHisTapMs;
    if (m_mainLayer && isByItself && control.isRunning() && control.isShown() && !isCovered(control))
        noteButtons(control);
}

void UIManager::onTouched()
{
    m_touchedMs = SSTimer::getAwakeMS();
    touched();
}

void UIManager::onKeyReleased(int key)
{
    if (key != kBackKey) return;
    onTouched();
    if (m_keyBack) quitAsked();
    m_keyBack = true; // for the next press
}

void UIManager::showTouch(Vec2 at)
{
    if (!Files::singleton().exists("effect/e_screen_click.csb")) return;
    auto effect = make<IBaseUIComponent>("effect/e_screen_click.csb");
    if (!effect->load()) return;
    effect->setPosition(at);
    effect->setGlobalZOrder(kTouchEffectZ);
    m_mainLayer->addChild(effect, kTouchEffectZ);
    effect->runAction(act::sequence(act::delay(kTouchEffectSec), act::removeSelf()));
}

void UIManager::printCachedTexLog(int tag)
{
    static constexpr size_t kLongest = 1000; // a device cuts longer lines
    TextureCache& textures = TextureCache::singleton();
    if (tag == 1) {
        purge();
        textures.endFrame(); // which would carry it out later
    }
    const std::string text = textures.describe();
    logLine("%d:--------------------", tag);
    for (size_t at = 0; at < text.size(); at += kLongest)
        logLine("%s", text.substr(at, kLongest).c_str());
    logLine("%d:--------------------", tag);
}
