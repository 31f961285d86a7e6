#include "UI/Tutorial/CTutorialUI.h"

#include "Engine/Scene/Actions.h"
#include "Logic/Battle/LogicBattle.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/SceneChangeUI.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Map/MapWays.h"
#include "UI/Tutorial/CTutorialOverlay.h"

#include <limits>

static constexpr float kBorder = 12, kFarPx = 24; // around the control; of a drag
static constexpr const char* kFinger = "m_pNodeFinger";

// The hint

static Rect boxIn(const Node& screen, const Node& node)
{
    const Size size = node.getContentSize();
    const Rect box = transformed({0, 0, size.w, size.h}, node.getNodeToWorld());
    const Vec2 corner = screen.toNodeSpace({screen.isMirrored() ? box.right() : box.x, box.y});
    return {corner.x, corner.y, box.w, box.h};
}

static void addWanted(const Node& screen, const Node& node, std::vector<Rect>& wanted)
{
    if (!node.isVisible()) return;
    const auto* text = dynamic_cast<const TextHolder*>(&node);
    if (dynamic_cast<const Button*>(&node) || (text && !text->getText().empty()))
        wanted.push_back(boxIn(screen, node));
    for (const auto& child : node.getChildren())
        addWanted(screen, *child, wanted);
}

// Near the ring, but rather further away than over what the player wants to read or tap.
static float heightOfHint(const Node& screen, const Node& control, const Node& hint, const Rect& busy)
{
    const Node* shown = &control; // the screen that it belongs to
    while (shown->getParent() && shown->getParent() != UIManager::singleton().getMainLayer())
        shown = shown->getParent();
    std::vector<Rect> wanted;
    addWanted(screen, *shown, wanted);
    constexpr float kEdge = 8, kStep = 24, kHiddenPx = 300; // so far it goes for one of them
    constexpr float kTouch = 4;                             // which it may touch
    const Size size = hint.getContentSize(), view = screen.getContentSize();
    const float highest = view.h - kEdge - size.h;
    float best = kEdge, least = std::numeric_limits<float>::max();
    for (float y = kEdge; y < highest + kStep; y += kStep) {
        const Rect box{(view.w - size.w) / 2, std::min(y, highest), size.w, size.h};
        if (box.intersects(busy)) continue;
        const Rect inner{box.x, box.y + kTouch, box.w, box.h - 2 * kTouch};
        const auto hidden =
            std::ranges::count_if(wanted, [&](const Rect& one) { return one.intersects(inner); });
        const float price = std::max(busy.y - box.top(), box.y - busy.top()) + float(hidden) * kHiddenPx;
        if (price < least) least = price, best = box.y;
    }
    return best;
}

static void closeAll()
{
    if (auto* screen = CTutorialUI::_getDialog()) screen->closeUI();
    if (auto* story = CTutorialOverlay::_getDialog()) story->closeUI();
}

static void leaveAll(bool goesHome) // what a skipped tutorial has opened, or led to
{
    UIManager::singleton().closeAllAutoCloseDialog();
    if (LogicBattle::singleton().getStage()) return LogicBattle::singleton().requestQuitBattle();
    if (goesHome) leaveMap();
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
        {.text = "guide_ui_note_confirm",
         .stands = [] { return CTutorialManager::singleton().isInTutorial(); },
         .buttonText = "item_pop_btn_01"},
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
    if (Widget* mask = ui.find(Name<Widget>("m_pPanelMask"))) { // the wheel stops at it, also in the ring
        mask->setTouchEnabled(true);
        mask->setSwallowTouches(false);
    }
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
    if (focus.control) ui.show("m_pPanelMask", focus.insists);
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
    // Once tapped it has done its work, even if another step follows before its own has noticed.
    const bool isThere = control && !m_isUsed && control->isRunning() && control->isShown();
    // The next step mostly comes at once. Without the shade the screen that he has opened would flash up till then.
    constexpr int64_t kNextMs = 200;
    const bool isBetween = !isThere && SSTimer::getTimeCountMS() - m_usedMs < kNextMs;
    ui.show("m_pPanelFocus", isThere || isBetween);
    for (const char* part : {"m_pImgFocus", kFinger})
        ui.show(part, isThere);
    ui.show("m_pPanelHint", isThere && !m_focus.hintId.empty());
    if (!isThere) return;
    const Rect box = boxIn(*this, *control);
    const Rect hole{
        std::round(box.x - kBorder), std::round(box.y - kBorder), std::round(box.w + 2 * kBorder),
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

    // Right of the middle, where it leaves the control's name free, but within the screen.
    constexpr float kHandPx = 122, kHandBelowPx = 138;
    const float most = std::max(0.1f, (view.w - kHandPx - hole.x) / hole.w);
    const Vec2 tip{hole.x + hole.w * std::min(0.7f, most), hole.y + hole.h / 2};
    if (Node* finger = ui.find(Name<>(kFinger))) {
        finger->stopAllActions();
        finger->setPosition(tip);
        finger->runAction(act::repeatForever(act::sequence(
            act::easeInOut(act::moveBy(0.45f, {14, -22})), act::easeInOut(act::moveBy(0.45f, {-14, 22})))));
    }
    const float low = std::min(hole.y, tip.y - kHandBelowPx);
    const auto putHint = [this, busy = Rect{hole.x, low, hole.w, top - low}] {
        Node* hint = ui.find(Name<>("m_pPanelHint"));
        if (!hint || !m_focus.control) return;
        hint->setAnchorPoint({});
        hint->setPosition(
            {(getContentSize().w - hint->getContentSize().w) / 2,
             heightOfHint(*this, *m_focus.control, *hint, busy)});
    };
    putHint();
    scheduleOnce(
        "hint", [putHint](float) { putHint(); }, 0.1f); // the screen's lists have their rows then
}

// Taps

bool CTutorialUI::takes(const Touch& touch)
{
    follow();
    if (!m_focus.control || m_isUsed || !m_focus.control->isShown()) return false;
    const Vec2 at = toNodeSpace(touch.getLocation());
    const Node* hint = m_focus.hintId.empty() ? nullptr : ui.find(Name<>("m_pPanelHint"));
    const bool isOutside = !m_hole.contains(at);
    m_isHeld = !isOutside;
    m_touches->swallow = isOutside && (m_focus.insists || (hint && boxIn(*this, *hint).contains(at)));
    if (m_touches->swallow) remind();
    if (isOutside && !m_focus.insists && CTutorialManager::singleton().isInTutorial())
        m_isUsed = true; // he does something else: a mere hint has been seen
    return !isOutside || m_touches->swallow;
}

void CTutorialUI::onFocusTouched(const Touch& touch)
{
    m_isHeld = false;
    const bool isTap = touch.getStart().distance(touch.getLocation()) < kFarPx;
    if (isTap && m_hole.contains(toNodeSpace(touch.getLocation()))) {
        m_isUsed = true;
        m_usedMs = SSTimer::getTimeCountMS();
        place(m_hole = {}); // the shade closes
    }
}

void CTutorialUI::remind()
{
    if (Node* ring = ui.find(Name<>("m_pImgFocus"))) {
        ring->stopAllActions();
        ring->runAction(act::sequence(
            act::fadeTo(0.1f, 60), act::fadeTo(0.1f, 255), act::fadeTo(0.1f, 60), act::fadeTo(0.1f, 255)));
    }
}
