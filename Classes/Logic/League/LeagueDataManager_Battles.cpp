#include "Config/Global.h"
#include "Logic/CUserManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tip.h"
#include "Protocol/Map/MarchKinds.h"

static constexpr int kBetweenBatchesMs = 170;

void LeagueDataManager::initBattles()
{
    receive(
        &LeagueDataManager::onSyncBattleCount, &LeagueDataManager::onSyncLeagueRallyBattle,
        &LeagueDataManager::onSyncLeagueHalfBattleInfo, &LeagueDataManager::onSynBuildupAttackTime,
        &LeagueDataManager::onSyncDominionDefendVersion, &LeagueDataManager::onSyncLeagueDominionBattle,
        &LeagueDataManager::onSyncDefendInfo, &LeagueDataManager::onArmies);
    listen(CUserManager::singleton().battleMapLeft, [this](int) { // those of the war are over
        m_state.battles = {};
        readOwnRank();
        battlesChanged();
    });
}

void LeagueDataManager::onSyncBattleCount(const CMSG_SYNC_LEAGUE_BATTLE_COUNT& m)
{
    m_state.hasBattles = true;
    m_state.noBattles = nullptr;
    m_state.battles.sync(m);
    battlesChanged();
}

void LeagueDataManager::onSyncLeagueRallyBattle(const CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW& m)
{
    for (const uint64_t id : m_state.battles.take(m))
        battleChanged(id);
}

void LeagueDataManager::onSyncLeagueHalfBattleInfo(const CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW& m)
{
    if (m.requestSeq && m.requestSeq != m_lastRequest) return;
    for (const uint64_t id : m_state.battles.take(m))
        battleChanged(id);
}

void LeagueDataManager::onSynBuildupAttackTime(const CMSG_SYNC_BUILDUP_BATTLE_ATK_TIME& m)
{
    m_state.battles.setArriveTime(uint64_t(m.battleId), m.attackTime);
    battleChanged(uint64_t(m.battleId));
}

void LeagueDataManager::onSyncDominionDefendVersion(const CMSG_SYNC_DOMINION_DEFEND_VERSION& m)
{
    const auto ids = m_state.battles.getRalliesOn(uint32_t(m.dominionId));
    if (ids.empty()) return;
    CMSG_QUERY_LEAGUE_BATTLE question;
    question.battleIds.assign(ids.begin(), ids.end());
    send(question);
}

void LeagueDataManager::onSyncLeagueDominionBattle(const CMSG_LEAGUE_BATTLEFIELD_DOMINION_BATTLE& m)
{
    m_state.battles.dominionBattles = m.dominionBattles;
}

void LeagueDataManager::onSyncDefendInfo(const CMSG_SYNC_DEFEND_INFO& m)
{
    m_state.battles.defences = m;
}

void LeagueDataManager::onArmies(const CMSG_RESPONSE_BUILDUP_BATTLE_MOVE_TIME& m)
{
    m_state.battles.take(m);
    armiesChanged(uint64_t(m.battleId));
}

bool LeagueDataManager::isAttacking(const ClientLeagueBuildupBattleSyncInfo& rally) const
{
    if (!rally.attackers.empty()) return isMember(uint64_t(rally.attackers.front().playerId));
    return !rally.defenders.empty() && !isMember(uint64_t(rally.defenders.front().playerId));
}

bool LeagueDataManager::mayJoin(const ClientLeagueBuildupBattleSyncInfo& rally, bool asAttacker) const
{
    const int64_t now = SSTimer::getServerTime();
    const int most = asAttacker ? rally.maxAttackHeroes : rally.maxDefendHeroes;
    if (rally.countHeroes(asAttacker) >= most) return false;
    if (asAttacker)
        return now < rally.gatherEndTime && !rally.attackers.empty() &&
            (!rally.territoryId || isMember(uint64_t(rally.attackers.front().playerId)));
    const bool isOurs = !rally.territoryLeagueId || rally.territoryLeagueId == getLeagueId();
    return (!rally.arriveTime || now < rally.arriveTime) && (!rally.territoryId || isOurs);
}

void LeagueDataManager::joinRally(uint64_t id, const std::vector<QueueHeroInfo>& heroes) const
{
    const auto* rally = m_state.battles.findRally(id);
    if (!rally || SSTimer::getServerTime() >= rally->gatherEndTime)
        return showTip({.textId = "guild_war_gone"});
    CMSG_JOIN_BUILDUP join{.battleType = uint8_t(getBuildupMarchKind(rally->battleType)), .buildupId = id};
    join.heroes.assign(heroes.begin(), heroes.end());
    awaitDeparture(send(join));
}

void LeagueDataManager::sendHome(uint64_t rally, uint64_t player) const
{
    send(CMSG_KICK_BUILDUP_ARMY{.battleId = int64_t(rally), .playerId = int64_t(player)});
}

void LeagueDataManager::reqBattleInfo(uint64_t battleId, int type)
{
    auto& battles = m_state.battles;
    const auto ids = !battleId         ? battles.getChanged(type)
        : battles.getVersion(battleId) ? LeagueBattles::Ids{battleId}
                                       : LeagueBattles::Ids{};
    battles.ask(battles.nextNumber(m_lastRequest), ids);
    sendBattleRequest();
}

void LeagueDataManager::sendBattleRequest()
{
    const auto question = m_state.battles.takeQuestion();
    if (!question.battleIds.empty()) {
        m_lastRequest = question.requestSerial;
        send(question);
    }
    if (!m_state.battles.isAsking()) return;
    if (!m_state.battleRequests)
        m_state.battleRequests = DelayCaller::create([this] { sendBattleRequest(); });
    m_state.battleRequests->start(kBetweenBatchesMs);
}

// Rallies that may be called

bool LeagueDataManager::canBuildupObject(int waveKind, uint64_t objectId, bool tells) const
{
    const int most = CGlobalConfig::singleton().getBuildupWaveLimitCount(waveKind);
    const auto running = std::ranges::count_if(
        m_state.battles.dominionBattles, [&](const auto& entry) { return entry.second == objectId; });
    if (running < most) return true;
    if (tells && most == 1) showTip({.textId = "lord_war_event_rally_msg_1"});
    if (tells && most != 1)
        showTip({.textId = "lord_war_event_rally_msg_2", .values = {getFormatCount(most)}});
    return false;
}

bool LeagueDataManager::checkDominionAttackable(int dominion, bool tells) const
{
    const int map = KingdomMap::singleton().getSelfMapType();
    if (isSelfInLeague())
        return canBuildupObject(map == 1 || map == 2 ? map : 4, uint64_t(int64_t(dominion)), tells);
    if (tells) showTip({.textId = "war_tips_text1"});
    return false;
}

int LeagueDataManager::getBuildupTimeFromType(int timeType, int defendType) const
{
    const auto& rules = CGlobalConfig::singleton();
    const auto pick = [timeType](std::initializer_list<int> times) {
        return timeType >= 0 && size_t(timeType) < times.size() ? times.begin()[timeType] : 0;
    };
    if (defendType != 1 && defendType != 8) {
        const auto& castle = rules.CastleBuildupTime;
        return pick({castle.Time1, castle.Time2, castle.Time3, castle.Time4});
    }
    if (isInBattleMap())
        return pick(
            {rules.WorldChampionTime.Time1, rules.WorldChampionTime.Time2, rules.WorldChampionTime.Time3});
    const auto& dominion = rules.DominionBuildupTime;
    return pick({dominion.Time1, dominion.Time2, dominion.Time3});
}

void LeagueDataManager::requestDefendArmyInfo(uint64_t playerId) const
{
    send(CMSG_QUERY_DEFEND_ARMY_INFO{.targetId = playerId});
}
