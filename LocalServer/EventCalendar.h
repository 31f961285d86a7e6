#pragma once
#include "LocalServer/LocalServer.h"

// When the server's events run: all of them now, since yesterday for a week. A command moves one, so that each can be
// seen at any time of its life:
//   /event 601 before|now|after|soon     soon: it begins in ten seconds
struct EventPeriod {
    int64_t begin = 0, end = 0;
};
EventPeriod periodOf(LocalServer& server, int event);
int lastMoved(LocalServer& server); // by such a command; 0: none yet
