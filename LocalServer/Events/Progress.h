#pragma once
#include "LocalServer/LocalServer.h"

// How far he is with a task of this kind, by what he has. 0 for those that count what he does.
int64_t progressOf(LocalServer& server, int type, int what);
