#pragma once
#include "LocalServer/LocalServer.h"

void migrate(LocalServer& server); // the player, to the kingdom next door; his neighbours come along
