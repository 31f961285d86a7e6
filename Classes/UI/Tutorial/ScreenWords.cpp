// What scripts say about screens and their controls. A screen has the name of its layout.
#include "Engine/Widgets/ScrollBase.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/UIManager.h"
#include "UI/Tutorial/CTutorialOverlay.h"
#include "UI/Tutorial/CTutorialUI.h"

static IUniqueDialog* findOpenDialog(const std::string& name)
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

static Widget* findControl(const std::string& ui, const std::string& node)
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

static StepState pointAtControl(const ScriptStep& s)
{
    CTutorialUI* focus = CTutorialUI::_getDialog();
    if (focus && focus->wasUsed(s.element)) return focus->clear(), StepState::Done;
    Widget* control = nullptr;
    if (focus && focus->getFocus().owner == s.element) control = focus->getFocus().control.get();
    if (!control || !isUsable(*control)) control = findControl(s.text("ui"), s.text("node"));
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

static StepState waitFor(bool isReached)
{
    return isReached ? StepState::Done : StepState::Waits;
}

static const ScriptCondition s_conditions[] = {
    {"OpenUI", [](auto& s) { return findOpenDialog(s.text("ui")) != nullptr; }},
    {"NotExistUI", [](auto& s) { return !findOpenDialog(s.text("cond_ui")); }},
    {"IsNodeVisible", [](auto& s) { return findControl(s.text("cond_ui"), s.text("cond_node")) != nullptr; }},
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

static const ScriptAction s_actions[] = {
    {"Click", nullptr, pointAtControl,
     [](auto& s) { return findControl(s.text("ui"), s.text("node")) != nullptr; }},
    {"WaitForUI", nullptr, [](auto& s) { return waitFor(findOpenDialog(s.text("ui"))); }},
    {"WaitForUIClose", nullptr, [](auto& s) { return waitFor(!findOpenDialog(s.text("ui"))); }},
    {"CloseUI",
     [](auto& s) {
         if (auto* screen = findOpenDialog(s.text("ui"))) screen->closeUI();
     }},
    {"Delay", nullptr, [](auto& s) { return waitFor(float(s.passedMs) >= s.real("time") * 1000); }},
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
