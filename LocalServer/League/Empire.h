#pragma once
#include "LocalServer/LocalServer.h"
#include "LocalServer/Map/Travels.h"

// The dominions that the player's league holds, and the buildings it has put on the map.
struct OwnDominions {
    std::map<int32_t, int16_t> levels = {{3, 2}, {4001, 4}}; // by dominion
    int64_t throneSec = 0;                                   // when the throne was taken
    uint8_t isThroneLost = 0;                                // to the Sour Grapes, whose leader is king then
    std::map<int32_t, int64_t> changedSec;                   // hands, in the player's time
    uint8_t wasThroneTheirs = 0;                             // before he joined them: their leader is king
    std::map<int32_t, int64_t>
        wonBy; // leagues, by dominion; 0: it was given up. The others' holders are the usual ones

    static OwnDominions ofNewPlayer() { return {.levels = {}}; }
};
int heroLimitOf(int dominion, bool attacks);                          // of all armies there
std::map<int32_t, int16_t> dominionsOfNewLeague(LocalServer& server); // that the player has joined
void takeDominion(LocalServer& server, int id, int64_t sec = 0);      // it is the league's; 0: just now
void loseDominion(LocalServer& server, int id);                       // with its posts
int32_t skinOfPost(LocalServer& server); // that the player's post lends his castle; 0: none

// The throne is fought for every week, until somebody has held it for as long as the table says. He is king.
inline constexpr int kThrone = 4001;
inline constexpr std::pair<uint32_t, uint32_t> kKingsPost{kThrone, 1};
struct ThroneWar {
    int64_t beginSec = 0, heldSec = 0, endSec = 0; // of the last one; since when its holder has the throne
    int64_t nextSec = 0;
    int64_t safeUntil(int64_t now) const { return now < endSec ? 0 : nextSec; }
};
ThroneWar throneWar(LocalServer& server);
// Nobody may attack a dominion of the player's league until then, and posts are given; 0: it needs its defenders.
int64_t safeUntil(LocalServer& server, int dominion);
bool isKing(LocalServer& server);                         // the player
int32_t slavePostOf(LocalServer& server, int64_t player); // at the throne; 0: none
struct King {
    int64_t id;
    std::string name, league, shortName;
    int32_t figure, head, flag;
};
King kingOf(LocalServer& server); // the player, or the leader of the Spoons or the Grapes
King kingNextDoor();              // of the other kingdom
int64_t warmUpPost(
    LocalServer& server, uint32_t dominion, uint32_t post); // it is given: the end of that time
std::pair<uint32_t, uint32_t> postOf(LocalServer& server, int64_t player); // a dominion's; 0: he has none
struct LeagueFort {
    uint64_t id = 0;
    int32_t territoryId = 0;
    uint16_t x = 0, y = 0;
    uint32_t value = 0;
    int64_t sinceSec = 0;
};
struct LeagueForts {
    std::vector<LeagueFort> forts = {{64001, 9101, 640, 622, 7000}};
    std::map<int32_t, int64_t> stored = {{3, 12'000}, {4, 8000}}; // by resource
    int64_t storedToday = 0;
    std::map<int32_t, int64_t> dug; // out of its mines, by territory

    static LeagueForts ofNewPlayer() { return {.forts = {}, .stored = {}}; }
};
void tellForts(LocalServer& server);                       // to the map
const LeagueFort* fortOf(LocalServer& server, int64_t id); // null: no building of the league
const LeagueFort* fortAt(LocalServer& server, int x, int y);
enum class FortHolder { League, Grapes };
FortHolder holderOfFort(LocalServer& server, int64_t id);
void passFort(LocalServer& server, int64_t id, FortHolder to, int64_t sec); // it changed hands then
void bringFromMine(LocalServer& server, const Stay& stay);                  // what troops have gathered there
// What troops in the mine have dug remains, the rest takes as long as it does now. False: they are in none.
bool paceDigging(LocalServer& server, Stay& stay);
// The cart between the player's city and the league's storehouse.
void exchangeGoods(LocalServer& server, const March& cart); // it is there
void unloadGoods(LocalServer& server, int64_t cart);        // it is home again
