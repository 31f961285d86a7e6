/*
 * Works out how much a group of holds would load onto a cart and, when that passes the room, cuts
 * their cycles. load sums cycles times the weight of one cycle; share then rewrites the cycles in
 * place.
 */
#include "Config/HoldCart.h"

#include "Config/Global.h"

#include <algorithm>

static constexpr int kTradeHold = 104, kTownHold = 105;

static int64_t weightOf(int kind) // of one cycle
{
    const auto& village = CGlobalConfig::singleton().Village;
    // At least 1, because share divides by this value.
    return std::max(
        1,
        kind == kTownHold        ? village.maxgold
            : kind == kTradeHold ? village.maxmoon
                                 : village.transportpoint);
}

// What is free is shared by all, and those who began first get the rest.
static void share(std::vector<HoldCart::Hold>& holds, int64_t room)
{
    const int64_t usual = weightOf(0), all = std::max<int64_t>(0, room) / usual,
                  count = int64_t(holds.size());
    std::vector<int64_t> begins;
    for (const auto& hold : holds)
        begins.push_back(hold.beginSec);
    std::ranges::sort(begins);
    const int64_t rest = all % count, lastBegin = rest ? begins[size_t(rest - 1)] : 0;
    for (auto& hold : holds) {
        hold.cycles = all / count + (hold.beginSec < lastBegin);
        // The share was counted in usual cycles. With weights 10 and 25, 6 of them become 60 / 25
        // = 2, and one more is added as something is free.
        if (hold.kind == kTownHold || hold.kind == kTradeHold)
            hold.cycles = hold.cycles * usual / weightOf(hold.kind) + (all != 0);
    }
}

int64_t HoldCart::load(std::vector<Hold>& holds, int64_t room)
{
    int64_t sum = 0;
    for (const Hold& hold : holds)
        sum += hold.cycles * weightOf(hold.kind);
    // share divides by the number of holds, so an empty list must not reach it. The returned sum
    // is the one from before the cut.
    if (sum > room && !holds.empty()) share(holds, room);
    return sum;
}
