#pragma once
#include "LocalServer/LocalServer.h"

void useItems(
    LocalServer& server, int32_t id, int32_t count); // of those in the bag; what is in them comes out
