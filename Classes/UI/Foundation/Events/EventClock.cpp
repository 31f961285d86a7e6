#include "UI/Foundation/Events/EventClock.h"

void showClock(
    Controls& ui, Name<TextHolder> label, const EventTimes::Round& round, std::function<void()> changed,
    const SClockTexts& texts)
{
    const char* text = round.isRunning()       ? texts.running
        : round.phase == EventPhase::Announced ? texts.announced
        : texts.over                           ? texts.over
                                               : "event_clock_over";
    if (round.changesAt && (round.phase != EventPhase::Over || texts.over))
        return ui.countdown(label, text, round.secondsLeft(), std::move(changed));
    ui.text(label, text);
}
