#pragma once
#include "Logic/Activity/EventTimes.h"
#include "UI/Foundation/Controls.h"

// The line that says when an event begins, how long it runs, or that it is over. `changed` is called at its next phase.
struct SClockTexts {
    const char *announced = "activity_list_time_2", *running = "activity_list_time_1",
               *over = nullptr; // none: only that it is over; else it tells how long the event is still seen
};
void showClock(
    Controls& ui, Name<TextHolder> label, const EventTimes::Round& round, std::function<void()> changed,
    const SClockTexts& texts = {});
