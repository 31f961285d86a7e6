#pragma once
#include "LocalServer/LocalServer.h"

void countSpentGold(LocalServer& server, int64_t gold); // for the boxes of "Gold well spent"
