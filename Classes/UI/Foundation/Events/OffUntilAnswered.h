#pragma once
#include "UI/Foundation/Controls.h"

// A button whose request is on its way is off until it is drawn again (`Controls::enable`), as the answer does. An answer
// that never comes is not waited for for ever: then `lost` draws it, or it is simply on again.
template <class Owner> // a screen or a cell
void offUntilAnswered(Owner& owner, Name<Widget> button, std::function<void()> lost = {})
{
    constexpr float kPatienceSec = 8;
    owner.ui.allow(button, false);
    const auto again = [&owner, button, lost](float) { lost ? lost() : owner.ui.allow(button, true); };
    if (Widget* waiting = owner.ui.find(button)) waiting->scheduleOnce("answer", again, kPatienceSec);
    owner.scheduleOnce(
        "answer", [](float) {}, kPatienceSec); // for `follow`
}
