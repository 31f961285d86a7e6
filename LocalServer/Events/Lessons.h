#pragma once
#include "LocalServer/LocalServer.h"

// The player has yet to be shown how to beat it, so it must be there.
bool isForLesson(LocalServer& server, int64_t monster);
