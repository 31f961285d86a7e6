#include "UI/Foundation/UIManager.h"

#include "Base/Listening.h"
#include "Base/SSTimer.h"
#include "Engine/App/View.h"
#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"
#include "Engine/Layout/LayoutFile.h"
#include "Engine/Render/Camera.h"
#include "Engine/Render/Renderer.h"
#include "Engine/Render/Texture.h"
#include "Engine/Scene/Actions.h"
#include "Render/RenderMgr.h"
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Sight.h"

static constexpr int kTouchPriority = -10001, kTouchEffectZ = 3000;
static constexpr float kTouchEffectSec = 0.8f;
static constexpr int64_t kRestMs = 3000;

namespace {
struct Eye final : Node { // sees what is drawn; once, though the ground has a camera of its own
    void visit(Renderer& renderer, const Mat4&, bool) override
    {
        if (getCameraMask() & renderer.getCameraMask()) Sight::singleton().look();
    }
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
    scene->addChild(make<Eye>(), kEffectLayerZ); // behind the screens: they have just been walked over

    auto keys = make<KeyListener>();
    keys->released = [this](int key) { onKeyReleased(key); };
    EventDispatcher::singleton().add(keys, *m_mainLayer); // below every screen: it hears last
    auto touches = make<TouchListener>();
    touches->began = [this](Touch& touch) {
        if (!Sight::singleton().isAimed(touch.getLocation())) touch.pressNothing();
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

void UIManager::purge()
{
    LayoutCache::singleton().purge();
    TextureCache::singleton().purgeUnused();
}

bool UIManager::isAtRest() const
{
    return SSTimer::getTimeCountMS() - m_touchedMs >= kRestMs;
}

void UIManager::whenAtRest(Node& node, std::function<void()> move) const
{
    node.schedule(
        "rest",
        [=, this, &node](float) {
            if (!isAtRest()) return;
            node.unschedule("rest");
            move();
        },
        kRestMs / 1000.f);
}

void UIManager::onTouched()
{
    m_touchedMs = SSTimer::getTimeCountMS();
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
