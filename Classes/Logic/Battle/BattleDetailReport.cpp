#include "Logic/Battle/BattleDetailReport.h"

#include "Engine/Core/Json.h"

void SlotsInfo::load(base::JsonReader& json)
{
    json.readObject("unSoulID", unSoulID);
    json.readObject("ucLevel", ucLevel);
}

void BattleArmy::load(base::JsonReader& json)
{
    json.readObject("hero_id", hero_id);
    json.readObject("skilllevel", skilllevel);
    json.readObject("level", level);
    json.readObject("id", id);
    json.readObject("kill", kill);
    json.readObject("loss", loss);
    json.readObject("injured", injured);
    json.readObject("survival", survival);
    json.readObject("vecSlots", vecSlots);
}

void BattlePlayer::BattleTrap::load(base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("kill", kill);
    json.readObject("loss", loss);
    json.readObject("survival", survival);
}

void BattleTower::load(base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("level", level);
    json.readObject("kill", kill);
}

void BattleOther::load(const base::JsonReader& json)
{
    json.readObject("kill", kill);
    json.readObject("injured", injured);
    json.readObject("survival", survival);
}

void BattlePlayer::load(base::JsonReader& json)
{
    json.readObject("id", id);
    json.readObject("name", name);
    json.readObject("league", league);
    json.readObject("queue_id", queue_id);
    json.readObject("armys", armys);
    json.readObject("traps", traps);
    json.readObject("towers", towers);
    json.readObject("head", head);
    json.readObject("level", level);
    other.load(json.member("other"));
}

void BattleRound::load(const base::JsonReader& json)
{
    json.readObject("attackers", attackers);
    json.readObject("defenders", defenders);
}

bool BattleDetailReport::parse(const std::string& text)
{
    const Json::Value value = parseJson(text);
    if (!value.isObject() || value.empty()) return false; // nothing at all counts as an object, too
    const base::JsonReader json(value);
    json.readObject("id", id);
    json.readObject("time", time);
    json.readObject("type", type);
    summary.load(json.member("summary"));
    attack_side.load(json.member("attack_side"));
    defend_side.load(json.member("defend_side"));
    return true;
}
