#pragma once
#include "LocalServer/LocalServer.h"

// of those in the bag; what is in them comes out
void useItems(LocalServer& server, int32_t id, int32_t count);
// What comes of some kinds; nothing for any other item.
void useBonusItem(LocalServer& server, int32_t item, int32_t count);
void useTravelItem(LocalServer& server, int32_t item); // the castle moves, or its armies come home
