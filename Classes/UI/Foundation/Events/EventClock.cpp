#include "UI/Foundation/Events/EventClock.h"

#include "UI/Foundation/Tips/CSystemTip.h"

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

bool hasEnded(const EventTimes::Round& round)
{
    const int64_t now = SSTimer::getServerTime();
    return !round.isSeen() && round.end && (now < round.begin || now >= round.end);
}

void closeAsOver(IUniqueDialog& screen, const EventTimes::Round& round)
{
    if (screen.isOpen() && hasEnded(round)) CSystemTip::showTid("event_clock_over");
    screen.closeUI();
}
