/*
 * Gathers the timed events from the server's list, from managers that bring their own through
 * `insertAction`, and from the tables in the case of the throne war. `getRound` brings them all to
 * one form, on which the list, the counts and the notices rest. `refreshActivityTipNum` runs after
 * changes to the events and again at the next change of phase. For the open page, a request clears
 * the old standing, and the answer arrives through `showStanding` or `showHistory`, which signal
 * that it came.
 */
#include "Logic/Activity/CActivityManager.h"

#include "Config/Activity.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"

#include <span>

static constexpr int kNotifyKind = 17;

static unsigned throneWar()
{
    return unsigned(CGlobalConfig::singleton().EmpireActivity.ID);
}

CActivityManager::CActivityManager() : INotifyMsgListioner(kNotifyKind) {}

void CActivityManager::init()
{
    using Self = CActivityManager;
    receive(
        &Self::onLoginRevActivityInfo, &Self::onRevRequestBack, &Self::onRevRequestRankBack,
        &Self::onRecvSpecialActivity);
    listen(CGameLogic::singleton().loginLeft, [this] { onNotifyMessageChanged(); }); // his castle is known
}

void CActivityManager::OnGameReloaded()
{
    m_state = {};
    listChanged();
}

// An owner's data replace those of the list, but gaps are filled from it: if the list had a notice
// 10 minutes before the end and the owner gives none, the 10 stays. This works only if the event
// was listed first; otherwise `listed` is empty.
void CActivityManager::insertAction(const SActionInfo& info, Owner owner)
{
    SActionInfo& known = m_state.actions[info.activityId];
    const SActionInfo listed = std::exchange(known, info); // the general list has what the owner is not told
    if (known.startNoticeMinutes.empty()) known.startNoticeMinutes = listed.startNoticeMinutes;
    if (known.endNoticeMinutes.empty()) known.endNoticeMinutes = listed.endNoticeMinutes;
    if (!known.serverAgeRequired) known.serverAgeRequired = listed.serverAgeRequired;
    m_state.owned[info.activityId] = std::move(owner);
    refreshActivityTipNum();
}

void CActivityManager::deleteAction(unsigned id)
{
    m_state.owned.erase(id);
    // An owner may go without its event having been known; then there is nothing to refresh.
    if (m_state.actions.erase(id)) refreshActivityTipNum();
}

// Collects the rounds of all events, so that one clock can wait for the earliest change, and then
// calls itself again. Whoever alters `actions` or `specials` has to call it, or the clock goes on
// waiting for the old times.
void CActivityManager::refreshActivityTipNum()
{
    std::vector<EventTimes::Round> rounds;
    for (const auto& [id, info] : m_state.actions)
        rounds.push_back(getRound(id));
    rounds.push_back(getRound(throneWar()));
    for (const auto& [id, info] : m_state.specials)
        rounds.push_back(EventTimes{.begin = info.beginTime, .end = info.endTime}.now());
    m_state.clock = awaitNextPhase(rounds, [this] { refreshActivityTipNum(); });
    awaitNotice();
    onNotifyMessageChanged();
    listChanged();
}

// The age of the player's server in seconds. An unknown server, or one whose opening lies ahead,
// counts as 0, which holds back events that require an age.
int64_t CActivityManager::getServerOpenTime()
{
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    return server ? std::max<int64_t>(0, SSTimer::getServerTime() - server->openTime) : 0;
}

static EventTimes::Round roundOfThroneWar() // it follows from the tables: a server need not list it
{
    const auto& wars = CEmpireBattleManager::singleton();
    const auto cycle =
        wars.getDominionFightState(CEmpireBattleManager::Target::Palace, GetMainPlayer()->getServerId());
    if (!cycle.beginSec || !wars.getFightIntervals()) return {};
    // A lead as long as `beginSec` itself reaches back to time 0, so the war can be seen however
    // far off it is.
    return EventTimes{
        .begin = cycle.beginSec, .roundSec = wars.getFightIntervals(), .beforeSec = cycle.beginSec}
        .now();
}

// Takes the first source that applies: the tables for an unlisted throne war, then the required
// server age, then the owner's own round, and last the times of the list. The age comes before the
// owner, so an owner can't show its event on a server that is too young.
EventTimes::Round CActivityManager::getRound(unsigned id) const
{
    const SActionInfo* info = getActionInfoByActionID(id);
    if (!info) return isEmpireActivity(id) ? roundOfThroneWar() : EventTimes::Round{};
    // With 604,800 seconds required and 500,000 passed, 104,800 are missing. `changesAt` carries
    // that moment, so the clock wakes when the server is old enough.
    if (const int64_t missing = info->serverAgeRequired - getServerOpenTime();
        missing > 0 && info->serverAgeRequired > 0)
        return {.changesAt = SSTimer::getServerTime() + missing}; // not on a server as young as this one
    if (const auto* owner = lookUp(m_state.owned, id); owner && owner->round) return owner->round();
    // About 8,700 years, more than any start time counted from 1970, so a listed event is seen
    // however early it is.
    constexpr int64_t kEverSec = int64_t(1) << 38;
    return EventTimes{
        .begin = info->firstRoundTime,
        .end = info->endTime,
        .roundSec = info->roundDuration,
        .pauseSec = info->roundInterval,
        .beforeSec = kEverSec}
        .now();
}

CActivityManager::Clock CActivityManager::getClock(unsigned id) const
{
    const auto* owner = lookUp(m_state.owned, id);
    return owner && owner->clock ? owner->clock() : Clock();
}

std::string CActivityManager::getName(unsigned id, int64_t time) const
{
    const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(id);
    return row ? tr(row->NameTid, getNameValue(id, time)) : "";
}

std::string CActivityManager::getNameValue(unsigned id, int64_t time) const
{
    const auto* owner = lookUp(m_state.owned, id);
    return owner && owner->nameValue ? owner->nameValue(time) : "";
}

std::string CActivityManager::getImage(unsigned id, int64_t time) const
{
    const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(id);
    const auto* owner = lookUp(m_state.owned, id);
    const std::string own = owner && owner->image ? owner->image(time) : "";
    // The owner's picture wins; an empty one falls back to the table, and without a row there the
    // result is empty.
    return own.empty() && row ? row->Image : own;
}

bool CActivityManager::Listed::isSoon() const
{
    // With a preview of 3600 seconds, an event that begins in 3000 is soon and one that begins in
    // 4000 is not.
    return round.isRunning() ||
        round.begin - SSTimer::getServerTime() < CClientGlobalConfig::singleton().Activity.previewTimeSeond;
}

bool CActivityManager::Listed::isOpen() const
{
    // Specials are not looked up among the owners, since an equal number there would belong to
    // another event.
    const auto* owner = isSpecial ? nullptr : lookUp(singleton().m_state.owned, id);
    return owner && owner->isOpen ? owner->isOpen() : round.isRunning();
}

std::vector<CActivityManager::Listed> CActivityManager::getListed() const
{
    std::vector<Listed> list;
    const auto add = [&](unsigned id) {
        // An event needs a row in the icon table besides a visible round; without one it is left
        // out, even while it runs.
        if (const auto round = getRound(id);
            round.isSeen() && CActivityIconConfig::singleton().getActivityCfgInfo(id))
            list.push_back({id, false, round});
    };
    for (const auto& [id, info] : m_state.actions)
        add(id);
    // The war is added by hand only if the server did not list it, or it would appear twice.
    if (!m_state.actions.contains(throneWar())) add(throneWar());
    addSpecialGroups(list);
    const auto order = [](const Listed& event) {
        const auto* row =
            event.isSpecial ? nullptr : CActivityIconConfig::singleton().getActivityCfgInfo(event.id);
        // False sorts before true: running events come first, among them the specials, then the
        // order of the table, the earlier start and the lower number. The number makes the order
        // the same each time when all else is equal.
        return std::tuple(
            !event.round.isRunning(), !event.isSpecial, row ? row->SortID : 0, event.round.begin, event.id);
    };
    std::ranges::sort(list, {}, order);
    return list;
}

bool CActivityManager::isEmpireActivity(unsigned id)
{
    // A 0 in the configuration means that there is no such war, so number 0 must not match it.
    return id && id == throneWar();
}

int CActivityManager::getActiveNum() const
{
    // The list also holds events that are yet to come or just over; these don't count.
    return int(
        std::ranges::count_if(getListed(), [](const Listed& event) { return event.round.isRunning(); }));
}

int CActivityManager::getTipNum(unsigned id) const
{
    const auto* owner = lookUp(m_state.owned, id);
    return owner && owner->tips ? owner->tips() : 0;
}

// The event whose page is open

void CActivityManager::requestActivityInfoByID(unsigned id)
{
    m_state.standing = {}; // never those of another event
    m_state.history.clear();
    const Owner* owner = lookUp(m_state.owned, id);
    if (owner && owner->askDetail) return owner->askDetail();
    // Remembered because the answer may carry another number; `onRevRequestBack` then knows which
    // event it replaces. Owners that ask for themselves don't get here.
    m_state.asked = id;
    send(CMSG_QUERY_CYCLE_ACTION{.activityId = id});
}

void CActivityManager::requestRankRecord(unsigned id) const
{
    const Owner* owner = lookUp(m_state.owned, id);
    if (owner && owner->askHistory) return owner->askHistory();
    const auto* info = getActionInfoByActionID(id);
    if (info && info->globalAction) // ranked across servers
        send(CMSG_GLOBAL_CYCLE_ACTION_RANK_RECORD_REQUEST{.activityId = id});
    else
        send(CMSG_CYCLE_ACTION_RANK_RECORD_REQUEST{.activityId = id});
}

// Boxes may come in groups: those of the next one are seen when all before them are reached.
RewardSteps CActivityManager::getMarkAwardInfo(MarkedBy points) const
{
    const auto& all = m_state.standing.markAwards; // the server begins with the highest
    const auto& groups = m_state.standing.markAwardGroups;
    size_t first = 0;
    // Goes from the lowest box up to the first border between groups whose lower side is not fully
    // reached, and hides all above it. With marks 600, 500, 400 in group 2 and 300, 200, 100 in
    // group 1, a score of 250 gives `first` = 3 and shows three boxes; a score of 300 shows all
    // six. If the groups don't match the awards in number, nothing is hidden.
    if (groups.size() == all.size())
        for (size_t i = all.size(); i-- > 1;)
            if (std::atoi(groups[i].c_str()) != std::atoi(groups[i - 1].c_str()) &&
                m_state.standing.score < int64_t(all[i].markThreshold)) {
                first = i;
                break;
            }
    const auto& own = m_state.standing;
    // Only the progress shown depends on `points`; which groups are seen goes by `score` in both
    // cases.
    RewardSteps steps(points == MarkedBy::Boxes ? own.markScore : own.score, RewardSteps::kByMail);
    for (const auto& award : std::span(all).subspan(first))
        steps.add(award.markThreshold, award.items);
    return steps;
}

static int64_t shownMark(unsigned task, int64_t raw) // the server counts some in hundredths, most in 1/10,000
{
    enum { kFirst = 1, kLast = 23 };
    if (task < kFirst || task > kLast) return 0;
    // Whole division cuts off the rest: task 5 turns 2,550 into 25, task 7 keeps 3 as 3, and task
    // 1 turns 19,999 into 1.
    if (task == 5 || task == 6 || task == 8) return raw / 100;
    return task == 7 || task == 21 ? raw : raw / 10'000;
}

// Gives the marks of the task's steps, then the player's own value as the last entry, so the list
// is never empty unless an owner supplies its own. Tasks count from 1, rules from 0: task 4 reads
// `markRules[3]`.
std::vector<int64_t> CActivityManager::getTargetMarkDetail(unsigned task) const
{
    if (const auto* owner = lookUp(m_state.owned, m_state.standing.activityId); owner && owner->marks)
        return owner->marks(task);
    constexpr unsigned kShort = 10; // has more steps than its text
    constexpr size_t kShortSteps = 3;
    std::vector<int64_t> marks;
    const auto* info = getActionInfoByActionID(m_state.standing.activityId);
    if (info && task >= 1 && task <= info->markRules.size())
        for (const auto& [step, value] : info->markRules[task - 1].ruleValues)
            if (task != kShort || marks.size() < kShortSteps)
                marks.push_back(shownMark(task, uint32_t(value)));
    const auto& values = m_state.standing.taskValues;
    const auto own = std::ranges::find(values, task, &std::pair<uint32_t, int64_t>::first);
    marks.push_back(own == values.end() ? 0 : own->second / 10'000);
    return marks;
}

// What the server tells

void CActivityManager::onLoginRevActivityInfo(const CMSG_SYNC_CYCLE_ACTION_ID& m)
{
    // The new list replaces the old one, but events brought by an owner stay even if the server
    // leaves them out.
    std::erase_if(m_state.actions, [this](auto& action) { return !m_state.owned.count(action.first); });
    m_state.leagueEvents.clear();
    for (size_t i = 0; i < m.actions.size(); ++i) {
        m_state.actions[m.actions[i].activityId] = m.actions[i];
        // The league marks run parallel to the events and may be fewer; events beyond their end
        // count as not of a league.
        if (i < m.leagueActivity.size() && m.leagueActivity[i])
            m_state.leagueEvents.insert(m.actions[i].activityId);
    }
    refreshActivityTipNum();
}

void CActivityManager::onRevRequestBack(const CMSG_SYNC_CYCLE_ACTION& m)
{
    const bool isListed = m_state.actions.count(m.activityId); // else it is the asked one under a new number
    const unsigned asked = m_state.asked;
    if (!isListed || asked == m.activityId)
        m_state.asked = 0; // the answer for a page that was left comes before
    // If 40 was asked and the answer says 57, which is not listed, the entry of 40 moves to 57
    // with its league mark. The number inside the copy has to be set too, as it still says 40.
    // `replaced` goes out before the refresh and the standing, so that listeners know the new
    // number by then.
    if (!isListed && m_state.actions.count(asked)) {
        m_state.actions[m.activityId] = m_state.actions[asked];
        m_state.actions[m.activityId].activityId = m.activityId;
        m_state.actions.erase(asked);
        if (m_state.leagueEvents.erase(asked)) m_state.leagueEvents.insert(m.activityId);
        replaced(asked, m.activityId);
        refreshActivityTipNum();
    }
    Standing standing = m;
    if (isLeagueActivity(m.activityId) && !LeagueDataManager::singleton().isSelfInLeague())
        standing.scoreGap = 0; // no place can be reached
    showStanding(standing);
}

void CActivityManager::showStanding(const Standing& standing)
{
    m_state.standing = standing;
    detailCame(standing.activityId);
}

// Shows the page at once with an empty standing; the owner calls `showStanding` when its data are
// there.
void CActivityManager::awaitStanding(unsigned id)
{
    m_state.standing = {};
    detailCame(id);
}

void CActivityManager::showHistory(
    unsigned id, const std::vector<CycleActionRankRecord>& records, const std::vector<uint32_t>& servers)
{
    m_state.history.clear();
    // `servers` runs parallel to `records` and may be shorter or empty; a record without a partner
    // gets server 0.
    for (size_t i = 0; i < records.size(); ++i)
        m_state.history.push_back(
            {records[i].entryId, records[i].playerName, records[i].leagueName,
             i < servers.size() ? servers[i] : 0});
    historyCame(id);
}

MADE_HERE(CActivityManager);
