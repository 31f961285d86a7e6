#pragma once
#include "LocalServer/Map/Camps.h"
#include "LocalServer/Map/Fights.h"
#include "LocalServer/Map/Giants.h"
#include "LocalServer/Map/MarchCosts.h"
#include "LocalServer/Map/Placements.h"
#include "LocalServer/Map/Rallies.h"
#include "Protocol/Map/DefendArmyMsg.h"

// The player's troops on their ways over the map, and what they do there: each subject is a member. All that it knows is
// kept by the server, so anybody may make one for a moment. They go on while the player is away: at his next login he hears
// it all at once.
class Marches final {
public:
    // `dueMs`: when what happens now was due, perhaps long ago; 0: the player asks for it.
    explicit Marches(LocalServer& server, int64_t dueMs = 0);
    Marches(const Marches&) = delete;

    MarchCosts costs;
    Rallies rallies;
    Camps camps;
    Placements placements;
    Fights fights;
    Giants giants;

    void goOn();                             // after a login
    void leave(March march, int fights = 1); // from the castle, with soldiers that are no longer there
    void defend(const CMSG_START_DEFEND& request);
    void trade(int64_t player, const std::vector<NumberValue>& goods); // the cart comes back empty
    bool isOut(int64_t id) { return find(id) != m_ways.end(); }
    void callBack(int64_t id);
    void callAllBack();                         // who works, camps or waits outside, too
    void changeMap(bool toWar);                 // the castle has; carts and scouts of the kingdom go on there
    void callHelpBack();                        // from friends, dominions and rallies of the league
    void callBackFrom(int kind, int64_t place); // that they defend, by the kind of march that leads there
    void speedUp(int64_t id, int percent);      // what is left of the way takes less
    void sendHome(uint16_t queue);              // from where it stays, or on its way there

    void tell() const;               // of all that are on their way
    void tellIn(uint32_t map) const; // of those that are seen there
    void tellArmy(int64_t id) const; // of a march, or of who works or camps at a place
    void tellQueue(uint16_t queue) const;

    // For its members.
    void at(int64_t dueMs, std::function<void(Marches& then)> what) const;
    int64_t nowMs() const { return m_dueMs ? m_dueMs : m_server.nowMs(); }
    uint16_t freeQueue() const;
    std::pair<uint16_t, uint16_t> placeOf(int64_t target) const; // 0: nobody knows it
    void takeAlong(March& march);                                // as many of its soldiers as are at home
    void start(March march);
    void goHome(March march, uint16_t fromX, uint16_t fromY);
    void goHome(const March& march) { goHome(march, march.toX, march.toY); }
    void comeHome(const March& march);
    void tellWhoIsOut() const;

private:
    std::vector<March>::iterator find(int64_t id) { return std::ranges::find(m_ways, id, &March::id); }
    void await(const March& march);
    void arrive(int64_t id, int64_t startMs);
    void act(const March& march); // where they have come in peace
    void tell(const March& march) const; // its owner
    void show(const March& march) const; // on the map

    LocalServer& m_server;
    Travels& m_own;
    std::vector<March>& m_ways;
    const int64_t m_dueMs;
};
