// What scripts say about screens and their controls. A screen has the name of its layout.
#include "UI/Tutorial/ScreenWords.h"

#include "App/AudioManager.h"
#include "Engine/Scene/Actions.h"
#include "Engine/Widgets/PageView.h"
#include "Engine/Widgets/ScrollBase.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Tutorial/CTutorialOverlay.h"
#include "UI/Tutorial/CTutorialUI.h"

IUniqueDialog* findOpenDialog(const std::string& name)
{
    for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
        if (screen->isOpen() && screen->getUIName() == name) return screen;
    return nullptr;
}

static bool isCovered(const Node& screen) // something above it takes the taps
{
    const auto& screens = UIManager::singleton().getMainLayer()->getChildren();
    auto above = std::ranges::find_if(screens, [&](auto& node) { return node.get() == &screen; });
    return above != screens.end() && std::any_of(above + 1, screens.end(), [](const auto& node) {
               const auto* widget = dynamic_cast<const Widget*>(node.get());
               return widget && widget->isTouchEnabled() && widget->isVisible() &&
                   !dynamic_cast<const CTutorialOverlay*>(widget);
           });
}

static bool isUsable(const Widget& control)
{
    const Node* screen = &control;
    for (const Node* node = &control; node; node = node->getParent()) {
        if (const auto* widget = dynamic_cast<const Widget*>(node); widget && !widget->isEnabled())
            return false;
        if (node->getParent() == UIManager::singleton().getMainLayer()) screen = node;
    }
    return control.isRunning() && control.isShown() && !isCovered(*screen);
}

Widget* findTutorialControl(const std::string& ui, const std::string& node)
{
    IUniqueDialog* screen = findOpenDialog(ui);
    auto found = std::make_shared<Widget*>();
    if (screen) screen->getWidgetAsync(node, [found](Widget* widget) { *found = widget; });
    return *found && isUsable(**found) ? *found : nullptr; // one that comes later is asked for again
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
    if (!control) {
        if (focus) focus->clear();
        return StepState::Lost;
    }
    const bool isNew = !focus || focus->getFocus().control.get() != control;
    if (isNew && bringIntoView(*control)) return StepState::Waits;
    if (!focus) focus = showUniqueDialog<CTutorialUI>();
    const bool insists = CTutorialManager::singleton().isInTutorial() && s.number("force", 1) > 0;
    if (focus) focus->point({s.element, control, insists, s.text("tid")});
    return StepState::Waits;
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

static void setControl(const ScriptStep& s) // one control of a screen changes, over some time
{
    Widget* control = findTutorialControl(s.text("ui"), s.text("node"));
    if (!control) return;
    const float seconds = s.real("time");
    if (s.has("visible")) control->setVisible(s.number("visible"));
    if (s.has("opacity")) control->runAction(act::fadeTo(seconds, uint8_t(s.number("opacity"))));
    if (const auto place = table::numbers(s.text("pos"), ','); place.size() > 1)
        control->runAction(act::moveTo(seconds, {float(place[0]), float(place[1])}));
}

static StepState waitFor(bool isReached)
{
    return isReached ? StepState::Done : StepState::Waits;
}

static const ScriptCondition s_conditions[] = {
    {"OpenUI", [](auto& s) { return findOpenDialog(s.text("ui")) != nullptr; }},
    {"NotExistUI", [](auto& s) { return !findOpenDialog(s.text("cond_ui")); }},
    {"IsNodeVisible",
     [](auto& s) { return findTutorialControl(s.text("cond_ui"), s.text("cond_node")) != nullptr; }},
    {"NoDialog",
     [](auto&) {
         return std::ranges::none_of(
             UIManager::singleton().getOpenScreens(), [](auto* screen) { return screen->isAutoClosable(); });
     }},
    {"AtMainCity",
     [](auto&) {
         const auto* city = findOpenDialog("maincity");
         return city && city->isVisible();
     }},
};

static void openByName(const std::string& name)
{
    if (name == "create_role") ScreenClasses::openOrTell("CRoleHeadSelect");
    if (name == "guide_soldierInfo") ScreenClasses::openOrTell("GuideSoldierInfoUI");
}

static std::vector<std::pair<int, int>> pairsOf(const std::string& text) // "id,count;id,count"
{
    std::vector<std::pair<int, int>> pairs;
    for (const auto& part : table::split(text, ';'))
        if (const auto pair = table::numbers(part, ','); pair.size() == 2)
            pairs.emplace_back(pair[0], pair[1]);
    return pairs;
}

static const ScriptAction s_actions[] = {
    {"Click", nullptr, [](auto& s) { return pointAt(s, controlOf(s)); },
     [](auto& s) { return findTutorialControl(s.text("ui"), s.text("node")) != nullptr; }},
    {"WaitForUI", nullptr, [](auto& s) { return waitFor(findOpenDialog(s.text("ui"))); }},
    {"WaitForUIClose", nullptr, [](auto& s) { return waitFor(!findOpenDialog(s.text("ui"))); }},
    {"CloseUI",
     [](auto& s) {
         if (auto* screen = findOpenDialog(s.text("ui"))) screen->closeUI();
     }},
    {"PageAt", nullptr, leadToPage},
    {"SetControl", setControl},
    {"SetVisible",
     [](auto& s) {
         IUniqueDialog* screen = findOpenDialog(s.text("ui"));
         const auto set = [visible = s.number("visible", 1)](Widget* control) {
             if (control) control->setVisible(visible);
         };
         if (screen) screen->getWidgetAsync(s.text("node"), set);
     }},
    {"TouchEnable",
     [](auto& s) {
         IUniqueDialog* screen = findOpenDialog(s.text("ui"));
         const auto set = [on = s.number("enable", 1)](Widget* control) {
             if (control) control->setTouchEnabled(on);
         };
         if (screen) screen->getWidgetAsync(s.text("node"), set);
     }},
    {"AddEffectNode",
     [](auto& s) {
         if (Widget* control = findTutorialControl(s.text("ui"), s.text("node")))
             IEffect::createFromID(s.number("effId"), control);
     }},
    {"ShowDialog", [](auto& s) { openByName(s.text("ui")); }},
    {"CloseTutorialUI",
     [](auto&) {
         if (auto* focus = CTutorialUI::_getDialog()) focus->clear();
     }},
    {"BGM", [](auto& s) { AudioManager::singleton().PlayBackground(s.number("id")); }},
    {"PlayAudio", [](auto& s) { AudioManager::singleton().PlayEffect(s.number("id")); }},
    {"ShowRewardEffect",
     [](auto& s) {
         const Rewards rewards = toRewards(pairsOf(s.text("items")), pairsOf(s.text("nature")));
         if (!rewards.empty()) RewardEffect::singleton().showNewReward(rewards, {}, 3);
     }},
    {"Delay", nullptr, [](auto& s) { return waitFor(float(s.passedMs) >= s.real("time") * 1000); }},
    // Scripts say when taps are taken and the map stands still. The ring knows that by itself.
    {"SetTouchSwallow", nullptr},
    {"SetTutorialScrollEnabled", nullptr},
    {"ScrollToRuinsDoor", nullptr},
    {"PlayBattleReport", nullptr},
    {"ShowTip", [](auto& s) { CSystemTip::showTid(s.text("tid"), GetMainPlayer()->getName()); }},

    // The story
    {"LoadFile",
     [](auto& s) {
         auto* story = showUniqueDialog<CTutorialOverlay>();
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
         return waitFor(!story || !s.number("wait_for_touch") || story->wasTouched(s));
     }},
    {"ClosePlay",
     [](auto&) {
         if (auto* story = CTutorialOverlay::_getDialog()) story->closeUI();
     }},
};
