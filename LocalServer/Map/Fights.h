#pragma once
#include "LocalServer/Map/Raids.h"

class Marches;
inline constexpr int kFightSec = 4; // for all on the map to see

// What the player's troops fight out: with monsters and invaders, at castles and dominions. The survivors go home.
class Fights final {
public:
    explicit Fights(Marches& marches, LocalServer& server);

    void goOn(); // after a login
    void begin(const March& march);
    void record(const March& march, const Raid& raid); // for the player's fame

private:
    void await(const March& march);
    void end(const March& march);
    void hunt(const March& march);              // a monster, or invaders
    void raid(const March& march);              // a castle
    void besiege(const March& march);           // a dominion
    void storm(const March& march);             // the league's fort, which others have taken
    March leaveFallen(March march, Raid& raid); // the survivors
    void beatMonster(const March& march);
    void chaseOff(int64_t visitor);                        // others come soon
    void reportHunt(const March& march, const Raid& hunt); // with what a beaten monster leaves

    Marches& m_marches;
    LocalServer& m_server;
    Travels& m_own;
};
void loot(LocalServer& server, const std::vector<int32_t>& items);
// The march comes too late: nobody fights there any more, or it has become a friend's.
bool comesTooLate(LocalServer& server, const March& march, int64_t nowSec);
