#pragma once
#include "Logic/Activity/EventTimes.h"
#include "UI/Foundation/Controls.h"

class IUniqueDialog;

// The line that says when an event begins, how long it runs, or that it is over. `changed` is called at its next phase.
struct SClockTexts {
    const char *announced = "activity_list_time_2", *running = "activity_list_time_1",
               *over = nullptr; // none: only that it is over; else it tells how long the event is still seen
};
void showClock(
    Controls& ui, Name<TextHolder> label, const EventTimes::Round& round, std::function<void()> changed,
    const SClockTexts& texts = {});

// By its time; others go when all is taken.
bool hasEnded(const EventTimes::Round& round);
// For a screen whose event isn't seen any more: it closes, and he is told why.
void closeAsOver(IUniqueDialog& screen, const EventTimes::Round& round);
