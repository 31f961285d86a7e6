#pragma once
#include "Base/NumberValue.h"
#include "Protocol/Map/MarchElements.h"
#include "Protocol/Map/WaysHome.h"

#include <map>
#include <set>
#include <vector>

class LocalServer;

// What the player's troops do outside, as it is kept.
struct March {
    int64_t id = 0, target = 0;
    uint8_t kind = 0; // EMarchType
    uint16_t fromX = 0, fromY = 0, toX = 0, toY = 0, queue = 0;
    int64_t startMs = 0;
    uint32_t speed = 0; // thousandths of a tile per second
    std::vector<QueueHeroInfo> troops;
    void wire(auto& w) { w(id, target, kind, fromX, fromY, toX, toY, queue, startMs, speed, troops); }
};
struct Stay { // until the player or the clock calls them home
    March march;
    int64_t startSec = 0, endSec = 0;
    void wire(auto& w) { w(march, startSec, endSec); }
};
struct Guardian { // that the player's league has summoned
    uint32_t boss = 0;
    uint16_t x = 0, y = 0;
    uint32_t life = 10000; // hundredths of a percent
    int64_t endSec = 0;
};
struct Travels {
    uint16_t castleX = 630, castleY = 630;
    int64_t lastMarch = 0;
    std::vector<March> marches;
    std::map<uint16_t, Stay> gathering, camping, rallies; // by queue
    std::map<int64_t, int64_t> beaten;                    // monsters, until when
    int64_t bestMonster = 3;                              // the highest level that was beaten
    std::vector<March> fighting;
    std::map<int64_t, Guardian> guardians; // by object
    std::map<uint32_t, std::pair<uint16_t, uint16_t>> camels{{1, {616, 636}}, {2, {642, 610}}};
    std::map<uint32_t, int> arrows; // of camels that are driven: the one that was tapped
    static constexpr std::pair<uint16_t, uint16_t> kMarrowsPost{624, 638};
    std::vector<std::pair<uint16_t, uint16_t>> placed{kMarrowsPost}; // the others by the player
    int64_t rewardedFights = 0, boughtFights = 0;                    // with invaders
    std::pair<int64_t, int64_t> boss;               // until when he stays, and the life that is left
    std::vector<std::pair<int64_t, int64_t>> raids; // when, on whose castle; the last ones
    std::pair<int64_t, int64_t> attacks{10, 0};     // on holy places: those left, and when one comes back
    int32_t guardLife = 6400;                       // of the one who is fought now, as a guardian's
    std::map<int32_t, int64_t> guardianFights;      // today, by the type of guardian
    std::map<int64_t, int32_t> fights;              // of marches that fight more than once
    std::map<int64_t, int64_t> placedUntil;         // when what the player has put up is gone, by object
    std::set<int64_t> lostRaids;                    // when
    // what they carry to friends or home, by march, until they are there
    std::map<int64_t, std::vector<NumberValue>> carts;
    int64_t guardsBackSec = 0; // to the holy place, after both were beaten
    bool isLastGuard = false;
    std::set<int64_t> leftBehind; // marches of the kingdom, while the castle stands on the map of a war

    static Travels ofNewPlayer() { return {.bestMonster = 0}; }
};

inline bool isScout(int kind)
{
    return isOneOf(kind, {kMarchScout, kMarchScoutInvader});
}
inline bool isAfar(int kind) // in the kingdom next door, or on the way home from there
{
    return isOneOf(getWayOut(kind), {kMarchAttackAfar, kMarchRallyAttackAfar});
}
std::vector<March> armiesOut(const Travels& own);         // on their way, at work or in a fight
bool isDriven(const Travels& own, uint32_t camel);        // or somebody is on his way to it
void driveCamel(LocalServer& server, const March& march); // as far as his soldiers can
uint8_t battleOf(int rally);                              // as the list of rallies calls it
std::vector<int> waitsOf(int rally);  // seconds: how long it may gather, by the player's choice
double secondsOf(const March& march); // the whole way
int64_t endMsOf(const March& march);  // when it is there
uint32_t mapOf(LocalServer& server, const March& march); // where it is seen
int64_t soldiersOf(const March& march);
int armyTypeOf(uint32_t hero);
// The slowest troops', with what makes the player's marches faster.
uint32_t speedOf(LocalServer& server, const March& march);
int64_t loadOf(LocalServer& server, const March& march, int resource); // that its troops can carry
// Of a castle, a dominion or a building of the league, by the kind of march that leads there: guests, and the player's own
// troops, also those on their way.
std::vector<SLeagueBattlePlayerInfoEx> defendersOf(LocalServer& server, int march, int64_t place);
