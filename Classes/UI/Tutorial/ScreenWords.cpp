// What scripts say about screens and their controls. A screen has the name of its layout.
#include "UI/Tutorial/ScreenWords.h"

#include "App/AudioManager.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/PageView.h"
#include "Engine/Widgets/ScrollBase.h"
#include "Logic/CGameLoad.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Render/ShaderMgr.h"
#include "UI/Foundation/CLoadingUI.h"
#include "UI/Foundation/CUIDialogManager.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Lord/CRoleHeadSelect.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/Tutorial/CNpcHelpUI.h"
#include "UI/Tutorial/CTutorialOverlay.h"
#include "UI/Tutorial/CTutorialUI.h"
#include "UI/Tutorial/GuideScreens.h"

IUniqueDialog* findOpenDialog(const std::string& name)
{
    for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
        if (screen->isOpen() && screen->getUIName() == name) return screen;
    return nullptr;
}

static CUIDialogManager* findOpenBox(const std::string& name) // such as a question
{
    CUIDialogManager* box = CUIDialogManager::getUIByName(name);
    return box && box->isOpen() ? box : nullptr;
}

static bool isUIOpen(const std::string& name)
{
    return findOpenDialog(name) || findOpenBox(name);
}

static bool isUsable(const Widget& control)
{
    for (const Node* node = &control; node; node = node->getParent())
        if (const auto* widget = dynamic_cast<const Widget*>(node); widget && !widget->isEnabled())
            return false;
    return control.isRunning() && control.isShown() && !isCovered(control, CTutorialOverlay::_getDialog());
}

// Whoever finds it later is asked again.
static Widget* findControl(const std::string& ui, const std::string& node)
{
    if (ui == "kingdommap")
        return KingdomMapView::singleton().isOpen() ? KingdomMapView::singleton().findForGuide(node)
                                                    : nullptr;
    IUniqueDialog* screen = findOpenDialog(ui);
    auto found = std::make_shared<Widget*>();
    if (screen)
        screen->getWidgetAsync(node, [found](Widget* widget) { *found = widget; });
    else if (const CUIDialogManager* box = findOpenBox(ui))
        *found = box->ui.reader.FindWidget(node);
    return *found;
}

Widget* findTutorialControl(const std::string& ui, const std::string& node)
{
    Widget* control = findControl(ui, node);
    return control && isUsable(*control) ? control : nullptr;
}

static bool bringIntoView(const Widget& control) // true: it is on its way
{
    for (Node* node = control.getParent(); node; node = node->getParent()) {
        auto* view = dynamic_cast<ScrollBase*>(node);
        if (!view) continue;
        const Size size = control.getContentSize(), frame = view->getContentSize();
        const Vec2 low = view->toNodeSpace(control.toWorldSpace({}));
        const Vec2 high = view->toNodeSpace(control.toWorldSpace({size.w, size.h}));
        if (low.x >= 0 && low.y >= 0 && high.x <= frame.w && high.y <= frame.h) return false;
        const Vec2 least = view->getMinOffset(), most = view->getMaxOffset(), now = view->getOffset();
        const Vec2 wish = now + Vec2{frame.w / 2, frame.h / 2} - (low + high) * 0.5f;
        const Vec2 target{std::clamp(wish.x, least.x, most.x), std::clamp(wish.y, least.y, most.y)};
        if (target.distance(now) < 2) return false;
        if (!view->isScrolling()) view->setOffset(target, 0.3f);
        return true;
    }
    return false;
}

static Widget* controlOf(const ScriptStep& s)
{
    const CTutorialUI* focus = CTutorialUI::_getDialog();
    Widget* known = focus && focus->getFocus().owner == s.element ? focus->getFocus().control.get() : nullptr;
    return known && isUsable(*known) ? known : findTutorialControl(s.text("ui"), s.text("node"));
}

StepState pointAt(const ScriptStep& s, Widget* control)
{
    CTutorialUI* focus = CTutorialUI::_getDialog();
    if (focus && focus->wasUsed(s.element)) return focus->clear(), StepState::Done;
    if (focus && focus->isHeld(s.element)) return StepState::Waits;
    if (!control) {
        enum { kUntilTapped = 2 }; // else waiting ends with its screen, too
        const int wait = s.number("wait");
        const Widget* known =
            focus && focus->getFocus().owner == s.element ? focus->getFocus().control.get() : nullptr;
        const bool isGone = known && !known->isRunning();
        if (CLoadingUI::_getDialog() && known && !isGone && known->isShown())
            return StepState::Waits; // a new line is made above both: shade and hand would only flicker
        if (focus) focus->clear();
        if (wait && wait != kUntilTapped && isGone) return StepState::Done;
        return StepState::Lost;
    }
    const bool isNew = !focus || focus->getFocus().control.get() != control;
    if (isNew && bringIntoView(*control)) return StepState::Waits;
    if (!focus) focus = showUniqueDialog<CTutorialUI>();
    if (auto* story = CTutorialOverlay::_getDialog()) story->setTakesTaps(false);
    const bool insists = CTutorialManager::singleton().isInTutorial() && s.number("force", 1) > 0;
    if (focus) focus->point({s.element, control, insists, s.text("tid"), s.text("speaker")});
    return StepState::Waits;
}

static bool isGray(Widget& control)
{
    const ProgramState* look = control.getInnerRenderer()->getProgramState();
    return look && look->getProgram() == ShaderMgr::singleton().getProgram("Gray");
}

static StepState pointAtControl(const ScriptStep& s)
{
    Widget* control = controlOf(s);
    auto* focus = CTutorialUI::_getDialog();
    const bool isGuide = !CTutorialManager::singleton().isInTutorial();
    if (!isGuide || !control || !isGray(*control) || !focus || focus->isHeld(s.element))
        return pointAt(s, control);
    focus->clear(); // he has gone on in his own way, such as for gold
    return StepState::Done;
}

static PageView* findPages(Node* node)
{
    if (!node) return nullptr;
    if (auto* pages = dynamic_cast<PageView*>(node)) return pages;
    for (const auto& child : node->getChildren())
        if (auto* pages = findPages(child.get())) return pages;
    return nullptr;
}

static StepState leadToPage(const ScriptStep& s) // the ring stands around the pages until he has turned them
{
    if (s.lacks("ui") || s.lacks("node") || s.lacks("area")) return StepState::Done;
    Widget* holder = findTutorialControl(s.text("ui"), s.text("node"));
    PageView* pages = findPages(holder);
    if (!pages) return StepState::Lost;
    if (pages->getCurrentPage() != s.number("pos")) {
        pointAt(s, findTutorialControl(s.text("ui"), s.text("area")));
        return StepState::Waits;
    }
    if (auto* focus = CTutorialUI::_getDialog()) focus->clear();
    return StepState::Done;
}

static void setControl(const ScriptStep& s, Widget& control) // it changes over some time
{
    const float seconds = s.real("time");
    if (s.has("visible")) control.setVisible(s.number("visible"));
    if (const std::string color = s.text("color"); !color.empty())
        control.runAction(act::custom(
            seconds, [from = control.getColor(), to = table::color(color)](Node& node, float share) {
                const auto mix = [share](int a, int b) { return uint8_t(float(a) + float(b - a) * share); };
                node.setColor({mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), from.a});
            }));
    if (s.has("opacity")) control.runAction(act::fadeTo(seconds, uint8_t(s.number("opacity"))));
    if (const auto place = table::numbers(s.text("pos"), ','); place.size() > 1)
        control.runAction(act::moveTo(seconds, {float(place[0]), float(place[1])}));
}

static void withControl(const ScriptStep& s, const std::function<void(Widget&)>& use) // also a hidden one
{
    IUniqueDialog* screen = s.lacks("ui") || s.lacks("node") ? nullptr : findOpenDialog(s.text("ui"));
    if (screen)
        screen->getWidgetAsync(s.text("node"), [use](Widget* control) {
            if (control) use(*control);
        });
}

static StepState waitFor(bool isReached)
{
    return isReached ? StepState::Done : StepState::Waits;
}

// A tutorial takes the taps and shades the screen: it lets the player finish what he does, and read what he got.
static constexpr int64_t kBusyMs = 2500;
static int64_t s_freeAtMs = 0;
static const Opener s_taps([](ScreenOpeners& open) {
    s_freeAtMs = 0;
    open.listen(UIManager::singleton().touched, [] {
        if (CGameLogic::singleton().isGameState()) s_freeAtMs = SSTimer::getTimeCountMS() + kBusyMs;
    });
    open.listen(CGameLoad::singleton().began, [] { s_freeAtMs = 0; });
});

static bool isBusy() // or was just now
{
    const int64_t nowMs = SSTimer::getTimeCountMS();
    const Node* gains = UIManager::singleton().getEffectLayer();
    const bool reads = CSystemTip::_getDialog() || (gains && !gains->getChildren().empty()) ||
        std::ranges::any_of(UIManager::singleton().getOpenScreens(), [](auto* screen) {
                           return screen->isAutoClosable();
                       });
    if (reads) s_freeAtMs = nowMs + kBusyMs;
    return nowMs < s_freeAtMs;
}

static const ScriptCondition s_conditions[] = {
    {"OpenUI", [](auto& s) { return isUIOpen(s.text("ui")); }},
    {"NotExistUI", [](auto& s) { return s.has("cond_ui") && !isUIOpen(s.text("cond_ui")); }},
    {"IsNodeVisible",
     [](auto& s) {
         const Widget* control = findControl(s.text("cond_ui"), s.text("cond_node"));
         return control && control->isShown();
     }},
    {"RuinsMineOpen", [](auto&) { return true; }}, // they always are
    {"RuinsBossOpen", [](auto&) { return true; }},
    {"NoDialog", [](auto&) { return !isBusy() && !isNewsWaiting() && !getForemost(); }}, // nor a ring
    {"AtMainCity",
     [](auto&) { return findOpenDialog("maincity") != nullptr; }}, // it closes for the map and for battles
};

static void openByName(const std::string& name)
{
    if (name == "create_role") showUniqueDialog<CRoleHeadSelect>(LordImage::Create);
    if (name == "guide_soldierInfo") showUniqueDialog<GuideSoldierInfoUI>();
    if (name == "guide_talk_0") showUniqueDialog<CNpcHelpUI>();
}

static const ScriptAction s_actions[] = {
    {"Click", nullptr, pointAtControl,
     [](auto& s) { return findTutorialControl(s.text("ui"), s.text("node")) != nullptr; }},
    {"WaitForUI", nullptr, [](auto& s) { return waitFor(s.lacks("ui") || isUIOpen(s.text("ui"))); }},
    {"WaitForUIClose", nullptr, [](auto& s) { return waitFor(s.lacks("ui") || !isUIOpen(s.text("ui"))); }},
    {"CloseUI",
     [](auto& s) {
         if (s.lacks("ui")) return;
         if (auto* screen = findOpenDialog(s.text("ui"))) screen->closeUI();
     }},
    {"PageAt", nullptr, leadToPage},
    {"SetControl", [](auto& s) { withControl(s, [s](Widget& control) { setControl(s, control); }); }},
    {"SetVisible",
     [](auto& s) {
         withControl(s, [on = s.number("visible", 1)](Widget& control) { control.setVisible(on); });
     }},
    {"TouchEnable",
     [](auto& s) {
         withControl(s, [on = s.number("enable", 1)](Widget& control) { control.setTouchEnabled(on); });
     }},
    {"AddEffectNode",
     [](auto& s) {
         Widget* control = findTutorialControl(s.text("ui"), s.text("node"));
         IEffect* effect = control ? IEffect::createFromID(s.number("effId"), control) : nullptr;
         if (!effect) return;
         const Size size = control->getContentSize();
         effect->setPosition({size.w / 2, size.h / 2});
         effect->setLocalZOrder(s.number("zOrder"));
     }},
    {"ShowDialog", [](auto& s) { openByName(s.text("ui")); }},
    {"CloseTutorialUI",
     [](auto&) {
         if (auto* focus = CTutorialUI::_getDialog()) focus->clear();
     }},
    {"BGM", [](auto& s) { AudioManager::singleton().PlayBackground(s.number("id")); }},
    {"PlayAudio",
     [](auto& s) {
         if (const int id = s.number("id")) AudioManager::singleton().PlayEffect(id, s.number("loop"));
     }},
    {"ShowRewardEffect",
     [](auto& s) {
         const Rewards rewards = toRewards(table::pairs(s.text("items")), table::pairs(s.text("nature")));
         if (!rewards.empty()) RewardEffect::singleton().showNewReward(rewards, {}, 3);
     }},
    {"Delay", nullptr,
     [](auto& s) { return waitFor(s.lacks("time") || float(s.passedMs) >= s.real("time") * 1000); }},
    {"WaitWhile", nullptr, // for an answer, unless it seems to be lost
     [](auto& s) {
         return waitForEnd(s.passedMs < SSTimer::kPatienceMs && ScriptCondition::holdAll(s.text("while"), s));
     }},
    // Scripts say when taps are taken and the map stands still. The ring knows that by itself.
    {"SetTouchSwallow", nullptr},
    {"SetTutorialScrollEnabled", nullptr},
    {"ScrollToRuinsDoor", nullptr}, // the ruins have no map of their own
    {"OpenRuinsMap", nullptr},
    {"PlayBattleReport", nullptr},
    {"ShowTip",
     [](auto& s) {
         const auto parts = table::split(s.text("tid"), ','); // "text_id" or "text_id,lordName"
         if (!parts.empty()) CSystemTip::showTid(parts[0], GetMainPlayer()->getName());
     }},

    // The story
    {"LoadFile",
     [](auto& s) {
         auto* story = s.lacks("file") ? nullptr : showUniqueDialog<CTutorialOverlay>();
         if (!story) return;
         story->loadFile(s.text("file"));
         for (const auto* model : table::children(s.element, "Model"))
             story->loadModel({model});
     }},
    {"PlayFile",
     [](auto& s) {
         if (auto* story = CTutorialOverlay::_getDialog()) story->playFile(s);
     },
     [](auto& s) {
         const auto* story = CTutorialOverlay::_getDialog();
         const bool untilTouch = s.number("wait_for_touch"), untilEnd = s.number("wait_for_done");
         return waitFor(
             !story || (!untilTouch && !untilEnd) || (untilTouch && story->wasTouched(s)) ||
             (untilEnd && story->isOver(s)));
     }},
    {"ClosePlay",
     [](auto& s) {
         openByName(s.text("nextUI"));
         if (auto* story = CTutorialOverlay::_getDialog()) story->closeAfter(s.text("timeline"));
     },
     [](auto&) { return waitFor(!CTutorialOverlay::_getDialog()); }},
};
