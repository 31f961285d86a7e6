#include "Logic/Wife/WifeDataManager.h"

#include "Config/Xml/Wife.h"

#include <ctime>
#include <numeric>

static constexpr int kUnknownZone = 127, kScheduleType = 1, kStartGame = 1;

void WifeDataManager::init()
{
    using Self = WifeDataManager;
    receive(
        &Self::onWifeInfo, &Self::onOffsetTime, &Self::onSchedule, &Self::onTouched, &Self::onDateAnswer,
        &Self::onGameStarted, &Self::onGamePaid, &Self::onBubbles);
}

// What is known

int WifeDataManager::getWifeImpressionID(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return known ? known->impressionLevel : 0;
}

int WifeDataManager::getExpOfLevel(int wife) const
{
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    const int level = getWifeImpressionID(wife);
    const auto* cell = row && size_t(level) < row->getDataArr().size() ? row->getCellByKey(level) : nullptr;
    return cell ? cell->Exp : 0;
}

bool WifeDataManager::canEarnByTouch(int wife) const
{
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    const auto* known = getWifeInfoByID(wife);
    return row && known && known->todayTouchCount < row->Touch;
}

int WifeDataManager::getDailyDialogID(int wife) const
{
    if (const auto* known = getWifeInfoByID(wife))
        for (const auto& offer : known->dailyDialogs)
            if (!std::ranges::count(known->answeredDialogIds, offer.dialogId) && offer.time > 0 &&
                offer.time <= SSTimer::getServerTime())
                return offer.dialogId;
    return 0;
}

int WifeDataManager::getDateCountLeft(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return known ? known->dateCountFree + known->dateCountBought : 0;
}

bool WifeDataManager::isGetDateEndByID(int wife, int ending) const
{
    const auto* known = getWifeInfoByID(wife);
    return known && std::ranges::count(known->completeDates, ending, &WifeCompleteDateInfo::resultId);
}

// Their day

static int deviceHoursEast()
{
    const time_t now = time_t(SSTimer::getServerTime());
    return localtime(&now)->tm_gmtoff / 3600;
}

int WifeDataManager::hoursEast() const
{
    return m_state.timeZone == kUnknownZone ? deviceHoursEast() : m_state.timeZone;
}

WifeDataManager::TimeOfDay WifeDataManager::getTimeOfDay() const
{
    const int64_t hour = (SSTimer::getServerTime() + hoursEast() * 3600) % 86400 / 3600;
    int now = kEvening; // also before the morning
    for (const int time : {kMorning, kNoon, kAfternoon, kEvening})
        if (const auto* row = Wife_scheduleXml::singleton().getCellByKey(1, time);
            row && hour >= row->Time_hour)
            now = time;
    return TimeOfDay(now);
}

int WifeDataManager::getSceneTypeByTime(int timeOfDay, int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    const auto* place = known ? lookUp(known->curSchedule, uint8_t(timeOfDay)) : nullptr;
    return place ? int(*place) : int(kParlour);
}

// Games

static int playsToday(const WifeInfo& wife)
{
    return std::accumulate(wife.playCounts.begin(), wife.playCounts.end(), 0, [](int sum, const auto& entry) {
        return sum + entry.second;
    });
}

int WifeDataManager::getPlayGameGoldNum(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    const auto prices = Wife_game_refreshXml::singleton().getDataArr();
    if (!known || playsToday(*known) <= 0 || prices.empty()) return 0;
    size_t paid = 0;
    for (const auto& [id, other] : m_state.wives)
        paid += std::max(playsToday(other) - 1, 0);
    return prices[std::min(paid, prices.size() - 1)]->CostNew;
}

void WifeDataManager::requestPlay(int wife) const
{
    if (getPlayGameGoldNum(wife) > 0)
        send(CMSG_WIFE_GOLD_ADD_COUNT_NEW_REQUEST{.wifeId = wife, .scheduleType = kScheduleType});
    else
        send(CMSG_WIFE_START_GAME_REQUEST{.wifeId = wife, .scheduleType = kScheduleType});
}

void WifeDataManager::countGame(int wife)
{
    if (auto* known = lookUp(m_state.wives, wife)) {
        ++known->playCounts[kScheduleType];
        ++known->gameCounts[kStartGame];
    }
    gameStarted(wife);
    wifeChanged(wife);
}

void WifeDataManager::requestPickBubble(int wife, int score) const
{
    send(CMSG_WIFE_PRICK_BUBBLE_NUM_REQUEST{.wifeId = wife, .count = score});
}

void WifeDataManager::onBubbles(const CMSG_WIFE_PRICK_BUBBLE_NUM_RETURN& m)
{
    ++m_state.seed;
    setImpressionData(m);
    SGameReward reward{m.wifeId, m.impressionGain, {m.rewards.begin(), m.rewards.end()}};
    reward.items.insert(reward.items.end(), m.extraRewards.begin(), m.extraRewards.end());
    gameRewarded(reward);
}

// Requests and answers

void WifeDataManager::requestWifeOffsetTime(int8_t hoursEast) const
{
    send(CMSG_WIFE_CLIENT_OFFSET_TIME_REQUEST{.timeZone = hoursEast});
}

void WifeDataManager::requestTouch(int wife, Touch place) const
{
    send(CMSG_WIFE_TOUCH_REQUEST{.wifeId = wife, .touchPart = place});
}

void WifeDataManager::requestDateAnswer(int wife, int line, int choice, bool again)
{
    send(CMSG_WIFE_DATE_ANSWER_REQUEST{
        .wifeId = wife, .appointmentId = line, .choice = choice, .dateUniqueId = m_lastDate, .flag = again});
}

void WifeDataManager::cutDateCount(int wife, int dates)
{
    auto* known = lookUp(m_state.wives, wife);
    if (!known) return;
    ++m_lastDate;
    const int free = std::min(dates, known->dateCountFree);
    known->dateCountFree -= free;
    known->dateCountBought = std::max(0, known->dateCountBought - (dates - free));
    known->dateDoneCount += dates;
    wifeChanged(wife);
}

void WifeDataManager::setImpressionData(const auto& m)
{
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known) return;
    known->impressionLevel = m.impressionLevel;
    known->impressionValue = m.impressionValue;
    known->todayImpression += m.impressionGain;
    wifeChanged(m.wifeId);
    if (m.impressionGain > 0) favourGained(m.wifeId, m.impressionGain);
}

void WifeDataManager::onTouched(const CMSG_WIFE_TOUCH_RETURN& m)
{
    if (auto* known = lookUp(m_state.wives, m.wifeId)) {
        known->touchValue = m.touchValue;
        ++known->touchTotal;
        known->todayTouchCount += m.impressionGain > 0;
    }
    setImpressionData(m);
}

void WifeDataManager::onDateAnswer(const CMSG_WIFE_DATE_ANSWER_RETURN& m)
{
    dateAnswered(m); // first: whoever shows the ending asks whether it is a new one
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known || m.rewards.empty() || isGetDateEndByID(m.wifeId, m.resultId)) return;
    known->completeDates.push_back({m.resultId, SSTimer::getServerTime()});
    wifeChanged(m.wifeId);
}

void WifeDataManager::onWifeInfo(const CMSG_SYNC_WIFE_INFO& m)
{
    for (const auto& wife : m.wives)
        m_state.wives[wife.wifeId] = wife;
    m_state.seed = m.seedId;
    m_state.timeZone = m.timeZone;
    m_state.isLocked = m.playGameLock;
    if (m.timeZone == kUnknownZone) requestWifeOffsetTime(int8_t(deviceHoursEast()));
    wifeChanged(0);
}

void WifeDataManager::onOffsetTime(const CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN& m)
{
    m_state.timeZone = m.timeZone;
    m_state.isLocked = m.playGameLock;
    offsetTimeSet();
    wifeChanged(0);
}

void WifeDataManager::onSchedule(const CMSG_WIFE_REFRESH_SCHEDULE_RETURN& m)
{
    m_state.isLocked = m.playGameLock;
    for (auto& [id, wife] : m_state.wives)
        wife.curSchedule = wife.nextSchedule, wife.playCounts.clear();
    wifeChanged(0);
}
