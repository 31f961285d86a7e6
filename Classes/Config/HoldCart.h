#pragma once
#include <cstdint>
#include <vector>

// Holds outside the wall fill a cart until the player collects what is in it, and it takes only so much.
struct HoldCart {
    struct Hold {
        int kind = 0;
        int64_t beginSec = 0, cycles = 0; // since then
    };
    // What they would fill. If it is more than there is room for, they get fewer cycles.
    static int64_t load(std::vector<Hold>& holds, int64_t room);
};
