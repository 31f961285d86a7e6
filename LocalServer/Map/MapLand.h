#pragma once
#include "Config/Xml/Invasion.h"
#include "LocalServer/County.h"
#include "LocalServer/LocalServer.h"
#include "Protocol/Map/MapMsg.h"

// What stands on the map. The numbers of its objects begin at these, by kind:
inline constexpr int64_t kMonsters = 20'000, kFields = 30'000, kDominions = 40'000, kInvader = 62'001,
                         kFort = 64'001, kCamels = 65'000, kGuardians = 67'001, kWanderers = 68'000,
                         kTents = 70'000,
                         kPlacements = 1'000'000; // and their tiles
inline constexpr std::pair<uint16_t, uint16_t> kInvaderPlace{612, 634}, kFortPlace{640, 622},
    kBossPlace{656, 656};
uint32_t mapOfCastle(LocalServer& server); // his own kingdom, or the map of a war
uint32_t mapInView(LocalServer& server);   // marches don't name theirs: he is told of those there
void moveElsewhere(LocalServer& server);   // the castle, to a free place

inline constexpr int64_t kMapBoss = 60'001, kHolyGuard = 66'001;
inline constexpr int kHolyPlace = 1; // a dominion

inline unsigned monsterAt(int64_t target) // its row; the level follows the thousand
{
    return unsigned(target - kMonsters + 1000);
}
inline int64_t placementAt(uint16_t x, uint16_t y)
{
    return kPlacements + x * 10'000 + y;
}

// The player's kingdom, and the one next door. When he moves there, both exchange their numbers and names.
struct Kingdom {
    std::string name = "Pennywold";
    uint8_t banner = 1;
    int64_t nameSetSec = 0, bannerSetSec = 0; // the next change has to wait
    uint16_t number = 1;
    std::string nameNextDoor = "Far Puddle";
    uint8_t bannerNextDoor = 2;
    int64_t movedSec = 0, mergeSec = 0; // when he has moved; when both began to become one
};
// In the player's language, unless somebody has renamed it.
std::string nameToTell(const LocalServer& server, const std::string& kingdom);
inline uint16_t homeServer(LocalServer& server)
{
    return server.data<Kingdom>("Kingdom").number;
}
inline uint16_t serverNextDoor(LocalServer& server)
{
    return uint16_t(3 - homeServer(server));
}
// He has moved: whoever keeps a kingdom's number gets it as it is now.
void onMigration(
    LocalServer& server, std::function<void(std::function<void(uint32_t& kingdom)> renumber)> change);

struct SeenMap {      // by the player
    uint32_t map = 0; // 0: where his castle stands
};

struct Travels;
const County::Resident* residentOf(int64_t castle); // null: nobody lives there
uint32_t kingdomOf(LocalServer& server, int64_t player);
SCastleSynInfoBase residentsCastle(const County::Resident& one);
SCastleSynInfoBase ownCastle(LocalServer& server);
constexpr int64_t kBurnsSec = 600;
bool isBurning(LocalServer& server, int64_t castle); // the player has just beaten it
// All can see whose castle burns, and who holds an office.
void markCastle(LocalServer& server, SCastleSynInfoBase& castle);
void tellCastles(LocalServer& server); // and who lives there
void tellMonsters(LocalServer& server, const Travels& own);
uint32_t gatheredASecond(LocalServer& server); // by each army of the player
void tellFields(LocalServer& server, const Travels& own);
int64_t fullFieldOf(int64_t field);      // what it holds before anybody comes
void tellNeighbour(LocalServer& server); // his cart
void tellVisitors(LocalServer& server, const Travels& own);
const InvasionXml::Cell* invaderOfWeek(const LocalServer& server);       // null: there is none
int64_t endOfVisit(const LocalServer& server);                           // then others come
std::vector<int32_t> lootOf(const LocalServer& server, int64_t visitor); // items
int64_t lifeOfBoss(const LocalServer& server, const Travels& own);
// The life of each that is left, as `Travels::guardLife`. None: a league may take the holy place.
std::vector<int32_t> holyGuards(const LocalServer& server, const Travels& own);
void tellServers(LocalServer& server); // the kingdoms, and who is king there
void tellCannons(LocalServer& server); // they shoot at the king in a war
void tellDominions(LocalServer& server);
std::pair<County::League, int> holderOf(LocalServer& server, int dominion); // and its level
void tellTrend(LocalServer& server);                                        // the battles for dominions
void tellTrendCount(LocalServer& server);
void tellOccupation(LocalServer& server); // of the dominions
// The kingdom next door, and who holds its dominions.
void tellOtherKingdom(LocalServer& server, uint32_t viewed);
void tellItsOccupation(LocalServer& server, uint32_t viewed);
void findOnMap(LocalServer& server, const CMSG_REQUEST_MONSTER_POS& request);
