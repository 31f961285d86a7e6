#pragma once
#include "LocalServer/LocalServer.h"

// When the server's events run: all of them when the player comes, since the day before, and each week anew. A command
// moves one, so that each can be seen at any time of its life:
//   /event 601 before|now|after|soon     soon: it begins in ten seconds
//   /midnight                            another day begins, whatever the clock says
struct EventPeriod {
    int64_t begin = 0, end = 0;
};
EventPeriod periodOf(LocalServer& server, int event);
// The begin of one that takes less than its week: after it, it has just ended, not begun anew.
int64_t roundBeginOf(LocalServer& server, int event, int64_t roundSec);
void onNewRound(LocalServer& server, int event, std::function<void()> begin); // of the event, as `onNewDay`
void tellNewDay(LocalServer& server, int hour); // the client hears it at midnight and at `kMorning`
int lastMoved(LocalServer& server);             // by such a command; 0: none yet
