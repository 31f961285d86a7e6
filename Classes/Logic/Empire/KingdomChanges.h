#pragma once
#include <string>

// What the king may change about his kingdom, for gold. False: he is king no more, or it was changed a moment ago; the
// player was told so, and pays nothing.
bool requestKingdomName(const std::string& name);
bool requestKingdomBanner(int banner);
