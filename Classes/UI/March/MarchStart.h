#pragma once
#include "Logic/Map/KingdomMap.h"
#include "UI/March/HeroExpeditionUI.h"

struct SMonsterConfigInfo;

// How menus and pop-ups of the map begin a march. None of them sends troops that the player has not chosen.
std::vector<QueueHeroInfo> queueOf(const std::vector<int>& heroes, const std::map<int, int64_t>& soldiers);
int64_t findOwnMarch(int queue);                 // 0: it has arrived, or goes home
bool showQueueUI(ExpeditionGoal goal);           // opens the choice of troops; false: no march is left
void checkProtect(
    std::function<void()> action); // who attacks or helps others loses his protection: asks first
void march(int kind, const MapObject& object, ExpeditionGoal goal = {}); // `goal` says what is special
void attack(int kind, const MapObject& object);                          // the same, after the question
void gather(const MapObject& field);
void camp(Vec2 tile);
void startMonsterMarch(const MapObject& object, const SMonsterConfigInfo& monster, int times);
using Chosen = std::function<void()>; // called when he has sent his troops: until then he may come back
void startHolyMarch(const MapObject& guard, int64_t soldiersNeeded, Chosen chosen);
// A member's, if there is room. `onWay` hears that the help has set off.
void reinforceCastle(uint64_t player, std::function<void()> onWay = {});
// Asks how long the others have, then for his own troops.
void startRally(const MapObject& castle, int kind = kMarchRally);
void startAlienRally(const MapObject& castle, Chosen chosen);
void startAnubisRally(const MapObject& anubis, Chosen chosen);
void startDominionRally(const MapObject& dominion);
void startFortRally(const MapObject& fort);             // of a league
bool mayRallyAgainstCastle(int64_t castle, bool tells); // a refusal is told if asked for
bool mayRallyAgainstDominion(int dominion, bool tells);
bool mayRallyAgainstFort(int64_t fort, bool tells);
void driveCamel(const MapObject& camel, int direction);
inline constexpr int kVigourShop = 19; // a type of goods
void openItemShop(int type);
