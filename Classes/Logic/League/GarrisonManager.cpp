#include "Logic/League/GarrisonManager.h"

#include "Engine/Core/MadeHere.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Protocol/League/LeagueBuildMsg.h"

int Garrison::countHeroes() const
{
    int heroes = 0;
    for (const auto& army : armies)
        heroes += int(army.armies.size());
    return heroes;
}

std::vector<LeagueBattleArmy> Garrison::ownArmies() const
{
    std::vector<LeagueBattleArmy> own;
    std::ranges::copy_if(armies, std::back_inserter(own), &LeagueBattleArmy::isOwn);
    return own;
}

void GarrisonManager::init()
{
    using Self = GarrisonManager;
    receive(
        &Self::onCastle, &Self::onDominion, &Self::onBuilding, &Self::onDominionSize, &Self::onCastleVersion,
        &Self::onDominionVersion);
}

bool GarrisonManager::isThere(const GarrisonKey& place, const LeagueBattleArmy& army) const
{
    const Garrison* garrison = get(place);
    return garrison && std::ranges::any_of(garrison->armies, [&](const LeagueBattleArmy& other) {
               return other.playerId == army.playerId && other.queueId == army.queueId;
           });
}

GarrisonKey GarrisonManager::ownCastle()
{
    return {GarrisonKey::Castle, GetMainPlayer()->getQoxID()};
}

void GarrisonManager::request(const GarrisonKey& place) const
{
    const auto x = uint16_t(place.x()), y = uint16_t(place.y());
    const auto dominion = int32_t(place.target);
    switch (place.kind) {
    case GarrisonKey::Castle: LeagueDataManager::singleton().requestDefendArmyInfo(place.target); break;
    case GarrisonKey::LeagueBuilding: send(CMSG_QUERY_LEAGUEBUILD_DEFEND_INFO{.posX = x, .posY = y}); break;
    case GarrisonKey::Dominion:
        send(CMSG_QUERY_DOMINION_SIMPLE_BATTLE_INFO{.dominionId = dominion}); // how many it takes
        send(CMSG_QUERY_DOMINION_DEFEND_INFO{.dominionId = dominion});
        break;
    }
}

void GarrisonManager::requestAnew(const GarrisonKey& place)
{
    m_state.garrisons.erase(place);
    request(place);
}

static std::vector<LeagueBattleArmy> armiesOf(
    const std::vector<SLeagueBattlePlayerInfoEx>& defenders, const std::vector<uint32_t>& startTimes)
{
    std::vector<LeagueBattleArmy> armies;
    for (size_t i = 0; i < defenders.size(); ++i) {
        const auto& one = defenders[i];
        LeagueBattleArmy army{{one.playerId, one.playerName, one.headId, one.armies}};
        army.queueId = one.exValue, army.arriveTime = one.arriveTime;
        if (i < startTimes.size()) army.startTime = startTimes[i];
        armies.push_back(std::move(army));
    }
    return armies;
}

void GarrisonManager::onCastle(const CMSG_SYNC_DEFEND_HERO_INFO_NEW& m)
{
    const GarrisonKey place{GarrisonKey::Castle, uint64_t(m.targetId)};
    auto& garrison = m_state.garrisons[place];
    garrison = {armiesOf(m.defenders, m.defenderTimes), m.heroCapacity, m.defendValue};
    for (size_t i = 0; i < garrison.armies.size() && i < m.defenderPowers.size(); ++i)
        garrison.armies[i].power = m.defenderPowers[i];
    garrisonCame(place);
}

void GarrisonManager::onDominion(const CMSG_SYNC_DOMINION_DEFEND_INFO_NEW& m)
{
    const GarrisonKey place{GarrisonKey::Dominion, m.dominionConfigId};
    m_state.garrisons[place] = {
        armiesOf(m.defenders, m.defenderTimes), lookUp(m_state.dominionSizes, place.target, 0),
        m.defendValue};
    tellDominion(place);
}

void GarrisonManager::onDominionSize(const CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO& m)
{
    const GarrisonKey place{GarrisonKey::Dominion, uint64_t(m.dominionId)};
    m_state.dominionSizes[place.target] = m.defendHeroMax;
    auto* garrison = lookUp(m_state.garrisons, place);
    if (!garrison || garrison->heroMax == m.defendHeroMax) return;
    garrison->heroMax = m.defendHeroMax;
    tellDominion(place);
}

void GarrisonManager::tellDominion(const GarrisonKey& place) const
{
    const Garrison& garrison = *get(place);
    LeagueDominionDataManager::singleton().updateDominionDefence(
        uint32_t(place.target), garrison.countHeroes(), garrison.heroMax);
    garrisonCame(place);
}

void GarrisonManager::onBuilding(const CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO& m)
{
    const auto place = GarrisonKey::building(m.posX, m.posY);
    m_state.garrisons[place].armies = armiesOf(m.defenders, m.marchStartTimes);
    garrisonCame(place);
}

void GarrisonManager::onCastleVersion(const CMSG_SYNC_DEFEND_VERSION& m)
{
    const auto* garrison = get(ownCastle());
    if (garrison && garrison->version != uint32_t(m.version)) garrisonChanged(ownCastle());
}

void GarrisonManager::onDominionVersion(const CMSG_SYNC_DOMINION_DEFEND_VERSION& m)
{
    const GarrisonKey place{GarrisonKey::Dominion, uint64_t(m.dominionId)};
    if (m.defendVersion && get(place)) garrisonChanged(place);
}

bool GarrisonManager::maySendHome(const GarrisonKey& place)
{
    const auto& leagues = LeagueDataManager::singleton();
    return place.kind == GarrisonKey::Castle ? place == ownCastle()
                                             : leagues.may(LeagueRight::SendGarrisonHome);
}

void GarrisonManager::sendOneHome(const GarrisonKey& place, const LeagueBattleArmy& army) const
{
    const auto x = uint16_t(place.x()), y = uint16_t(place.y()), queue = uint16_t(army.queueId);
    switch (place.kind) {
    case GarrisonKey::Castle:
        send(CMSG_KICK_DEFEND_ARMY{.playerId = army.playerId, .armyNumber = int16_t(queue)});
        break;
    case GarrisonKey::Dominion:
        send(CMSG_KICK_DOMINION_DEFEND_ARMY{
            .dominionId = int32_t(place.target), .playerId = army.playerId, .armyNumber = int16_t(queue)});
        break;
    case GarrisonKey::LeagueBuilding:
        send(CMSG_KICK_LEAGUE_BUILD_DEFEND_ARMY{
            .posX = x, .posY = y, .playerId = uint64_t(army.playerId), .marchQueueId = queue});
        break;
    }
}

void GarrisonManager::sendHome(const GarrisonKey& place, const LeagueBattleArmy& army) const
{
    const bool mayOnItsPage = place.kind == GarrisonKey::LeagueBuilding &&
        LeagueDataManager::singleton().may(LeagueRight::SendDefendersHome);
    if (army.isOwn() || !(maySendHome(place) || mayOnItsPage)) return; // no longer
    sendOneHome(place, army);
    request(place);
}

void GarrisonManager::sendAllHome(const GarrisonKey& place) const
{
    const Garrison* garrison = get(place);
    if (!garrison || !maySendHome(place)) return;
    for (const auto& army : garrison->armies)
        if (!army.isOwn()) sendOneHome(place, army);
    request(place);
}

void GarrisonManager::recall(const std::vector<int>& queues) const
{
    if (!queues.empty()) send(CMSG_BACK_DEFEND{.queueIds = {queues.begin(), queues.end()}});
}

MADE_HERE(GarrisonManager);
