#pragma once
#include "Logic/Mail/CMail.h"
#include "UI/Foundation/Layouts/GrowWith.h"

// What a battle's mail tells: how it ended, the two sides, what was won, what happened, whose leader was stronger.
void fillBriefPage(List& page, const CMail& mail, const BattleReport& report);

struct SBattleSide;
class CMailBattlePlayerCellUI final : public IBaseUIComponent { // both sides with their numbers
public:
    CMailBattlePlayerCellUI() : IBaseUIComponent("ui/mail_battlefield_v2_2.csb") {}
    void bindController() override;
    void show(
        const BattleReport::SideInfo& attacker, const BattleReport::SideInfo& defender,
        const struct SBattleSides& sides, bool knowsDefender);

private:
    struct Names {
        const char *head, *name, *place, *power, *kill, *loss, *amount, *injured, *survival, *traps;
    };
    void showSide(
        const BattleReport::SideInfo& numbers, const SBattleSide& side, const Names& names, bool isKnown);
};
