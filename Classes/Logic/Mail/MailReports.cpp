#include "Logic/Mail/MailReports.h"

void ReportDrop::load(const base::JsonReader& json)
{
    if (json.has("nType")) json.readObject("nType", nType);
    json.readObject("nItemID", nItemID);
    json.readObject("nCount", nCount);
}

void MonsterBattleReport::load(const base::JsonReader& json)
{
    json.readObject("server_id", server_id);
    json.readObject("nMonsterID", nMonsterID);
    json.readObject("nMonsterPosX", nMonsterPosX);
    json.readObject("nMonsterPosY", nMonsterPosY);
    json.readObject("bFirstKill", bFirstKill);
    json.readObject("bWin", bWin);
    json.readObject("battle", battle);
    json.readObject("army", army);
    json.readObject("loss", loss);
    json.readObject("injured", injured);
    json.readObject("survival", survival);
    json.readObject("first_kill_drop", first_kill_drop);
    json.readObject("drop", drop);
    json.readObject("ucTimes", ucTimes);
    json.readObject("nExp", nExp);
    json.readObject("nLordExp", nLordExp);
}

void BossBattleReport::load(const base::JsonReader& json)
{
    json.readObject("server_id", server_id);
    json.readObject("nID", nID);
    json.readObject("nPosX", nPosX);
    json.readObject("nPosY", nPosY);
    json.readObject("nHp", nHp);
    json.readObject("battle", battle);
    json.readObject("army", army);
    json.readObject("loss", loss);
    json.readObject("injured", injured);
    json.readObject("survival", survival);
    json.readObject("nEndTime", nEndTime);
    json.readObject("nHurt", nHurt);
    json.readObject("drop", drop);
}

void ResourceReport::load(const base::JsonReader& json)
{
    json.readObject("ucResourceType", ucResourceType);
    json.readObject("nResourceID", nResourceID);
    json.readObject("nValue", nValue);
    json.readObject("serverid", serverid);
    json.readObject("nResourcePosX", nResourcePosX);
    json.readObject("nResourcePosY", nResourcePosY);
    json.readObject("nExp", nExp);
    json.readObject("drop", drop);
}

// Cannons

void CannonBattleReport::BattleCannon::load(const base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("name", name);
    json.readObject("kill", kill);
}

void CannonBattleReport::BattlePlayer::BattleArmy::load(const base::JsonReader& json)
{
    json.readObject("hero_id", hero_id);
    json.readObject("skilllevel", skilllevel);
    json.readObject("level", level);
    json.readObject("id", id);
    json.readObject("injured", injured);
    json.readObject("loss", loss);
    json.readObject("alive", alive);
}

void CannonBattleReport::BattlePlayer::load(const base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("name", name);
    json.readObject("league", league);
    json.readObject("queue_id", queue_id);
    json.readObject("armys", armys);
}

void CannonBattleReport::load(const base::JsonReader& json)
{
    json.readObject("vecCannon", vecCannon);
    json.readObject("vecPlayer", vecPlayer);
}

// Scouts

void SpyReport::Target::load(const base::JsonReader& json)
{
    json.readObject("name", name);
    json.readObject("league", league);
    json.readObject("head", head);
    json.readObject("posx", posx);
    json.readObject("posy", posy);
    json.readObject("serverid", serverid);
    json.readObject("lv", lv);
}

void SpyReport::Resource::load(const base::JsonReader& json)
{
    json.readObject("type", type);
    json.readObject("collected_count", collected_count);
    json.readObject("uncollected_count", uncollected_count);
}

void SpyReport::Hero::load(const base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("slv", slv);
    json.readObject("lv", lv);
    json.readObject("armyid", armyid);
    json.readObject("army_amount", army_amount);
    json.readObject("max_army_amount", max_army_amount);
    json.readObject("battle_value", battle_value);
}

void SpyReport::Count::load(const base::JsonReader& json)
{
    json.readObject("id", id);
    for (const char* key : {"num", "count", "lv"}) // each list has its own word for it
        if (json.has(key)) json.readObject(key, value);
}

void SpyReport::Supporter::load(const base::JsonReader& json)
{
    json.readObject("level", level);
    json.readObject("name", name);
    json.readObject("heros", heros);
}

void SpyReport::Invader::load(const base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("army_amount", army_amount);
    json.readObject("troop_amount", troop_amount);
    if (json.has("skill_level")) json.readObject("skill_level", skill_level.emplace());
}

static SpyReport::Troops readTroops(const base::JsonReader& json, const char* amount, bool isExact)
{
    SpyReport::Troops troops{.isExact = isExact};
    json.readObject(amount, troops.amount);
    return troops;
}

void SpyReport::load(const base::JsonReader& json)
{
    json.readObject("type", type);
    json.readObject("detect_type", detect_type);
    json.readObject("reason", reason);
    if (json.has("success")) json.readObject("success", success);
    target.load(json.member("target"));
    json.readObject("alien_type_id", alien_type_id);
    json.readObject("posx", posx);
    json.readObject("posy", posy);
    json.member("marchinfo").member("marchData").readObject("league_sname", fightLeague);
    json.member("marchinfo").member("marchData").readObject("league_name", fightName);
    json.readObject("resource", resource);
    if (json.has("defence_heros")) {
        const auto part = json.member("defence_heros");
        defence = readTroops(part, "amount", !json.has("defence_level_diff"));
        if (defence->isExact) part.readObject("heros", defence->heros);
    }
    if (json.has("injured_num")) {
        injured = readTroops(json, "injured_num", true);
        json.readObject("injured_armys", injured->counts);
    }
    if (json.has("support_heros")) {
        const auto part = json.member("support_heros");
        support = readTroops(part, "amount", !part.has("level_diff"));
        part.readObject("supporter", supporter);
    }
    if (json.has("npc_heros")) json.readObject("npc_heros", invaders.emplace());
    json.readObject("npc_amount", npc_amount);
    const auto walls = json.member("defence");
    if (walls.has("trap") || walls.has("trap_amount")) {
        traps = readTroops(walls, "trap_amount", !walls.has("trap_level_diff"));
        walls.readObject("trap", traps->counts);
        std::erase_if(traps->counts, [](const Count& trap) { return trap.id <= 0; });
    }
    for (const auto& [key, building] : {std::pair("tower1", 3), std::pair("tower2", 68)})
        if (walls.has(key)) walls.readObject(key, towers.emplace_back(Count{.id = building}).value);
    json.readObject("skill_list", skill_list);
    json.readObject("buff_list", buff_list);
    if (json.has("low_tower_lv_flag")) json.readObject("low_tower_lv_flag", low_tower_lv_flag.emplace());
}

// Letters

void SystemMailBody::load(const base::JsonReader& json)
{
    json.readObject("type", type);
    json.readObject("value", value);
    json.member("param").readObject("dominionID", dominionID);
    json.readObject("dominion_level", dominion_level);
    json.readObject("slaveHolder", slaveHolder);
    json.readObject("slaveTextID", slaveTextID);
    json.readObject("reward", reward);
}
