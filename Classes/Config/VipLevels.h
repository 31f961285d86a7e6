#pragma once
#include "Base/NumberValue.h"

#include <vector>

// What a VIP level grants. Its table writes each list as one text.
struct VipLevels {
    static std::vector<int> getBuffs(int level);
    static std::vector<int> getShownBuffs(int level); // those that the player reads about
    static std::vector<NumberValue> getDailyRewards(int level);
};
