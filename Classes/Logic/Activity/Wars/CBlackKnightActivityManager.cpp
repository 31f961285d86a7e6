/*
 * Follows the rounds of the black knights and the attack on the player's league. The config gives
 * the times of the rounds, other messages the league's chosen start, the scores and the rankings.
 * GetStage() derives the stage from the times, the start and the server's clock, and awaitStage()
 * sets a clock for the stage's end, which announces the change and sets the next one. Whatever
 * alters the times or the start therefore has to call awaitStage() again.
 */
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"

#include "Config/Xml/Knight.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CUserManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Tip.h"

static const Activity_knightXml::Cell* knightRules()
{
    return Activity_knightXml::singleton().getCellByIndex(0);
}

// The last row's range ends one past the last wave: with a second value of 21 there are 20 waves.
// An empty table gives 0.
static int getWaves()
{
    const auto rewards = Activity_knight_number_rewardXml::singleton().getDataArr();
    return rewards.empty() ? 0 : rewards[rewards.size() - 1]->Rank.second - 1;
}

void CBlackKnightActivityManager::init()
{
    using Self = CBlackKnightActivityManager;
    receive(
        &Self::onConfig, &Self::onStart, &Self::onStartSet, &Self::onStartChanged, &Self::onDetail,
        &Self::onPlayerRanks, &Self::onLeagueRanks);
    listen(leagues().left, [this] { // its fights are no longer his
        m_state.start = {}, m_state.detail = {}, m_state.ranks = {};
        // The stage depends on the start that was just dropped, so the clock has to be set anew.
        awaitStage();
        detailCame();
    });
}

void CBlackKnightActivityManager::OnGameReloaded()
{
    m_state = {};
    changed();
}

unsigned CBlackKnightActivityManager::getId()
{
    return knightRules() ? unsigned(knightRules()->ActivityId) : 0;
}

// When

void CBlackKnightActivityManager::onConfig(const CMSG_SYNC_KNIGHT_ACTION_CONFIG& m)
{
    // A negative interval counts as 0. The same length serves as the notice before a round, so the
    // next round is seen throughout the pause.
    const int64_t pause = std::max(0, m.roundInterval);
    m_state.times = {
        .begin = m.firstRoundTime,
        .end = m.endTime,
        .roundSec = std::max(0, m.roundDuration),
        .pauseSec = pause,
        .beforeSec = pause};
    CActivityManager::singleton().insertAction(
        {.activityId = getId()},
        {.round = [this] { return getRound(); },
         .clock = [this]() -> CActivityManager::Clock {
             // During a round the list counts down to the settlement, and after that to the
             // beginning of the next round; outside a round it shows no clock.
             if (!getRound().isRunning()) return {};
             if (GetStage() == Settlement) return {"activity_list_time_2", getNextBegin()};
             return {"activity_list_time_1", getSettlement()};
         }});
    awaitStage();
}

void CBlackKnightActivityManager::awaitStage()
{
    // The new clock takes the place of the one before, which may aim at a time that no longer
    // holds.
    m_state.clock = awaitNextPhase({{.changesAt = getStageEnd()}}, [this] { awaitStage(); });
    changed();
}

// A server that has begun during a round, or shortly before one, waits for the next.
int64_t CBlackKnightActivityManager::getFirstRound() const
{
    const auto* server = CUserManager::singleton().getServerInfo(GetMainPlayer()->getServerId());
    const auto& times = m_state.times;
    if (!server || SSTimer::getServerTime() < times.begin) return 0;
    const auto opened = times.at(server->openTime);
    const int64_t cycle = times.roundSec + times.pauseSec, passed = server->openTime - opened.begin;
    // Take rounds of 100 seconds with pauses of 50, and one that began at 1000. A server opened at
    // 1030 has its first round one cycle later, at 1150. One opened at 1090 has missed at least
    // four fifths of the round, so it waits two cycles, until 1300.
    const int64_t first = opened.begin + (passed >= times.roundSec / 5 * 4 ? 2 : 1) * cycle;
    // Once that round has begun the answer is 0, and the usual times hold.
    return first >= SSTimer::getServerTime() ? first : 0;
}

EventTimes::Round CBlackKnightActivityManager::getRound() const
{
    if (const int64_t first = getFirstRound()) return {.changesAt = first};
    return m_state.times.now();
}

EventTimes::Round CBlackKnightActivityManager::getRoundAt(int64_t time) const
{
    auto round = m_state.times.at(time);
    // A round that would begin before the server's first one is moved to it and keeps its full
    // length.
    if (const int64_t first = getFirstRound(); first > round.begin)
        round.begin = first, round.end = first + m_state.times.roundSec;
    return round;
}

int64_t CBlackKnightActivityManager::getSettlement() const
{
    return getRound().end - (knightRules() ? knightRules()->Buffer_Time : 0);
}

CBlackKnightActivityManager::Stage CBlackKnightActivityManager::GetStage() const
{
    // The order of the tests matters: each one takes for granted that those before it failed. A
    // start that lies before the present round belongs to an earlier one or was never set, so it
    // counts as not chosen and needn't be cleared between rounds.
    const auto round = getRound();
    const int64_t now = SSTimer::getServerTime(), start = GetBattleStageOpenTime();
    if (!round.isSeen()) return Hidden;
    if (!round.isRunning()) return Waiting;
    if (now >= getSettlement()) return Settlement;
    if (start < round.begin) return NoStartChosen;
    if (now < start) return StartChosen;
    return m_state.start.defendCount < getWaves() ? Waves : AllDefended;
}

int64_t CBlackKnightActivityManager::getStageEnd() const
{
    switch (GetStage()) {
    case StartChosen: return GetBattleStageOpenTime();
    // These three all last until the settlement. The step from Waves to AllDefended comes with a
    // new count from the server, not with the clock.
    case NoStartChosen:
    case Waves:
    case AllDefended: return getSettlement();
    default: return getRound().changesAt;
    }
}

// The attack on the player's league

bool CBlackKnightActivityManager::isJoinedLate() const
{
    constexpr int kLate = 2;
    return m_state.start.leagueStatus == kLate;
}

int CBlackKnightActivityManager::getShortestLead()
{
    return knightRules() ? knightRules()->Set_Min_Time : 0;
}

bool CBlackKnightActivityManager::mayChooseStart()
{
    constexpr auto kKnights = LeagueRight(32);
    return LeagueDataManager::singleton().isSelfInLeague() && LeagueDataManager::singleton().may(kKnights);
}

void CBlackKnightActivityManager::onStart(const CMSG_KNIGHT_ACTION_RETURN& m)
{
    m_state.start = m;
    awaitStage();
}

void CBlackKnightActivityManager::onStartSet(const CMSG_KNIGHT_ACTION_SET_BEGIN_TIME_RETURN& m)
{
    // Any result but 0 is a refusal; the start known before stays.
    if (m.result)
        showTip({.textId = "activity_220_box_text4"});
    else
        m_state.start.battleOpenTime = m.battleOpenTime;
    awaitStage();
}

void CBlackKnightActivityManager::onStartChanged(const CMSG_KNIGHT_ACTION_UPDATE_BEGIN_TIME& m)
{
    m_state.start.battleOpenTime = m.battleOpenTime;
    awaitStage();
}

// Scores and places

int64_t CBlackKnightActivityManager::getScore(Whose whose) const
{
    return whose == League ? m_state.detail.leagueScore : m_state.detail.personalScore;
}

std::vector<NumberValue64> CBlackKnightActivityManager::getSources(Whose whose) const
{
    const auto& known = whose == League ? m_state.detail.leagueSources : m_state.detail.personalSources;
    std::vector<NumberValue64> sources;
    for (const auto* row : Activity_knight_markXml::singleton().getDataArr()) {
        // Type is a set of bits, 1 for the league and 2 for the player, so a row with 3 counts for
        // both. The table decides which kinds are listed and in what order; a kind the server
        // didn't send gets 0.
        if (!(row->Type & (whose == League ? 1 : 2))) continue;
        const auto found =
            std::ranges::find(known, row->Point_Type, [](auto& source) { return int(source.id); });
        sources.push_back({row->Point_Type, found == known.end() ? 0 : found->value});
    }
    return sources;
}

std::vector<int64_t> CBlackKnightActivityManager::GetTargetMarkDetail(Whose whose, int kindOfScore) const
{
    std::vector<int64_t> marks;
    const auto* row = Activity_knight_markXml::singleton().getHeadByKey(kindOfScore);
    if (!row) return marks;
    for (const auto* level : row->getDataArr())
        marks.push_back(level->Mark);
    // The last entry isn't a mark but what was earned: levels at 100 and 200 with 150 earned give
    // 100, 200, 150. While the next round is awaited it stays 0. For an unknown kind the list is
    // empty, without this entry.
    marks.push_back(0);
    if (GetStage() != Waiting)
        for (const auto& source : getSources(whose))
            if (int(source.id) == kindOfScore) marks.back() = source.value;
    return marks;
}

void CBlackKnightActivityManager::onDetail(const Detail& m)
{
    m_state.detail = m;
    detailCame();
}

void CBlackKnightActivityManager::requestRanks(Whose whose)
{
    // The old list is dropped at once, so getRanks() is empty until the answer comes.
    m_state.ranks[whose].clear();
    if (whose == League)
        send(CMSG_KNIGHT_ACTION_LEAGUE_RANK_REQUEST{});
    else
        send(CMSG_KNIGHT_ACTION_PLAYER_RANK_REQUEST{});
}

void CBlackKnightActivityManager::onPlayerRanks(const CMSG_KNIGHT_ACTION_PLAYER_RANK_RETURN& m)
{
    m_state.ranks[Personal] = m.ranks;
    ranksCame();
}

void CBlackKnightActivityManager::onLeagueRanks(const CMSG_KNIGHT_ACTION_LEAGUE_RANK_RETURN& m)
{
    m_state.ranks[League] = m.ranks;
    ranksCame();
}

MADE_HERE(CBlackKnightActivityManager);
