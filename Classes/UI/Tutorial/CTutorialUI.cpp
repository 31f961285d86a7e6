#include "UI/Tutorial/CTutorialUI.h"

#include "Engine/Scene/Actions.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Tutorial/CTutorialOverlay.h"

static constexpr float kBorder = 12, kFarPx = 24, kGap = 24; // around the control; of a drag; to the hint
static constexpr const char* kFinger = "m_pNodeFinger";

static void closeAll()
{
    if (auto* screen = CTutorialUI::_getDialog()) screen->closeUI();
    if (auto* story = CTutorialOverlay::_getDialog()) story->closeUI();
}

static void leaveAll(bool goesHome) // what a skipped tutorial has opened, or led to
{
    UIManager::singleton().closeAllAutoCloseDialog();
    if (LogicBattle::singleton().getStage()) return LogicBattle::singleton().requestQuitBattle();
    if (goesHome && KingdomMapView::singleton().isOpen()) ScreenClasses::open("KingdomMap"); // the way back
}

static const Opener s_tutorial([](ScreenOpeners& open) {
    // There from the beginning: whatever a step waits for, the player can skip it.
    open.listen(CTutorialManager::singleton().began, [] { showUniqueDialog<CTutorialUI>(); });
    open.listen(CTutorialManager::singleton().skipped, leaveAll);
    open.listen(CTutorialManager::singleton().ended, closeAll);
    open.listen(CTaskGuideManager::singleton().ended, closeAll);
});

static void askToSkip()
{
    if (SceneChangeUI::_getDialog()) return;
    if (!CTutorialManager::singleton().skipsGroup()) return CTutorialManager::singleton().SkipStep();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "guide_ui_note_confirm", .buttonText = "item_pop_btn_01"},
        [] { CTutorialManager::singleton().SkipAllStep(); });
}

void bindSkipButton(Controls& ui)
{
    ui.localise("m_pTextNext");
    ui.click("m_pBtnNext", askToSkip);
}

void CTutorialUI::bindController()
{
    bindSkipButton(ui);
    m_touches = make<TouchListener>();
    m_touches->began = [this](Touch& touch) { return takes(touch); };
    m_touches->ended = [this](Touch& touch) { onFocusTouched(touch); };
    m_touches->cancelled = m_touches->lost = [this](Touch&) { m_isHeld = false; };
    EventDispatcher::singleton().add(m_touches, *this);
    schedule(
        "skip",
        [this](float) {
            // Steps ask about thirty times a second. One long frame is no reason to forget them.
            if (++m_unasked > 2 && m_focus.control && !m_isUsed && !m_isHeld) clear();
            follow();
            const auto& tutorials = CTutorialManager::singleton();
            const bool isLate = SSTimer::getTimeCountMS() - m_pointsSinceMs > tutorials.getSkipTimeMs();
            ui.show("m_pBtnNext", tutorials.isInTutorial() && (isLate || tutorials.isFirstTutorialDoing()));
        },
        0.5f);
}

void CTutorialUI::point(const Focus& focus)
{
    m_unasked = 0;
    if (m_focus.owner == focus.owner && m_focus.control == focus.control) return;
    m_focus = focus;
    m_isUsed = false;
    m_hole = {};
    m_pointsSinceMs = SSTimer::getTimeCountMS();
    ui.show("m_pPanelFocus", bool(focus.control));
    ui.show("m_pPanelMask", focus.insists);
    ui.show("m_pPanelHint", !focus.hintId.empty());
    if (!focus.hintId.empty()) ui.text("m_pTextHint", focus.hintId);
    ui.image("m_pImgSpeaker", focus.speaker.empty() ? "people/hero_7" : focus.speaker);
    follow();
}

void CTutorialUI::visit(Renderer& renderer, const Mat4& parent, bool parentMoved)
{
    follow();
    UniqueDialog::visit(renderer, parent, parentMoved);
}

void CTutorialUI::follow()
{
    const Widget* control = m_focus.control.get();
    const bool isThere = control && control->isRunning() && control->isShown();
    ui.show("m_pPanelFocus", isThere);
    if (!isThere) return;
    const Size size = control->getContentSize();
    const Rect box = transformed({0, 0, size.w, size.h}, control->getNodeToWorld());
    const Vec2 corner = toNodeSpace({box.x, box.y});
    const Rect hole{
        std::round(corner.x - kBorder), std::round(corner.y - kBorder), std::round(box.w + 2 * kBorder),
        std::round(box.h + 2 * kBorder)};
    if (hole.x == m_hole.x && hole.y == m_hole.y && hole.w == m_hole.w && hole.h == m_hole.h) return;
    place(m_hole = hole);
}

void CTutorialUI::place(const Rect& hole)
{
    const Size view = getContentSize();
    const float right = hole.x + hole.w, top = hole.y + hole.h;
    const auto put = [this](const char* name, const Rect& box) {
        if (Node* node = ui.find(Name<>(name))) {
            node->setAnchorPoint({});
            node->setPosition({box.x, box.y});
            node->setContentSize({std::max(0.f, box.w), std::max(0.f, box.h)});
        }
    };
    put("m_pImgMask_1", {0, top, view.w, view.h - top});
    put("m_pImgMask_2", {0, 0, view.w, hole.y});
    put("m_pImgMask_3", {0, hole.y, hole.x, hole.h});
    put("m_pImgMask_4", {right, hole.y, view.w - right, hole.h});
    put("m_pImgHole", hole);
    put("m_pImgFocus", hole);

    Node* finger = ui.find(Name<>(kFinger));
    if (finger) {
        finger->stopAllActions();
        finger->setPosition({hole.x + hole.w / 2, hole.y + hole.h / 2});
        finger->runAction(act::repeatForever(act::sequence(
            act::easeInOut(act::moveBy(0.45f, {14, -22})), act::easeInOut(act::moveBy(0.45f, {-14, 22})))));
    }
    Node* hint = ui.find(Name<>("m_pPanelHint"));
    if (!hint) return;
    const float height = hint->getContentSize().h;
    hint->setAnchorPoint({});
    const bool isAbove = hole.y + hole.h / 2 < view.h / 2;
    const float y = isAbove ? top + kGap : hole.y - kGap - height - 70; // the finger hangs below
    hint->setPosition({(view.w - hint->getContentSize().w) / 2, std::clamp(y, 20.f, view.h - height - 20)});
}

// Taps

bool CTutorialUI::takes(const Touch& touch)
{
    follow();
    if (!m_focus.control || !m_focus.control->isShown()) return false;
    const bool isOutside = !m_hole.contains(toNodeSpace(touch.getLocation()));
    m_isHeld = !isOutside;
    m_touches->swallow = isOutside && m_focus.insists;
    if (m_touches->swallow) remind();
    return !isOutside || m_focus.insists;
}

void CTutorialUI::onFocusTouched(const Touch& touch)
{
    m_isHeld = false;
    const bool isTap = touch.getStart().distance(touch.getLocation()) < kFarPx;
    if (isTap && m_hole.contains(toNodeSpace(touch.getLocation()))) m_isUsed = true;
}

void CTutorialUI::remind()
{
    if (Node* ring = ui.find(Name<>("m_pImgFocus"))) {
        ring->stopAllActions();
        ring->runAction(act::sequence(
            act::fadeTo(0.1f, 60), act::fadeTo(0.1f, 255), act::fadeTo(0.1f, 60), act::fadeTo(0.1f, 255)));
    }
}
