#pragma once
#include <cstdint>
#include <functional>
#include <optional>

// What the dialog "UsedItemInBatches" opens with, in which the player says how many.
struct SBatchUse {
    enum Preview { None, VipPoints, LordExp } preview = None; // the level that so many lead to
    int itemId = 0;
    std::function<void(int itemId, int count)> use = {};
    int count = 1;                // to begin with
    std::optional<int> most = {}; // none: all that he has
    bool isDisabled = false;      // not even one would be of use
};

// How many of a box it takes to reach the highest level; 0: it gives no points, or nothing is missing.
int countToHighestVip(int box);
int countToHighestLord(int box);
