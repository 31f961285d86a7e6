#pragma once
#include "Logic/Battle/BattleDetailReport.h"

// Who fought, as the player reads it. Not all who fight are players: reports name these by ids of tables, and those man by
// man count their kinds in another way than mails do.
enum class BattleFoe { Player, Dominion, Territory, Invader, LeagueBoss, Guardian, Stage, Village, Knight };
BattleFoe getBattleFoe(const BattleReport& report);
BattleFoe getBattleFoe(const BattleDetailReport& report);

struct SBattleSide {
    std::string name, league, picture;
    int server = 0, x = 0, y = 0;
    std::string getFullName() const;
};
struct SBattleSides {
    SBattleSide attacker, defender;
    std::string shortName; // of an invader
    bool isPlace = false;  // a dominion, or a building of a league
};
SBattleSides getBattleSides(
    BattleFoe foe, const BattleReport::SideInfo& attacker, const BattleReport::SideInfo& defender);
inline SBattleSides getBattleSides(const BattleReport& report)
{
    return getBattleSides(getBattleFoe(report), report.attack_side, report.defend_side);
}
// A knight or monster that rides against castles. Reports name the force that he leads, and man by man his kind, or his
// troop and the force: "2,31".
enum class KnightId { Force, Kind };
struct SKnight {
    std::string name, picture;
};
SKnight getKnight(const std::string& id, KnightId isOf);
