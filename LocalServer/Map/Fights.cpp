#include "LocalServer/Map/Fights.h"

#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Hero.h"
#include "Config/Monster.h"
#include "Engine/Core/Json.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/Events/Lessons.h"
#include "LocalServer/League/DominionNews.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Lord/WarRecord.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Map/WarLetters.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MarchMsg.h"

Fights::Fights(Marches& marches, LocalServer& server)
    : m_marches(marches),
      m_server(server),
      m_own(server.data<Travels>("Travels"))
{
}

bool comesTooLate(LocalServer& server, const March& m, int64_t nowSec)
{
    const auto& own = server.data<Travels>("Travels");
    switch (m.kind) {
    case kMarchMonster:
    case kMarchInvaderRallyAttack: return lookUp(own.beaten, m.target, int64_t(0)) > nowSec; // they ran away
    case kMarchAttack:
    case kMarchRallyAttack: // the player has joined his league
        return lookUp(ownLeague(server).ranks, uint64_t(m.target), 0u) > kApplicant;
    case kMarchBoss: return !lifeOfBoss(server, own);
    case kMarchHolyMonster: return holyGuards(server, own).empty();
    case kMarchGather: // another army of his works there
        return std::ranges::any_of(
            own.gathering, [&](const auto& each) { return each.second.march.target == m.target; });
    case kMarchCamp: // there is no room for a second tent
        return std::ranges::any_of(own.camping, [&](const auto& each) {
            const March& camp = each.second.march;
            return camp.kind == m.kind && camp.toX == m.toX && camp.toY == m.toY;
        });
    case kMarchAnubisRallyAttack: {
        const auto guardian = own.guardians.find(m.target);
        return guardian == own.guardians.end() || guardian->second.endSec <= nowSec;
    }
    case kMarchDefendFort: return holderOfFort(server, m.target) == FortHolder::Grapes;
    case kMarchFortRallyAttack:
        return holderOfFort(server, m.target) == FortHolder::League ||
            server.data<int64_t>("EndOfFortSiege") <= nowSec;
    case kMarchDominionRallyAttack: { // it is the league's by now, or the war for the throne is over
        const auto dominion = int32_t(m.target - kDominions);
        return !ownLeague(server).id || server.data<OwnDominions>("Dominions").levels.contains(dominion) ||
            (dominion == kThrone && throneWar(server).safeUntil(server.now()));
    }
    default: return false;
    }
}

void Fights::goOn()
{
    for (const March& march : std::vector(m_own.fighting))
        await(march);
}

void Fights::begin(const March& m)
{
    m_own.fighting.push_back(m);
    await(m);
}

void Fights::await(const March& m)
{
    const int64_t endMs = endMsOf(m) + kFightSec * 1000, wonMs = endMs - 1000; // then the beaten fall
    const auto isThis = [id = m.id](const March& other) { return other.id == id; };
    if (m.target) {
        m_marches.at(wonMs, [m, isThis, wonMs](Marches& then) {
            Fights& fights = then.fights;
            auto& all = fights.m_own.fighting;
            const auto found = std::ranges::find_if(all, isThis);
            if (found == all.end() || !found->target) return; // awaited since a new day, too
            found->target = 0;                                // nobody fights there any more
            const bool isLate = comesTooLate(fights.m_server, m, wonMs / 1000);
            isLate ? then.costs.payBack(m) : fights.end(m); // another army of his was faster
        });
    }
    m_marches.at(endMs, [isThis](Marches& then) {
        Fights& fights = then.fights;
        auto& all = fights.m_own.fighting;
        const auto found = std::ranges::find_if(all, isThis);
        if (found == all.end()) return;
        const March home = *found; // without the fallen
        all.erase(found);
        fights.m_server.push(CMSG_SYNC_REMOVE_MARCH{.marchId = home.id, .immediate = 1});
        then.goHome(home);
    });
}

void Fights::end(const March& m)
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
    case kMarchFortRallyAttack: return storm(m);
    case kMarchAnubisRallyAttack: return m_marches.giants.hurtGuardian(m);
    default: break;
    }
    m_server.push(CMSG_SYNC_BATTLE_INFO{.marchType = m.kind, .won = 1}); // they were hurt
    switch (m.kind) {
    case kMarchBoss: return m_marches.giants.hurtBoss(m);
    case kMarchHolyMonster: return m_marches.giants.hurtHolyGuard(m);
    default: break;
    }
}

// The game takes a rally against a castle for a fight with a monster.
static uint8_t shownKind(const March& m)
{
    return m.kind == kMarchRallyAttack ? uint8_t(kMarchAttack) : m.kind;
}

void Fights::record(const March& m, const Raid& raid)
{
    WarRecord& own = warRecordOf(m_server);
    if (m.kind != kMarchMonster) ++(raid.isWon() ? own.won : own.lost);
    if (raid.isWon()) countWarFight(m_server, raid.theirs.soldiers);
    own.fallen += uint32_t(raid.ours.dead);
    const int64_t beaten = raid.theirs.wounded + raid.theirs.dead - beatenByFriends(raid);
    if (beaten) m_server.earn(kAttrKills, beaten);
}

March Fights::leaveFallen(March m, Raid& raid)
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
    record(m, raid);
    for (March& own : m_own.fighting)
        if (own.id == m.id) own.troops = raid.survivors;
    m.troops = raid.survivors;
    return m;
}

void Fights::hunt(const March& m)
{
    Raid hunt = huntOf(m_server, m);
    hunt.sec = m_marches.nowMs() / 1000;
    leaveFallen(m, hunt);
    if (m.kind == kMarchMonster) {
        reportHunt(m, hunt);
        if (hunt.isWon()) return beatMonster(m);
        return m_marches.costs.payFightsBack(
            m, lookUp(m_own.fights, m.id, 1) - 1); // there was one fight only
    }
    if (hunt.isWon()) countDeed(m_server, Deed::Invaders, 1'000);
    if (hunt.isWon() && m_own.rewardedFights < CGlobalConfig::singleton().invasion.numbertimes) {
        m_server.setExtra(71, ++m_own.rewardedFights);
        loot(m_server, hunt.loot = lootOf(m_server, m.target));
    }
    reportSiege(m_server, m, hunt);
    if (hunt.isWon()) chaseOff(m.target);
}

void Fights::chaseOff(int64_t visitor)
{
    constexpr int64_t kAwaySec = 60;
    const int64_t backSec = m_own.beaten[visitor] = m_marches.nowMs() / 1000 + kAwaySec;
    m_server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = visitor, .serverId = homeServer(m_server)});
    m_marches.at(backSec * 1000, [&server = m_server, &own = m_own](Marches&) { tellVisitors(server, own); });
}

void Fights::besiege(const March& m)
{
    const int dominion = int(m.target - kDominions);
    const County::League holder = holderOf(m_server, dominion).first;
    Raid raid = raidOf(m_server, m, guardsOf(m_server, dominion));
    raid.sec = m_marches.nowMs() / 1000;
    leaveFallen(m, raid);
    reportSiege(m_server, m, raid);
    if (CDominionConfig::singleton().getConfig(dominion)) // none of a battle map
        addNews(
            m_server, raid.isWon() ? DominionNews::Won : DominionNews::NotWon, dominion,
            m.id == kFriendsRally ? County::kButtons.name : playerName(m_server), {}, raid.sec);
    if (holder.id) rememberWar(m_server, holder.name, WarSide::Attack, raid.isWon(), raid.sec);
    if (raid.isWon()) takeDominion(m_server, dominion, raid.sec);
}

void Fights::storm(const March& m)
{
    std::vector<SMarchArmyInfo> garrison;
    for (const auto& one : defendersOf(m_server, kMarchDefendFort, m.target))
        garrison.insert(garrison.end(), one.armies.begin(), one.armies.end());
    Raid raid = raidOf(m_server, m, garrison);
    raid.sec = m_marches.nowMs() / 1000;
    leaveFallen(m, raid);
    reportSiege(m_server, m, raid);
    rememberWar(m_server, County::kGrapes.name, WarSide::Attack, raid.isWon(), raid.sec);
    if (raid.isWon()) passFort(m_server, m.target, FortHolder::League, raid.sec);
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

void Fights::raid(const March& m)
{
    const auto* who = residentOf(m.target);
    if (!who) return;
    Raid raid = raidOf(m_server, m, garrisonOf(m_server, *who));
    raid.sec = m_marches.nowMs() / 1000;
    sendToBed(m_server, *who, raid);
    const March home = leaveFallen(m, raid);
    const bool wasBurning = isBurning(m_server, m.target);
    remember(m_own, raid.sec, m.target, raid.isWon());
    if (raid.isWon()) raid.food = rob(m_server, *who, loadOf(m_server, home, kAttrFood));
    m_server.earn(kAttrFood, raid.food);
    reportRaid(m_server, m, *who, raid);
    const SLeagueInfo theirs = describeLeagueOf(m_server, uint64_t(who->id));
    if (isBuildUpAttackMarch(m.kind) && theirs.leagueId)
        rememberWar(m_server, theirs.leagueName, WarSide::Attack, raid.isWon(), raid.sec);
    if (!raid.isWon()) return;
    capture(m_server, m.target);
    constexpr int64_t kRebuiltSec = 30;
    const uint32_t kingdom = kingdomOf(m_server, who->id);
    const auto tell = [&server = m_server, kingdom] {
        kingdom == homeServer(server) ? tellCastles(server) : tellOtherKingdom(server, kingdom);
    };
    m_server.later(kBurnsSec, tell);
    if (!wasBurning) return tell();
    m_server.push(CMSG_OBJECT_DELAY_LEAVE{
        .objectId = who->id, .serverId = kingdom, .tileX = who->x, .tileY = who->y}); // it burns down
    m_server.later(kRebuiltSec, tell);
}

void Fights::beatMonster(const March& m)
{
    constexpr int kBeatMonster = 57, kMonsterOfTheDay = 3; // a quest's condition, a task
    const int64_t level = m.target - kMonsters;
    const int beatenSec = isForLesson(m_server, m.target) ? 5 : 60;
    const int64_t backSec = m_marches.nowMs() / 1000 + beatenSec;
    m_own.beaten[m.target] = backSec;
    m_marches.at(backSec * 1000, [&server = m_server, &own = m_own](Marches&) { tellMonsters(server, own); });
    m_server.push(CMSG_MONSTER_DIE{.objectId = m.target, .serverId = homeServer(m_server)});
    const int fights = lookUp(m_own.fights, m.id, 1);
    for (int i = 0; i < fights; ++i)
        m_server.reached(kBeatMonster, int(level), 1);
    m_server.didToday(kMonsterOfTheDay, fights);
    countForTask(m_server, CommonTask::Monsters, fights);
    if (level <= m_own.bestMonster) return;
    m_own.bestMonster = level;
    const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monsterAt(m.target));
    if (row && row->drop_item_first) joinAsAward(m_server, row->drop_item_first);
    constexpr int kBestMonster = 24; // an extra attribute
    m_server.setExtra(kBestMonster, level);
}

void Fights::reportHunt(const March& m, const Raid& hunt)
{
    constexpr int kMonsterReport = 31;
    const unsigned monster = monsterAt(m.target);
    const auto* row = CMonsterConfig::singleton().getMonsterConfigInfo(monster);
    if (!row) return;
    const int fights = hunt.isWon() ? lookUp(m_own.fights, m.id, 1) : 1;
    const int64_t exp = hunt.isWon() ? int64_t(20) * row->lv * fights : 0;
    m_server.earn(kAttrLordExp, exp);
    Json::Value letter;
    letter["server_id"] = homeServer(m_server), letter["nMonsterID"] = monster, letter["bWin"] = hunt.isWon(),
    letter["ucTimes"] = fights;
    letter["nMonsterPosX"] = m.toX, letter["nMonsterPosY"] = m.toY;
    letter["battle"] = Json::Int64(hunt.ours.strength);
    letter["army"] = Json::Int64(hunt.ours.soldiers);
    letter["loss"] = Json::Int64(hunt.ours.dead), letter["injured"] = Json::Int64(hunt.ours.wounded);
    letter["survival"] = Json::Int64(hunt.ours.soldiers - hunt.ours.wounded - hunt.ours.dead);
    letter["nLordExp"] = Json::Int64(exp);
    const auto* hero = HeroConfig::singleton().getHeroCfgInfoByID(row->drop_item_first);
    const bool isFirst = hunt.isWon() && m.target - kMonsters > m_own.bestMonster && hero; // of its level
    letter["bFirstKill"] = isFirst;
    if (isFirst) {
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

void loot(LocalServer& server, const std::vector<int32_t>& items)
{
    CMSG_REWARD_BOX box;
    for (const int32_t item : items) {
        addItems(server, item, 1);
        box.rewards.push_back({item, 1});
    }
    if (!box.rewards.empty()) server.push(box);
}
