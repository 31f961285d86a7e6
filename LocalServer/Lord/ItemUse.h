#pragma once
#include "LocalServer/LocalServer.h"

// of those in the bag; what is in them comes out
void useItems(LocalServer& server, int32_t id, int32_t count);
