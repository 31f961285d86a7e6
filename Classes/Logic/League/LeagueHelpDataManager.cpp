#include "Logic/League/LeagueHelpDataManager.h"

#include "Base/Rate.h"
#include "Config/Building.h"
#include "Config/Global.h"
#include "Config/Research.h"
#include "Config/Text.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"

void LeagueHelpDataManager::init()
{
    using Self = LeagueHelpDataManager;
    receive(
        &Self::onMsgUICount, &Self::onMsgInfoUpdate, &Self::onMsgMyData, &Self::onMsgCount, &Self::onMsgTip,
        &Self::onMsgHelpRewardCount);
    listen(LeagueDataManager::singleton().left, [this] {
        m_state = {.rewardCount = m_state.rewardCount};
        changed();
    });
}

int LeagueHelpDataManager::getCountUnDeal() const
{
    return LeagueDataManager::singleton().isSelfInLeague() ? m_state.waiting : 0;
}

int LeagueHelpDataManager::getHonourPerHelp()
{
    const float bonus = CActivityManager::singleton().getLeagueSpecialMultiple();
    return int(atRate(CGlobalConfig::singleton().LeagueHonor.help, bonus));
}

int LeagueHelpDataManager::getMaxRewards()
{
    return CGlobalConfig::singleton().LeagueHonor.maxhelp;
}

LeagueHelpDataManager::Requests& LeagueHelpDataManager::listOf(uint64_t playerId)
{
    return GetMainPlayer()->isSelf(playerId) ? m_state.own : m_state.others;
}

// Requests

void LeagueHelpDataManager::requestQueryHelpData()
{
    m_state.own.clear();
    m_state.others.clear();
    send(CMSG_QUERY_LEAGUE_HELP{});
}

void LeagueHelpDataManager::sendHelpAll()
{
    if (m_state.waiting <= 0 && m_state.others.empty()) return;
    send(CMSG_HAND_LEAGUE_HELP{});
    m_state.nobodyWaits = false;
    whenProven([this] { return m_state.nobodyWaits; }, [] { showTip({.textId = "msg_guild_help_ok"}); });
    m_state.others.clear();
    m_state.waiting = 0;
    changed();
}

void LeagueHelpDataManager::sendHandle(const SLeagueHelpInfo& request)
{
    const SLeagueHelpInfo answered = request; // it may stand in the list
    send(CMSG_HAND_LEAGUE_HELP{
        .playerId = answered.playerId,
        .kind = answered.kind,
        .building = answered.building,
        .research = uint8_t(answered.research)});
    std::erase_if(m_state.others, [&](const auto& other) { return other.sameRequest(answered); });
    gone(answered);
}

void LeagueHelpDataManager::sendScieceHelp() const
{
    send(CMSG_SCIENCE_HELP_REQUEST{});
}

void LeagueHelpDataManager::snedBuildingHelp(int position) const
{
    send(CMSG_BUILDING_HELP_REQUEST{.position = int16_t(position)});
}

// What the server tells

void LeagueHelpDataManager::onMsgUICount(const CMSG_SYNC_LEAGUE_HELP_COUNT_EX& m)
{
    m_state.waiting = m.count;
    m_state.nobodyWaits = !m.count;
}

void LeagueHelpDataManager::onMsgInfoUpdate(const CMSG_SYNC_LEAGUE_HELP& m)
{
    for (const SLeagueHelpInfo& request : m.requests) {
        auto& list = listOf(request.playerId);
        const auto known =
            std::ranges::find_if(list, [&](const auto& old) { return old.sameRequest(request); });
        known == list.end() ? void(list.push_back(request)) : void(*known = request);
    }
    changed();
}

void LeagueHelpDataManager::onMsgMyData(const CMSG_SYNC_OWNER_LEAGUE_HELP& m)
{
    m_state.own = m.requests;
    changed();
}

void LeagueHelpDataManager::setHelped(uint64_t playerId, int kind, int building, int research, int helped)
{
    for (SLeagueHelpInfo& request : listOf(playerId)) {
        if (request.playerId != playerId || request.kind != kind || request.building != building ||
            request.research != research)
            continue;
        request.helped = uint16_t(helped);
        return changed();
    }
}

void LeagueHelpDataManager::onMsgCount(const CMSG_SYNC_LEAGUE_HELP_COUNT& m)
{
    setHelped(m.playerId, m.kind, m.building, m.research, m.helped);
}

void LeagueHelpDataManager::onMsgTip(const CMSG_NOTIFY_BE_LEAGUE_HELP& m)
{
    constexpr int kHighest = 30; // beyond it levels count as honours
    const int level = m.level + 1;
    const auto tell = [&](const char* text, const std::string& what, int number) {
        showTip({.textId = text, .values = {m.name, tr(what), std::to_string(number)}});
    };
    if (m.kind == 0) {
        if (const auto* row =
                CClientBuildingConfigManager::singleton().getInfo(m.building, std::max<int>(1, m.level)))
            level > kHighest ? tell("guild_msg_help2_honor", row->name_tid, level - kHighest)
                             : tell("guild_msg_help2", row->name_tid, level);
    } else if (m.kind == 1) {
        if (const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(m.research))
            tell("guild_msg_help1", row->Tid, level);
    }
    setHelped(GetMainPlayer()->getQoxID(), m.kind, m.building, m.research, m.helped);
}

void LeagueHelpDataManager::onMsgHelpRewardCount(const CMSG_SYNC_LEAGUE_HELP_REWARD_COUNT& m)
{
    setRewardCount(m.count);
}

void LeagueHelpDataManager::setRewardCount(int count)
{
    const int before = std::exchange(m_state.rewardCount, count);
    if (before >= 0 && count > before)
        ItemManager::singleton().rewardsCame(
            {{{SRewards::Attribute, kAttrHonour, int64_t(count - before) * getHonourPerHelp()}}});
    if (before != count) rewardCountChanged();
}

MADE_HERE(LeagueHelpDataManager);
