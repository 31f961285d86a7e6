#include "Logic/Empire/CEmperorWarActivityManager.h"

#include "Base/Plausible.h"
#include "Logic/PlayerUser.h"

#include <algorithm>

void CEmperorWarActivityManager::init()
{
    using Self = CEmperorWarActivityManager;
    receive(
        &Self::onSystemInfo, &Self::onServerOffices, &Self::onPlayerOffices, &Self::onServerAppointed,
        &Self::onPlayerAppointed, &Self::onHistory, &Self::onForce, &Self::onRank, &Self::onJoined);
}

// Offices

template <class Offices>
static auto* findOffice(Offices& offices, unsigned id)
{
    const auto found = std::ranges::find(offices, id, [](const auto& office) { return office.officialId; });
    return found == offices.end() ? nullptr : &*found;
}

// Nobody holds two offices: whoever gets one leaves the other. The office may be a new one.
template <class Office, class Holder>
static Office& giveOffice(std::vector<Office>& offices, unsigned id, Holder Office::*holder, Holder to)
{
    for (Office& office : offices)
        if (to && office.*holder == to) office.*holder = 0;
    Office* office = findOffice(offices, id);
    if (!office) {
        office = &offices.emplace_back();
        office->officialId = decltype(office->officialId)(id);
    }
    office->*holder = to;
    return *office;
}

const WorldBattleServerOfficial* CEmperorWarActivityManager::GetServerOfficial(unsigned office) const
{
    return findOffice(m_state.serverOffices, office);
}

const WorldBattleServerOfficial* CEmperorWarActivityManager::GetServerOfficialByServerID(unsigned server) const
{
    const auto found = std::ranges::find(m_state.serverOffices, server, &WorldBattleServerOfficial::serverId);
    return server && found != m_state.serverOffices.end() ? &*found : nullptr;
}

const WorldBattlePlayerOfficial* CEmperorWarActivityManager::GetPlayerOfficial(unsigned office) const
{
    return findOffice(m_state.playerOffices, office);
}

unsigned CEmperorWarActivityManager::GetEmperorServerID() const
{
    const auto* emperor = GetPlayerOfficial(kEmperor);
    return emperor ? emperor->serverId : 0;
}

void CEmperorWarActivityManager::requestWorldBattleHistoryEmperorRecord()
{
    m_state.history.clear(); // it comes in several messages
    send(CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST{});
}

void CEmperorWarActivityManager::requestWorldBattleCountrySet(unsigned office, unsigned server) const
{
    send(CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST{
        .officialId = office, .serverId = server, .appoint = uint8_t(server != 0)});
}

void CEmperorWarActivityManager::requestWorldBattleJobSet(unsigned office, uint64_t player) const
{
    send(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST{
        .officialId = office, .playerId = player, .appoint = uint8_t(player != 0)});
}

void CEmperorWarActivityManager::onServerOffices(const CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN& m)
{
    m_state.serverOffices = m.serverOfficials;
    officesChanged();
}

void CEmperorWarActivityManager::onPlayerOffices(const CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN& m)
{
    m_state.playerOffices = m.playerOfficials;
    officesChanged();
}

void CEmperorWarActivityManager::onServerAppointed(const CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN& m)
{
    giveOffice(m_state.serverOffices, m.officialId, &WorldBattleServerOfficial::serverId, m.serverId)
        .officialValue = m.officialValue;
    appointmentAnswered();
}

void CEmperorWarActivityManager::onPlayerAppointed(const CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN& m)
{
    giveOffice(m_state.playerOffices, m.officialId, &WorldBattlePlayerOfficial::playerId, m.playerId)
        .cooldownEnd = m.cooldownEnd;
    appointmentAnswered();
}

void CEmperorWarActivityManager::onHistory(const CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN& m)
{
    m_state.history.insert(m_state.history.end(), m.records.begin(), m.records.end());
    historyCame();
}

// The force

std::vector<SForceMemberInfo> CEmperorWarActivityManager::GetForceMembers() const
{
    auto members = m_state.members;
    std::ranges::stable_sort(members, std::greater(), [](const SForceMemberInfo& member) {
        return std::tuple(member.authority, isAtWar(member), member.power);
    });
    return members;
}

bool CEmperorWarActivityManager::IsR5(uint64_t player) const
{
    return std::ranges::any_of(m_state.members, [=](const SForceMemberInfo& member) {
        return member.playerId == player && member.authority == kR5;
    });
}

bool CEmperorWarActivityManager::IsR4Full() const
{
    constexpr int kMost = 4;
    return std::ranges::count(m_state.members, unsigned(kR4), &SForceMemberInfo::authority) >= kMost;
}

void CEmperorWarActivityManager::requestWorldBattleForceMember() const
{
    constexpr uint16_t kAll = 63;
    send(CMSG_SYNC_FORCE_POWER_INFO_REQUEST{
        .playerId = uint64_t(GetMainPlayer()->getQoxID()), .syncMask = kAll});
}

void CEmperorWarActivityManager::requestSetAuthority(uint64_t player, Rank rank) const
{
    send(CMSG_WORLD_BATTLE_SET_POWER_REQUEST{
        .groupId = m_state.group.groupId, .playerId = player, .authority = rank});
}

void CEmperorWarActivityManager::onForce(const CMSG_SYNC_FORCE_POWER_INFO_RETURN& m)
{
    m_state.nextUpdate = plausible(int64_t(m.nextUpdateTime));
    m_state.members = m.members;
    forceChanged();
}

void CEmperorWarActivityManager::onRank(const CMSG_WORLD_BATTLE_SET_POWER_RETURN& m)
{
    for (SForceMemberInfo& member : m_state.members)
        if (!m.result && member.playerId == m.playerId) member.authority = m.authority;
    forceChanged();
}

void CEmperorWarActivityManager::onJoined(const CMSG_WORLD_BATTLE_JOIN_GROUP_RETURN& m)
{
    if (!m.result) m_state.group = m.ownGroup;
}
