#pragma once
#include "UI/Foundation/Controls.h"

// A button whose request is on its way is off until the answer draws it again. An answer that never comes is not waited
// for for ever: then `lost` draws it, or it is simply on again.
template <class Owner> // a screen or a cell
void offUntilAnswered(Owner& owner, Name<Widget> button, std::function<void()> lost = {})
{
    constexpr float kPatienceSec = 8;
    owner.ui.allow(button, false);
    const auto again = [&owner, button, lost](float) { lost ? lost() : owner.ui.allow(button, true); };
    owner.scheduleOnce("answer", again, kPatienceSec);
}
