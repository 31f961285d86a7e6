/*
 * Works out from the schedule table and a server's opening time when wars begin, and keeps what
 * the server tells about king, history, scores and protection. Handlers fill m_state and raise
 * signals for the screens. Once the game is loaded, a clock fires each second: it reports a change
 * between protection and fighting, follows the phases of the present war and announces the next
 * opening. All times are seconds of server time. Registration in init comes first, for onComplete
 * starts the clock.
 */
#include "Logic/Empire/CEmpireBattleManager.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Text.h"
#include "Config/Xml/Dominion.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Protocol/Map/DominionMsg.h"

#include <chrono>

static constexpr int kTooLateSec = 5; // for a notice: the game may have slept

// Only the first row of the table counts. It may be null, so each caller has its own answer for a
// missing schedule.
static const Dominion_baseXml::Head* findSchedule()
{
    return Dominion_baseXml::singleton().getHeadByIndex(0);
}

// Reads the text as a date and time without any time zone. "1970-01-02 01:00:05" gives one day,
// one hour and five seconds: 90005. Parts missing from the end keep their defaults, so a bare date
// means midnight.
int64_t CEmpireBattleManager::getFightOpenTime() const
{
    const auto* schedule = findSchedule();
    if (!schedule) return 0;
    int year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;
    std::sscanf(
        schedule->OpenTime.c_str(), "%d-%d-%d %d:%d:%d", &year, &month, &day, &hour, &minute, &second);
    const std::chrono::year_month_day date{
        std::chrono::year(year), std::chrono::month(unsigned(month)), std::chrono::day(unsigned(day))};
    // A day that does not exist, such as 2021-02-30, yields 0, the same as no schedule.
    if (!date.ok()) return 0;
    return std::chrono::sys_days(date).time_since_epoch().count() * kDaySec + hour * kHourSec +
        minute * kMinuteSec + second;
}

int CEmpireBattleManager::getFightIntervals() const
{
    const auto* schedule = findSchedule();
    return schedule ? schedule->Intervals : 0;
}

CEmpireBattleManager::Cycle CEmpireBattleManager::getDominionFightState(Target target, int server) const
{
    constexpr int kLastServer = 99'999; // beyond: the player's own
    const auto* info = CUserManager::singleton().getServerInfo(
        server > kLastServer ? GetMainPlayer()->getServerId() : server);
    if (!info) { // then all that is known is when the event was first
        const auto* event = CActivityManager::singleton().getActionInfoByActionID(
            unsigned(CGlobalConfig::singleton().EmpireActivity.ID));
        return {.beginSec = event ? event->firstRoundTime : 0};
    }
    const auto* schedule = findSchedule();
    // The interval divides below, so zero must not get past here. The cycle then carries the bare
    // opening time and counts as not begun.
    if (!schedule || schedule->Intervals <= 0) return {.beginSec = info->openTime};
    const int64_t interval = schedule->Intervals, first = getFightOpenTime();
    // Wars of all servers lie on one grid that starts at the first war. With first 1000, interval
    // 700 and a server ready at 1900, late is 200, so begin moves on by 500 to 2400, which is 1000
    // plus two intervals. A server ready before the first war waits for it.
    int64_t begin = info->openTime + (target == Target::Palace ? schedule->NewPalace : schedule->NewCapital);
    if (begin < first)
        begin = first;
    else if (const int64_t late = (begin - first) % interval)
        begin += interval - late;
    const int64_t now = SSTimer::getServerTime();
    if (now < begin) return {.beginSec = begin};
    // Whole intervals since the server's first war. Begun at 2400 with interval 700, at 4000 two
    // have passed: the present war is number 2 and began at 3800.
    const int64_t passed = (now - begin) / interval;
    return {.beginSec = begin + passed * interval, .number = int(passed), .hasBegun = true};
}

int CEmpireBattleManager::ownServer()
{
    return KingdomMap::singleton().getSelfServerID();
}

int64_t CEmpireBattleManager::getNextOpenTime(Target target, int server) const
{
    const Cycle cycle = getDominionFightState(target, server);
    // An unknown begin of 0 stays 0 instead of becoming a bare interval. A war that begins this
    // very second is not past yet, so its own time is returned.
    const bool isPast = cycle.beginSec && cycle.beginSec < SSTimer::getServerTime();
    return cycle.beginSec + (isPast ? getFightIntervals() : 0);
}

int64_t CEmpireBattleManager::getSecondsToNextOpen() const
{
    // Cut off at 0, since an unknown opening time would give a large negative number.
    return std::max<int64_t>(0, getNextOpenTime(Target::Palace) - SSTimer::getServerTime());
}

std::string CEmpireBattleManager::getDominionActionDes() const
{
    const auto* schedule = findSchedule();
    if (!schedule) return tr("domain_war_help_tip", "–", "–", "–");
    return tr(
        "domain_war_help_tip", schedule->NewCapital / kDaySec, schedule->NewPalace / kDaySec,
        schedule->Intervals / kDaySec);
}

// What the server tells

void CEmpireBattleManager::init()
{
    using Self = CEmpireBattleManager;
    receive(
        &Self::onCannonDamage, &Self::onIntegral, &Self::onHistory, &Self::onKingInfo, &Self::onKingPlayer,
        &Self::onActionEnd, &Self::onDefendNum, &Self::onDefendTime, &Self::onDefendStatus);
    join(CGameLoad::singleton(), this);
}

bool CEmpireBattleManager::isKing() const
{
    return m_state.kingPlayer && GetMainPlayer()->isSelf(m_state.kingPlayer);
}

void CEmpireBattleManager::requestActionHistory()
{
    // Pages of an answer that never reached its last batch must not mix with the new ones.
    m_state.historyPages.clear();
    send(CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST{});
}

void CEmpireBattleManager::queryDominionDefendNum(const std::vector<int>& dominions) const
{
    if (dominions.empty()) return;
    CMSG_QUERY_DOMINION_DEFEND_NUM_REQUEST request;
    request.dominionIds.assign(dominions.begin(), dominions.end());
    send(request);
}

void CEmpireBattleManager::onCannonDamage(const CMSG_CANNON_BATTLE_DAMAGE& m)
{
    std::map<int, int64_t> damages;
    for (const NumberValue& one : m.damages)
        damages[one.id] = one.value;
    cannonsFired(damages);
}

void CEmpireBattleManager::onIntegral(const CMSG_QUERY_DOMINION_ACTION_INTEGRAL_RETURN& m)
{
    m_state.integrals.assign(m.entries.begin(), m.entries.end());
    // Highest score first, and among equals the earlier time: 80 at time 3 comes before 80 at time
    // 5, then 50. The score is widened before it is negated, so the smallest int cannot overflow.
    std::ranges::sort(m_state.integrals, {}, [](const Integral_Data& one) {
        return std::pair(-int64_t(one.integral), one.integralTime);
    });
}

void CEmpireBattleManager::onHistory(const CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN& m)
{
    auto& pages = m_state.historyPages;
    pages.insert(pages.end(), m.entries.begin(), m.entries.end());
    // Until the last batch the pages only pile up, and getHistory still returns the previous
    // complete list.
    if (!m.lastBatch) return;
    m_state.history = std::exchange(pages, {});
    std::ranges::sort(m_state.history, std::greater(), &History_Data::term);
    historyCame();
}

void CEmpireBattleManager::onKingInfo(const CMSG_QUERY_KING_INFO_RETURN& m)
{
    m_state.king = m;
    // Set even if the answer names no king: this tells "no king" from "not asked yet".
    m_state.isKingTold = true;
    kingCame();
}

void CEmpireBattleManager::onActionEnd(const CMSG_DOMINION_ACTION_END& m)
{
    if (const auto* row = CDominionConfig::singleton().getConfig(m.dominionId))
        CMarqueeManager::singleton().pushNotice(
            {.text = tr("domain_war_broadcast_3", m.broadcastArg1, m.broadcastArg2, tr(row->TID))});
}

void CEmpireBattleManager::onDefendNum(const CMSG_QUERY_DOMINION_DEFEND_NUM_RETURN& m)
{
    std::map<int, int64_t> heroes;
    for (const auto& one : m.defendNums)
        heroes[one.dominionId] = one.defendHeroCount;
    defendersCame(heroes);
}

void CEmpireBattleManager::onDefendTime(const CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME& m)
{
    // Taken as unsigned, so a time with the top bit set does not turn negative. The tick follows
    // at once, so that listeners need not wait for the clock.
    m_state.defendEndSec = uint32_t(m.defendTime);
    tick();
}

void CEmpireBattleManager::onDefendStatus(const CMSG_SYNC_DOMINION_DEFEND_STATUS& m)
{
    m_state.isMuted = m.isDefending == 1;
}

// The clock

void CEmpireBattleManager::onComplete()
{
    constexpr int kSecondMs = 1000;
    m_state.clock = DelayCaller::create([this] {
        tick();
        updateChangeTimeNoti();
        announceOpening();
        // The clock is started anew after each round. A reload resets m_state and with it the
        // clock, hence the test.
        if (m_state.clock) m_state.clock->start(kSecondMs);
    });
    m_state.clock->start(kSecondMs);
}

void CEmpireBattleManager::tick()
{
    // Raises the signal only when the state flips. wasFighting starts true and an end of
    // protection of 0 also counts as fighting, so nothing is reported before the server has told a
    // time.
    if (std::exchange(m_state.wasFighting, isFighting()) != isFighting()) fightChanged();
}

// Within a war the throne must be held for less and less time.
void CEmpireBattleManager::updateChangeTimeNoti()
{
    constexpr int kBeginSec = 10; // the beginning has a notice of its own
    const int64_t now = SSTimer::getServerTime();
    if (m_state.isMuted || now < m_state.phaseSec) return;
    const auto* schedule = findSchedule();
    // Of his own kingdom, whichever he looks at: by another one's clock the next notices would stay away.
    const int64_t begin = getDominionFightState(Target::Palace, ownServer()).beginSec;
    // First run or a new war: jump to its beginning without a notice. Otherwise phaseSec is the
    // phase that has just begun, announced only if it was reached less than kTooLateSec ago. After
    // a long sleep the missed phases are thus passed silently, one each second.
    if (m_state.phaseSec < begin)
        m_state.phaseSec = begin;
    else if (m_state.phaseSec > begin + kBeginSec && now - m_state.phaseSec < kTooLateSec)
        CMarqueeManager::singleton().pushNotice(
            {.text = tr("domain_war_broadcast_4", m_state.phaseHoldSec / 60)});
    if (!schedule) return;
    // Measured from the phase, not from now, so each pass moves on by one phase. With rows at 3600
    // and 7200 and a war begun at 10000, phaseSec goes to 13600, then 17200, then to the next war.
    // The first later row wins, so the rows must be in ascending order.
    const int64_t passed = m_state.phaseSec - begin;
    m_state.phaseSec = begin + schedule->Intervals; // unless there is one more
    if (const auto* first = schedule->getCellByIndex(0)) m_state.phaseHoldSec = first->OccupiedTime;
    for (const auto* phase : schedule->getDataArr()) {
        if (passed >= phase->FightingTime) continue;
        m_state.phaseSec = begin + phase->FightingTime;
        m_state.phaseHoldSec = phase->OccupiedTime;
        break;
    }
}

// Picks the first lead that still fits, so the table must list the longest first. With leads of
// 3600 and 600 and 1000 seconds left, the notice comes 600 before the opening; with 500 left, at
// the opening itself.
std::pair<int64_t, int64_t> CEmpireBattleManager::getNextNotiTime(Target target) const
{
    const int64_t opening = getNextOpenTime(target), left = opening - SSTimer::getServerTime();
    for (const int lead : CGlobalConfig::singleton().DominionAction.NoticeTime)
        if (lead < left - 1) return {opening, opening - lead};
    return {opening, opening};
}

void CEmpireBattleManager::announceOpening()
{
    // References into m_state.notice: they change when it is filled or emptied below, so left and
    // lastNoticeSec must be taken before it is reset.
    auto& [opening, noticeSec] = m_state.notice;
    if (!opening) {
        const auto next = getNextNotiTime(Target::Capital);
        // In the second of the opening the same pair comes back, and lastNoticeSec keeps it from
        // being announced again.
        if (!next.first || next.second == m_state.lastNoticeSec) return;
        m_state.notice = next;
    }
    if (SSTimer::getServerTime() < noticeSec) return;
    const int64_t left = opening - SSTimer::getServerTime();
    m_state.lastNoticeSec = noticeSec;
    m_state.notice = {};
    // The notice tells the time really left, rounded up to minutes: 61 seconds are 2, 600 are 10.
    // Five seconds or more after the opening it is dropped.
    if (left > -kTooLateSec)
        CMarqueeManager::singleton().pushNotice(
            {.text =
                 left > 0 ? tr("domain_war_broadcast_1", (left + 59) / 60) : tr("domain_war_broadcast_2")});
}

MADE_HERE(CEmpireBattleManager);
