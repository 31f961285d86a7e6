#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>

// The war for the throne comes again every few days. No message tells when: it follows from the table and from the day
// on which a server opened.
class CEmpireBattleManager final : public Single<CEmpireBattleManager> {
public:
    enum class Target { Palace, Capital };
    struct Cycle {
        int64_t beginSec = 0; // of the present war, or of the first one
        int number = 0;       // from 0 on
        bool hasBegun = false;
    };
    int64_t getFightOpenTime() const; // of the first war on any server
    int getFightIntervals() const;
    Cycle getDominionFightState(Target target, int server) const;
    int64_t getNextOpenTime(Target target) const; // on the player's server
};
