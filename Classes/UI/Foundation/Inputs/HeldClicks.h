#pragma once
#include "Engine/Widgets/Widget.h"

// Buttons that act while a finger stays on them. Both take the place of the widget's touch function.

// The plus and minus of a slider: a tap calls with 0, which means one unit. A held button calls again and again, in ever
// larger steps (percentage points). It pauses while the button looks disabled.
using StepFunction = std::function<void(float step)>;
void AddRepeatClickEventTo(
    Widget* widget, StepFunction function, float firstDelaySec = 0.5f, float intervalSec = 0.1f);

// Calls once, with 0, when it was held that long; never on a tap.
void AddDelayClickEventTo(Widget* widget, StepFunction function, float delaySec = 0.5f);
