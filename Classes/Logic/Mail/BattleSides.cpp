/*
 * Finds out what sort of foe a report is about and gives both sides names and pictures. The two
 * getBattleFoe bring different numberings of battles to one enum, and getBattleSides picks the
 * table by it. It starts from what the report says and overwrites what the table knows, so where a
 * row isn't found the report's own words mostly remain.
 */
#include "Logic/Mail/BattleSides.h"

#include "Base/SSString.h"
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Image.h"
#include "Config/Lord.h"
#include "Config/Text.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Config/Xml/Knight.h"
#include "Config/Xml/League.h"
#include "Config/Xml/Village.h"
#include "Logic/PlayerDisplay.h"

// Reads the numbering of mails. A place that a player defends counts as a fight against that
// player; without a player id on the defending side it is the place itself that is the foe.
BattleFoe getBattleFoe(const BattleReport& report)
{
    const bool isPlayer = report.defend_side.player_id != 0;
    switch (report.type) {
    case 9: return isPlayer ? BattleFoe::Player : BattleFoe::Territory;
    case 5:
    case 6:
    case 10:
    case 25: return isPlayer ? BattleFoe::Player : BattleFoe::Dominion;
    case 8: return BattleFoe::Knight;
    case 11: return BattleFoe::Invader;
    case 17: return BattleFoe::Stage;
    case 19: return BattleFoe::Village;
    case 21: return BattleFoe::LeagueBoss;
    case 23: return BattleFoe::Guardian;
    default: return BattleFoe::Player;
    }
}

// Reads the numbering of detailed reports, which must not be mixed with that of mails: 5 is a
// stage here but a fight for a dominion there, and an invader is 104 here but 11 there.
BattleFoe getBattleFoe(const BattleDetailReport& report)
{
    const bool isPlayer = report.defend_side.player_id != 0;
    switch (report.type) {
    case 3: return isPlayer ? BattleFoe::Player : BattleFoe::Dominion;
    case 5: return BattleFoe::Stage;
    case 6: return BattleFoe::Village;
    case 104: return BattleFoe::Invader;
    case 108: return BattleFoe::Knight;
    case 109: return isPlayer ? BattleFoe::Player : BattleFoe::Territory;
    case 111: return BattleFoe::LeagueBoss;
    case 112: return BattleFoe::Guardian;
    default: return BattleFoe::Player;
    }
}

static int kindOf(int troop, int force) // 0: there is no such troop
{
    const auto* row = Activity_knight_monsterXml::singleton().getCellByKey(force);
    if (!row) return 0;
    const auto troops = Activity_knight_monsterXml::getTroops(*row);
    // Troops are counted from 1, so troop 1 is the element 0. Zero, negative numbers and those
    // past the end give 0.
    return troop >= 1 && troop <= int(troops.size()) ? troops[size_t(troop) - 1].kind : 0;
}

SKnight getKnight(const std::string& id, KnightId isOf)
{
    const int first = SSString::toInteger(id);
    const size_t comma = id.find(',');
    // Three forms meet here. For a Force, "31" means the kind of the first troop of force 31. For
    // a Kind, "31" is the kind itself, while "2,31" asks for the second troop of force 31.
    const int kind = isOf == KnightId::Force ? kindOf(1, first)
        : comma == id.npos                   ? first
                                             : kindOf(first, SSString::toInteger(id.substr(comma + 1)));
    const auto* row = Activity_knight_monster_nameXml::singleton().getCellByKey(kind);
    // An unknown kind gives an empty name and picture; a missing icon costs just the picture.
    if (!row) return {};
    const auto* look = CClientGlobalConfig::singleton().getNPCIconData(row->Icon);
    return {tr(row->Name), look ? look->SmallIcon : ""};
}

std::string SBattleSide::getFullName() const
{
    return getNameWithLeague(league, name);
}

static SBattleSide readSide(const BattleReport::SideInfo& side)
{
    const auto* head = CLordHeadConfig::singleton().getHeadInfo(int(side.head));
    return {side.name, side.leguage, head ? head->SmallIcon : "", int(side.server_id), side.posx, side.posy};
}

static void readDominion(SBattleSide& side, int id)
{
    // The computer's league is looked up apart from the dominion, so it is set even if the
    // dominion has no entry.
    if (const auto* league = CDominionNpcConfig::singleton().getinfo(uint64_t(id)))
        side.league = tr(league->LeagueName);
    const auto* dominion = CDominionConfig::singleton().getConfig(id);
    if (!dominion) return;
    side.name = tr(dominion->TID);
    side.x = dominion->x, side.y = dominion->y;
    if (const auto* building = CDominionBuildingConfig::singleton().getBuildingConifig(id, id))
        side.picture = building->Icon;
}

static void readTerritory(SBattleSide& side, int id)
{
    if (const auto* row = Alliance_territoryXml::singleton().getCellByKey(id)) side.name = tr(row->name);
    // Icons go by the id without its last two digits: 1203 uses the icon 12.
    if (const auto* look = Alliance_iconXml::singleton().getHeadByKey(id / 100)) side.picture = look->icon;
}

SBattleSides getBattleSides(
    BattleFoe foe, const BattleReport::SideInfo& attacker, const BattleReport::SideInfo& defender)
{
    SBattleSides sides{readSide(attacker), readSide(defender)};
    SBattleSide& other = sides.defender;
    // What this id means depends on the foe: a dominion, a territory, an invader or a guardian,
    // each with its own table.
    const int id = int(defender.object_type);
    switch (foe) {
    case BattleFoe::Player: break;
    case BattleFoe::Dominion:
        // Without an id there is no place to name, and getBattleNotes then leaves out its line on
        // who holds it.
        sides.isPlace = id != 0;
        if (id) readDominion(other, id);
        break;
    case BattleFoe::Territory:
        sides.isPlace = id != 0;
        if (id) readTerritory(other, id);
        break;
    case BattleFoe::Invader:
    case BattleFoe::LeagueBoss:
        if (const auto* row = InvasionXml::singleton().getCellByKey(id)) {
            other.name = tr(row->Name);
            // Invaders show their level in the name, league bosses don't. The short name is for
            // the texts of the mail.
            if (foe == BattleFoe::Invader) other.name = tr("monster_ui_attack_name_lv", other.name, row->lv);
            other.picture = row->icon;
            sides.shortName = tr(row->ShortName);
        }
        break;
    case BattleFoe::Guardian:
        if (const auto* row = DominiondefendXml::singleton().getCellByKey(id)) {
            other.name = tr(row->Name);
            other.picture = row->icon;
        }
        break;
    case BattleFoe::Stage:
        // A stage's name arrives as the id of a text, so it has to be translated.
        other.name = tr(defender.name);
        other.picture = CImagePathConfig::singleton().getPath("pve_head_icon");
        break;
    case BattleFoe::Village:
        // Villages are found by the defender's head, unlike the other foes here, which use
        // object_type.
        if (const auto* row = VillageXml::singleton().getCellByKey(int(defender.head))) {
            other.name = tr(row->village_name);
            other.picture = row->village_icon;
        }
        break;
    case BattleFoe::Knight: {
        // This foe is the attacker, so his side is rewritten and the defender stays as reported.
        const SKnight leader = getKnight(attacker.name, KnightId::Force);
        sides.attacker.name = leader.name;
        sides.attacker.picture = leader.picture;
        break;
    }
    }
    return sides;
}
