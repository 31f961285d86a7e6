#include "Logic/Mail/MailReports.h"

void ReportDrop::load(const base::JsonReader& json)
{
    if (json.has("nType")) json.readObject("nType", nType);
    READ_JSON(json, nItemID, nCount);
}

void MonsterBattleReport::load(const base::JsonReader& json)
{
    READ_JSON(
        json, server_id, nMonsterID, nMonsterPosX, nMonsterPosY, bFirstKill, bWin, battle, army, loss,
        injured, survival, first_kill_drop, drop, ucTimes, nExp, nLordExp);
}

void BossBattleReport::load(const base::JsonReader& json)
{
    READ_JSON(
        json, server_id, nID, nPosX, nPosY, nHp, battle, army, loss, injured, survival, nEndTime, nHurt,
        drop);
}

void ResourceReport::load(const base::JsonReader& json)
{
    READ_JSON(json, ucResourceType, nResourceID, nValue, serverid, nResourcePosX, nResourcePosY, nExp, drop);
    for (ReportDrop& gain : drop)
        if (gain.nType != ReportDrop::Attribute) gain.nType = ReportDrop::Item; // whatever it is called here
}

// Cannons

void CannonBattleReport::BattleCannon::load(const base::JsonReader& json)
{
    READ_JSON(json, id, name, kill);
}

void CannonBattleReport::BattlePlayer::BattleArmy::load(const base::JsonReader& json)
{
    READ_JSON(json, hero_id, skilllevel, level, id, injured, loss, alive);
}

void CannonBattleReport::BattlePlayer::load(const base::JsonReader& json)
{
    READ_JSON(json, id, name, league, queue_id, armys);
}

void CannonBattleReport::load(const base::JsonReader& json)
{
    READ_JSON(json, vecCannon, vecPlayer);
}

// Scouts

void SpyReport::Target::load(const base::JsonReader& json)
{
    READ_JSON(json, name, league, head, posx, posy, serverid, lv);
}

void SpyReport::Resource::load(const base::JsonReader& json)
{
    READ_JSON(json, type, collected_count, uncollected_count);
}

void SpyReport::Hero::load(const base::JsonReader& json)
{
    READ_JSON(json, id, slv, lv, armyid, army_amount, max_army_amount, battle_value);
}

void SpyReport::Count::load(const base::JsonReader& json)
{
    json.readObject("id", id);
    for (const char* key : {"num", "count", "lv"}) // each list has its own word for it
        if (json.has(key)) json.readObject(key, value);
}

void SpyReport::Supporter::load(const base::JsonReader& json)
{
    READ_JSON(json, level, name, heros);
}

void SpyReport::Invader::load(const base::JsonReader& json)
{
    READ_JSON(json, id, army_amount, troop_amount);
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
    READ_JSON(json, type, detect_type, reason);
    if (json.has("success")) json.readObject("success", success);
    target.load(json.member("target"));
    READ_JSON(json, alien_type_id, posx, posy);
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
        const bool isListed = !traps->counts.empty();
        std::erase_if(traps->counts, [](const Count& trap) { return trap.id <= 0; });
        if (traps->counts.empty() && (isListed || !walls.has("trap_amount"))) traps.reset();
    }
    for (const auto& [key, building] : {std::pair("tower1", 3), std::pair("tower2", 68)})
        if (walls.has(key)) walls.readObject(key, towers.emplace_back(Count{.id = building}).value);
    READ_JSON(json, skill_list, buff_list);
    if (json.has("low_tower_lv_flag")) json.readObject("low_tower_lv_flag", low_tower_lv_flag.emplace());
}

// Letters

void SystemMailBody::load(const base::JsonReader& json)
{
    READ_JSON(json, type, value);
    json.member("param").readObject("dominionID", dominionID);
    READ_JSON(json, dominion_level, slaveHolder, slaveTextID, reward);
}
