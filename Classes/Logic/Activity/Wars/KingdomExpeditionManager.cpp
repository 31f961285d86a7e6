/*
 * Keeps the timetable, the opponent and the stage standings of a recurring contest between paired
 * kingdoms, and hands them to the activity manager. The config message fills m_state.event, from
 * which round, match phase and stage are worked out anew at each call against server time. A timer
 * brings requestMatch back when the match phase changes, or sooner while a pairing is pending.
 * Standings are asked for by stage, kept until forgetStandings, and passed to the event's page
 * through show.
 */
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"

#include "Base/Plausible.h"
#include "Config/Global.h"
#include "Config/Xml/KingdomWar.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/Wars/StageAwards.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerUser.h"

static const CGlobalConfig::Kingdomexpedition_& expeditionRules()
{
    return CGlobalConfig::singleton().Kingdomexpedition;
}

unsigned KingdomExpeditionManager::getActivityId()
{
    // A negative ID in the table becomes 0, which the callers read as no event.
    return unsigned(std::max(0, expeditionRules().ID));
}

void KingdomExpeditionManager::init()
{
    using Self = KingdomExpeditionManager;
    receive(&Self::onConfig, &Self::onMatch, &Self::onStanding, &Self::onRankRecord, &Self::onScores);
    // If the config came before the player's data, the match is asked for again here. If it is
    // still to come, activityId is 0 and onConfig will ask.
    listen(
        CGameLogic::singleton().userInfoComplete, [this] { // before, no kingdom is known that may take part
            if (m_state.event.activityId) requestMatch();
        });
}

void KingdomExpeditionManager::onConfig(const CMSG_SYNC_KINGDOM_ACTION_CONFIG& m)
{
    m_state.event = {
        .activityId = getActivityId(),
        .firstRoundTime = int64_t(m.startTime),
        .endTime = int64_t(m.endTime),
        .roundDuration = m.activeLength,
        .roundInterval = m.pauseLength};
    // The event must be stored before this, since the callbacks read it through getRound and
    // getStage. Outside a round getStage gives 0, so the page then asks for stage 1.
    events().insertAction(
        m_state.event,
        CActivityManager::Owner{
            .askDetail = [this] { requestStanding(std::max(1, getStage())); },
            .askHistory = [this] { requestRankRecord(std::max(1, getStage())); },
            .round = [this] { return getRound(); },
            .marks = [this](unsigned task) { return getMarks(task); }});
    requestMatch();
}

EventTimes::Round KingdomExpeditionManager::getRound() const
{
    // 2^38 seconds are more than 8000 years, so beforeSec sets no practical limit.
    constexpr int64_t kEverSec = int64_t(1) << 38;
    const auto& event = m_state.event;
    if (!isOpen()) return {};
    return EventTimes{
        .begin = event.firstRoundTime,
        .end = event.endTime,
        .roundSec = event.roundDuration,
        .pauseSec = event.roundInterval,
        .beforeSec = kEverSec}
        .now();
}

// Matching

bool KingdomExpeditionManager::isOpen() const
{
    if (!getActivityId()) return false;
    // A server counts once it has been open for the protection time and the lead time of the
    // matching together.
    const int64_t now = SSTimer::getServerTime(),
                  youngest = now - expeditionRules().matchbegintime - expeditionRules().protectionTime;
    std::set<int> kingdoms;
    for (const auto& [id, server] : CUserManager::singleton().getServerList())
        if (server.openTime <= youngest) kingdoms.insert(id);
    // The set is sorted, so the highest id goes: of 1, 2, 3, 4 and 7 it is 7. An odd count is at
    // least one, so there is a last element to erase.
    if (kingdoms.size() % 2) kingdoms.erase(std::prev(kingdoms.end())); // nobody is left for it
    const int own = GetMainPlayer()->getServerId();
    if (!kingdoms.contains(own)) return false;
    const auto* server = CUserManager::singleton().getServerInfo(own);
    const int64_t opened = server ? server->openTime : 0;
    return now >= opened && now >= getFirstMatchTime(opened);
}

int64_t KingdomExpeditionManager::getFirstMatchTime(int64_t opened) const
{
    const auto& event = m_state.event;
    const int64_t period = event.roundDuration + event.roundInterval, begin = event.firstRoundTime;
    if (period <= 0) return 0;
    // The first round start after the opening. With begin 1000, a period of 100 and a lead of 30,
    // a server opened at 1250 gets 1300 and is matched at 1270. One opened at 1280 has missed that
    // moment, so the last line moves it to 1370.
    const int64_t next = opened < begin ? begin : opened + period - (opened - begin) % period;
    const int64_t match = next - expeditionRules().matchbegintime;
    return match >= opened ? match : match + period;
}

KingdomExpeditionManager::Match KingdomExpeditionManager::getMatch() const
{
    const auto& event = m_state.event;
    const int64_t period = event.roundDuration + event.roundInterval,
                  early = expeditionRules().matchbegintime;
    const int64_t passed = SSTimer::getServerTime() - event.firstRoundTime;
    if (!event.activityId) return {};
    // Before the first round the kingdoms are unmatched until the lead time begins, then matched
    // until the round starts.
    if (passed < 0) return -passed > early ? Match{false, -passed - early} : Match{true, -passed};
    if (period <= 0) return {};
    // With rounds of 60, pauses of 40 and a lead of 30: 50 seconds in, the match holds for 10
    // more; at 65 there is none for another 5; at 75 the next one holds for the 25 seconds to the
    // new round.
    const int64_t inRound = passed % period, left = period - inRound;
    if (inRound < event.roundDuration) return {true, event.roundDuration - inRound};
    return left > early ? Match{false, left - early} : Match{true, left};
}

void KingdomExpeditionManager::requestMatch()
{
    const Match match = getMatch();
    events().refreshActivityTipNum(); // the kingdom may take part from now on
    if (isOpen() && match.isMatched)
        send(CMSG_MATCH_SERVER_INFO_REQUEST{.activityId = getActivityId()});
    else
        m_state.matchedServer = 0, matchChanged();
    // Zero comes from getMatch when there is no event or no period, so nothing will change and no
    // timer is needed.
    if (!match.secondsLeft) return;
    m_state.clock = DelayCaller::create([this] { requestMatch(); });
    m_state.clock->start(plausible(match.secondsLeft) * 1000);
}

void KingdomExpeditionManager::onMatch(const CMSG_MATCH_SERVER_INFO_RETURN& m)
{
    constexpr int kAgainMs = 10'000;
    m_state.matchedServer = int(m.matchServerId);
    // The pairing is not settled yet. This timer takes the place of the one for the next phase,
    // which requestMatch sets again when it runs.
    if (!m.matchServerId && m.matchPending) {
        m_state.clock = DelayCaller::create([this] { requestMatch(); });
        m_state.clock->start(kAgainMs);
    }
    matchChanged();
}

int KingdomExpeditionManager::getMatchServerID() const
{
    // The stored id may outlast its match until the timer fires, so the phase is checked at each
    // call.
    return isOpen() && getMatch().isMatched ? m_state.matchedServer : 0;
}

// Stages

static const Kvk_eventXml::Cell* row()
{
    return Kvk_eventXml::singleton().getCellByIndex(0);
}

int KingdomExpeditionManager::getStageCount() const
{
    constexpr int kUsual = 3;
    // The fallback also keeps a Stagetime of 0 out of the division.
    return row() && row()->Stagetime > 0 ? row()->IntervalTime / row()->Stagetime : kUsual;
}

int KingdomExpeditionManager::getStage() const
{
    const auto round = getRound();
    if (!round.isRunning() || !row() || row()->Stagetime <= 0) return 0;
    // With stages of 100 seconds, 150 seconds into the round give 150 / 100 + 1 = 2.
    return int((SSTimer::getServerTime() - round.begin) / row()->Stagetime) + 1;
}

int64_t KingdomExpeditionManager::getSecondsToNextStage() const
{
    const auto round = getRound();
    const int64_t now = SSTimer::getServerTime();
    // A stage other than 0 proves that row() exists and Stagetime is positive. In the last stage
    // this counts down to that stage's end.
    if (const int stage = getStage()) return round.begin + int64_t(stage) * row()->Stagetime - now;
    return row() ? std::max<int64_t>(0, round.begin - now) : 0;
}

int64_t KingdomExpeditionManager::getSecondsLeft() const
{
    const auto round = getRound();
    return round.isRunning() ? round.end - SSTimer::getServerTime() : 0;
}

bool KingdomExpeditionManager::canAttackOtherKingdom() const
{
    return getStage() == getStageCount();
}

// Standings

std::vector<uint32_t> KingdomExpeditionManager::getTasks(int stage)
{
    if (!row() || stage < 1 || stage > 3) return {};
    const std::vector<int>* kinds[] = {&row()->stage1_action, &row()->stage2_action, &row()->stage3_action};
    return {kinds[stage - 1]->begin(), kinds[stage - 1]->end()};
}

void KingdomExpeditionManager::requestStanding(int stage)
{
    // Set before anything else, because onStanding shows an answer just when its stage equals this
    // one, and it may be called directly below.
    m_state.shown = stage;
    if (const auto* known = lookUp(m_state.standings, stage)) return show(*known);
    events().awaitStanding(getActivityId());
    if (!m_state.asked[stage].begin()) return; // the answer is under way
    if (isOpen() && getMatch().isMatched)
        send(CMSG_QUERY_KINGDOM_ACTION{.stage = uint32_t(stage)});
    else
        onStanding({.stage = uint32_t(stage), .actionId = getActivityId()}); // nothing is won yet
}

void KingdomExpeditionManager::onStanding(const CMSG_SYNC_KINGDOM_ACTION& m)
{
    m_state.standings[int(m.stage)] = m;
    if (int(m.stage) == m_state.shown) show(m);
    standingCame(int(m.stage));
}

// The page of the event shows a stage as it shows any other event, with what the tables promise for it.
void KingdomExpeditionManager::show(const CMSG_SYNC_KINGDOM_ACTION& m) const
{
    // The tables are read by position from 0, so stage 1 takes the first head.
    const int stage = int(m.stage) - 1;
    events().showStanding(
        {.activityId = getActivityId(),
         .score = int64_t(m.score),
         .markScore = int64_t(m.stageValue),
         .rank = int32_t(m.rank),
         .scoreGap = int64_t(m.leagueValue),
         .tasks = getTasks(int(m.stage)),
         .markAwards = markAwardsOf(Kvk_rewardXml::singleton().getHeadByIndex(stage)),
         .topAwards = topAwardsOf(Kvk_rankXml::singleton().getHeadByIndex(stage)),
         .rankMinScore = int64_t(m.stageValue2)});
}

void KingdomExpeditionManager::onRankRecord(const CMSG_KINGDOM_ACTION_RANK_RECORD_RETURN& m)
{
    events().showHistory(getActivityId(), m.records, m.recordServers);
}

void KingdomExpeditionManager::onScores(const Scores& m)
{
    m_state.scores = m;
    // Tells scores that are really 0 from scores that have not come, and must be set before the
    // signal.
    m_state.hasScores = true;
    scoresCame();
}

int64_t KingdomExpeditionManager::getTaskMark(unsigned task) const
{
    const auto* standing = lookUp(m_state.standings, m_state.shown); // other stages may have the same task
    for (size_t i = 0; standing && i < standing->taskMarks.size(); ++i)
        if (unsigned(standing->taskMarks[i].id) == task) return standing->taskMarks[i].value;
    return 0;
}

std::vector<int64_t> KingdomExpeditionManager::getMarks(unsigned task) const
{
    std::vector<int64_t> marks;
    if (const auto* steps = Kvk_pointXml::singleton().getHeadByKey(int(task)))
        for (const auto* step : steps->getDataArr())
            marks.push_back(step->ClientMark);
    // The player's own mark is the last element, after the table's steps: steps of 10 and 20 with
    // 35 earned give 10, 20, 35. A task without steps gives his mark alone.
    marks.push_back(getTaskMark(task));
    return marks;
}

void KingdomExpeditionManager::forgetStandings()
{
    m_state.standings.clear();
    // Both maps go together: a request still noted as asked could hold back the new one for a
    // standing that is no longer stored.
    m_state.asked.clear();
}

MADE_HERE(KingdomExpeditionManager);
