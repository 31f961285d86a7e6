#include "Logic/Dominion/CDominionMemberManager.h"

#include "Config/Xml/Dominion.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CUserManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Tip.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Protocol/Wars/HolyPlaceMsg.h"

void CDominionMemberManager::init()
{
    using Self = CDominionMemberManager;
    receive(
        &Self::onMsgDominionInfo, &Self::onMsgPlaceInfo, &Self::onMsgOfficeResult, &Self::onMsgSlaveSetResult,
        &Self::onMsgHolyPlacePosReturn);
    CLogicStateManager::singleton().addLogicState(this);
    listen(leagues().membersChanged, [this] { synSelfPlace(); });
    listen(leagues().left, [this] { synSelfPlace(); });
}

void CDominionMemberManager::OnGameReloaded()
{
    m_state = {};
    onChange();
}

int CDominionMemberManager::kingsCity()
{
    return BannerInfoConfig::singleton().King.id;
}

// Asking

void CDominionMemberManager::requestDominionSimple(int dominion) const
{
    send(CMSG_QUERY_DOMINION_SIMPLE_BATTLE_INFO{.dominionId = dominion});
}

void CDominionMemberManager::requestDominionPlace(int dominion) const
{
    constexpr int kChampionMap = 2; // nobody has posts there
    if (KingdomMap::singleton().getSelfMapType() != kChampionMap)
        send(CMSG_QUERY_DOMINION_OFFICIAL_INFO{.dominionId = dominion});
}

void CDominionMemberManager::requestKingsCity(uint64_t slave)
{
    m_state.kingsCity.begin();
    m_state.nextSlave = slave;
    requestDominionPlace(kingsCity());
}

void CDominionMemberManager::onMsgDominionInfo(const CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO& m)
{
    const int dominion = int(m.dominionId);
    m_state.simple = {dominion,        m.placeCount,  m.defendHeroCount,
                      m.defendHeroMax, m.buildupType, m.stateEndTime};
    simpleInfoCame(dominion);
}

void CDominionMemberManager::onMsgPlaceInfo(const CMSG_SYNC_DOMINION_OFFICIAL_INFO& m)
{
    m_state.dominion = m.dominionId;
    m_state.officials.clear(), m_state.coolTimes.clear(), m_state.slaves.clear(), m_state.others.clear();
    for (const auto& one : m.officials) {
        if (one.playerId) m_state.officials[one.dominionPlaceId] = uint64_t(one.playerId);
        m_state.coolTimes[one.dominionPlaceId] = one.coolDownEndTime;
    }
    for (const auto& one : m.slaves)
        m_state.slaves[one.dominionPlaceId] = one;
    for (const auto& one : m.otherLeagueOfficials)
        m_state.others[one.dominionPlaceId] = one;
    placesChanged(m.dominionId);
    if (m.dominionId != kingsCity() || !m_state.kingsCity.isRunning()) return;
    m_state.kingsCity.end();
    kingsCityCame(std::exchange(m_state.nextSlave, 0));
}

// Who holds a post

CDominionMemberManager::Holder CDominionMemberManager::getHolder(
    int dominion, const DominionPlace& place) const
{
    const bool isShown = dominion == m_state.dominion;
    if (place.PlaceType == Slave) {
        const auto* slave = isShown ? lookUp(m_state.slaves, place.PlaceID) : nullptr;
        return slave && slave->playerId ? Holder{uint64_t(slave->playerId), slave->playerName, slave->headId}
                                        : Holder{};
    }
    if (!leagues().isOwnedDominion(dominion)) {
        const auto* other = isShown ? lookUp(m_state.others, place.PlaceID) : nullptr;
        return other && other->playerId ? Holder{uint64_t(other->playerId), other->playerName, other->headId}
                                        : Holder{};
    }
    const auto ofMember = [](const SLeagueMemberInfo& member) {
        return Holder{member.playerId, member.playerName, int(member.headId), int64_t(member.power)};
    };
    const auto* official = isShown ? lookUp(m_state.officials, place.PlaceID) : nullptr;
    const auto* known = official ? leagues().getMember(*official) : nullptr;
    if (known) return ofMember(*known);
    if (!isShown)
        for (const auto& [id, member] : leagues().getMembers())
            if (int(member.officialPlaceType) == dominion && int(member.officialPlaceId) == place.PlaceID)
                return ofMember(member);
    return {};
}

int CDominionMemberManager::countOfficials(int dominion) const
{
    const auto* places = CDominionPlaceConfig::singleton().getPlaceInfoMap(dominion);
    return places
        ? int(std::ranges::count_if(
              *places,
              [&](const auto& place) { // slaves are known only once the court was opened
                  return place.second.PlaceType != Slave && getHolder(dominion, place.second).playerId;
              }))
        : 0;
}

int64_t CDominionMemberManager::getCoolTimeByPlace(int dominion, const DominionPlace& place) const
{
    if (dominion != m_state.dominion) return 0;
    if (place.PlaceType == Slave) {
        const auto* slave = lookUp(m_state.slaves, place.PlaceID);
        return slave ? slave->endTime : 0;
    }
    return lookUp(m_state.coolTimes, place.PlaceID, 0);
}

// Giving and taking them

bool CDominionMemberManager::mayGivePosts(int dominion) const
{
    return leagues().isOwnedDominion(dominion) && leagues().may(LeagueRight::GivePosts);
}

bool CDominionMemberManager::mayChain() const
{
    return KingdomMap::singleton().getSelfMapType() == 0 && mayGivePosts(kingsCity());
}

void CDominionMemberManager::requestGrantPlace(int dominion, int place, uint64_t player)
{
    if (!mayGivePosts(dominion)) return; // no longer
    m_state.lastGrant = {.dominionId = dominion, .dominionPlaceId = place, .playerId = int64_t(player)};
    send(m_state.lastGrant);
}

void CDominionMemberManager::grantPlayer(int dominion, int place, uint64_t player)
{
    const auto* member = leagues().getMember(player);
    if (!member) return;
    const int old = int(member->officialPlaceType);
    if (old) dismissPlayer(old, player); // one post at a time
    requestGrantPlace(dominion, place, player);
}

void CDominionMemberManager::dismissPlayer(int dominion, uint64_t player)
{
    requestGrantPlace(dominion, 0, player);
}

void CDominionMemberManager::setSlave(int place, uint64_t player) const
{
    if (mayGivePosts(kingsCity()))
        send(CMSG_DOMINION_ACTION_SET_SLAVE_REQUEST{.dominionPlaceId = place, .playerId = int64_t(player)});
}

void CDominionMemberManager::onMsgOfficeResult(const CMSG_SET_DOMINION_OFFICIAL_RESULT& m)
{
    auto& asked = m_state.lastGrant;
    if (asked.dominionId == m.dominionId && asked.dominionPlaceId == m.dominionPlaceId &&
        asked.playerId == m.playerId) {
        showTip({.textId = "appointment_failure_prompt_" + std::to_string(m.result + 1)});
        asked = {};
    }
    postAnswered();
    if (m.dominionId != m_state.dominion || m.result) return;
    std::erase_if(m_state.officials, [&](const auto& one) { return one.second == uint64_t(m.playerId); });
    if (m.dominionPlaceId) {
        m_state.officials[m.dominionPlaceId] = uint64_t(m.playerId);
        m_state.coolTimes[m.dominionPlaceId] = m.coolDownEndTime;
    }
    placesChanged(m.dominionId);
}

void CDominionMemberManager::onMsgSlaveSetResult(const CMSG_DOMINION_ACTION_SET_SLAVE_RETURN& m)
{
    if (m.playerId && !m.result) return slaveRefused();
    auto& slave = m_state.slaves[m.dominionPlaceId];
    const int64_t endTime = m.playerId ? m.endTime : slave.endTime;
    slave = {m.dominionPlaceId, m.playerId, m.playerId ? m.playerName : "", endTime, m.headId};
    placesChanged(kingsCity());
}

// The player's own post

void CDominionMemberManager::synSelfPlace()
{
    const auto* self = leagues().getSelf();
    const std::pair post(self ? int(self->officialPlaceType) : 0, self ? int(self->officialPlaceId) : 0);
    if (std::exchange(m_state.ownPost, post) != post) onChange();
}

void CDominionMemberManager::calculateState()
{
    auto& effects = getClearVec();
    const auto [dominion, place] = m_state.ownPost;
    if (const auto* row = CDominionPlaceConfig::singleton().getPlaceInfo(dominion, place))
        effects = row->EffectID;
}

// Holy places

void CDominionMemberManager::requestHolyPlacePos()
{
    constexpr int kToldLatelySec = 60;
    if (SSTimer::getServerTime() >= m_state.lastHolySec + kToldLatelySec)
        return void(send(CMSG_HOLY_PLACE_POS_REQUEST{}));
    if (const auto* row = CDominionConfig::singleton().getConfig(m_state.holyDominion))
        holyPlaceFound({float(row->x), float(row->y)});
}

void CDominionMemberManager::onMsgHolyPlacePosReturn(const CMSG_HOLY_PLACE_POS_RETURN& m)
{
    m_state.holyDominion = m.dominionId;
    m_state.lastHolySec = SSTimer::getServerTime();
    requestHolyPlacePos();
}

CDominionMemberManager::HolyPlaceOpenInfo CDominionMemberManager::getHolyNewOpen() const
{
    constexpr int kHolyPlace = 1;
    HolyPlaceOpenInfo info;
    const auto* event = DominiondefendbaseXml::singleton().getCellByIndex(0);
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    if (!event || !server) return info;
    const int64_t passed = std::max<int64_t>(0, SSTimer::getServerTime() - server->openTime);
    if (passed >= event->war_time) return info;
    info.secondsLeft = event->war_time - passed;
    int newest = 0;
    for (const auto& [id, dominion] : CDominionConfig::singleton().getAllConfig(0)) {
        if (dominion.Lv != kHolyPlace) continue;
        if (passed < dominion.OpenTime) {
            if (!info.nextOpenAfter || dominion.OpenTime < info.nextOpenAfter)
                info.nextOpenAfter = dominion.OpenTime;
            continue;
        }
        if (dominion.OpenTime < newest) continue;
        if (dominion.OpenTime > newest) info.newestHolyIds.clear();
        newest = dominion.OpenTime;
        info.newestHolyIds.insert(id);
    }
    return info;
}

MADE_HERE(CDominionMemberManager);
