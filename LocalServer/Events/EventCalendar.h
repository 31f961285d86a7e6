#pragma once
#include "LocalServer/LocalServer.h"

// When the server's events run: all of them now, since yesterday for a week. A command moves one, so that each can be
// seen at any time of its life:
//   /event 601 before|now|after|soon     soon: it begins in ten seconds
//   /midnight                            the client hears that a day has begun, as it does each midnight
struct EventPeriod {
    int64_t begin = 0, end = 0;
};
EventPeriod periodOf(LocalServer& server, int event);
bool isNewDay(const LocalServer& server, int64_t& day); // than at the last call; `day` is kept
int lastMoved(LocalServer& server);                     // by such a command; 0: none yet
