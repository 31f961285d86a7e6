#pragma once
#include "Base/DateTime.h"
#include "Base/NumberValue.h"
#include "LocalServer/LocalServer.h"

// When the server's events run: each for some days of two weeks, so that there are always a few, and every day another one
// begins. The championship has longer seasons. A command moves one, so that each can be seen at any time of its life.
inline constexpr int64_t kEventCycleSec = 2 * kWeekSec;
struct EventPeriod { // of the round that runs, else of the next one
    int64_t begin = 0, end = 0;
};
EventPeriod periodOf(LocalServer& server, int event);
inline bool isRunning(LocalServer& server, int event)
{
    const EventPeriod period = periodOf(server, event);
    return period.begin <= server.now() && server.now() < period.end;
}
// Of what follows upon its like, so long each: the same however often he asks.
inline int64_t endOfTurn(const LocalServer& server, int64_t sec)
{
    return (server.now() / sec + 1) * sec;
}
// Of what others have at its end, as much as they have by now.
inline int64_t soFar(const LocalServer& server, const EventPeriod& period, int64_t atEnd)
{
    const int64_t lastsSec = period.end - period.begin, passedSec = server.now() - period.begin;
    return passedSec >= lastsSec ? atEnd : atEnd * std::max<int64_t>(0, passedSec) / lastsSec;
}
// The begin of one that may take less than its days: where a command has ended it, it has just ended, not begun anew.
int64_t roundBeginOf(LocalServer& server, int event, int64_t roundSec);
int64_t roundOf(LocalServer& server, int event); // its number: the next one's as soon as its days are over
void onNewRound(LocalServer& server, int event, std::function<void()> begin); // of the event, as `onNewDay`
// At each login after it, and when its days are over.
void onEndOfRound(LocalServer& server, int event, std::function<void()> end, int64_t roundSec);

// What the player has earned in a round and not taken comes by mail: `take` names it, and marks it as taken. Those that he
// can take for a while after the round call `sendGifts` when the next one begins.
using Prizes = std::vector<NumberValue>;
void mailWhatIsLeft( // before its `onNewRound`
    LocalServer& server, int event, std::function<Prizes()> take, int64_t roundSec = kWeekSec);
template <class Items> // of a table: an id and how many
void append(Prizes& gifts, const Items& items)
{
    for (const auto& [id, count] : items)
        gifts.push_back({int32_t(id), int32_t(count)});
}

void tellNewDay(LocalServer& server, int hour); // the client hears it at midnight and at `kMorning`
int lastMoved(LocalServer& server);             // by such a command; 0: none yet
