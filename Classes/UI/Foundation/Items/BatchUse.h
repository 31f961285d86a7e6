#pragma once
#include "Base/NumberValue.h"
#include "UI/Foundation/Texts/FilledText.h"

#include <cstdint>
#include <functional>

// What the dialog "UsedItemInBatches" opens with, in which the player says how many.
struct UseParams {
    enum Preview { None, VipPoints, LordExp } preview = None; // the level that so many lead to
    int itemId = 0;
    std::function<void(int itemId, int count)> use = {};
    int count = 1;                         // to begin with
    std::function<int()> most = {};        // asked as long as he chooses; none: all that he has
    bool isPurchase = false;               // he is asked though he can have one only
    FilledText text = {}, buttonText = {}; // in place of the usual ones
    std::vector<NumberValue> gives = {};   // resources, for each one; what it costs, when it is bought
    int givesOneOf = 1;                    // 2: half of `gives`, of all of them together
    std::string picture = {};              // of what is no item
};

// The level that so many more points lead to, and what it takes to the next one; 0: there is none.
struct SLevelAhead {
    int64_t level = 0, points = 0, needed = 0;
};
SLevelAhead vipLevelWith(int64_t more);
SLevelAhead lordLevelWith(int64_t more);

// How many of a box it takes to reach the highest level; 0: it gives no points, or nothing is missing.
int countToHighestVip(int box);
int countToHighestLord(int box);
// As many of a box as are missing of what it gives; of one that leads to a level, no more than to the highest.
UseParams batchOf(int item, int64_t missing);
void askHowManyToUse(int item, int64_t missing = 0); // of those that he has
void useItem(int item, int count);
bool isOfUse(int item); // others are only collected, and spent where they are needed
