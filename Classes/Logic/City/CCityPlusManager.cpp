/*
 * Keeps the city's timed bonuses by buff id, answers which of them run or must wait, and sends
 * requests to use their items. Server messages fill the state: a status message replaces the
 * general list, league messages replace or update the league's part, and a third message brings
 * the waiting times. League bonuses are held twice, in the common list for lookups and by kind in
 * a list of their own, so that a new general list cannot lose them. Questions start from a bonus
 * row, an item or a buff, and the item table links the first two to the third. After a change of
 * the statuses, the logic state hears of it first and then the listeners.
 */
#include "Logic/City/CCityPlusManager.h"

#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/City.h"
#include "Config/Item.h"
#include "Config/Text.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/League/LeagueStatusMsg.h"

static int buffOf(int itemId) // 0: the item is none that switches a bonus on
{
    const auto* item = ItemConfig::singleton().getItemInofByID(itemId);
    return item ? item->Value : 0;
}

// The shared empty vector lets a reference be returned even when the row is missing, so callers
// can loop over the result without a check.
static const std::vector<int>& itemsOf(int plusId)
{
    static const std::vector<int> s_none;
    const auto* row = CCityPlusConfig::singleton().getCityPlusData(plusId);
    return row ? row->ItemId : s_none;
}

void CCityPlusManager::init()
{
    using Self = CCityPlusManager;
    CLogicStateManager::singleton().addLogicState(this);
    receive(
        &Self::onMsgUpdateInfo, &Self::onMessTip, &Self::onCmsgStatusExtraInfo,
        &Self::onCmsgCityBuffGetUseReturn, &Self::onCmsgLeagueStatusReturn,
        &Self::onCmsgUpdateLeagueStatusReturn);
    // Leaving the league is treated like an answer that lists no bonuses: the league's entries go
    // and the listeners are told.
    listen(LeagueDataManager::singleton().left, [this] { onCmsgLeagueStatusReturn({}); });
}

void CCityPlusManager::OnGameReloaded()
{
    m_state = {};
    // The effect list belongs to the base class, so resetting m_state does not reach it.
    getClearVec();
}

void CCityPlusManager::calculateState()
{
    // The list is built anew from the statuses. A buff without a table row adds nothing, and an
    // effect that two buffs share is entered twice.
    auto& effects = getClearVec();
    for (const auto& [id, status] : m_state.statuses)
        if (const auto* buff = CBuffConfig::singleton().getBuff(id))
            effects.insert(effects.end(), buff->EffectID.begin(), buff->EffectID.end());
}

// Requests

void CCityPlusManager::requestLeagueBuff() const
{
    if (LeagueDataManager::singleton().isSelfInLeague()) send(CMSG_LEAGUE_STATUS_REQUEST{});
}

// True means that a tip was shown and nothing may be sent. Row 1 lies outside the league rows 21
// to 23, so at most one of the two tips appears.
static bool tellUseless(int plusId) // it may have become so while the player thought about it
{
    constexpr int kRecall = 1; // all armies
    const bool needsLeague =
        CCityPlusManager::isLeagueBuff(plusId) && !LeagueDataManager::singleton().isSelfInLeague();
    const bool isHome = plusId == kRecall && HeroQueueDataManager::singleton().isAllHeroAtHome();
    if (needsLeague) showTip({.textId = "daily_tasks_limit_no_guild"});
    if (isHome) showTip({.textId = "msg_item_recall"});
    return needsLeague || isHome;
}

bool CCityPlusManager::tellCoolDown(int plusId) const
{
    const CityPlusStatus* wait = getCDDataByCityPlusID(plusId);
    const auto* row = CCityPlusConfig::singleton().getCityPlusData(plusId);
    // An entry may outlast its waiting time, so finding one is not enough; the seconds left
    // decide.
    if (!wait || !wait->secondsLeft()) return false;
    showTip(
        {.textId = "city_plus_item_use_cd_note",
         .values = {row ? tr(row->NameTid) : std::string(), FormatTimeString(wait->secondsLeft(), 3)}});
    return true;
}

void CCityPlusManager::sendNormalUse(int plusId, int itemId, int count) const
{
    // The checks run in this order and stop at the first that objects, so the player sees one tip
    // at most. The field buffId carries the row of the bonus table here, not the id of a buff.
    if (!tellUseless(plusId) && !tellCoolDown(plusId))
        send(CMSG_CITY_BUFF_USE{.buffId = uint8_t(plusId), .itemId = itemId, .count = count});
}

void CCityPlusManager::sendGoldUse(int plusId, int itemId) const
{
    if (!tellUseless(plusId) && !tellCoolDown(plusId))
        send(CMSG_CITY_BUFF_GET_USE{.buffId = uint8_t(plusId), .itemId = itemId});
}

// Questions

const CityPlusStatus* CCityPlusManager::getData(int buffId) const
{
    const auto* wanted = CBuffConfig::singleton().getBuff(buffId);
    if (!wanted) return nullptr;
    // The match is by class, so a stronger or weaker buff of the same class is found too. The map
    // is sorted by id, so the lowest matching id wins.
    for (const auto& [id, status] : m_state.statuses) {
        const auto* buff = CBuffConfig::singleton().getBuff(id);
        if (status.value > 0 && buff && buff->Class == wanted->Class) return &status;
    }
    return nullptr;
}

const CityPlusStatus* CCityPlusManager::getDataByBuffId(int buffId) const
{
    return lookUp(m_state.statuses, buffId);
}

const CityPlusStatus* CCityPlusManager::getDataByItemId(int itemId) const
{
    return getData(buffOf(itemId));
}

// Asks for each item of the row and keeps the status with the latest end. With ends at 500 and 900
// the second wins; on a tie the earlier item keeps its place. Null if no item finds a status.
const CityPlusStatus* CCityPlusManager::getDataByCityPlusType(int plusId) const
{
    const CityPlusStatus* longest = nullptr;
    for (const int item : itemsOf(plusId))
        if (const auto* status = getDataByItemId(item);
            status && (!longest || status->endSec > longest->endSec))
            longest = status;
    return longest;
}

const CityPlusStatus* CCityPlusManager::getCDDataByCityPlusID(int plusId) const
{
    for (const int item : itemsOf(plusId))
        if (const auto* wait = lookUp(m_state.coolDowns, buffOf(item))) return wait;
    return nullptr;
}

// Works on a copy, so entries that have run out are dropped from the result but stay in m_state.
std::map<int, CityPlusStatus> CCityPlusManager::getDataByLeagueBuffType(int kind) const
{
    const auto* buffs = lookUp(m_state.league, kind);
    if (!buffs) return {};
    auto running = *buffs;
    std::erase_if(running, [](const auto& each) { return !each.second.secondsLeft(); });
    return running;
}

int CCityPlusManager::getLeagueType(int buffId) const
{
    // Compares the buff with the one behind each item of the league rows. The test for 0 is needed
    // because buffOf gives 0 for an unknown item, which would otherwise match buff 0.
    for (int kind = kFirstLeague; kind <= kLastLeague; ++kind)
        if (const auto& items = itemsOf(kind);
            buffId && std::ranges::find(items, buffId, buffOf) != items.end())
            return kind;
    return 0;
}

// Answers

void CCityPlusManager::change(int buffId)
{
    ILogicState::onChange();
    bonusesChanged(buffId);
}

void CCityPlusManager::onMsgUpdateInfo(const CMSG_STATUS_INFO& m)
{
    m_state.statuses.clear();
    // These go in before the message's own buffs, which are assigned and so overwrite a league
    // entry with the same id.
    for (const auto& [kind, buffs] : m_state.league) // told apart from these, and still running
        m_state.statuses.insert(buffs.begin(), buffs.end());
    // Seconds left become an end on the local clock: 600 left at clock 1000 gives 1600, so later
    // questions need only the clock.
    for (const auto& buff : m.buffs)
        m_state.statuses[buff.buffId] = {
            buff.buffId, buff.value, SSTimer::getTimeCountSEC() + buff.secondsLeft};
    change(0);
}

void CCityPlusManager::onMessTip(const CMSG_STATUS_TIP& m)
{
    if (const auto* item = ItemConfig::singleton().getItemInofByID(m.itemId))
        showTip({.textId = "city_plus_ui_use_item_note", .values = {tr(item->NameID)}});
}

void CCityPlusManager::onCmsgStatusExtraInfo(const CMSG_STATUS_EXTRA_INFO& m)
{
    // The message holds the whole list, so a buff that it does not name no longer waits. The value
    // stays 0, since only the end matters for a wait.
    m_state.coolDowns.clear();
    for (const auto& [id, seconds] : m.coolDowns)
        m_state.coolDowns[id] = {id, 0, SSTimer::getTimeCountSEC() + seconds};
}

void CCityPlusManager::onCmsgCityBuffGetUseReturn(const CMSG_CITY_BUFF_GET_USE_RETURN& m)
{
    if (m.result == 2) showTip({.textId = "ui_msg_nocost"});
    if (m.result == 3) showTip({.textId = "domain_war_blackland_shield_tips"});
}

void CCityPlusManager::updateLeagueStatus(const LeagueStatusInfo& info)
{
    const int kind = getLeagueType(info.buffId);
    // A buff that no league row gives, or that has no table row, is ignored.
    if (!kind || !CBuffConfig::singleton().getBuff(info.buffId)) return;
    // The end comes by the server's clock and is moved to the local one by way of the time left.
    // With an end of 5000 and a server time of 4400, 600 seconds remain; an end in the past counts
    // as now.
    const int64_t left = std::max<int64_t>(0, info.endTime - SSTimer::getServerTime());
    const CityPlusStatus status{info.buffId, int(info.value), SSTimer::getTimeCountSEC() + left};
    m_state.statuses[info.buffId] = m_state.league[kind][info.buffId] = status;
}

void CCityPlusManager::onCmsgLeagueStatusReturn(const CMSG_LEAGUE_STATUS_RETURN& m)
{
    // Must come before the new entries are written, otherwise bonuses that the league no longer
    // has would stay among the statuses.
    std::erase_if(m_state.statuses, [this](const auto& status) { return getLeagueType(status.first); });
    m_state.league.clear();
    for (const auto& buff : m.buffs)
        updateLeagueStatus(buff);
    change(0);
}

void CCityPlusManager::onCmsgUpdateLeagueStatusReturn(const CMSG_LEAGUE_UPDATE_STATUS_RETURN& m)
{
    // Only this one buff is replaced; the league's other entries stay as they are.
    updateLeagueStatus(m.buff);
    change(m.buff.buffId);
}

MADE_HERE(CCityPlusManager);
