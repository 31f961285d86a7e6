/*
 * Shows the watchtower, the war log and the defenders of the wall. manTheTower() tells the
 * buildings and then two marches, whose details travel as JSON text; muster() adds heroes on top
 * of that for the wall dialogs. The war log is different: its records are told with a delay, after
 * the dialog has been returned.
 */
#include "Base/SSTimer.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Wall/SoldierUpUI.h"
#include "UI/Wall/WallUI.h"
#include "UI/Watchtower/CWatchTowerUI.h"
#include "UI/Watchtower/WarLogUI.h"

namespace {

// Both marches share key id 7 and differ only in this index, so a dialog needs the pair {7,
// kAttack} to find the right one.
constexpr uint16_t kAttack = 1, kHelpMarch = 2;

// The level is that of the watchtower at position 4; "march on a city with a low tower" passes 5
// in place of 20 and shows the same march.
void manTheTower(int16_t level = 20)
{
    CWatchTowerManager::singleton();
    tell(CMSG_BUILDING_INFO{
        .buildings = {
            {.position = 1, .kind = 1, .level = 20},
            {.position = 21, .kind = 21, .level = 12},
            {.position = 4, .kind = 4, .level = level}}});
    // Arrival lies 754 seconds ahead, or 12 minutes and 34 seconds. The list of heroes is written
    // once and shared by both marches.
    const std::string arrival = std::to_string(SSTimer::getServerTime() + 754), heroes = R"("heros": [
        {"id": 1, "level": 20, "army_level": 3, "army_amount": 900, "max_army_amount": 1200, "battle_value": 5400},
        {"id": 2, "level": 18, "army_level": 3, "army_amount": 700, "max_army_amount": 1000, "battle_value": 4100}])";
    // The type is pasted in without quotes and so becomes a JSON number, though it is passed as
    // text. The name goes in twice, for the sponsor and for the attacker, and is not escaped, so
    // it must not contain a quotation mark or a backslash.
    const auto march = [&](const char* type, const char* name) {
        return R"({"id": 7, "arrive_time": )" + arrival + R"(, "march_type": )" + type +
            R"(, "nHeroMaxNum": 5, "coord": {"x": 620, "y": 611}, "coord_target": {"x": 630, "y": 630},
            "sponsor": {"name": ")" +
            name + R"(", "league": "Lions", "head": 1, "level": 14, "battle_value": 9500}, "attackers": [
            {"nPlayerID": 9, "name": ")" +
            name + R"(", "league": "Lions", "head": 1, "battle_value": 9500, )" + heroes + "}]}";
    };
    tell(CMSG_TOWER_MILITARY_SITUATION{
        .marchKeyId = 7, .marchKeyIndex = kAttack, .situation = march("3", "Robert of Stone")});
    tell(CMSG_TOWER_MILITARY_SITUATION{
        .marchKeyId = 7, .marchKeyIndex = kHelpMarch, .situation = march("4", "Maria")});
}

void muster()
{
    manTheTower();
    // The hero manager is reset before the new list is told, so heroes from an earlier sample do
    // not mix with these.
    HeroDataManager::singleton().OnGameReloaded();
    HeroQueueDataManager::singleton();
    CMSG_HERO_INFO heroes;
    // Level and grade follow from the id: hero 1 has level 6 and grade 1, hero 12 has level 17 and
    // grade 12.
    for (const int id : {1, 2, 3, 4, 8, 12})
        heroes.heroes.push_back({.heroId = id, .level = 5 + id, .grade = int8_t(id)});
    tell(heroes);
}

} // namespace

static const Samples s_defence({
    {"watchtower",
     [] {
         manTheTower();
         return showUniqueDialog<CWatchTowerUI>();
     },
     {},
     true},
    {"march on the city",
     [] {
         manTheTower();
         return showUniqueDialog<CWatchTowerQueueDetailUI>({7, kAttack});
     },
     {},
     true},
    {"march on a city with a low tower",
     [] {
         manTheTower(5);
         return showUniqueDialog<CWatchTowerQueueDetailUI>({7, kAttack});
     },
     {},
     true},
    {"war log",
     [] {
         auto* log = showUniqueDialog<WarLogUI>();
         CMSG_SYN_FIGHT_RECORD fights;
         // Two fights with the same names and time, one won by the attacker and one lost, with the
         // player attacking in both.
         for (const int8_t won : {1, 0})
             fights.records.push_back(
                 {.attackerWon = won,
                  .isAttacker = 1,
                  .time = SSTimer::getServerTime() - 4000,
                  .attackerName = "Maria",
                  .defenderName = "Robert of Stone",
                  .attackerLeague = "Bears",
                  .defenderLeague = "Lions"});
         // The records are captured by value because the local variable is gone by the time the
         // call runs.
         DelayCaller::callOnce([fights] { tell(fights); }, 200); // after the server's own answer
         return log;
     }},
    {"defenders",
     [] {
         muster();
         return showUniqueDialog<WallUI>();
     }},
    {"teams of defenders",
     [] {
         muster();
         return showUniqueDialog<WallQueueUI>(2);
     }},
    {"stronger soldiers",
     [] {
         // Opens from its arguments alone; the counts before and after are equal, so only the
         // soldiers' level changes.
         return showUniqueDialog<SoldierUpUI>(
             {.soldierType = 1,
              .level = 2,
              .countBefore = 1200,
              .countAfter = 1200,
              .injuredBefore = 35,
              .injuredAfter = 35});
     }},
});
