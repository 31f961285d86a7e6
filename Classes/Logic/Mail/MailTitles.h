#pragma once
#include "Logic/Mail/BattleSides.h"
#include "Logic/Mail/CMail.h"

namespace Json {
class Value;
}

// Mails in one line.
std::string getMailTitle(const CMail& mail); // "Wolf with Opinions, level 3: it ran away"
// "against (SRG) Baron Grumbold"
std::string getBattleTarget(const BattleReport& report, const SBattleSides& sides);
// What a shared report is called in the chat, by the few facts that its line carries. Empty: it is none.
std::string getSharedMailTitle(const Json::Value& share);

SBattleSide getSpyTarget(const SpyReport& report); // whom a scout went to see
// With the name of the player who shared it, if anybody did.
std::string getSpyTitle(const SpyReport& report, const std::string& sharer = {});

int getResourceKind(const ResourceReport& report); // the attribute that was gathered; 0: nobody knows
