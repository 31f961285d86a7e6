#pragma once
#include "Base/NumberValue.h"
#include "LocalServer/LocalServer.h"

// The player's items. Every feature may give and take some.
struct Bag {
    std::map<int32_t, int32_t> counts = usual();
    static std::map<int32_t, int32_t> usual();
    static Bag ofNewPlayer()
    {
        constexpr int32_t kNameRibbon = 10301; // for his first name
        return {.counts = {{10001, 2}, {10002, 2}, {10101, 3}, {10102, 1}, {kNameRibbon, 1}, {10501, 2}}};
    }
};
void addItems(LocalServer& server, int32_t id, int32_t count);   // fewer than none are none
bool spend(const LocalServer& server, const NumberValue& price); // false: he has too little, and keeps it
bool spendItems(LocalServer& server, int32_t id, int64_t count); // the same
void buyMissing(LocalServer& server, int32_t id, int64_t count); // for a work that takes so many at once
// Boxes that are given for a work open, and gold pays for what is missing even then.
void coverCosts(
    LocalServer& server, const std::vector<NumberValue>& costs, const std::vector<NumberValue>& boxes);
// Time, as the player's screens count and price it
void useOnWork(LocalServer& server, int64_t& endSec, int32_t item, int32_t count); // none on a finished one
void payForTime(const LocalServer& server, int64_t seconds);                       // in gold
int64_t freeSecondsOf(LocalServer& server); // the end of a work costs nothing, and may be asked for before
void payToFinish(LocalServer& server, int64_t secondsLeft);
// One thing of a drop box, by the chances of the table; null: there is none.
struct ClientDropItemInfo;
const ClientDropItemInfo* drawPrize(int dropBox);
void useSkinItem(LocalServer& server, int32_t item);   // nothing for any other item
void useBubbleItem(LocalServer& server, int32_t item); // the same
void gainSouls(LocalServer& server, int32_t soul, int64_t count);
template <class Items> // of a table or a message: an id and how many
void addAll(LocalServer& server, const Items& items, int times = 1)
{
    for (const auto& [id, count] : items)
        addItems(server, int32_t(id), int32_t(count) * times);
}
template <class Items> // false: some are missing, and he keeps the others
bool takeAll(LocalServer& server, const Items& items, int times = 1)
{
    auto& has = server.data<Bag>("Item").counts;
    for (const auto& [id, count] : items)
        if (has[int32_t(id)] < int64_t(count) * times) return false;
    if (times > 0) addAll(server, items, -times);
    return times > 0;
}
