#pragma once
#include "LocalServer/LocalServer.h"

std::string signatureOf(LocalServer& server, int64_t player); // what the player has had written below his castle
