#include "UI/Foundation/Inputs/HeldClicks.h"

#include "Engine/Widgets/DragView.h"

#include <memory>

static constexpr char kFirstKey[] = "_ss_btn_rep_ev", kRepeatKey[] = "_ss_btn_rep_ev_rep";

static float stepAt(int count)
{
    static constexpr struct {
        int until;
        float step;
    } steps[] = {{1, 1}, {2, 0}, {10, 1}, {20, 2}, {30, 5}, {50, 10}};
    for (const auto& [until, step] : steps)
        if (count < until) return step;
    return 100;
}

static void stop(Widget& widget)
{
    widget.unschedule(kFirstKey);
    widget.unschedule(kRepeatKey);
}

// `held` once the finger has stayed that long; `tapped` when it is lifted and `calls`, which `held` counts, is still 0.
static void whileTouched(
    Widget& widget, float delaySec, const std::shared_ptr<int>& calls, std::function<void()> held,
    std::function<void()> tapped)
{
    widget.setTouchEnabled(true);
    widget.setTouchFunction([=](Widget& sender, TouchKind kind) {
        if (kind == TouchKind::Began) {
            *calls = 0;
            return sender.scheduleOnce(
                kFirstKey, [held](float) { held(); }, delaySec);
        }
        const bool isFar =
            sender.getTouchMove().distance(sender.getTouchStart()) > DragView::getDragDistance();
        if (kind == TouchKind::Moved && !isFar) return;
        stop(sender);
        const bool wasTap = std::exchange(*calls, 1) == 0 && kind == TouchKind::Ended; // none after a slide
        if (wasTap && tapped) tapped();
    });
}

void AddRepeatClickEventTo(Widget* widget, StepFunction function, float firstDelaySec, float intervalSec)
{
    if (!widget) return;
    const auto calls = std::make_shared<int>(0); // since the finger went down
    const auto repeat = [=](float) {
        if (widget->isBright()) function(stepAt((*calls)++));
    };
    whileTouched(
        *widget, firstDelaySec, calls, [=] { widget->schedule(kRepeatKey, repeat, intervalSec); },
        [function] { function(0); });
}

void AddDelayClickEventTo(Widget* widget, StepFunction function, float delaySec)
{
    if (!widget) return;
    whileTouched(*widget, delaySec, std::make_shared<int>(0), [function] { function(0); }, {});
}
