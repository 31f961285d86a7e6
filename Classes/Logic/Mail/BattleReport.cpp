#include "Logic/Mail/BattleReport.h"

void BattleReport::Resource::load(base::JsonReader& json)
{
    json.readObject("key", key);
    json.readObject("value", value);
}

void BattleReport::BuffInfo::load(base::JsonReader& json)
{
    json.readObject("nBuffID", nBuffID);
    json.readObject("nValue", nValue);
}

void BattleReport::SideInfo::load(const base::JsonReader& json)
{
    json.readObject("server_id", server_id);
    json.readObject("name", name);
    json.readObject("leguage", leguage);
    json.readObject("object_type", object_type);
    json.readObject("head", head);
    json.readObject("posx", posx);
    json.readObject("posy", posy);
    json.readObject("power", power);
    json.readObject("amount", amount);
    json.readObject("kill", kill);
    json.readObject("loss", loss);
    json.readObject("injured", injured);
    json.readObject("survival", survival);
    json.readObject("trap_loss", trap_loss);
    json.readObject("all_power", all_power);
    json.readObject("player_id", player_id);
    json.readObject("buff_list", buff_list);
    json.readObject("portrait", portrait);
}

void BattleReport::load(const base::JsonReader& json)
{
    json.readObject("type", type);
    json.readObject("detail", detail);
    json.readObject("victory", victory);
    json.readObject("resource", resource);
    attack_side.load(json.member("attack_side"));
    defend_side.load(json.member("defend_side"));
    json.readObject("bResourcesProtection", bResourcesProtection);
    json.readObject("destroy", destroy);
    json.readObject("protect", protect);
    json.readObject("nDieValue", nDieValue);
    json.readObject("protect_injured", protect_injured);
}
