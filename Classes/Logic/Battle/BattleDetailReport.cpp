/*
 * Fills the structures of a fight report from JSON text. parse is the way in: it reads the text,
 * then passes the nested objects down to their own load methods, from the round to its players and
 * on to their heroes, traps and towers.
 */
#include "Logic/Battle/BattleDetailReport.h"

#include "Engine/Core/Json.h"

void SlotsInfo::load(base::JsonReader& json)
{
    READ_JSON(json, unSoulID, ucLevel);
}

void BattleArmy::load(base::JsonReader& json)
{
    READ_JSON(json, hero_id, skilllevel, level, id, kill, loss, injured, survival, vecSlots);
}

void BattlePlayer::BattleTrap::load(base::JsonReader& json)
{
    READ_JSON(json, id, kill, loss, survival);
}

void BattleTower::load(base::JsonReader& json)
{
    READ_JSON(json, id, level, kill);
}

void BattleOther::load(const base::JsonReader& json)
{
    READ_JSON(json, kill, injured, survival);
}

void BattlePlayer::load(base::JsonReader& json)
{
    READ_JSON(json, id, name, league, queue_id, armys, traps, towers, head, level);
    // The lists go through READ_JSON, but this single object has to be fetched by its name.
    other.load(json.member("other"));
}

void BattleRound::load(const base::JsonReader& json)
{
    READ_JSON(json, attackers, defenders);
}

bool BattleDetailReport::parse(const std::string& text)
{
    const Json::Value value = parseJson(text);
    if (!value.isObject() || value.empty()) return false; // nothing at all counts as an object, too
    const base::JsonReader json(value);
    READ_JSON(json, id, time, type);
    summary.load(json.member("summary"));
    attack_side.load(json.member("attack_side"));
    defend_side.load(json.member("defend_side"));
    return true;
}
