#pragma once
#include "Logic/RunningJob.h"

// A kind of work that items and gold shorten: what the speed-up screen must know of it. `place` is what the screen was
// opened with, a building's position.
struct SpeedUpQueue {
    RunningJob (*job)(int place);
    void (*useItems)(int place, int item, int count);
    void (*payGold)(int place) = nullptr;    // none: only items help
    void (*finishFree)(int place) = nullptr; // none: no part of it is free
    std::string (*who)(int place) = nullptr; // what its title names

    int64_t secondsToPay(int place) const; // without those that are free
    int64_t gold(int place) const;
    void askToPay(int place) const;
};
const SpeedUpQueue* findSpeedUpQueue(int kind); // SpeedUpTarget::Kind; null: it can't be shortened

// The feature that runs the work adds its row:
//   static const SpeedUpRow s_healing(SpeedUpTarget::Healing, {[](int) { return soldiers().cureJob(); }, ...});
struct SpeedUpRow {
    SpeedUpRow(int kind, SpeedUpQueue queue);
};
