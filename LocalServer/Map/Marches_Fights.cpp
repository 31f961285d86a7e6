#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Monster.h"
#include "Config/Xml/Boss.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/Invasion.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/DominionNews.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/Raids.h"
#include "LocalServer/Map/WarLetters.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Map/MapBattleMsg.h"

static int64_t soldiersOf(const March& m)
{
    int64_t soldiers = 0;
    for (const auto& troop : m.troops)
        soldiers += troop.heroTroops;
    return soldiers;
}

void Marches::endFight(const March& m)
{
    if (isScout(m.kind)) return reportScouting(m_server, m);
    if (m.kind != kMarchMonster) countWork(m_server, LeagueWork::Fights, soldiersOf(m));
    switch (m.kind) {
    case kMarchMonster:
    case kMarchInvaderRallyAttack: return hunt(m);
    case kMarchAttack:
    case kMarchRallyAttack:
    case kMarchAttackAfar:
    case kMarchRallyAttackAfar: return raid(m);
    case kMarchDominionRallyAttack: return besiege(m);
    case kMarchAnubisRallyAttack: return hurtGuardian(m);
    default: break;
    }
    m_server.push(CMSG_SYNC_BATTLE_INFO{.marchType = m.kind, .won = 1}); // they were hurt
    switch (m.kind) {
    case kMarchBoss: return hurtBoss(m);
    case kMarchHolyMonster: return hurtHolyGuard(m);
    default: break;
    }
}

// The game takes a rally against a castle for a fight with a monster.
static uint8_t shownKind(const March& m)
{
    return m.kind == kMarchRallyAttack ? uint8_t(kMarchAttack) : m.kind;
}

static void record(LocalServer& server, const March& m, const Raid& raid)
{
    WarRecord& own = warRecordOf(server);
    if (m.kind != kMarchMonster) ++(raid.isWon() ? own.won : own.lost);
    if (raid.isWon()) countWarFight(server, raid.theirs.soldiers);
    own.fallen += uint32_t(raid.ours.dead);
    const int64_t beaten = raid.theirs.wounded + raid.theirs.dead - beatenByFriends(raid);
    if (beaten) server.earn(kAttrBeaten, beaten);
}

March Marches::leaveFallen(March m, Raid& raid)
{
    const bool isTaken = raid.isWon() && m.kind == kMarchDominionRallyAttack;
    m_server.push(
        CMSG_SYNC_BATTLE_INFO{.marchType = shownKind(m), .won = raid.isWon(), .battleFlag = isTaken});
    for (size_t i = 0; i < m.troops.size(); ++i) {
        const int64_t fallen = m.troops[i].heroTroops - raid.survivors[i].heroTroops;
        const int64_t saved = bringFallen(m_server, armyTypeOf(m.troops[i].heroId), fallen);
        raid.ours.troops[i].wounded = saved, raid.ours.troops[i].dead = fallen - saved;
        raid.ours.wounded += saved, raid.ours.dead += fallen - saved;
    }
    record(m_server, m, raid);
    for (March& own : m_own.fighting)
        if (own.id == m.id) own.troops = raid.survivors;
    m.troops = raid.survivors;
    return m;
}

void Marches::hunt(const March& m)
{
    Raid hunt = huntOf(m_server, m);
    hunt.sec = nowMs() / 1000;
    leaveFallen(m, hunt);
    if (m.kind == kMarchMonster) {
        reportHunt(m, hunt);
        if (hunt.isWon()) return beatMonster(m);
        return earnVigour(m, lookUp(m_own.fights, m.id, 1) - 1); // there was one fight only
    }
    if (hunt.isWon()) countDeed(m_server, Deed::Invaders, 1'000);
    if (hunt.isWon() && m_own.rewardedFights < CGlobalConfig::singleton().invasion.numbertimes) {
        m_server.setExtra(71, ++m_own.rewardedFights);
        loot(hunt.loot = lootOf(m_server, m.target));
    }
    reportSiege(m_server, m, hunt);
    if (hunt.isWon()) chaseOff(m.target);
}

void Marches::chaseOff(int64_t visitor)
{
    constexpr int64_t kAwaySec = 60;
    const int64_t backSec = m_own.beaten[visitor] = nowMs() / 1000 + kAwaySec;
    m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = visitor, .serverId = kHomeServer});
    at(backSec * 1000, [](Marches& then) { tellVisitors(then.m_server, then.m_own); });
}

void Marches::besiege(const March& m)
{
    const int dominion = int(m.target - kDominions);
    const County::League holder = holderOf(m_server, dominion).first;
    Raid raid = raidOf(m_server, m, guardsOf(m_server, dominion));
    raid.sec = nowMs() / 1000;
    leaveFallen(m, raid);
    reportSiege(m_server, m, raid);
    if (CDominionConfig::singleton().getConfig(dominion)) // none of a battle map
        addNews(
            m_server, raid.isWon() ? DominionNews::Won : DominionNews::NotWon, dominion,
            m.id == kFriendsRally ? County::kButtons.name : playerName(m_server), {}, raid.sec);
    if (holder.id) rememberWar(m_server, holder.name, WarSide::Attack, raid.isWon(), raid.sec);
    if (raid.isWon()) takeDominion(m_server, dominion, raid.sec);
}

static void remember(Travels& own, int64_t sec, int64_t castle, bool isWon)
{
    constexpr size_t kMostRaids = 20;
    own.raids.emplace_back(sec, castle);
    if (!isWon) own.lostRaids.insert(sec);
    if (own.raids.size() <= kMostRaids) return;
    own.lostRaids.erase(own.raids.front().first);
    own.raids.erase(own.raids.begin());
}

void Marches::raid(const March& m)
{
    constexpr int kFood = 3;
    const auto* who = residentOf(m.target);
    if (!who) return;
    Raid raid = raidOf(m_server, m, garrisonOf(m_server, *who));
    raid.sec = nowMs() / 1000;
    sendToBed(m_server, *who, raid);
    const March home = leaveFallen(m, raid);
    remember(m_own, raid.sec, m.target, raid.isWon());
    if (raid.isWon()) raid.food = rob(m_server, *who, loadOf(m_server, home, kFood));
    m_server.earn(kFood, raid.food);
    reportRaid(m_server, m, *who, raid);
    const SLeagueInfo theirs = describeLeagueOf(m_server, uint64_t(who->id));
    if (isBuildUpAttackMarch(m.kind) && theirs.leagueId)
        rememberWar(m_server, theirs.leagueName, WarSide::Attack, raid.isWon(), raid.sec);
    if (raid.isWon()) capture(m_server, m.target);
}

void Marches::beatMonster(const March& m)
{
    constexpr int kBeatMonster = 57, kMonsterOfTheDay = 3; // a quest's condition, a task
    constexpr int kBeatenSec = 60;
    const int64_t level = m.target - kMonsters;
    const int64_t backSec = nowMs() / 1000 + kBeatenSec;
    m_own.beaten[m.target] = backSec;
    at(backSec * 1000, [](Marches& then) { tellMonsters(then.m_server, then.m_own); });
    m_server.push(CMSG_MONSTER_DIE{.objectId = m.target, .serverId = kHomeServer});
    const int fights = lookUp(m_own.fights, m.id, 1);
    for (int i = 0; i < fights; ++i)
        m_server.reached(kBeatMonster, int(level), 1);
    m_server.didToday(kMonsterOfTheDay, fights);
    if (level <= m_own.bestMonster) return;
    m_own.bestMonster = level;
    const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monsterAt(m.target));
    if (row && row->drop_item_first) joinAsAward(m_server, row->drop_item_first);
    constexpr int kBestMonster = 24; // an extra attribute
    m_server.setExtra(kBestMonster, level);
}

void Marches::reportHunt(const March& m, const Raid& hunt)
{
    constexpr int kMonsterReport = 31;
    const unsigned monster = monsterAt(m.target);
    const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monster);
    if (!row) return;
    const int fights = hunt.isWon() ? lookUp(m_own.fights, m.id, 1) : 1;
    const int64_t exp = hunt.isWon() ? int64_t(20) * row->lv * fights : 0;
    m_server.earn(kAttrLordExp, exp);
    Json::Value letter;
    letter["server_id"] = 1, letter["nMonsterID"] = monster, letter["bWin"] = hunt.isWon(),
    letter["ucTimes"] = fights;
    letter["nMonsterPosX"] = m.toX, letter["nMonsterPosY"] = m.toY;
    letter["battle"] = Json::Int64(hunt.ours.strength);
    letter["army"] = Json::Int64(hunt.ours.soldiers);
    letter["loss"] = Json::Int64(hunt.ours.dead), letter["injured"] = Json::Int64(hunt.ours.wounded);
    letter["survival"] = Json::Int64(hunt.ours.soldiers - hunt.ours.wounded - hunt.ours.dead);
    letter["nLordExp"] = Json::Int64(exp);
    const bool isFirst = hunt.isWon() && m.target - kMonsters > m_own.bestMonster; // of its level
    letter["bFirstKill"] = isFirst;
    const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(row->drop_item_first);
    if (isFirst && hero) {
        constexpr int kItem = 2, kHero = 3;
        const bool isThere = hasHero(m_server, row->drop_item_first); // then his pieces come
        Json::Value& award = letter["first_kill_drop"].append({});
        award["nType"] = isThere ? kItem : kHero;
        award["nItemID"] = isThere ? hero->PieceID : row->drop_item_first;
        award["nCount"] = isThere ? hero->CallNeed : 1;
    }
    for (const int item : row->drop_item) {
        if (!hunt.isWon()) break;
        addItems(m_server, item, fights);
        Json::Value& drop = letter["drop"].append({});
        drop["nType"] = 2, drop["nItemID"] = item, drop["nCount"] = fights;
    }
    report(m_server, kMonsterReport, writeJson(letter), {}, hunt.sec);
}

// As much as one who has the power that he was advised to have; he who has less does less.
static uint32_t blowOf(uint32_t full, int64_t power, int64_t advised)
{
    return uint32_t(std::clamp<int64_t>(full * power / std::max<int64_t>(1, advised), 1, full));
}

void Marches::hurtGuardian(const March& m) // he drops something each time, and more in the end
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
    blow.sec = nowMs() / 1000;
    record(m_server, m, blow);
    m_server.push(CMSG_SYNC_BATTLE_INFO{
        .marchType = m.kind, .won = 1, .battleFlag = guardian.life > 0}); // he still stands
    if (row) {
        auto items = row->ClientDropItem;
        if (!guardian.life)
            for (const auto& drop : row->BeatDropID)
                items.insert(items.end(), size_t(drop.second), drop.first);
        loot(blow.loot = items);
    }
    reportSiege(m_server, m, blow);
    tellVisitors(m_server, m_own);
    if (guardian.life) return;
    m_own.guardians.erase(found);
    m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = m.target, .serverId = kHomeServer});
}

void Marches::hurtBoss(const March& m)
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
    letter["server_id"] = 1, letter["nID"] = 3, letter["nPosX"] = m.toX, letter["nPosY"] = m.toY;
    letter["nHp"] = Json::Int64(before - hurt), letter["nHurt"] = Json::Int64(hurt);
    letter["nEndTime"] = Json::Int64(endOfVisit(m_server));
    letter["battle"] = Json::Int64(power);
    letter["army"] = letter["survival"] = Json::Int64(soldiersOf(m));
    for (const auto& [item, count] : before > hurt ? boss->AttackReward : boss->KillReward) {
        addItems(m_server, item, int32_t(count));
        Json::Value& drop = letter["drop"].append({});
        drop["nItemID"] = item, drop["nCount"] = Json::Int64(count);
    }
    report(m_server, kBossReport, writeJson(letter), {}, nowMs() / 1000);
    if (before == hurt) m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kMapBoss, .serverId = kHomeServer});
    tellVisitors(m_server, m_own);
}

void Marches::hurtHolyGuard(const March& m)
{
    constexpr int32_t kBlow = 1600, kUnhurt = 10'000;
    auto items = lootOf(m_server, kHolyGuard);
    const auto* guard = DominiondefendXml::singleton().getCellByIndex(0);
    const int advised = guard ? guard->ClientPower : 0; // in soldiers
    const int32_t before = m_own.guardLife;
    m_own.guardLife -= int32_t(blowOf(kBlow, soldiersOf(m), advised));
    Raid blow = blowOn(m_server, m, uint32_t(before), uint32_t(std::max(0, m_own.guardLife)));
    blow.sec = nowMs() / 1000;
    record(m_server, m, blow);
    if (m_own.guardLife <= 0) {
        m_own.guardLife = kUnhurt;
        if (std::exchange(m_own.isLastGuard, !m_own.isLastGuard)) restHolyGuards();
        if (guard)
            for (const auto& drop : guard->BeatDropID)
                items.push_back(drop.id);
    }
    loot(blow.loot = items);
    reportSiege(m_server, m, blow);
    countHolyFight(m_server);
    tellDominions(m_server);
    tellVisitors(m_server, m_own);
}

void Marches::restHolyGuards() // meanwhile a league may take the place
{
    constexpr int64_t kRestSec = 3600;
    m_own.guardsBackSec = nowMs() / 1000 + kRestSec;
    m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = kHolyGuard, .serverId = kHomeServer});
    at(m_own.guardsBackSec * 1000, [](Marches& then) {
        tellDominions(then.m_server);
        tellVisitors(then.m_server, then.m_own);
    });
}

void Marches::earnVigour(const March& m, int fights)
{
    constexpr int kVigour = 7;
    m_server.earn(kVigour, int64_t(CGlobalConfig::singleton().getVigourCost(m.kind)) * fights);
}

static void tellAttacks(LocalServer& server, const Travels& own)
{
    server.setExtra(81, own.attacks.first);
    server.setExtra(82, own.attacks.second);
}

void Marches::payAttack(int64_t count)
{
    const auto* rule = DominiondefendbaseXml::singleton().getCellByIndex(0);
    if (!rule) return;
    auto& [left, nextSec] = m_own.attacks;
    left = std::clamp<int64_t>(left - count, 0, rule->max_attack);
    nextSec = left == rule->max_attack ? 0 : nextSec ? nextSec : m_server.now() + rule->attack_cd;
    tellAttacks(m_server, m_own);
}

void Marches::payBack(const March& m)
{
    if (isOneOf(m.kind, {kMarchMonster, kMarchBoss})) earnVigour(m, lookUp(m_own.fights, m.id, 1));
    if (m.kind == kMarchHolyMonster) payAttack(-1);
    if (m_server.data<std::set<int64_t>>("PaidRallies").erase(m.id))
        m_server.earn(1, CGlobalConfig::singleton().Gold_cost);
}

void Marches::regainAttacks() // also those that came while he was away
{
    const auto* rule = DominiondefendbaseXml::singleton().getCellByIndex(0);
    auto& [left, nextSec] = m_own.attacks;
    nextSec = std::min(nextSec, m_server.now()); // as the game counts
    while (rule && nextSec && nextSec <= m_server.now())
        nextSec = ++left < rule->max_attack ? nextSec + rule->attack_cd : 0;
    tellAttacks(m_server, m_own);
}

void Marches::loot(const std::vector<int32_t>& items)
{
    CMSG_REWARD_BOX box;
    for (const int32_t item : items) {
        addItems(m_server, item, 1);
        box.rewards.push_back({item, 1});
    }
    if (!box.rewards.empty()) m_server.push(box);
}
