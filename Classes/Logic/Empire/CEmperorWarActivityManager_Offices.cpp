// What the war brings: titles for whole kingdoms, offices for single players, and the emperors of the past.
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/PlayerUser.h"

#include <algorithm>

void CEmperorWarActivityManager::initOffices()
{
    using Self = CEmperorWarActivityManager;
    receive(
        &Self::onServerOffices, &Self::onPlayerOffices, &Self::onServerAppointed, &Self::onPlayerAppointed,
        &Self::onHistory);
}

// One lookup serves both office lists, since their entries share officialId. The result points
// into the list itself, so it holds only until the next list from the server replaces that list;
// null means that the office is not in it.
template <class Offices>
static auto* findOffice(Offices& offices, unsigned id)
{
    const auto found = std::ranges::find(offices, id, [](const auto& office) { return office.officialId; });
    return found == offices.end() ? nullptr : &*found;
}

const WorldBattleServerOfficial* CEmperorWarActivityManager::GetServerOfficial(unsigned office) const
{
    return findOffice(m_state.serverOffices, office);
}

const WorldBattleServerOfficial* CEmperorWarActivityManager::GetServerOfficialByServerID(
    unsigned server) const
{
    const auto found = std::ranges::find(m_state.serverOffices, server, &WorldBattleServerOfficial::serverId);
    // Server 0 stands for nobody. Without this test a question for 0 would return the first office
    // whose serverId is 0.
    return server && found != m_state.serverOffices.end() ? &*found : nullptr;
}

const WorldBattlePlayerOfficial* CEmperorWarActivityManager::GetPlayerOfficial(unsigned office) const
{
    return findOffice(m_state.playerOffices, office);
}

unsigned CEmperorWarActivityManager::GetEmperorServerID() const
{
    const auto* emperor = GetPlayerOfficial(kEmperor);
    // 0 while the list of player offices is missing or has no emperor in it.
    return emperor ? emperor->serverId : 0;
}

void CEmperorWarActivityManager::requestWorldBattleHistoryEmperorRecord()
{
    m_state.history.clear(); // it comes in several messages
    send(CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST{});
}

void CEmperorWarActivityManager::requestWorldBattleCountrySet(unsigned office, unsigned server)
{
    m_state.appointment = {office, server};
    // Server 0 takes the office away: appoint becomes 0 and the remembered holder is 0, which is
    // also what an empty office yields when the list is compared.
    send(CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST{
        .officialId = office, .serverId = server, .appoint = uint8_t(server != 0)});
}

// The emperor gives an office to the player whose page he is looking at.
void CEmperorWarActivityManager::requestWorldBattleJobSet(unsigned office, uint64_t player)
{
    m_state.appointment = {office, player};
    // The details sent along come from these attributes, not from the player argument, so they
    // must already be those of the same player when this is called.
    const ExtraAttributeData& told = CUserManager::singleton().getOtherAttr();
    send(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST{
        .officialId = office,
        .detailValue = told.serverId,
        .playerId = player,
        .appoint = uint8_t(player != 0),
        .detailByte = uint8_t(told.infoValue5),
        .detailText = told.name});
}

void CEmperorWarActivityManager::onServerOffices(const CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN& m)
{
    m_state.serverOffices = m.serverOfficials;
    // The new list is in place before anybody is told, so listeners and the lookup below see the
    // new holders.
    officesChanged();
    const auto* office = GetServerOfficial(m_state.appointment.office);
    endAppointment(office ? office->serverId : 0);
}

void CEmperorWarActivityManager::onPlayerOffices(const CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN& m)
{
    m_state.playerOffices = m.playerOfficials;
    officesChanged();
    const auto* office = GetPlayerOfficial(m_state.appointment.office);
    endAppointment(office ? office->playerId : 0);
}

// The answers name neither the new holder nor whether it was done: the list does.
void CEmperorWarActivityManager::onServerAppointed(const CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN&)
{
    // Set before the list is asked for: until then endAppointment ignores lists, as they may still
    // show the state before the change.
    m_state.appointment.isAnswered = true;
    requestWorldBattleCountry();
}

void CEmperorWarActivityManager::onPlayerAppointed(const CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN&)
{
    m_state.appointment.isAnswered = true;
    requestWorldBattleJob();
}

// Compares the holder in the fresh list with the one asked for. If server 12 was to get an office,
// 12 in the list reports true and 7 reports false; after a removal 0 matches 0.
void CEmperorWarActivityManager::endAppointment(uint64_t holder)
{
    if (!m_state.appointment.isAnswered) return;
    // Emptied before the signal, so a listener may start another appointment at once without
    // having it wiped, and later lists do not report this one again.
    const Appointment wanted = std::exchange(m_state.appointment, {});
    appointmentAnswered(holder == wanted.holder);
}

void CEmperorWarActivityManager::onHistory(const CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN& m)
{
    auto& all = m_state.history;
    for (const auto& emperor : m.records) // an answer to an earlier question may come late
        if (std::ranges::find(all, emperor.term, &WorldBattle_History_Data::term) == all.end())
            all.push_back(emperor);
    // Raised after each message, so listeners may see a history that is still growing, in order of
    // arrival.
    historyCame();
}

void CEmperorWarActivityManager::SetPlayerOfficialID(uint64_t player, unsigned office)
{
    // Offices of other players do not touch ownOffice.
    if (!GetMainPlayer()->isSelf(player)) return;
    m_state.ownOffice = office;
    officesChanged();
}
