/*
 * Fills a BattleReport from the server's JSON, with each side read from an object of its own.
 * READ_JSON is given the fields by their names, so renaming one, even leguage, would part it from
 * its value.
 */
#include "Logic/Mail/BattleReport.h"

void BattleReport::Resource::load(base::JsonReader& json)
{
    READ_JSON(json, key, value);
}

void BattleReport::BuffInfo::load(base::JsonReader& json)
{
    READ_JSON(json, nBuffID, nValue);
}

void BattleReport::SideInfo::load(const base::JsonReader& json)
{
    READ_JSON(
        json, server_id, name, leguage, object_type, head, posx, posy, power, amount, kill, loss, injured,
        survival, trap_loss, all_power, player_id, buff_list, portrait);
}

void BattleReport::load(const base::JsonReader& json)
{
    READ_JSON(json, type, detail, victory, resource);
    attack_side.load(json.member("attack_side"));
    defend_side.load(json.member("defend_side"));
    READ_JSON(json, bResourcesProtection, destroy, protect, nDieValue, protect_injured);
}
