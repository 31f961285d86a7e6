#include "UI/Foundation/HeldClicks.h"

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

// `held` once the finger has stayed that long, `tapped` when it was lifted before.
static void whileTouched(
    Widget& widget, float delaySec, std::function<void()> held, std::function<void()> tapped)
{
    const auto isWaiting = std::make_shared<bool>(false);
    widget.setTouchEnabled(true);
    widget.setTouchFunction([=](Widget& sender, TouchKind kind) {
        if (kind == TouchKind::Began) {
            *isWaiting = true;
            return sender.scheduleOnce(
                kFirstKey, [held](float) { held(); }, delaySec);
        }
        const bool isFar =
            sender.getTouchMove().distance(sender.getTouchStart()) > DragView::getDragDistance();
        if (kind == TouchKind::Moved && !isFar) return;
        stop(sender);
        const bool wasTap = std::exchange(*isWaiting, false) && kind == TouchKind::Ended;
        if (wasTap && tapped) tapped();
    });
}

void AddRepeatClickEventTo(Widget* widget, StepFunction function, float firstDelaySec, float intervalSec)
{
    if (!widget) return;
    const auto count = std::make_shared<int>(0); // of the calls since the finger went down
    const auto repeat = [=](float) {
        if (widget->isBright()) function(stepAt((*count)++));
    };
    whileTouched(
        *widget, firstDelaySec,
        [=] {
            *count = 0;
            widget->schedule(kRepeatKey, repeat, intervalSec);
        },
        [=] {
            if (std::exchange(*count, 0) == 0) function(0);
        });
}

void AddDelayClickEventTo(Widget* widget, StepFunction function, float delaySec)
{
    if (!widget) return;
    whileTouched(*widget, delaySec, [function] { function(0); }, {});
}
