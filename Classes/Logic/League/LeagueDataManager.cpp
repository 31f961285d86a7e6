/*
 * Sets up and resets the league's state, and answers from it who belongs, who may do what and
 * whether a typed text will do. On the map between servers the force takes the place of the league
 * when members are looked up, while the right to kick, promote or demote still follows the
 * league's ranks. The checks of typed text return the id of a message to show, or null if the text
 * passes. Refusals by the server end here too, as tips and as undone changes.
 */
#include "Logic/League/LeagueDataManager.h"

#include "App/GameFacts.h"
#include "Base/WordFilters.h"
#include "Config/Client.h"
#include "Config/Text.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Tip.h"
#include "Net/Taps.h"

#include <bit>

static constexpr int kBetweenServers = 2; // the map

void LeagueDataManager::init()
{
    using Self = LeagueDataManager;
    receive(&Self::onLeagueError, &Self::onModifyLeagueValueError);
    initMembers();
    initInvitations();
    initBattles();
    initGifts();
    CLogicStateManager::singleton().addLogicState(this);
    join(CGameLogic::singleton(), static_cast<IGameLogicListener*>(this));
    // The id is read anew at each call, so whoever asks GameFacts sees a change of league without
    // being told.
    GameFacts::singleton().leagueId = [this] { return int64_t(getLeagueId()); };
}

void LeagueDataManager::clear()
{
    // What is not told again by every login, or with the next league, is kept.
    auto battles = std::move(m_state.battles); // who is about to join a rally still finds it
    // Drops defences and pending questions; rallies and index survive by being moved out of
    // m_state and back.
    battles.lineBroke();
    const auto money = m_state.league.leagueMoney;
    m_handlingAll.end();
    // The old fields are read before the assignment takes effect. What is neither named here nor
    // put back below falls to its default.
    m_state = {
        .invited = std::move(m_state.invited),
        .dominionBuilds = std::move(m_state.dominionBuilds),
        .castleX = m_state.castleX,
        .castleY = m_state.castleY};
    m_state.battles = std::move(battles);
    m_state.league.leagueMoney = money;
    // Comes last, so that it finds the new state with battles and money back in place.
    onForceChanged();
}

bool LeagueDataManager::isInBattleMap() const
{
    return KingdomMap::singleton().getSelfMapType() == kBetweenServers;
}

bool LeagueDataManager::isSelfInLeague() const
{
    // On the map between servers the answer is true without any lookup.
    return isInBattleMap() || (getLeagueId() && isMember(GetMainPlayer()->getQoxID()));
}

bool LeagueDataManager::isMember(uint64_t playerId) const
{
    const auto* member = getMember(playerId);
    // In a league it is not enough to be found, because an applicant's rank does not count as
    // membership. In a force it is.
    return member && (isInBattleMap() || member->memberRank > kApplicant);
}

const SLeagueMemberInfo* LeagueDataManager::getMember(uint64_t playerId) const
{
    // Null for an unknown player.
    return lookUp(isInBattleMap() ? m_state.force : m_state.members, playerId);
}

const std::string& LeagueDataManager::getShortName() const
{
    return isInBattleMap()
        ? CEmperorWarActivityManager::singleton().GetSelfWorldBattleGroupSimpInfo().shortName
        : m_state.league.shortName;
}

bool LeagueDataManager::isLeader() const
{
    return getLeagueId() && GetMainPlayer()->isSelf(m_state.league.leaderId);
}

int LeagueDataManager::getRankNumber(uint32_t rank)
{
    // Ranks are single bits, numbered from 1: 2 gives 1, 4 gives 2, and so on up to kLeader. Other
    // values, such as 0, 1 or 6, give 0, which the checks below treat as no rank.
    return rank >= 2 && rank <= kLeader && std::has_single_bit(rank) ? std::countr_zero(rank) : 0;
}

bool LeagueDataManager::may(LeagueRight right) const
{
    // Judges by ownRank, whereas mayLead takes the rank from rankInLeague.
    return LeagueConfigManager::singleton().checkPower(int(right), int(m_state.ownRank));
}

// Members are led by their league's ranks, also where he has another one in his force.
static uint32_t rankInLeague()
{
    const auto* self = leagues().getSelf();
    // Without an entry the rank number becomes 0, which is above nobody, so mayLead refuses.
    return self ? self->memberRank : 0;
}

static bool mayLead(LeagueRight right, int rank)
{
    // The player's number must be strictly higher, so equals cannot lead each other.
    return rank < LeagueDataManager::getRankNumber(rankInLeague()) &&
        LeagueConfigManager::singleton().checkPower(int(right), int(rankInLeague()));
}

bool LeagueDataManager::mayKick(const SLeagueMemberInfo& member) const
{
    const int rank = getRankNumber(member.memberRank);
    // An adviser's job does not prevent kicking, unlike promoting and demoting.
    return rank > 0 && !GetMainPlayer()->isSelf(member.playerId) && mayLead(LeagueRight::Kick, rank);
}

bool LeagueDataManager::mayPromote(const SLeagueMemberInfo& member) const
{
    const int rank = getRankNumber(member.memberRank);
    // Tests the rank the member would reach, so nobody is raised to the player's own level: a 4
    // may raise a 2 to 3, but not a 3 to 4.
    return rank > 0 && !GetMainPlayer()->isSelf(member.playerId) && mayLead(LeagueRight::Promote, rank + 1) &&
        getAdviserJob(member.playerId) < 0;
}

bool LeagueDataManager::mayDemote(const SLeagueMemberInfo& member) const
{
    const int rank = getRankNumber(member.memberRank);
    // Number 1 is the lowest, so there is no rank to step down to.
    return rank > 1 && !GetMainPlayer()->isSelf(member.playerId) && mayLead(LeagueRight::Demote, rank) &&
        getAdviserJob(member.playerId) < 0;
}

bool LeagueDataManager::mayChangeSettings() const
{
    using enum LeagueRight;
    // One of these rights is enough, so true does not tell which setting may be changed.
    return may(ChangeDeclaration) || may(ChangeRecruiting) || may(ChangeName) || may(ChangeShortName) ||
        may(ChangeLanguage);
}

// What players type

const char* LeagueDataManager::checkName(const std::string& name)
{
    // The word filter goes first, so its message wins if the length is wrong too.
    if (!CNameFilterWords::singleton().allows(name)) return "setting_kingdom_name_illicit";
    // Skips the continuation bytes of UTF-8, so "é" has two bytes but counts as one letter. The
    // bytes have a limit of their own, kMaxName.
    const auto letters = std::ranges::count_if(name, [](char c) { return (c & 0xC0) != 0x80; });
    const auto& limits = CClientGlobalConfig::singleton().ChangeName;
    if (name.empty() || name.size() > kMaxName || letters < limits.min || letters > limits.max)
        return "msg_guildinfo_guildname_fail";
    return nullptr;
}

const char* LeagueDataManager::checkShortName(const std::string& name)
{
    const auto isPlain = [](char c) {
        return (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z') || (c >= '0' && c <= '9');
    };
    // Counting bytes is enough since only ASCII passes: "AB1" will do, while "é1" has three bytes
    // too but fails as not plain.
    if (name.size() != 3 || !std::ranges::all_of(name, isPlain)) return "msg_guildinfo_abbreviation_fail";
    return ShortNameFilterWords::singleton().hasIllegalityName(name) ? "setting_kingdom_name_illicit"
                                                                     : nullptr;
}

const char* LeagueDataManager::checkDeclaration(const std::string& text)
{
    // The limit is in bytes, so fewer letters fit outside ASCII. An empty text passes.
    return text.size() > kMaxDeclaration ? "msg_guildinfo_declaration_fail" : nullptr;
}

// The server says no

void LeagueDataManager::onLeagueError(const CMSG_LEAGUE_ERROR& m)
{
    // Codes that are not listed pass without a tip.
    switch (m.errorCode) {
    case 1: // the league stands, or its call was paid, and the world is to hear it
        ChatManager::singleton().sendChatMessage(
            eCC_World, "", 0, 0, createJoinLeague(getLeagueId(), getLeague().leagueName));
        // Code 1 serves both cases; the tip appears only if Taps has the invitation as asked. The
        // message is built just to read its id.
        if (Taps::singleton().isAsked(CMSG_REQUEST_BROADCAST_INVITE{}.id))
            showTip({.textId = "guild_invite_called"});
        break;
    case 51: showTip({.textId = "ui_msg_nocost"}); break;
    case 53: showTip({.textId = "guild_create_repeat"}); break;
    case 54: showTip({.textId = "guild_create_failure"}); break;
    case 55: showTip({.textId = "guild_create_citylv"}); break;
    }
}

void LeagueDataManager::onModifyLeagueValueError(const CMSG_NOTIFY_MODIFY_LEAGUE_VALUE_RESULT& m)
{
    using enum ELeagueAttrType;
    // Any result but 0 is a refusal, so the value is undone even where no tip follows, as with
    // result 1 for another attribute.
    if (m.result) undo(m.attrType);
    switch (m.result) {
    case 1:
        if (m.attrType == LeagueName) showTip({.textId = "msg_guildinfo_guildname_fail"});
        if (m.attrType == ShortName) showTip({.textId = "msg_guildinfo_abbreviation_fail"});
        if (m.attrType == Declaration) showTip({.textId = "msg_guildinfo_declaration_fail"});
        break;
    case 2:
    case 7: showTip({.textId = "msg_guildinfo_guildname_repeat"}); break;
    case 3: showTip({.textId = "ui_msg_nocost"}); break;
    }
}

MADE_HERE(LeagueDataManager);
