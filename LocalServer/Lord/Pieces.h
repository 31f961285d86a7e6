#pragma once
#include "LocalServer/LocalServer.h"
#include "Protocol/Lord/LordEquipMsg.h"

std::vector<LordEquipInfo> piecesWorn(LocalServer& server); // by the player's lord
int64_t powerOfPieces(LocalServer& server);                 // that he wears, with their gems
