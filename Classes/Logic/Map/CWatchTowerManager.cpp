#include "Logic/Map/CWatchTowerManager.h"

#include "Config/Text.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/Knight.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/MarchKinds.h"

void MarchOnMeInfo::Coord::load(base::JsonReader& json)
{
    READ_JSON(json, x, y);
}

void MarchOnMeInfo::MarchHeroInfo::load(base::JsonReader& json)
{
    READ_JSON(json, id, level, army_level, army_amount, max_army_amount, battle_value, skill_level);
}

void MarchOnMeInfo::MarchAttacker::load(base::JsonReader& json)
{
    READ_JSON(json, nPlayerID, name, head, league, battle_value, heros);
}

void MarchOnMeInfo::MarchSponsor::load(base::JsonReader& json)
{
    READ_JSON(json, name, head, level, league, dominion_id, dominion_official_id, battle_value);
}

bool MarchOnMeInfo::parse(const std::string& text)
{
    const Json::Value value = parseJson(text);
    if (!value.isObject()) return false;
    const base::JsonReader json(value);
    READ_JSON(json, id, march_type, arrive_time, nHeroMaxNum);
    base::JsonReader from = json.member("coord"), to = json.member("coord_target"),
                     sender = json.member("sponsor");
    coord.load(from);
    coord_target.load(to);
    sponsor.load(sender);
    json.readObject("attackers", attackers);
    return true;
}

void MarchOnMeInfo::nameKnights(int wave)
{
    const auto* row = Activity_knight_monsterXml::singleton().getCellByKey(wave);
    if (!row) return;
    const auto nameOf = [](int kind) {
        return Activity_knight_monster_nameXml::singleton().getCellByKey(kind);
    };
    if (const auto* leader = nameOf(row->MonsterType_1))
        sponsor = {.name = tr(leader->Name), .head = leader->Icon, .battle_value = row->Power};
    attackers.clear();
    for (const auto& [kind, knights] : Activity_knight_monsterXml::getTroops(*row)) {
        const auto* name = nameOf(kind);
        if (!name) continue;
        MarchAttacker& attacker = attackers.emplace_back();
        attacker.name = tr(name->Name);
        for (const auto& knight : knights)
            attacker.heros.push_back(
                {.id = knight.heroId,
                 .level = knight.heroLevel,
                 .army_level = LogicNewSoldier::getSoldierLevelById(knight.soldierId),
                 .army_amount = knight.soldierCount,
                 .max_army_amount = knight.soldierCount,
                 .battle_value = knight.power,
                 .skill_level = knight.skillLevel});
    }
}

void CWatchTowerManager::init()
{
    using Self = CWatchTowerManager;
    receive(&Self::onRevWatchTowerInfo, &Self::onRevWarLogInfo, &Self::onRevDefendHeroNum);
    join(CGameLogic::singleton(), this);
}

void CWatchTowerManager::clearTowerInfo()
{
    m_state = {};
    changed();
}

void CWatchTowerManager::onQuickLogin()
{
    State before = std::exchange(m_state, {});
    m_state.known = std::move(before.known);
    m_state.isSilent = before.isSilent;
    changed();
}

void CWatchTowerManager::forgetMarches()
{
    m_state.marches.clear();
    m_state.last = {};
    changed();
}

void CWatchTowerManager::onRevWatchTowerInfo(const CMSG_TOWER_MILITARY_SITUATION& m)
{
    const MarchInfoKey key{m.marchKeyId, m.marchKeyIndex};
    MarchOnMeInfo march;
    if (m.situation.empty()) {
        m_state.marches.erase(key);
        m_state.known.erase(key);
        m_state.last = m_state.marches.empty() ? march : m_state.marches.rbegin()->second;
    } else if (march.parse(m.situation)) {
        march.serverId = m.serverId;
        if (march.march_type == kMarchKnights) march.nameKnights(m.marchKeyIndex);
        m_state.marches[key] = m_state.last = march;
        m_state.isSilent &= !m_state.known.insert(key).second;
    }
    changed();
}

void CWatchTowerManager::onRevWarLogInfo(const CMSG_SYN_FIGHT_RECORD& m)
{
    m_state.warLog = m.records;
    warLogCame();
}

void CWatchTowerManager::onRevDefendHeroNum(const CMSG_SYNC_DEFEND_HERO_NUM& m)
{
    if (std::exchange(m_state.defendHeroNum, int(m.defendHeroCount)) != m.defendHeroCount)
        defendHeroNumChanged();
}

int CWatchTowerManager::getHostileCount() const
{
    return int(std::ranges::count_if(
        m_state.marches, [](const auto& march) { return !isFriendMarch(march.second.march_type); }));
}

bool CWatchTowerManager::beAttacked() const
{
    return std::ranges::any_of(m_state.marches, [](const auto& march) {
        return isOneOf(march.second.march_type, {3, 7, 12, 13, 16, 29});
    });
}

void CWatchTowerManager::setCloseWatchTowerEffect(bool silent)
{
    m_state.isSilent = silent;
    changed();
}

bool CWatchTowerManager::isEffectEnabled(int warning)
{
    const auto* row = Building_towerXml::singleton().getCellByKey(warning);
    return !row || CBuildingDataManager::singleton().getHighestLvl(kWatchTower) >= row->level;
}

const char* CWatchTowerManager::getMarchTypeTid(int type)
{
    static const struct {
        std::initializer_list<int> types;
        const char* text;
    } kWarnings[] = {
        {{0, 19}, "build_ui_warn_info_spy"},
        {{1, 21}, "build_ui_warn_info_res"},
        {{3, 7, 12, 13, 15, 16, 22, 24, 27, 28, 29}, "build_ui_warn_info_attack"},
        {{4}, "build_ui_warn_info_trade"},
        {{5}, "build_ui_warn_info_help"},
        {{6, 14, 23}, "build_ui_warn_info_mass"},
        {{11, 20}, "build_ui_warn_info_station"},
    };
    for (const auto& [types, text] : kWarnings)
        if (isOneOf(type, types)) return text;
    return nullptr;
}

MADE_HERE(CWatchTowerManager);
