#pragma once
#include "Base/NumberValue.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

// Events in which a day with enough recharge earns a box.
struct RechargeDay {
    enum State {
        Later,  // its day has not come
        Open,   // something is still missing
        Missed, // and the day is over
        Ready,  // to be taken
        Taken,
    } state = Later;
    bool isNext = false; // it comes after one that is earned: its box is not locked
    int64_t points = 0, needed = 0;
    std::vector<NumberValue> rewards = {};
    bool isFinal = false;               // for all the days before
    std::string box = {}, openBox = {}; // pictures; empty: the usual ones
};
using RechargeDays = std::vector<RechargeDay>; // from day 1

inline int countReady(const RechargeDays& days)
{
    return int(std::ranges::count(days, RechargeDay::Ready, &RechargeDay::state));
}
