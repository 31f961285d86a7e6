#include "UI/Foundation/SlowAnswer.h"

#include "Engine/Scene/Actions.h"
#include "Logic/CLoadingManager.h"
#include "Net/Taps.h"
#include "UI/Foundation/Layouts/LayoutParts.h"
#include "UI/Foundation/UIManager.h"

static constexpr float kSlowSec = 0.7f;

static void showWait(Widget& button, int64_t tap)
{
    const bool isGone = !button.isRunning() || !button.isShown();
    const auto isOver = [=] { // he has tapped for something else, or it has closed
        const auto& taps = Taps::singleton();
        const bool isKnown = !taps.isAwaited(tap) && !taps.isLineAway(); // what has come of it
        return isKnown || taps.last() != tap || (isGone && taps.hasGoneOn());
    };
    if (isOver()) return;
    Node& where = isGone ? *UIManager::singleton().getMainLayer() : button;
    const auto place = make<Node>();
    const Size size = where.getContentSize();
    place->setPosition({size.w / 2, size.h / 2});
    const auto holder = make<Node>(); // the spinner lies beside its place
    holder->addChild(place);
    where.addChild(holder, 999);
    CLoadingManager::singleton().addListener(place.get(), 0);
    place->schedule("wait", [isOver, spinner = place.get(), holder = holder.get()](float) {
        if (!isOver()) return;
        CLoadingManager::singleton().removeListener(*spinner);
        holder->runAction(act::removeSelf());
    });
}

void tapped(Widget& button, const std::function<void()>& work)
{
    const Ref<Widget> kept(&button);
    const auto countShown = [] {
        return CLoadingManager::singleton().countWaiting() +
            bool(UIManager::singleton().findScreen("CSystemTip"));
    };
    const size_t shown = countShown();
    const int foremost = getForemost();
    if (!Taps::singleton().during(work, &button)) return;
    Node* screens = UIManager::singleton().getMainLayer();
    if (!screens || getForemost() > foremost || countShown() > shown) return;
    auto clock = make<Node>();
    const auto look = [kept, tap = Taps::singleton().last()] { showWait(*kept, tap); };
    clock->runAction(act::sequence(act::delay(kSlowSec), act::call(look), act::removeSelf()));
    screens->addChild(clock);
}
