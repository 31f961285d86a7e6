#pragma once
#include "LocalServer/LocalServer.h"

// A part of the lord's power that changes in many ways. After each change it is counted anew:
//   static const PowerSource s_heroes("Heroes", [](LocalServer& server) { return int64_t(...); });
struct PowerSource {
    using Sum = int64_t (*)(LocalServer& server);
    PowerSource(const char* name, Sum sum);
};
