#include "Logic/Wife/WifeDataManager.h"

#include "App/AFAppEvent.h"
#include "Base/DateTime.h"
#include "Base/Plausible.h"
#include "Config/Xml/Wife.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CBuildingDataManager.h"

#include <ctime>

static constexpr int kUnknownZone = 127;

void WifeDataManager::init()
{
    using Self = WifeDataManager;
    receive(
        &Self::onWifeInfo, &Self::onMsgNewWifeInfo, &Self::onOffsetTime, &Self::onSchedule, &Self::onModified,
        &Self::onTouched, &Self::onAnswered, &Self::onGift, &Self::onDailyAward, &Self::onQuestions,
        &Self::onDressed, &Self::onDressUnlocked);
    brokenOffDate.init();
    initDates();
    initGames();
    initHunt();
    listen(wifeChanged, [this](int) { awaitQuestion(); });
    listen(CGameLogic::singleton().userInfoComplete, [this] { reconnected(); });
    listen(CBuildingDataManager::singleton().buildingChanged, [this](int) {
        for (auto& [id, wife] : m_state.wives)
            setPaidAppearanceID(wife);
    });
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
                offer.time <= SSTimer::getServerTime() &&
                Wife_dialogueXml::singleton().getCellByKey(wife, offer.dialogId))
                return offer.dialogId;
    return 0;
}

int WifeDataManager::getDailyDialogNum() const
{
    return int(std::ranges::count_if(
        m_state.wives, [this](const auto& wife) { return getDailyDialogID(wife.first) != 0; }));
}

bool WifeDataManager::hasDailyAward(int wife) const
{
    const auto awards = Wife_dailyXml::singleton().getDataArr();
    return std::any_of(awards.begin(), awards.end(), [&](const auto* award) {
        return getDailyFavorState(wife, award->ID) == Award::Ready;
    });
}

WifeDataManager::Award WifeDataManager::getDailyFavorState(int wife, int award) const
{
    const auto* known = getWifeInfoByID(wife);
    const auto* row = Wife_dailyXml::singleton().getCellByKey(award);
    if (known && known->dailyAwardIds.contains(award)) return Award::Taken;
    return known && row && known->todayImpression >= row->EXPAdd ? Award::Ready : Award::TooEarly;
}

int64_t WifeDataManager::getUsefulFavour(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    const auto* row = WifeXml::singleton().getHeadByKey(wife);
    if (!known || !row) return 0;
    int64_t toHighest = -known->impressionValue, toLastAward = 0;
    for (size_t level = size_t(known->impressionLevel); level < row->getDataArr().size(); ++level)
        if (const auto* cell = row->getCellByKey(int(level))) toHighest += cell->Exp;
    for (const auto* award : Wife_dailyXml::singleton().getDataArr())
        toLastAward = std::max<int64_t>(toLastAward, award->EXPAdd - known->todayImpression);
    return std::max(toHighest, toLastAward);
}

std::vector<int> WifeDataManager::getWifeImpressionBuff() const
{
    std::vector<int> buffs;
    for (const auto& [id, wife] : m_state.wives)
        if (const auto* row = WifeXml::singleton().getCellByKey(id, wife.impressionLevel))
            buffs.insert(buffs.end(), row->BuffEffect.begin(), row->BuffEffect.end());
    return buffs;
}

// Dresses

int WifeDataManager::getSuitIDByWifeID(int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return known ? known->appearanceId : 0;
}

bool WifeDataManager::getLockBySuitID(int wife, int suit) const
{
    const auto* known = getWifeInfoByID(wife);
    return known && known->unlockedAppearances.contains(uint8_t(suit));
}

void WifeDataManager::setPaidAppearanceID(WifeInfo& wife) const
{
    enum { kCastleLevel = 1, kFavour };
    const auto* row = Wife_wardrobeXml::singleton().getHeadByKey(wife.wifeId);
    if (!row) return;
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    for (const auto* suit : row->getDataArr()) {
        const int has = suit->Unlock.kind == kCastleLevel ? castle
            : suit->Unlock.kind == kFavour                ? wife.impressionLevel
                                                          : 0;
        if (has && has >= suit->Unlock.threshold) wife.unlockedAppearances.insert(uint8_t(suit->Suit));
    }
}

void WifeDataManager::requestChangeAppearance(int wife, int suit) const
{
    send(CMSG_WIFE_CHANGE_APPEARANCE_REQUEST{.wifeId = wife, .appearanceId = suit});
}

void WifeDataManager::onDressed(const CMSG_WIFE_CHANGE_APPEARANCE_RETURN& m)
{
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known) return;
    known->appearanceId = m.appearanceId;
    wifeChanged(m.wifeId);
}

void WifeDataManager::onDressUnlocked(const CMSG_WIFE_UNLOCK_APPEARANCE_RETURN& m)
{
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known) return;
    known->appearanceId = m.appearanceId;
    known->unlockedAppearances.insert(uint8_t(m.appearanceId));
    wifeChanged(m.wifeId);
}

// Their day

int8_t WifeDataManager::deviceHoursEast()
{
    const time_t now = time_t(SSTimer::getServerTime());
    return int8_t(localtime(&now)->tm_gmtoff / kHourSec);
}

int WifeDataManager::hoursEast() const
{
    return m_state.timeZone == kUnknownZone ? deviceHoursEast() : m_state.timeZone;
}

static constexpr auto kTimes = {
    WifeDataManager::kMorning, WifeDataManager::kNoon, WifeDataManager::kAfternoon,
    WifeDataManager::kEvening};

static int64_t beginOf(WifeDataManager::TimeOfDay time) // in seconds of the day
{
    static constexpr int kUsual[] = {8, 11, 14, 19}; // where the table has no hour
    const auto* row = Wife_scheduleXml::singleton().getCellByKey(1, time);
    return (row ? row->Time_hour : kUsual[time - WifeDataManager::kMorning]) * kHourSec;
}

int64_t WifeDataManager::secondOfDay() const
{
    return (SSTimer::getServerTime() + hoursEast() * kHourSec) % kDaySec;
}

WifeDataManager::TimeOfDay WifeDataManager::getTimeOfDay() const
{
    TimeOfDay now = kEvening; // also before the morning
    for (const TimeOfDay time : kTimes)
        if (secondOfDay() >= beginOf(time)) now = time;
    return now;
}

int64_t WifeDataManager::getNextRefreshSceneTime() const
{
    int64_t next = beginOf(kMorning) + kDaySec;
    for (const TimeOfDay time : kTimes)
        if (beginOf(time) > secondOfDay()) next = std::min(next, beginOf(time));
    return next - secondOfDay();
}

int WifeDataManager::getSceneTypeByTime(int timeOfDay, int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return known ? lookUp(known->curSchedule, uint8_t(timeOfDay), kParlour) : int(kParlour);
}

int WifeDataManager::getNextSceneTypeByTime(int timeOfDay, int wife) const
{
    const auto* known = getWifeInfoByID(wife);
    return known ? lookUp(known->nextSchedule, uint8_t(timeOfDay), kParlour) : int(kParlour);
}

int64_t WifeDataManager::getNextRefreshTime() const
{
    return std::max<int64_t>(0, m_state.nextSchedule - SSTimer::getServerTime());
}

void WifeDataManager::requestModifySchedule(int wife, TimeOfDay time, Place place) const
{
    send(CMSG_WIFE_MODIFY_SCHEDULE_REQUEST{
        .wifeId = wife, .timeSlot = uint8_t(time), .scene = uint8_t(place)});
}

void WifeDataManager::onModified(const CMSG_WIFE_MODIFY_SCHEDULE_RETURN& m)
{
    auto* known = lookUp(m_state.wives, m.wifeId);
    if (!known) return;
    known->nextSchedule[m.timeSlot] = m.scene;
    wifeChanged(m.wifeId);
}

void WifeDataManager::waitForSchedule(int64_t nextSec)
{
    m_state.nextSchedule = nextSec;
    m_state.schedule.await(nextSec, [this] { send(CMSG_WIFE_REFRESH_SCHEDULE_REQUEST{}); });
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

void WifeDataManager::requestAnswer(int wife, int question, int answer) const
{
    send(CMSG_WIFE_ANSWER_REQUEST{.wifeId = wife, .dialogId = question, .answer = answer});
}

void WifeDataManager::requestSendGift(int wife, int item, int count) const
{
    send(CMSG_WIFE_SEND_GIFT_REQUEST{.wifeId = wife, .itemId = item, .count = count});
}

void WifeDataManager::requestGetDailyAward(int wife, int award) const
{
    send(CMSG_WIFE_GET_DAILY_AWARD_REQUEST{.wifeId = wife, .awardId = award});
}

void WifeDataManager::setImpressionData(int wife, int level, int points, int gained)
{
    auto* known = lookUp(m_state.wives, wife);
    if (!known) return;
    const bool isRaised = level > known->impressionLevel;
    known->impressionLevel = level;
    known->impressionValue = points;
    known->todayImpression += gained;
    AFAppEvent::singleton().WifeImpressionLv(wife, level);
    if (isRaised) setPaidAppearanceID(*known);
    wifeChanged(wife);
    if (gained > 0) favourGained(wife, gained);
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

// Her questions

void WifeDataManager::onAnswered(const CMSG_WIFE_ANSWER_RETURN& m)
{
    if (auto* known = lookUp(m_state.wives, m.wifeId)) {
        known->answeredDialogIds.push_back(m.dialogId);
        ++known->answeredDialogTotal;
        scheduleQuestion(*known);
    }
    setImpressionData(m);
    if (!m.rewards.empty()) itemsGot({m.rewards.begin(), m.rewards.end()});
}

void WifeDataManager::scheduleQuestion(WifeInfo& wife) const
{
    const auto* row = WifeXml::singleton().getHeadByKey(wife.wifeId);
    const auto isNext = [&](const WifeDialogInfo& question) {
        return !question.time && !std::ranges::count(wife.answeredDialogIds, question.dialogId);
    };
    const auto next = std::ranges::find_if(wife.dailyDialogs, isNext);
    if (row && next != wife.dailyDialogs.end()) next->time = SSTimer::getServerTime() + row->Dialogue;
}

void WifeDataManager::awaitQuestion()
{
    const int64_t now = SSTimer::getServerTime();
    std::vector<EventTimes::Round> changes = {{.changesAt = now + getNextRefreshSceneTime()}};
    for (const auto& [id, wife] : m_state.wives)
        for (const auto& question : wife.dailyDialogs)
            if (question.time > now) changes.push_back({.changesAt = question.time});
    m_state.question = awaitNextPhase(changes, [this] { wifeChanged(0); });
}

void WifeDataManager::requestRandomDialogue() const
{
    if (!m_state.wives.empty())
        send(CMSG_WIFE_GET_RANDOM_DIALOGUE_REQUEST{.wifeId = m_state.wives.begin()->first});
}

void WifeDataManager::onQuestions(const CMSG_WIFE_GET_RANDOM_DIALOGUE_RETURN& m)
{
    for (const auto& offer : m.offers)
        if (auto* known = lookUp(m_state.wives, offer.wifeId)) known->dailyDialogs = offer.dialogs;
    wifeChanged(0);
}

void WifeDataManager::onDailyAward(const CMSG_WIFE_GET_DAILY_AWARD_RETURN& m)
{
    if (auto* known = lookUp(m_state.wives, m.wifeId)) known->dailyAwardIds.insert(m.awardId);
    flyGains(m.rewards); // a dialog would take the taps on the awards beside it
    wifeChanged(m.wifeId);
}

void WifeDataManager::onNewDay()
{
    for (auto& [id, wife] : m_state.wives) {
        wife.todayImpression = wife.dailyValue = wife.todayTouchCount = wife.touchValue = 0;
        wife.dailyAwardIds.clear();
        wife.answeredDialogIds.clear();
        if (const auto* row = WifeXml::singleton().getHeadByKey(id)) wife.dateCountFree = row->Appointment;
    }
    m_state.hunt.freeUsed = m_state.hunt.rewardsToday = 0;
    requestRandomDialogue();
    wifeChanged(0);
}

// What the server tells

void WifeDataManager::onWifeInfo(const CMSG_SYNC_WIFE_INFO& m)
{
    for (const auto& wife : m.wives)
        setPaidAppearanceID(m_state.wives[wife.wifeId] = wife);
    m_state.achievements.clear();
    for (const auto& done : m.achievements)
        m_state.achievements[done.achievementId].insert(done.stageId);
    m_state.hunt = {m.huntFreeUsed, m.huntExtraCount, m.huntCountTotal,
                    m.huntScoreSum, m.huntBestScore,  m.huntCountReward};
    m_state.seed = m.seedId;
    waitForSchedule(m.nextScheduleTime);
    m_state.timeZone = m.timeZone;
    m_state.isLocked = m.playGameLock;
    if (m.timeZone == kUnknownZone) requestWifeOffsetTime(deviceHoursEast());
    wifeChanged(0);
}

void WifeDataManager::onMsgNewWifeInfo(const CMSG_SYNC_NEW_WIFE_INFO& m)
{
    setPaidAppearanceID(m_state.wives[m.wife.wifeId] = m.wife);
    wifeChanged(m.wife.wifeId);
}

void WifeDataManager::onOffsetTime(const CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN& m)
{
    m_state.timeZone = m.timeZone;
    m_state.isLocked = m.playGameLock;
    waitForSchedule(m.nextScheduleTime);
    offsetTimeSet();
    wifeChanged(0);
}

void WifeDataManager::onSchedule(const CMSG_WIFE_REFRESH_SCHEDULE_RETURN& m)
{
    m_state.isLocked = m.playGameLock;
    if (m.nextScheduleTime == m_state.nextSchedule) return; // the day isn't over there
    waitForSchedule(m.nextScheduleTime);
    for (auto& [id, wife] : m_state.wives)
        wife.curSchedule = wife.nextSchedule, wife.playCounts.clear();
    wifeChanged(0);
}

MADE_HERE(WifeDataManager);
