#include "LocalServer/Map/Giants.h"

#include "Config/Xml/Boss.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/WarLetters.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Map/MapBattleMsg.h"

Giants::Giants(Marches& marches, LocalServer& server)
    : m_marches(marches),
      m_server(server),
      m_own(server.data<Travels>("Travels"))
{
}

// As much as one who has the power that he was advised to have; he who has less does less.
static uint32_t blowOf(uint32_t full, int64_t power, int64_t advised)
{
    return uint32_t(std::clamp<int64_t>(full * power / std::max<int64_t>(1, advised), 1, full));
}

void Giants::hurtGuardian(const March& m) // he drops something each time, and more in the end
{
    const auto found = m_own.guardians.find(m.target);
    if (found == m_own.guardians.end()) return;
    Guardian& guardian = found->second;
    for (const auto* type : AnubisXml::singleton().getDataArr())
        if (type->getCellByKey(int(guardian.boss)))
            m_server.setExtra(type->ExtraAttribute, ++m_own.guardianFights[type->typeID]);
    const auto* row = InvasionXml::singleton().getCellByKey(int(guardian.boss));
    const int advised = row ? row->ClientPower : 0;
    const uint32_t before = guardian.life;
    guardian.life -= std::min(before, blowOf(4500, powerOf(m_server, m.troops), advised));
    Raid blow = blowOn(m_server, m, before, guardian.life);
    blow.sec = m_marches.nowMs() / 1000;
    m_marches.fights.record(m, blow);
    m_server.push(CMSG_SYNC_BATTLE_INFO{
        .marchType = m.kind, .won = 1, .battleFlag = guardian.life > 0}); // he still stands
    if (row) {
        auto items = row->ClientDropItem;
        if (!guardian.life)
            for (const auto& drop : row->BeatDropID)
                items.insert(items.end(), size_t(drop.second), drop.first);
        loot(m_server, blow.loot = items);
    }
    reportSiege(m_server, m, blow);
    m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = m.target, .serverId = homeServer(m_server)});
    if (guardian.life) { // he steps aside
        constexpr uint16_t kStep = 3;
        guardian.x = uint16_t(guardian.x % 2 ? guardian.x + kStep : guardian.x - kStep);
        m_marches.rallies.follow(m.target, guardian.x, guardian.y);
    } else {
        m_own.guardians.erase(found);
    }
    tellVisitors(m_server, m_own);
}

void Giants::hurtBoss(const March& m)
{
    constexpr int kBossReport = 32;
    const auto* boss = Boss_baseXml::singleton().getCellByIndex(0);
    constexpr int64_t kHurtByPower = 10;
    const int64_t before = lifeOfBoss(m_server, m_own), power = powerOf(m_server, m.troops),
                  hurt = std::min(before, kHurtByPower * power);
    if (!boss) return;
    m_own.boss = {endOfVisit(m_server), before - hurt};
    countBlows(m_server, hurt);
    Json::Value letter;
    letter["server_id"] = homeServer(m_server), letter["nID"] = 3, letter["nPosX"] = m.toX,
    letter["nPosY"] = m.toY;
    letter["nHp"] = Json::Int64(before - hurt), letter["nHurt"] = Json::Int64(hurt);
    letter["nEndTime"] = Json::Int64(endOfVisit(m_server));
    letter["battle"] = Json::Int64(power);
    letter["army"] = letter["survival"] = Json::Int64(soldiersOf(m));
    for (const auto& [item, count] : before > hurt ? boss->AttackReward : boss->KillReward) {
        addItems(m_server, item, int32_t(count));
        Json::Value& drop = letter["drop"].append({});
        drop["nItemID"] = item, drop["nCount"] = Json::Int64(count);
    }
    report(m_server, kBossReport, writeJson(letter), {}, m_marches.nowMs() / 1000);
    if (before == hurt)
        m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kMapBoss, .serverId = homeServer(m_server)});
    tellVisitors(m_server, m_own);
}

void Giants::hurtHolyGuard(const March& m)
{
    constexpr int32_t kBlow = 1600, kUnhurt = 10'000;
    auto items = lootOf(m_server, kHolyGuard);
    const auto* guard = DominiondefendXml::singleton().getCellByIndex(0);
    const int advised = guard ? guard->ClientPower : 0; // in soldiers
    const int32_t before = m_own.guardLife;
    m_own.guardLife -= int32_t(blowOf(kBlow, soldiersOf(m), advised));
    Raid blow = blowOn(m_server, m, uint32_t(before), uint32_t(std::max(0, m_own.guardLife)));
    blow.sec = m_marches.nowMs() / 1000;
    m_marches.fights.record(m, blow);
    if (m_own.guardLife <= 0) {
        m_own.guardLife = kUnhurt;
        if (std::exchange(m_own.isLastGuard, !m_own.isLastGuard)) restHolyGuards();
        if (guard)
            for (const auto& drop : guard->BeatDropID)
                items.push_back(drop.id);
    }
    loot(m_server, blow.loot = items);
    reportSiege(m_server, m, blow);
    countHolyFight(m_server);
    tellDominions(m_server);
    tellVisitors(m_server, m_own);
}

void Giants::restHolyGuards() // meanwhile a league may take the place
{
    constexpr int64_t kRestSec = 3600;
    m_own.guardsBackSec = m_marches.nowMs() / 1000 + kRestSec;
    m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kHolyGuard, .serverId = homeServer(m_server)});
    m_marches.at(m_own.guardsBackSec * 1000, [&server = m_server, &own = m_own](Marches&) {
        tellDominions(server);
        tellVisitors(server, own);
    });
}
