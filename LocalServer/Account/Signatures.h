#pragma once
#include "LocalServer/LocalServer.h"

// What the player has had written below his castle.
std::string signatureOf(LocalServer& server, int64_t player);
