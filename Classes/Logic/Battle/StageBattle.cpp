#include "Logic/Battle/StageBattle.h"

#include "Config/Buff.h"
#include "Config/Hero.h"
#include "Config/Model.h"
#include "Config/Xml/GridMap.h"
#include "Config/Xml/Pve.h"
#include "Config/Xml/Soldier.h"
#include "Config/Xml/Soul.h"
#include "Config/Xml/Village.h"
#include "Config/Xml/WorldBoss.h"
#include "Engine/Layout/LayoutFile.h"
#include "Logic/Battle/BattleBossAgent.h"
#include "Logic/Battle/BattleHelper.h"
#include "Logic/Battle/BattleTroopAgent.h"
#include "Logic/Battle/BuildingAttackAgent.h"

#include <algorithm>
#include <sstream>

using Task = SSBattleTaskMeta;
static constexpr int kArea = 5; // a kind of objects

static int findMap(const SBattleSetup& setup)
{
    if (setup.type == eBT_Pve) {
        const auto* row = Pve_chapterXml::singleton().getCellByKey(setup.chapter, setup.section);
        return row ? row->BattleMap : -1;
    }
    if (setup.type == eBT_Village) {
        const auto* row = VillageXml::singleton().getCellByKey(setup.village);
        return row ? row->BattleMap : -1;
    }
    const auto* row = World_boss_setXml::singleton().getCellByKey(setup.bossSet);
    return row ? row->BattleMap : -1;
}

StageBattle::StageBattle(const SBattleSetup& setup)
    : m_setup(setup),
      m_mapType(findMap(setup)),
      m_grid(m_mapType),
      battle(setup.seed, m_grid)
{
    m_isReady = load();
    if (m_isReady) addOthers();
    battle.skills.loadMiceSkillData(setup.progress);
    battle.events.start();
    battle.objects.startAI();
    m_listening.push_back(battle.fallen.connect([this](const IBattleAttackableAgent& unit) {
        const auto* building = dynamic_cast<const BuildingAttackAgent*>(&unit);
        if (!building || !setObstacle(*building, false)) return;
        for (const auto& [id, other] : battle.objects.getAgents())
            if (auto* troop = dynamic_cast<BattleTroopAgent*>(other.get())) troop->renewWay();
    }));
}

bool StageBattle::load()
{
    if (m_mapType < 0 || !addOwnTroops()) return false;
    switch (m_setup.type) {
    case eBT_Pve: return loadStage();
    case eBT_Village: return loadVillage();
    case eBT_Boss: return loadBoss();
    default: return false;
    }
}

// The map

Vec2 StageBattle::findPlace(int object) const
{
    const auto* row = NewMapObjXml::singleton().getCellByKey(m_mapType, object);
    return row ? m_grid.getMiddle({row->pos.x, row->pos.y}) : Vec2{};
}

int StageBattle::findObjType(int object) const
{
    const auto* row = NewMapObjXml::singleton().getCellByKey(m_mapType, object);
    return row ? row->objType : 0;
}

void StageBattle::loadMap(int mapType, IntPoint camera)
{
    m_camera = m_grid.getMiddle({camera.x, camera.y});
    const auto* map = NewMapObjXml::singleton().getHeadByKey(mapType);
    if (!map) return;
    for (const auto* row : map->getDataArr()) {
        battle.events.addPlace(row->Id, findPlace(row->Id));
        if (row->objType != kArea) continue;
        const Vec2 at{float(row->pos.x), float(row->pos.y)};
        const auto [w, h] = std::pair(float(row->area.width), float(row->area.height));
        SBattleMapEventArea area{.origin = at, .width = row->area.width, .height = row->area.height};
        area.area.corners = {
            m_grid.gridPosToMapPos(at), m_grid.gridPosToMapPos(at + Vec2{0, h}),
            m_grid.gridPosToMapPos(at + Vec2{w, h}), m_grid.gridPosToMapPos(at + Vec2{w, 0})};
        battle.events.addArea(row->Id, area);
    }
}

bool StageBattle::setObstacle(const BuildingAttackAgent& building, bool stands)
{
    const auto* model = NewMapModelXml::singleton().getCellByKey(building.getPlace().objType);
    if (!model || !model->isBarrier) return false;
    m_grid.setObstacle(
        building.getFightData().objectId, building.getAgentPosition(),
        {model->gridSize.width, model->gridSize.height}, stands);
    return true;
}

// The player's troops

bool StageBattle::addOwnTroops()
{
    int id = 0;
    for (const auto& info : m_setup.troops) {
        ++id;
        SBattleFightData data{.objectId = id, .soldierId = info.soldierId};
        data.maximum = data.amount = info.soldierCount;
        data.hp = float(info.heroConfigId); // values other than 0 count in place of the table's
        data.attack = float(info.troopValue2);
        data.defence = float(info.troopValue3);
        data.heroId = info.heroId;
        data.heroLevel = info.heroLevel;
        data.heroQuality = info.heroAttribute;
        if (!HeroConfig::singleton().getHeroCfgInfoByID(info.heroId) || info.soldierCount < 1) return false;
        auto* troop = BattleTroopAgent::add(battle, data, findPlace(id));
        if (!troop) return false;
        addBonuses(*troop, info);
    }
    return id > 0;
}

void StageBattle::addBonuses(IBattleAttackableAgent& troop, const PVEHeroArmyInfo& info) const
{
    const int type = troop.getFightData().soldierType;
    const auto add = [&](EBattleAbility what, int value, int against = 0) {
        if (value) troop.addSkillBonus({.what = what, .value = value, .soldierType = against});
    };
    static constexpr int kTypes[] = {1, 2, 4, 8};
    for (size_t i = 0; i < std::size(kTypes); ++i) {
        if (kTypes[i] != type) continue;
        const int* own = &m_setup.bonus[3 + 3 * i];
        add(eBA_Attack, m_setup.bonus[0] + own[0]);
        add(eBA_Hp, m_setup.bonus[1] + own[1]);
        add(eBA_Defence, m_setup.bonus[2] + own[2]);
    }
    for (size_t i = 0; i < info.soulIds.size(); ++i) {
        const auto* soul = SoulXml::singleton().getCellByKey(info.soulIds[i], info.soulValues[i]);
        if (!soul) continue;
        for (const int id : soul->BuffId) {
            const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
            if (!effect || effect->Target < 2 || effect->Target > 4) continue;
            int limit = 0;
            for (const auto& [key, value] : effect->Limit)
                if (key == 2 && IsValidEBattleSoldierType(value)) limit = value;
            static constexpr EBattleAbility kKinds[] = {eBA_Attack, eBA_Defence, eBA_Hp, eBA_Hurt};
            if (effect->Type >= 200 && effect->Type <= 203 && IsTargetAcceptSoldierTyp(limit, type))
                add(kKinds[effect->Type - 200], effect->ValueShow);
            if (effect->Type == 206) add(eBA_HurtTaken, -effect->ValueShow, limit);
        }
    }
}

// The others

template <class Monsters, class Traps>
void StageBattle::addEnemies(const Monsters& monsters, const Traps& traps, bool mayBeAllies)
{
    const auto sideOf = [&](int object) {
        const auto* row = NewMapObjXml::singleton().getCellByKey(m_mapType, object);
        return mayBeAllies && row && row->attrib == 1 ? eBPT_Attacker : eBPT_Defender;
    };
    for (const auto& monster : monsters) {
        const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(monster.heroId);
        if (!hero || hero->arms.empty()) continue;
        SBattleFightData data{
            .objectId = monster.position, .soldierId = monster.soldierId, .side = sideOf(monster.position)};
        data.owner = eBO_Stage;
        data.maximum = data.amount = monster.soldierCount;
        data.heroId = monster.heroId;
        data.heroLevel = monster.heroLevel;
        data.heroQuality = monster.heroGrade;
        data.icon = monster.troopIconId;
        BattleTroopAgent::add(battle, data, findPlace(monster.position));
    }
    for (const auto& trap : traps) {
        SBattleFightData data{
            .objectId = trap.position, .soldierId = trap.soldierId, .side = sideOf(trap.position)};
        data.owner = eBO_Stage;
        data.maximum = data.amount = trap.third;
        const int objType = findObjType(trap.position);
        const auto* building = BuildingAttackAgent::add(battle, data, findPlace(trap.position), objType);
        if (building) setObstacle(*building, true);
    }
}

void StageBattle::addOthers()
{
    const auto* map = NewMapObjXml::singleton().getHeadByKey(m_mapType);
    if (!map) return;
    for (const auto* row : map->getDataArr()) {
        const auto* model = NewMapModelXml::singleton().getCellByKey(row->objType);
        if (row->objType == kArea || !model || battle.objects.getBattleAttackableAgent(row->Id)) continue;
        const Vec2 place = findPlace(row->Id);
        if (model->isBarrier)
            m_grid.setObstacle(row->Id, place, {model->gridSize.width, model->gridSize.height}, true);
        if (model->ModeId) m_objects.push_back({row->objType, place});
    }
}

bool StageBattle::loadStage()
{
    const auto* row = Pve_chapterXml::singleton().getCellByKey(m_setup.chapter, m_setup.section);
    if (!row) return false;
    loadMap(row->BattleMap, row->Camera);
    addEnemies(row->Monster, row->Trap, true);
    for (const int event : row->EventId_List)
        battle.events.addEvent(event);
    battle.events.addTask(Task::Victory, row->Task1, row->Task1_TID);
    battle.events.addTask(Task::Star, row->Task2, row->Task2_TID);
    battle.events.addTask(Task::Star, row->Task3, row->Task3_TID);
    battle.events.addTask(Task::Defeat, row->Lost, row->Lost_TID);
    for (const auto& brush : row->Brush_event)
        battle.events.addBrush(brush.first, brush.second, brush.third);
    return true;
}

bool StageBattle::loadVillage()
{
    const auto* row = VillageXml::singleton().getCellByKey(m_setup.village);
    if (!row) return false;
    loadMap(row->BattleMap, row->Camera);
    addEnemies(row->Monster, row->Trap, false);
    for (const int event : row->EventId_List)
        battle.events.addEvent(event);
    battle.events.addTask(Task::Victory, row->Task1, row->Task1_TID);
    battle.events.addTask(Task::Defeat, row->Lost, row->Lost_TID);
    return true;
}

// Its levels from the present one on, and what its pictures take.
static BattleBossAgent::Nature readBoss(int set)
{
    BattleBossAgent::Nature nature;
    for (; const auto* row = World_boss_setXml::singleton().getCellByKey(set); ++set) {
        if (row->Monster.empty()) break;
        const auto& monster = row->Monster[0];
        const auto* unit = Soldiers_pveXml::singleton().getCellByKey(monster.unit / 100, monster.unit);
        if (!unit) break;
        if (nature.levels.empty()) nature.picture = unit->ModelID;
        nature.levels.push_back(
            {.amount = row->hp,
             .level = row->lv,
             .skill = monster.skill,
             .soldiers = monster.fifth,
             .attack = float(unit->ATK),
             .defence = float(unit->DEF),
             .hp = float(unit->HP),
             .range = float(unit->Range),
             .coolingSec = float(unit->ATKSpeed)});
    }
    if (const auto* row = World_bossXml::singleton().getCellByIndex(0))
        for (const auto& [startSec, percent] : row->buff)
            nature.stages.push_back({startSec, percent});
    const auto* picture = EffectConfigManager::singleton().getEffectConfig(nature.picture);
    const auto layout = picture ? LayoutCache::singleton().get(picture->File) : nullptr;
    if (!layout) return nature;
    const std::pair<const char*, float*> acts[] = {
        {"attack_idle", &nature.attackSec},
        {"skill", &nature.skillSec},
        {"die", &nature.dieSec},
        {"relive", &nature.reliveSec}};
    constexpr float kFrames = 60; // a second
    for (const auto& [name, seconds] : acts)
        if (const auto act = std::ranges::find(layout->animations, name, &LayoutAnimation::name);
            act != layout->animations.end())
            *seconds = float(act->last - act->first + 1) / kFrames;
    return nature;
}

bool StageBattle::loadBoss()
{
    const auto* row = World_boss_setXml::singleton().getCellByKey(m_setup.bossSet);
    auto nature = readBoss(m_setup.bossSet);
    if (!row || nature.levels.empty()) return false;
    loadMap(row->BattleMap, row->Camera);
    const auto& monster = row->Monster[0];
    const auto* look = BattleTroopFacadeConfig::singleton().getBattleTroopFacadeMeta(monster.unit / 100);
    if (!look) return false;
    nature.position = findPlace(monster.object);
    nature.radius = look->boundingRadius;
    nature.size = {look->boxSize.x, look->boxSize.y};
    SBattleFightData data{
        .objectId = monster.object,
        .soldierId = monster.unit,
        .soldierType = kBossSoldierType,
        .side = eBPT_Defender,
        .amount = m_setup.bossHp};
    data.kind = eBFD_Boss;
    data.owner = eBO_Stage;
    data.heroId = monster.second;
    battle.add<BattleBossAgent>(data, nature);
    battle.skills.loadBossSchedule();

    std::vector<BattleDataManager::Drop> drops;
    if (const auto* rewards = World_boss_rewardXml::singleton().getHeadByKey(1))
        for (const auto* reward : rewards->getDataArr())
            if (!reward->MarkAward.empty()) drops.push_back({reward->MarkAward[0], reward->Effect});
    battle.data.setDrops(std::move(drops));
    for (const int event : row->EventId_List)
        battle.events.addEvent(event);
    battle.events.addTask(Task::Defeat, row->Lost1, "");
    battle.events.addTask(Task::Defeat, row->Lost2, "");
    return true;
}

// The record: whole numbers and places, one after the other

static constexpr int kVersion = 1;

std::string packBattle(const SBattleSetup& setup, const std::vector<SBattleOrder>& orders, int steps)
{
    std::ostringstream out;
    out.precision(9); // enough for every place to come back as it was
    out << "battle " << kVersion << ' ' << setup.type << ' ' << setup.chapter << ' ' << setup.section << ' '
        << setup.village << ' ' << setup.villageEvent << ' ' << setup.bossSet << ' ' << setup.bossHp << ' '
        << setup.progress << ' ' << setup.seed;
    for (const int bonus : setup.bonus)
        out << ' ' << bonus;
    out << '\n' << setup.troops.size() << '\n';
    for (const auto& troop : setup.troops) {
        out << troop.soldierId << ' ' << troop.soldierCount << ' ' << troop.heroConfigId << ' '
            << troop.troopValue2 << ' ' << troop.troopValue3 << ' ' << troop.heroId << ' ' << troop.heroLevel
            << ' ' << int(troop.heroAttribute);
        for (size_t i = 0; i < troop.soulIds.size(); ++i)
            out << ' ' << troop.soulIds[i] << ' ' << int(troop.soulValues[i]);
        out << '\n';
    }
    out << steps << ' ' << orders.size() << '\n';
    for (const auto& order : orders)
        out << order.step << ' ' << order.troop << ' ' << order.target << ' ' << order.place.x << ' '
            << order.place.y << ' ' << order.strategy << ' ' << order.automatic << '\n';
    return out.str();
}

bool unpackBattle(const std::string& text, SBattleRecord& record)
{
    std::istringstream in(text);
    std::string word;
    int version = 0;
    size_t count = 0;
    auto& setup = record.setup;
    if (!(in >> word >> version) || word != "battle" || version != kVersion) return false;
    in >> setup.type >> setup.chapter >> setup.section >> setup.village >> setup.villageEvent >>
        setup.bossSet >> setup.bossHp >> setup.progress >> setup.seed;
    for (int& bonus : setup.bonus)
        in >> bonus;
    in >> count;
    while (in && setup.troops.size() < count) {
        auto& troop = setup.troops.emplace_back();
        int quality = 0, level = 0;
        in >> troop.soldierId >> troop.soldierCount >> troop.heroConfigId >> troop.troopValue2 >>
            troop.troopValue3 >> troop.heroId >> troop.heroLevel >> quality;
        troop.heroAttribute = uint8_t(quality);
        for (size_t i = 0; i < troop.soulIds.size(); ++i) {
            in >> troop.soulIds[i] >> level;
            troop.soulValues[i] = uint8_t(level);
        }
    }
    in >> record.steps >> count;
    while (in && record.orders.size() < count) {
        auto& order = record.orders.emplace_back();
        in >> order.step >> order.troop >> order.target >> order.place.x >> order.place.y >> order.strategy >>
            order.automatic;
    }
    return !in.fail();
}
