#include "Logic/Activity/Wars/WarKingManager.h"

#include "Config/Xml/KingdomWar.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/Wars/StageAwards.h"

void WarKingManager::init()
{
    using Self = WarKingManager;
    receive(&Self::onConfig, &Self::onStanding, &Self::onRankRecord);
}

void WarKingManager::onConfig(const CMSG_SYNC_WAR_KING_ACTION_ID& m)
{
    if (m.actions.empty()) return;
    const auto& action = m.actions[0];
    const auto* row = King_eventXml::singleton().getCellByKey(int(action.activityId));
    if (!row) return;
    m_state.event = {
        .activityId = action.activityId,
        .firstRoundTime = action.startTime,
        .roundDuration = action.duration,
        .roundInterval = action.interval,
        .startNoticeMinutes = {row->NoticeTimeStart.begin(), row->NoticeTimeStart.end()},
        .endNoticeMinutes = {row->NoticeTimeEnd.begin(), row->NoticeTimeEnd.end()}};
    m_state.stageSec = std::max(0, action.stageLength);
    events().insertAction(
        m_state.event,
        CActivityManager::Owner{
            .askDetail = [this] { requestStanding(getStage()); },
            .askHistory = [this] { requestRankRecord(); },
            .marks = [this](unsigned task) { return getMarks(task); }});
}

// Stages

int WarKingManager::getStageCount() const
{
    constexpr int kUsual = 3;
    return m_state.stageSec ? int(m_state.event.roundDuration / m_state.stageSec) : kUsual;
}

int WarKingManager::getStage() const
{
    const auto round = events().getRound(getActivityId());
    if (!round.isRunning() || !m_state.stageSec) return 0;
    return std::min(int((SSTimer::getServerTime() - round.begin) / m_state.stageSec) + 1, getStageCount());
}

int64_t WarKingManager::getSecondsToNextStage() const
{
    const auto round = events().getRound(getActivityId());
    const int stage = getStage(); // the last one ends with the war
    const int64_t end = stage < getStageCount() ? round.begin + int64_t(stage) * m_state.stageSec : round.end;
    return std::max<int64_t>(0, end - SSTimer::getServerTime());
}

std::string WarKingManager::getStageName(int stage) const
{
    const auto* row = King_eventXml::singleton().getCellByKey(int(getActivityId()));
    if (!row || stage < 1 || stage > 3) return "";
    return stage == 1 ? row->Stage_name_1 : stage == 2 ? row->Stage_name_2 : row->Stage_name_3;
}

bool WarKingManager::isFirst() const
{
    return SSTimer::getServerTime() < m_state.event.firstRoundTime + m_state.event.roundDuration;
}

// Standings

void WarKingManager::requestStanding(int stage)
{
    m_state.shown = stage;
    if (const auto* known = lookUp(m_state.standings, stage)) return show(*known);
    events().awaitStanding(getActivityId());
    if (!m_state.asked[stage].begin()) return; // the answer is under way
    if (events().getRound(getActivityId()).isRunning())
        send(CMSG_QUERY_WAR_KING_ACTION{.activityId = getActivityId(), .stage = uint32_t(stage)});
    else
        onStanding({.activityId = getActivityId(), .stage = stage}); // nothing is won yet
}

void WarKingManager::onStanding(const CMSG_SYNC_WAR_KING_ACTION& m)
{
    m_state.totalScore = m.totalScore;
    m_state.totalRank = m.totalRank;
    m_state.standings[m.stage] = m;
    if (m.stage == m_state.shown) show(m);
    standingCame(m.stage);
}

// The groups of a table that belong to the event: the first three digits of their number are the event's.
template <class Table>
static const typename Table::Head* groupOf(unsigned event, int index)
{
    for (const auto* group : Table::singleton().getDataArr())
        if (std::to_string(group->TypeId).substr(0, 3) == std::to_string(event) && index-- == 0) return group;
    return nullptr;
}

WarKingManager::TopAwards WarKingManager::getTopAwards(int stage) const
{
    return topAwardsOf(groupOf<King_rank_stageXml>(getActivityId(), stage));
}

void WarKingManager::show(const CMSG_SYNC_WAR_KING_ACTION& m) const
{
    CActivityManager::Standing standing{
        .activityId = getActivityId(),
        .score = m.stageScore,
        .markScore = m.markPoints,
        .rank = m.stageRank,
        .scoreGap = m.scoreToNextRank,
        .topAwards = getTopAwards(m.stage),
        .rankMinScore = int64_t(m.rankEntryScore)};
    const auto* row = King_eventXml::singleton().getCellByKey(int(getActivityId()));
    const std::vector<int>* tasks = !row ? nullptr
        : m.stage == 1                   ? &row->stage1_action
        : m.stage == 2                   ? &row->stage2_action
        : m.stage == 3                   ? &row->stage3_action
                                         : nullptr;
    if (tasks) standing.tasks.assign(tasks->begin(), tasks->end());
    if (m.stage) standing.markAwards = markAwardsOf(groupOf<King_rewardXml>(getActivityId(), m.stage - 1));
    events().showStanding(standing);
}

std::vector<int64_t> WarKingManager::getMarks(unsigned task) const
{
    std::vector<int64_t> marks;
    if (const auto* steps = King_pointXml::singleton().getHeadByKey(int(task)))
        for (const auto* step : steps->getDataArr())
            marks.push_back(step->ClientMark);
    int64_t earned = 0; // in the stage that is shown: others may have the same task
    if (const auto* standing = lookUp(m_state.standings, m_state.shown))
        for (const TaskMark& mark : standing->taskMarks)
            if (mark.taskType == task) earned = mark.taskMark;
    marks.push_back(earned);
    return marks;
}

void WarKingManager::onRankRecord(const CMSG_WAR_KING_ACTION_RANK_RECORD_RETURN& m)
{
    std::vector<CycleActionRankRecord> records;
    for (const auto& record : m.records)
        records.push_back({record.recordValue, record.primaryText, record.secondaryText});
    events().showHistory(getActivityId(), records, {});
}

void WarKingManager::forgetStandings()
{
    m_state.standings.clear();
    m_state.asked.clear();
}

MADE_HERE(WarKingManager);
