#pragma once
#include "LocalServer/Events/EventCalendar.h"
#include "Protocol/Events/CycleActionMsg.h"

// Events in which points decide. What the player does counts while they run, a box comes by mail as soon as it is full, and
// the best places are paid when it is over. Who holds them adds them, a stage being one of its own:
//   static const ContestSource s_races([](LocalServer& server) { return std::vector<Contest>{...}; });
enum class Deed {
    Food = 1,
    Building,
    Training,
    Study,
    Invaders,
    Dominions
}; // as activity_icon.xml numbers them
struct Contest {
    struct Box {
        int64_t points = 0;
        Prizes prizes;
    };
    struct Places {
        int32_t first = 0, end = 0; // the one after the last
        Prizes prizes;
    };
    int32_t id = 0, event = 0;
    EventPeriod period;
    std::vector<int> deeds; // that count
    std::vector<Box> boxes; // the lowest first
    std::vector<Places> places;
    int32_t whole = 0; // the contest of which it is a stage: its points count there, too
    int64_t best = 0;  // of the others, in points; 0: as much as half of the last box
};
int64_t bestIn(const Contest& contest); // what the first of the others has at its end
struct ContestSource {
    using Contests = std::vector<Contest> (*)(LocalServer& server);
    explicit ContestSource(Contests contests);
};

struct Standing {
    int64_t points = 0;
    int32_t place = 0; // 0: not on the list
    int64_t gap = 0;   // to the one before him, or behind the first; to the list
    std::map<int32_t, int64_t> byDeed;
};
inline constexpr int64_t kLeastPoints = 100; // on any list
Standing standingOf(LocalServer& server, int32_t contest);
std::vector<CycleActionRankRecord> bestOf(LocalServer& server, int32_t contest); // the player in his place

// Of events that count their points themselves
Standing standingAmong(int64_t points, int64_t best); // the others, of whom the best has so many
// What his place brings comes by mail when the event is over. Before its `onNewRound`.
void payPlace(LocalServer& server, int event, std::function<Prizes()> prizes, int64_t roundSec = kWeekSec);

void countDeed(LocalServer& server, Deed deed, int64_t points);
// Who counts them in another way hears of each: static const OnDeed s_war([](CountedDeed& one) { ... });
struct CountedDeed {
    LocalServer& server;
    Deed deed;
    int64_t points = 0;
};
using OnDeed = PartOf<CountedDeed>;
