/*
 * Runs the league's mobilization: rounds with a board of tasks, rankings of leagues and members,
 * and rewards by score. The stage is derived from the event's times; a clock at its end tells the
 * listeners and asks the server for fresh data. Requests are checked here first but change neither
 * the tasks nor the score: those follow from the answers, which update the shared info and then
 * raise the signals. Rankings keep the places of the list before, and the rewards are chosen from
 * lists that are fetched once and kept for a while.
 */
#include "Logic/Activity/Wars/CMobilizationManager.h"

#include "Base/Format.h"
#include "Config/Global.h"
#include "Config/Xml/EventHub.h"
#include "Config/Xml/Mobilization.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/Gains.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"

// extra attributes: tasks that were taken, and bought beside the usual ones
static constexpr int kTakenTasks = 73, kBoughtTasks = 74;

static const League_eventXml::Head* seasonRules()
{
    return League_eventXml::singleton().getHeadByIndex(0);
}

static const League_event_taskXml::Cell* taskRow(int task)
{
    return League_event_taskXml::singleton().getCellByKey(task);
}

void CMobilizationManager::init()
{
    using Self = CMobilizationManager;
    receive(
        &Self::onMsgSyncMobilizationAction, &Self::onMsgMobilizationActionStatus,
        &Self::onMsgMobilizationActionTaskInfo, &Self::onMsgMobilizationGetTaskReturn,
        &Self::onMsgMobilizationGiveUpTaskReturn, &Self::onMsgMobilizationFinishTaskReturn,
        &Self::onMsgSyncMobilizationTaskDelete, &Self::onMsgSyncMobilizationTaskRefresh,
        &Self::onMsgSyncMobilizationMyTask, &Self::onMsgSyncMobilizationUpdateMyTask);
    receive(
        &Self::onMsgMobilizationActionRankInfo, &Self::onMsgMobilizationActionContributeInfo,
        &Self::onMsgMobilizationRewardConfig, &Self::onMsgMobilizationGetReward);
    auto& league = LeagueDataManager::singleton();
    listen(league.left, [this] { onLeaveLeague(); });
    // Once the league's data is there, the request passes its check for a league id, which it may
    // have failed when the event was announced.
    listen(league.ownerInfoCame, [this] { requestMobilizationActionTaskInfo(); });
}

void CMobilizationManager::OnGameReloaded()
{
    m_state = {};
}

// The round

void CMobilizationManager::onMsgSyncMobilizationAction(const CMSG_SYNC_MOBILIZATION_ACTION& m)
{
    // Without rules the event's id stays 0. Then the stage is None and no task info is asked for.
    if (!seasonRules()) return;
    m_state.event = {
        .activityId = unsigned(seasonRules()->ActivityId),
        .firstRoundTime = m.firstRoundTime,
        .endTime = m.endTime,
        .roundDuration = m.roundDuration,
        .roundInterval = m.roundInterval,
        .startNoticeMinutes = {seasonRules()->NoticeTimeStart.begin(), seasonRules()->NoticeTimeStart.end()},
        .endNoticeMinutes = {seasonRules()->NoticeTimeEnd.begin(), seasonRules()->NoticeTimeEnd.end()}};
    events().insertAction(
        m_state.event,
        CActivityManager::Owner{
            .tips = [this] { return int(isRewardNeedGet()); },
            .round = [this] { return getRound(); },
            .clock = [this]() -> CActivityManager::Clock {
                const Stage stage = getMobilizationStatus();
                return {
                    stage == Stage::Open           ? "champion_war_event_stage3"
                        : stage == Stage::Matching ? "champion_war_event_stage2"
                                                   : "champion_war_event_stage1",
                    getStageEnd()};
            }});
    // This needs the event stored above, as the end of the stage is worked out from it.
    awaitStage();
    requestMobilizationActionTaskInfo();
}

// It is announced some days before the first round; from then on it stays in the list.
EventTimes::Round CMobilizationManager::getRound() const
{
    const auto& event = m_state.event;
    const bool isNew = SSTimer::getServerTime() < event.firstRoundTime;
    return EventTimes{
        .begin = event.firstRoundTime,
        .roundSec = event.roundDuration,
        .pauseSec = event.roundInterval,
        .beforeSec = isNew ? CGlobalConfig::singleton().CycleActionShow.time : event.roundInterval}
        .now();
}

static int64_t matchingSec()
{
    return seasonRules() ? seasonRules()->MatchAdvanceTime : 0;
}

// Take a round that begins at 10000 with 600 seconds of matching. From 9400 on the stage is
// Matching, from 10000 on Open. Before 9400 it is Rewards if the round has a number above 0, else
// Waiting.
CMobilizationManager::Stage CMobilizationManager::getMobilizationStatus() const
{
    const auto round = getRound();
    if (!m_state.event.activityId || !round.begin) return Stage::None;
    if (round.isRunning()) return Stage::Open;
    if (round.begin - SSTimer::getServerTime() <= matchingSec()) return Stage::Matching;
    return round.number ? Stage::Rewards : Stage::Waiting;
}

int64_t CMobilizationManager::getStageEnd() const
{
    const auto round = getRound();
    switch (getMobilizationStatus()) {
    case Stage::None: return 0;
    case Stage::Open: return round.end;
    case Stage::Matching: return round.begin;
    // Rewards and Waiting both end when matching begins, in the example above at 9400.
    default: return round.begin - matchingSec();
    }
}

void CMobilizationManager::awaitStage()
{
    m_state.clock = awaitNextPhase({{.changesAt = getStageEnd()}}, [this] {
        constexpr int kServerNeedsMs = 5000;
        // The caller is kept in the state so that it lives until it fires; a reload of the game
        // drops it together with the rest. Listeners hear of the new stage at once and see the old
        // info until the answer comes.
        m_state.ask = DelayCaller::create([this] { requestMobilizationActionTaskInfo(); });
        m_state.ask->start(kServerNeedsMs);
        infoCame(); // the stage is another one
        awaitStage();
    });
}

void CMobilizationManager::requestMobilizationActionTaskInfo() const
{
    if (m_state.event.activityId && LeagueDataManager::singleton().getLeagueId())
        send(CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST{});
}

void CMobilizationManager::onMsgMobilizationActionTaskInfo(const CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN& m)
{
    m_state.info = m;
    infoCame();
    events().refreshActivityTipNum();
}

void CMobilizationManager::onMsgMobilizationActionStatus(const CMSG_MOBILIZATION_ACTION_STATUS_RETURN& m)
{
    m_state.info.leagueScore = m.leagueScore;
    scoreChanged();
}

void CMobilizationManager::onLeaveLeague()
{
    m_state.info = {};
    // With this count at 0, getMobilizationTaskLeftTimes() gives the grade's full number again.
    GetMainPlayer()->setExtraAttr(kTakenTasks, 0);
    GetMainPlayer()->setExtraAttr(kBoughtTasks, 0);
    infoCame();
    events().refreshActivityTipNum();
}

// Tasks

std::vector<CMobilizationManager::Task> CMobilizationManager::getTasks() const
{
    auto tasks = m_state.info.tasks;
    // Tasks that can be taken come first, then those that wait for a refresh, each group by id.
    // Tasks 5 and 3 on the board and 2 waiting give 3, 5, 2.
    std::ranges::sort(
        tasks, {}, [](const Task& task) { return std::pair(task.refreshTime != 0, task.taskId); });
    return tasks;
}

// A deleted task stays in the list with the time of its refresh, so being listed isn't enough.
bool CMobilizationManager::isOnBoard(int task) const
{
    return std::ranges::any_of(
        m_state.info.tasks, [&](const Task& each) { return each.taskId == task && !each.refreshTime; });
}

int CMobilizationManager::getOwnTask() const
{
    // A task whose time is up counts as none, though its id is still stored. Ask here rather than
    // read the id from the info.
    return SSTimer::getServerTime() < m_state.info.taskEndTime ? m_state.info.taskId : 0;
}

RunningJob CMobilizationManager::getOwnJob() const
{
    const auto* row = taskRow(getOwnTask());
    if (!row) return {};
    // Moves the end from the server's clock to the local count of seconds: with 500 on the local
    // one and 100 seconds left, the job ends at 600. The row gives its whole length.
    return {SSTimer::getTimeCountSEC() + m_state.info.taskEndTime - SSTimer::getServerTime(), row->Time};
}

bool CMobilizationManager::isMineMobilizationTaskComplete() const
{
    const auto* row = taskRow(getOwnTask());
    return row && m_state.info.progress >= row->Progress;
}

bool CMobilizationManager::mayAbandon(int task) const
{
    // The first test matters because getOwnTask() is 0 when he has none, which would equal a task
    // of 0.
    return task && getOwnTask() == task && !isMineMobilizationTaskComplete();
}

int CMobilizationManager::getMobilizationTaskLeftTimes() const
{
    const auto* grade = League_eventXml::singleton().getCellByKey(1, getGrade());
    // Bought tasks can't be told from this number, and more taken than QuestNum gives 0, not less.
    return grade ? std::max(0, grade->QuestNum - int(GetMainPlayer()->getExtraAttr(kTakenTasks))) : 0;
}

std::optional<int> CMobilizationManager::getBuyTaskTimesCost() const
{
    constexpr int kTasks = 3; // of the table of prices
    if (!isOpen()) return {};
    for (const auto* row : ConsumptionXml::singleton().getDataArr())
        if (row->type == kTasks && GetMainPlayer()->getExtraAttr(kBoughtTasks) < row->Limit)
            return row->Price < 0 ? std::nullopt : std::optional(row->Price);
    return {};
}

// Called at the head of the requests for tasks; it tells the player itself why nothing happens, so
// they just stop.
bool CMobilizationManager::mayWork() const
{
    if (!isOpen()) showTip({.textId = "msg_event_league_accept_failure_2"});
    return isOpen();
}

void CMobilizationManager::requestBuyMobilizationTaskTimes() const
{
    if (!mayWork()) return;
    // While he thought about it a new day may have begun, or his league may have sent him away.
    const bool isUseful = hasJoined() && !getMobilizationTaskLeftTimes() && getBuyTaskTimesCost();
    // The price is tested for being there, not for its size, so a price of 0 would still pass.
    if (!isUseful) return showTip({.textId = "nothing_paid"});
    send(CMSG_BUY_MOBILIZATION_TASK_TIMES_REQUEST{});
}

void CMobilizationManager::requestAcceptMobilizationTask(int task) const
{
    if (!mayWork()) return;
    // The task in hand is checked before the number left, so a player with both troubles is told
    // of the first.
    if (getOwnTask()) return showTip({.textId = "msg_event_league_accept_failure_1"});
    if (!getMobilizationTaskLeftTimes()) return showTip({.textId = "msg_event_league_accept_failure_4"});
    send(CMSG_MOBILIZATION_GET_TASK_REQUEST{.taskId = task});
}

void CMobilizationManager::requestAbandonMobilizationTask(int task) const
{
    if (mayWork()) send(CMSG_MOBILIZATION_GIVE_UP_TASK_REQUEST{.taskId = task});
}

void CMobilizationManager::requestDeleteMobilizationTask(int task) const
{
    // Success shows in the board: the message is given once the task is gone or waits for its
    // refresh, which onMsgSyncMobilizationTaskDelete() brings about.
    if (mayWork() && send(CMSG_MOBILIZATION_DELETE_TASK_REQUEST{.taskId = task}))
        whenProven(
            [this, task] { return !isOnBoard(task); },
            [] { showTip({.textId = "event_league_quest_msg1"}); });
}

void CMobilizationManager::requestCompleteMobilizationTask(int task) const
{
    if (mayWork()) send(CMSG_MOBILIZATION_FINISH_TASK_REQUEST{.taskId = task});
}

// Every change of the player's own task by a message of its own comes through here, so id,
// progress and end change together before listeners are told.
void CMobilizationManager::setOwnTask(int task, int64_t progress, int64_t endTime)
{
    m_state.info.taskId = task;
    m_state.info.progress = int32_t(progress);
    m_state.info.taskEndTime = endTime;
    ownTaskChanged();
}

void CMobilizationManager::onMsgMobilizationGetTaskReturn(const CMSG_MOBILIZATION_GET_TASK_RETURN& m)
{
    // A result of 0 means success; the new task starts without progress.
    if (!m.result) return setOwnTask(m.taskId, 0, m.taskEndTime);
    const bool hasOne = getOwnTask(); // he has tapped two before the first was his
    showTip({.textId = hasOne ? "msg_event_league_accept_failure_1" : "msg_event_league_accept_failure_3"});
}

void CMobilizationManager::onMsgMobilizationGiveUpTaskReturn(const CMSG_MOBILIZATION_GIVE_UP_TASK_RETURN& m)
{
    if (!m.result) setOwnTask(0, 0, 0);
}

void CMobilizationManager::onMsgMobilizationFinishTaskReturn(const CMSG_MOBILIZATION_FINISH_TASK_RETURN& m)
{
    if (m.result) return;
    // The score is stored before the first signal, so a listener to ownTaskChanged sees it
    // already.
    m_state.info.leagueScore = m.leagueScore;
    setOwnTask(0, 0, 0);
    scoreChanged();
    // The row is found by the message's id, because the own task was cleared above.
    if (const auto* row = taskRow(m.taskId); row && row->Score)
        showTip({.textId = "event_league_quest_msg2", .values = {getFormatCount(row->Score)}});
}

void CMobilizationManager::setTask(const Task& task)
{
    auto& tasks = m_state.info.tasks;
    // Removing the known entry first keeps each id in the list once. The place in the list doesn't
    // matter, as getTasks() sorts.
    std::erase_if(tasks, [&](const Task& known) { return known.taskId == task.taskId; });
    tasks.push_back(task);
    tasksChanged();
}

void CMobilizationManager::onMsgSyncMobilizationTaskDelete(const CMSG_SYNC_MOBILIZATION_TASK_DELETE& m)
{
    // With a refresh time the entry is no longer on the board, but it still holds its place until
    // a new task comes.
    setTask({m.taskId, m.refreshTime});
}

void CMobilizationManager::onMsgSyncMobilizationTaskRefresh(const CMSG_SYNC_MOBILIZATION_TASK_REFRESH& m)
{
    const int64_t now = SSTimer::getServerTime(); // the new one takes the place of one whose time has come
    // At 1000 an entry due at 990 goes, while one due at 1200 stays, as do those with 0, which are
    // on the board.
    std::erase_if(
        m_state.info.tasks, [now](const Task& task) { return task.refreshTime && task.refreshTime <= now; });
    setTask({m.taskId, 0});
}

void CMobilizationManager::onMsgSyncMobilizationMyTask(const CMSG_SYNC_MOBILIZATION_MY_TASK& m)
{
    m_state.info.joined = m.joined;
    setOwnTask(m.taskId, m.progress, m.taskEndTime);
}

void CMobilizationManager::onMsgSyncMobilizationUpdateMyTask(const CMSG_SYNC_MOBILIZATION_UPDATE_MY_TASK& m)
{
    // This message brings no end time, so the known one is kept; without a task it becomes 0.
    setOwnTask(m.taskId, m.progress, m.taskId ? m_state.info.taskEndTime : 0);
}

// The best

void CMobilizationManager::requestMobilizationActionRankInfo() const
{
    send(CMSG_MOBILIZATION_ACTION_RANK_INFO_REQUEST{.history = showsHistory()});
}

void CMobilizationManager::requestMobilizationContributeInfo() const
{
    send(CMSG_MOBILIZATION_CONTRIBUTE_INFO_REQUEST{.history = showsHistory()});
}

void CMobilizationManager::onMsgMobilizationActionRankInfo(const CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN& m)
{
    auto before = std::exchange(m_state.leagues, {});
    // Places are compared only within the same kind of list. When the view changes between the
    // present round and history, the old ones are dropped, and each league gets 0 as its former
    // place.
    if (std::exchange(m_state.isLeagueHistory, m.history == 1) != (m.history == 1)) before.clear();
    for (const auto& record : m.ranks) {
        // Leagues are matched by name, so one that isn't found under its name counts as new.
        const auto known = std::ranges::find(before, record.leagueName, &LeagueRank::leagueName);
        m_state.leagues.push_back({record, known == before.end() ? 0 : known->rank});
    }
    leaguesCame();
}

// Those of the league who have done nothing yet are listed, too.
void CMobilizationManager::onMsgMobilizationActionContributeInfo(
    const CMSG_MOBILIZATION_CONTRIBUTE_INFO_RETURN& m)
{
    auto before = std::exchange(m_state.contributions, {});
    if (std::exchange(m_state.isContributionHistory, m.history == 1) != (m.history == 1)) before.clear();
    auto all = m.contributions;
    for (const auto& [id, member] : LeagueDataManager::singleton().getMembers())
        if (LeagueDataManager::getRankNumber(member.memberRank) &&
            std::ranges::find(all, int64_t(id), &MobilizationContributeData::playerId) == all.end())
            all.push_back({.playerId = int64_t(id)});
    // The minus signs put the highest score first, then the most tasks; the id settles what is
    // still equal, so the order is the same each time.
    std::ranges::sort(
        all, {}, [](const auto& one) { return std::tuple(-one.score, -one.times, uint64_t(one.playerId)); });
    for (const auto& one : all) {
        const auto known = std::ranges::find(before, one.playerId, &Contribution::playerId);
        // The place is the number of entries so far plus one. Equal scores therefore still get
        // different places.
        m_state.contributions.push_back(
            {one, int(m_state.contributions.size()) + 1, known == before.end() ? 0 : known->rank});
    }
    contributionsCame();
}

CMobilizationManager::Zone CMobilizationManager::getZone(int rank) const
{
    if (!seasonRules() || getMobilizationStatus() == Stage::Matching) return Zone::Stays;
    // With 20 leagues and a DownLevel of 5, last is 15, so places from 16 on fall. With an UpLevel
    // of 3 the first three rise, except in the highest grade, where they stay.
    const int grade = getGrade(), last = int(m_state.leagues.size()) - seasonRules()->DownLevel;
    const bool isHighest = grade >= int(seasonRules()->getDataArr().size());
    if (!isHighest && rank <= seasonRules()->UpLevel) return Zone::Rises;
    // Nobody falls from the lowest grade, nor from a place within UpLevel, even if a short list
    // makes both ranges overlap.
    return grade > 1 && last && rank > last && rank > seasonRules()->UpLevel ? Zone::Falls : Zone::Stays;
}

// Rewards

bool CMobilizationManager::requestMobilizationRewardConfig()
{
    // False means that the kept choices still hold and no answer will come; after true, wait for
    // choicesCame. As long as the list is empty it is asked for again, whatever the time.
    if (!m_state.choices.empty() && SSTimer::getServerTime() < m_state.choicesUntil) return false;
    m_state.choicesUntil = getRound().changesAt;
    send(CMSG_MOBILIZATION_REWARD_CONFIG_REQUEST{});
    return true;
}

void CMobilizationManager::onMsgMobilizationRewardConfig(const CMSG_MOBILIZATION_REWARD_CONFIG_RETURN& m)
{
    constexpr size_t kOffered = 3;
    // An empty answer is taken as it is only for a player who has joined. For others the table
    // fills the list, with at most three items for each level, and only if nothing is known yet.
    if (hasJoined() || !m.rewards.empty()) {
        m_state.choices = m.rewards;
    } else if (m_state.choices.empty()) { // what he would get
        for (const auto* level : League_event_rewardXml::singleton().getDataArr())
            for (size_t i = 0; i < std::min(kOffered, level->ItemReward.size()); ++i)
                m_state.choices[uint8_t(level->Level)].push_back(
                    {level->ItemReward[i].id, level->ItemReward[i].count});
    }
    choicesCame();
}

int CMobilizationManager::getMobilizationRewardLevel() const
{
    int reached = 0;
    for (const auto* level : League_event_rewardXml::singleton().getDataArr()) {
        // Ends at the first row above the league's grade, so the table has to be sorted by
        // LimitRank.
        if (level->LimitRank > getGrade()) break;
        // The last row that fits wins: with levels at 100, 200 and 300 and a score of 250 the
        // answer is 2. Below the first score it is 0.
        if (level->Score <= getLeagueScore()) reached = level->Level;
    }
    return reached;
}

int CMobilizationManager::getRewardsMaxCount(int grade) const
{
    int highest = 0;
    // Here the score plays no part: it is the highest level that a league of this grade could
    // reach.
    for (const auto* level : League_event_rewardXml::singleton().getDataArr())
        if (level->LimitRank <= grade) highest = level->Level;
    return highest;
}

// The red dot needs all three: the server still holds a reward, the round is over but matching
// hasn't begun, and at least one level was reached.
bool CMobilizationManager::isRewardNeedGet() const
{
    return m_state.info.rewardAvailable && getMobilizationStatus() == Stage::Rewards &&
        getMobilizationRewardLevel();
}

void CMobilizationManager::requestMobilizationGetReward(const std::vector<uint8_t>& chosen)
{
    if (!m_state.info.rewardAvailable) return;
    // The choices are kept until the answer, from which onMsgMobilizationGetReward() works out
    // what to show.
    m_state.chosen = chosen;
    CMSG_MOBILIZATION_GET_REWARD_REQUEST request;
    request.choices = chosen;
    send(request);
}

void CMobilizationManager::onMsgMobilizationGetReward(const CMSG_MOBILIZATION_GET_REWARD_RETURN& m)
{
    m_state.info.rewardAvailable = false;
    std::vector<NumberValue> gains;
    // The position in the list is the level and the value is the index of the item: 2, 0 means the
    // third item of level 1 and the first of level 2. The kept choices are emptied here, so a
    // second answer shows nothing from them.
    for (uint8_t level = 1; const uint8_t choice : std::exchange(m_state.chosen, {})) {
        const auto* choices = lookUp(m_state.choices, level++);
        // A level without a list or an index beyond its end is left out, while the levels after it
        // keep their numbers.
        if (choices && choice < choices->size()) gains.push_back((*choices)[choice]);
    }
    if (m.result) {
        showTip({.textId = "msg_event_league_failure"});
        // The mark for the reward was cleared above even though this attempt failed; only the
        // fresh info can set it again.
        requestMobilizationActionTaskInfo(); // which tells whether there is still one
    } else {
        tellGains(gains);
    }
    rewardAnswered();
    events().refreshActivityTipNum();
}

MADE_HERE(CMobilizationManager);
