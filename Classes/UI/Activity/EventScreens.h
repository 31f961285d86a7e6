#pragma once
#include "Engine/Core/Single.h"

#include <functional>
#include <vector>

// The events of the list that have a screen of their own; all others open the general page. Each registers itself:
//   static const EventScreen s_week([](unsigned id) { return id == week().getActivityId(); },
//       [](unsigned) { showUniqueDialog<ActivityWeekCycleUI>(); });
struct EventScreen {
    using Owns = std::function<bool(unsigned event)>;
    using Open = std::function<void(unsigned event)>;
    EventScreen(Owns owns, Open open);
};
void openEvent(unsigned event, int page = 0); // page: the tab that its screen begins with, from 1
int firstEventTab();                          // asked by a screen that opens
int firstEventPage();                         // the same of one without tabs; 0: only the screen itself
void openSpecialEvent(unsigned group);        // of bonuses for all
