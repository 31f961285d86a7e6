#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"

void LeagueDataManager::initInvitations()
{
    using Self = LeagueDataManager;
    receive(
        &Self::onAddLeagueInvite, &Self::onSyncLeagueInvite, &Self::onInviteRefused,
        &Self::onApplyEnterResult);
}

// Received

static void sortByTime(std::deque<ClientLeagueInviteInfo>& invites)
{
    std::ranges::stable_sort(invites, std::greater(), &ClientLeagueInviteInfo::inviteTime);
}

void LeagueDataManager::onAddLeagueInvite(const CMSG_ADD_LEAGUE_INVITE& m)
{
    auto& invites = m_state.invites;
    const int most = LeagueConfigManager::singleton().max_invite_count;
    if (!invites.empty() && int(invites.size()) >= most) invites.pop_back();
    invites.push_back({m.invite});
    sortByTime(invites);
    invitesChanged();
    invited(m.invite);
}

void LeagueDataManager::onSyncLeagueInvite(const CMSG_SYNC_LEAGUE_INVITE& m)
{
    m_state.invites.clear();
    for (const SLeagueInviteSyncInfo& invite : m.invites)
        m_state.invites.push_back({invite});
    sortByTime(m_state.invites);
    invitesChanged();
}

int LeagueDataManager::getUnreadInvites() const
{
    if (getLeagueId()) return 0;
    return int(std::ranges::count(m_state.invites, false, &ClientLeagueInviteInfo::isRefused));
}

ClientLeagueInviteInfo* LeagueDataManager::findInvite(uint64_t leagueId)
{
    const auto found = std::ranges::find(m_state.invites, leagueId, &ClientLeagueInviteInfo::leagueId);
    return found == m_state.invites.end() ? nullptr : &*found;
}

void LeagueDataManager::reqInviteReaded(uint64_t leagueId)
{
    if (auto* invite = findInvite(leagueId)) invite->readFlag = 1;
    send(CMSG_READ_LEAGUE_INVITE{.leagueId = leagueId});
    invitesChanged();
}

void LeagueDataManager::sendInviteResult(uint64_t leagueId, bool accept)
{
    bool isOpen = false, isFull = false;
    for (auto& invite : m_state.invites) // it may have asked twice
        if (invite.leagueId == leagueId && !invite.isRefused) {
            invite.isRefused = !accept;
            isOpen = true;
            isFull = invite.memberCount >= invite.maxMemberCount;
        }
    if (!isOpen) return;
    send(CMSG_HANDLE_INVITE_ENTER_LEAGUE{.leagueId = leagueId, .accept = accept});
    if (accept && isFull)
        whenProven(
            [this] { return getLeagueId() != 0; }, [] {},
            [] { showTip({.textId = "box_reject_all_number_full"}); });
}

// Sent to others

bool LeagueDataManager::requestInvite(uint64_t playerId, const std::string& name)
{
    if (m_state.league.memberCount >= m_state.league.maxMemberCount) {
        showTip({.textId = "box_reject_all_number_full"});
        return false;
    }
    send(CMSG_INVITE_ENTER_LEAGUE{.playerId = playerId});
    m_state.invited.insert(playerId);
    if (!name.empty()) showTip({.textId = "tid_chat_main_invite_ok", .values = {name}});
    return true;
}

void LeagueDataManager::onInviteRefused(const CMSG_NOTIFY_REFUSE_INVITE& m)
{
    m_state.invited.erase(m.playerId);
}

// Applications

void LeagueDataManager::apply(uint64_t leagueId, const std::string& text) const
{
    send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = leagueId, .applyText = text});
}

void LeagueDataManager::onApplyEnterResult(const CMSG_NOTIFY_APPLY_ENTER_LEAGUE_RESULT& m)
{
    const char* tip = m.result == 1 ? "guild_check_msg_apply"
        : m.result == 2             ? "guild_check_msg_alreadyapply"
        : m.result == 5             ? "guild_check_msg_reqBattlePower"
        : m.result == 6             ? "guild_check_msg_reqCastleLevel"
                                    : nullptr;
    if (tip) showTip({.textId = tip});
}

int LeagueDataManager::getPendingJoinRequests() const
{
    if (!getLeagueId() || !may(LeagueRight::Invite)) return 0;
    return int(std::ranges::count_if(
        m_state.members, [](const auto& entry) { return entry.second.memberRank <= kApplicant; }));
}
