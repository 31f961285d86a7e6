#include "Config/Global.h"
#include "Config/Text.h"
#include "Logic/Bag/Gains.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "Protocol/League/LeagueBoardMsg.h"

void LeagueDataManager::initMembers()
{
    using Self = LeagueDataManager;
    receive(
        &Self::onSyncLeagueOwnerInfo, &Self::onSyncLeagueInfo, &Self::onSyncLeagueMember,
        &Self::onSyncLeagueMemberLeave, &Self::onSyncLeagueMemberLvName, &Self::onSyncLeagueNumberValue,
        &Self::onSyncLeagueStringValue, &Self::onSynOtherInfo, &Self::onSyncOtherMembers, &Self::onAllHandled,
        &Self::onLeagueBoardLeaveWorld);
    listen(CEmperorWarActivityManager::singleton().forceChanged, [this] { onForceChanged(); });
    listen(garrisons().garrisonCame, [this](const GarrisonKey& place) { // it may know them better
        for (const LeagueBattleArmy& army : garrisons().get(place)->armies)
            if (auto* member = lookUp(m_state.members, uint64_t(army.playerId)); member && army.power)
                member->power = uint64_t(army.power);
    });
    listen(attributeChanged, [this](int type) {
        if (!type || type == int(ELeagueAttrType::LeagueMoney)) moneyChanged();
    });
    listen(CGameLogic::singleton().userInfoComplete, [this] { // the new connection knows of no open screen
        if (std::exchange(m_hadLeague, false) && !getLeagueId()) tellLeft(); // it sent him away meanwhile
        if (!m_state.hasBattles) { // it tells of them soon, unless all are over
            m_state.noBattles = DelayCaller::create([this] { onSyncBattleCount({}); });
            m_state.noBattles->await();
        }
        if (m_openScreens > 0 && !isInBattleMap()) send(CMSG_QUERY_LEAGUE_MEMBER_INFO{});
    });
}

// What the server tells

void LeagueDataManager::onSyncLeagueOwnerInfo(const CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW& m)
{
    const uint64_t before = getLeagueId();
    m_leftLeague = 0;
    m_state.league = m.league;
    m_state.undo.clear();
    m_state.members.clear();
    for (const SLeagueMemberInfo& member : m.members)
        m_state.members[member.playerId] = member;
    readOwnRank();
    if (m_state.knowsLeague && !before && getLeagueId()) {
        showTip({.textId = "guild_check_msg_join_1", .values = {m.league.leagueName}});
        const int reward = CGlobalConfig::singleton().LeagueJoinOrCreate.Reward;
        if (!GetMainPlayer()->getExtraAttr(kExtraLeague) && reward > 0) // his first
            flyGains({}, GainList{{kAttrGold, reward}});
    }
    m_state.knowsLeague = true;
    recalcMemberCount();
    ownerInfoCame();
    attributeChanged(0);
    onChange();
}

void LeagueDataManager::onSyncLeagueInfo(const CMSG_SYNC_OWNER_LEAGUE_INFO& m)
{
    if (m_leftLeague && m_leftLeague == m.league.leagueId) return;
    const SLeagueInfo before = std::exchange(m_state.league, m.league);
    m_state.league.protectPermission = before.protectPermission; // these don't come with it
    m_state.league.attrValue19 = before.attrValue19;
    m_state.league.attrValue20 = before.attrValue20;
    m_state.undo.clear();
    attributeChanged(0);
    infoSynced();
}

void LeagueDataManager::onSyncLeagueMember(const CMSG_SYNC_LEAGUE_MEMBER_NEW& m)
{
    if (m_leftLeague) return;
    m_state.members[m.member.playerId] = m.member;
    readOwnRank();
    recalcMemberCount();
    raise("OFFICIAL_INFO");
}

void LeagueDataManager::onSyncLeagueMemberLeave(const CMSG_NOTIFY_LEAGUE_MEMBER_LEAVE& m)
{
    if (GetMainPlayer()->isSelf(m.playerId)) {
        leave();
        return;
    }
    m_state.invited.erase(m.playerId); // he may be asked back
    const auto* member = lookUp(m_state.members, m.playerId);
    if (!member) return;
    m_state.members.erase(m.playerId);
    recalcMemberCount();
}

void LeagueDataManager::onSyncLeagueMemberLvName(const CMSG_NOTIFY_LEAGUE_MEMBER_LEVEL_NAME& m)
{
    for (const SLeagueLevelInfo& level : m.levels)
        m_state.rankNames[level.levelIndex] = level.levelName;
}

void LeagueDataManager::onSyncLeagueNumberValue(const CMSG_SYNC_LEAGUE_NUMBER_VALUE& m)
{
    using enum ELeagueAttrType;
    SLeagueInfo& league = m_state.league;
    m_state.undo.erase(m.attrType);
    const auto store = [&](auto& field) { field = std::remove_reference_t<decltype(field)>(m.numberValue); };
    switch (m.attrType) {
    case LeaderId: store(league.leaderId); break;
    case AttrValue3: store(league.attrValue3); break;
    case Language: store(league.language); break;
    case BannerId: store(league.bannerId); break;
    case MaxMemberCount: store(league.maxMemberCount); break;
    case MemberCount: store(league.memberCount); break;
    case AutoJoin: store(league.autoJoin); break;
    case Power: store(league.power); break;
    case LeagueMoney: store(league.leagueMoney); break;
    case ProtectPermission: store(league.protectPermission); break;
    case JoinLevelLimit: store(league.joinLevelLimit); break;
    case JoinPowerLimit: store(league.joinPowerLimit); break;
    case RecruitFlag: store(league.recruitFlag); break;
    case AttrValue19: store(league.attrValue19); break;
    case AttrValue20: store(league.attrValue20); break;
    case AttrValue21: store(league.attrValue21); break;
    default: return;
    }
    attributeChanged(int(m.attrType));
}

void LeagueDataManager::onSyncLeagueStringValue(const CMSG_SYNC_LEAGUE_STRING_VALUE& m)
{
    using enum ELeagueAttrType;
    SLeagueInfo& league = m_state.league;
    switch (m.attrType) {
    case LeaderName: league.leaderName = m.stringValue; break;
    case LeagueName: league.leagueName = m.stringValue; break;
    case ShortName: league.shortName = m.stringValue; break;
    case Declaration: league.declaration = m.stringValue; break;
    case Notice: league.notice = m.stringValue; break;
    default: return;
    }
    attributeChanged(int(m.attrType));
}

void LeagueDataManager::onForceChanged()
{
    m_state.force.clear();
    for (const SForceMemberInfo& one : CEmperorWarActivityManager::singleton().GetForceMembers())
        m_state.force[one.playerId] = {
            .playerId = one.playerId,
            .playerName = one.playerName,
            .power = one.power,
            .headId = one.headId,
            .memberRank = one.authority,
            .castleX = one.warStateA,
            .castleY = one.warStateB,
            .lastOfflineTime = one.memberValue};
    if (!isInBattleMap()) return;
    readOwnRank();
    membersChanged();
}

void LeagueDataManager::readOwnRank()
{
    const auto* self = getMember(GetMainPlayer()->getQoxID());
    m_state.ownRank = self ? self->memberRank : 0;
}

void LeagueDataManager::onSynOtherInfo(const CMSG_SYNC_OTHER_LEAGUE_INFO& m)
{
    if (m.otherViewFlag) return;
    const bool isRepeated = m_state.other.leagueId == m.league.leagueId; // he may have gone on from its page
    m_state.other = m.league;
    if (!isRepeated) otherLeagueCame(m.league);
}

void LeagueDataManager::requestOtherMembers(uint64_t leagueId)
{
    m_state.askedMembers = leagueId;
    send(CMSG_QUERY_OTHER_LEAGUE_MEMBER{.leagueId = leagueId});
}

void LeagueDataManager::onSyncOtherMembers(const CMSG_SYNC_OTHER_LEAGUE_MEMBER& m)
{
    if (!m_state.askedMembers) return;
    m_state.otherLeague = m_state.askedMembers;
    m_state.otherMembers = m.members;
    otherMembersCame(m_state.otherLeague);
}

const std::vector<SLeagueMemberInfo>& LeagueDataManager::getOtherMembers(uint64_t leagueId) const
{
    static const std::vector<SLeagueMemberInfo> s_none;
    return leagueId == m_state.otherLeague ? m_state.otherMembers : s_none;
}

void LeagueDataManager::onLeagueBoardLeaveWorld(const CMSG_LEAGUE_NEW_BOARD_LEAVE_WORD&)
{
    ++m_state.newBoardMessages;
    boardCountChanged();
}

void LeagueDataManager::clearNewLeaveBoardMsgCount()
{
    m_state.newBoardMessages = 0;
    boardCountChanged();
}

void LeagueDataManager::recalcMemberCount()
{
    m_state.league.memberCount = uint32_t(std::ranges::count_if(
        m_state.members, [](const auto& entry) { return getRankNumber(entry.second.memberRank) > 0; }));
    m_state.league.power = uint64_t(getOwnerLeagueBattlePower());
    membersChanged();
}

int64_t LeagueDataManager::getOwnerLeagueBattlePower() const
{
    uint64_t power = 0;
    for (const auto& [id, member] : m_state.members)
        if (getRankNumber(member.memberRank) > 0) power += member.power;
    return int64_t(power);
}

const std::string& LeagueDataManager::getMemberLevelName(int rankNumber) const
{
    static std::string s_usual;
    const auto* name = rankNumber > 0 ? lookUp(m_state.rankNames, rankNumber) : nullptr;
    if (name && !name->empty()) return *name;
    return s_usual = tr("guild_leaguer_type_" + std::to_string(rankNumber));
}

// Settings

void LeagueDataManager::change(
    ELeagueAttrType type, std::string SLeagueInfo::*field, const std::string& text, const char* done)
{
    if (m_state.league.*field != text)
        whenProven(
            [=, this] { return m_state.league.*field == text; },
            [=] { showTip({.textId = done, .values = {text}}); });
    send(CMSG_MODIFY_LEAGUE_STRING_VALUE{.attrType = type, .stringValue = text});
}

template <class Field>
void LeagueDataManager::expect(ELeagueAttrType type, Field SLeagueInfo::*field, uint64_t value)
{
    Field& shown = m_state.league.*field;
    m_state.undo.try_emplace(type, [this, field, before = shown] { m_state.league.*field = before; });
    shown = Field(value);
}

void LeagueDataManager::undo(ELeagueAttrType type)
{
    const auto refused = m_state.undo.extract(type);
    if (!refused) return;
    refused.mapped()();
    attributeChanged(int(type));
}

void LeagueDataManager::setLeagueNumberValue(ELeagueAttrType type, uint64_t value)
{
    using enum ELeagueAttrType;
    if (type == Language) expect(type, &SLeagueInfo::language, value);
    if (type == AutoJoin) expect(type, &SLeagueInfo::autoJoin, value);
    if (type == RecruitFlag) expect(type, &SLeagueInfo::recruitFlag, value);
    if (type == JoinLevelLimit) expect(type, &SLeagueInfo::joinLevelLimit, value);
    if (type == JoinPowerLimit) expect(type, &SLeagueInfo::joinPowerLimit, value);
    send(CMSG_MODIFY_LEAGUE_NUMBER_VALUE{.attrType = type, .numberValue = value});
}

void LeagueDataManager::setLeagueAutoEnter(bool on)
{
    setLeagueNumberValue(ELeagueAttrType::AutoJoin, uint64_t(on));
}

void LeagueDataManager::setLanguage(int language)
{
    setLeagueNumberValue(ELeagueAttrType::Language, uint64_t(int64_t(language)));
    attributeChanged(int(ELeagueAttrType::Language)); // a refusal takes it back
}

void LeagueDataManager::setBanner(int flag)
{
    whenProven(
        [=, this] { return int(m_state.league.bannerId) == flag; },
        [] { showTip({.textId = "msg_guildinfo_flag_ok"}); });
    setLeagueNumberValue(ELeagueAttrType::BannerId, uint64_t(int64_t(flag)));
}

void LeagueDataManager::reqRename(const std::string& name)
{
    change(ELeagueAttrType::LeagueName, &SLeagueInfo::leagueName, name, "msg_guildinfo_guildname_ok");
}

void LeagueDataManager::reqRenameShortName(const std::string& name)
{
    change(ELeagueAttrType::ShortName, &SLeagueInfo::shortName, name, "msg_guildinfo_abbreviation_ok");
}

void LeagueDataManager::reqSendDeclaration(const std::string& text) // it stands when the server has told it
{
    if (text == m_state.league.declaration) return;
    change(ELeagueAttrType::Declaration, &SLeagueInfo::declaration, text, "msg_guildinfo_declaration_ok");
}

void LeagueDataManager::reqSendNotice(const std::string& text)
{
    if (text != m_state.league.notice)
        send(CMSG_MODIFY_LEAGUE_STRING_VALUE{.attrType = ELeagueAttrType::Notice, .stringValue = text});
}

// Members

bool LeagueDataManager::requestKick(uint64_t playerId)
{
    const auto* member = lookUp(m_state.members, playerId);
    if (!member) return false;
    if (member->inBattle && uint64_t(SSTimer::getServerTime()) < member->inBattleEndTime) {
        showTip({.textId = "lord_war_event_msg_3"});
        return false;
    }
    whenProven(
        [=, this] { return getLeagueId() && !m_state.members.contains(playerId); },
        [name = member->playerName] { showTip({.textId = "guild_msg_except_check_ok", .values = {name}}); });
    return send(CMSG_KICK_MEMBER{.playerId = playerId});
}

void LeagueDataManager::requestPowerChange(uint64_t playerId, bool up) const
{
    send(CMSG_CHANGE_MEMBER_POWER{.rankChange = uint8_t(!up), .playerId = playerId});
}

void LeagueDataManager::requestLeader(uint64_t playerId) const
{
    send(CMSG_CHANGE_LEAGUE_LEADER{.playerId = playerId});
}

static void tellJoined(const std::vector<uint64_t>& applicants) // he may look at something else by then
{
    const auto& members = leagues().getMembers();
    const auto hasJoined = [&members](uint64_t player) {
        const auto* member = lookUp(members, player);
        return member && member->memberRank > LeagueDataManager::kApplicant;
    };
    whenProven(
        [=] { return std::ranges::all_of(applicants, hasJoined); },
        [&members, applicants] {
            const size_t count = applicants.size();
            const std::string who = count > 1 ? std::to_string(count) : members.at(applicants[0]).playerName;
            showTip({.textId = "guild_applicant_joined", .values = {who}});
        });
}

void LeagueDataManager::handleApplication(uint64_t playerId, bool accept) const
{
    if (accept && m_state.league.memberCount >= m_state.league.maxMemberCount)
        return showTip({.textId = "box_reject_all_number_full"});
    if (accept) tellJoined({playerId});
    send(CMSG_HANDLE_APPLY_ENTER_LEAGUE{.playerId = playerId, .accept = accept});
}

void LeagueDataManager::handleAllApplications(bool accept)
{
    if (accept && m_state.league.memberCount >= m_state.league.maxMemberCount)
        return showTip({.textId = "box_reject_all_number_full"});
    CMSG_HANDLE_APPLY_ENTER_LEAGUE_EX request{.accept = accept};
    for (const auto& [id, member] : m_state.members)
        if (member.memberRank <= kApplicant) request.playerIds.push_back(id);
    if (request.playerIds.empty() || !m_handlingAll.begin()) return;
    request.requestSerial = ++m_lastHandling;
    if (accept) tellJoined(request.playerIds);
    send(request);
    membersChanged(); // whoever offers it waits, too
}

void LeagueDataManager::onAllHandled(const CMSG_HANDLE_APPLY_ENTER_LEAGUE_REPLY_EX&)
{
    m_handlingAll.end();
    membersChanged();
}

void LeagueDataManager::reqAssignAdviser(uint64_t playerId, int position) const
{
    send(CMSG_CHANGE_LEAGUE_POSTION{.playerId = playerId, .position = uint8_t(position)});
}

int LeagueDataManager::getAdviserJob(uint64_t playerId) const
{
    if (playerId)
        for (const auto& [position, holder] : m_state.league.advisers)
            if (holder == playerId) return position;
    return -1;
}

uint64_t LeagueDataManager::getAdviserPlayer(int position) const
{
    return lookUp(m_state.league.advisers, uint8_t(position), 0);
}

ClientAdviserConfig LeagueDataManager::getAdviserConfig(int position)
{
    static constexpr const char* kTitles[kAdvisers] = {
        "guild_leaguer_type_jiangjun", "guild_leaguer_type_waijiao", "guild_leaguer_type_daoshi",
        "guild_leaguer_type_renshi"};
    ClientAdviserConfig config{.position = position};
    if (position < 0 || position >= kAdvisers) return config;
    config.title = kTitles[position];
    if (const auto* row = LeagueConfigManager::singleton().getAdviserConfig(position)) {
        config.icon = row->icon;
        config.background = row->bg;
    }
    return config;
}

void LeagueDataManager::requestOtherLeague(uint64_t leagueId, int kingdomId)
{
    m_state.kingdoms[leagueId] = kingdomId;
    m_state.other = {};
    send(CMSG_QUERY_OTHER_LEAGUE_INFO{.leagueId = leagueId});
}

int LeagueDataManager::getOtherLeagueKingdomID(uint64_t leagueId) const
{
    return lookUp(m_state.kingdoms, leagueId, 0);
}

void LeagueDataManager::onQueryLeagueMemberInfo()
{
    if (m_openScreens++ == 0 && !isInBattleMap()) send(CMSG_QUERY_LEAGUE_MEMBER_INFO{});
}

void LeagueDataManager::onLeaguePanelClose()
{
    if (--m_openScreens == 0) send(CMSG_LEAGUE_PANEL_CLOSE{});
}

void LeagueDataManager::doExit()
{
    send(CMSG_EXIT_LEAGUE{});
    m_leftLeague = getLeagueId();
    leave();
}

void LeagueDataManager::leave()
{
    clear();
    m_state.battles = {};
    tellLeft();
}

void LeagueDataManager::tellLeft()
{
    m_state.invited.clear();
    m_state.knowsLeague = true; // the next league is a new one
    left();
    onChange();
}
