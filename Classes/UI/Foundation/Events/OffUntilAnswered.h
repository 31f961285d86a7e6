#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/Controls.h"

// A button whose request is on its way is off until it is drawn again (`Controls::enable`), as the answer does. An answer
// that never comes is not waited for for ever: then `lost` draws it, or it is simply on again.
template <class Owner> // a screen or a cell
void offUntilAnswered(Owner& owner, Name<Widget> button, std::function<void()> lost = {})
{
    owner.ui.allow(button, false);
    const auto answer =
        std::make_shared<Pending>([&owner, button, lost] { lost ? lost() : owner.ui.allow(button, true); });
    answer->begin();
    constexpr float kLongerSec = SSTimer::kPatienceMs / 1000.f + 1;
    if (Widget* waiting = owner.ui.find(button)) // the waiting ends with it
        waiting->scheduleOnce(
            "answer", [answer](float) {}, kLongerSec);
    owner.scheduleOnce(
        "answer", [](float) {}, kLongerSec); // for `follow`
}
