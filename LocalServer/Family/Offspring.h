#pragma once
#include "Protocol/Family/ChildMsg.h"

class LocalServer;

// The children of the others: whoever is asked has one that suits the player's.
MarryRequestInfo childOf(LocalServer& server, uint64_t parent, const ChildInfo& partner);
bool isSon(int head);
int64_t powerOfChildren(LocalServer& server); // by their talents
enum class Among { County, League };
std::vector<uint64_t> parents(LocalServer& server, Among where); // who hears that the player looks for one
