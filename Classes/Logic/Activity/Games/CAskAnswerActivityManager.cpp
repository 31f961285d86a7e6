#include "Logic/Activity/Games/CAskAnswerActivityManager.h"

#include "Base/DateTime.h"
#include "Base/Plausible.h"
#include "Engine/Core/MadeHere.h"
#include "Engine/Core/Random.h"
#include "Logic/Activity/CActivityManager.h"

void CAskAnswerActivityManager::init()
{
    using Self = CAskAnswerActivityManager;
    receive(&Self::onTimes, &Self::onExam, &Self::onAnswer);
}

static const Question_baseXml::Cell* examRow()
{
    return Question_baseXml::singleton().getCellByKey(1);
}

unsigned CAskAnswerActivityManager::GetAskAnswerActivityId()
{
    return examRow() ? unsigned(examRow()->ActivityID) : 0;
}

int CAskAnswerActivityManager::getNeedCastleLv()
{
    return examRow() ? examRow()->CastalLv : 0;
}

// When

int CAskAnswerActivityManager::getDay() const
{
    const auto round = m_state.times.now();
    const int64_t day = (SSTimer::getServerTime() - round.begin) / kDaySec;
    return round.isRunning() && day < kDays ? int(day) : -1;
}

int64_t CAskAnswerActivityManager::getDayEnd() const
{
    return m_state.times.now().begin + (getDay() + 1) * kDaySec;
}

EventTimes::Round CAskAnswerActivityManager::getRound() const
{
    auto round = m_state.times.now();
    if (getDay() >= 0) round.changesAt = std::min(round.changesAt, getDayEnd());
    return round;
}

void CAskAnswerActivityManager::awaitHour()
{
    const int64_t now = SSTimer::getServerTime(), begin = m_state.times.now().begin;
    m_state.clock.reset();
    if (!now) { // it comes after the first events
        m_state.clock = awaitNextPhase({}, [this] { awaitHour(); });
        return;
    }
    if (getDay() < 0 && begin <= now) return;
    const int64_t end = getDay() < 0 ? begin : getDayEnd();
    m_state.clock = DelayCaller::create([this] {
        request_CMSG_ASK_MODULE_INFO_REQUEST();
        awaitHour();
    });
    m_state.clock->start(plausible(now < end - kHourSec ? end - kHourSec - now : end - now) * 1000);
}

// The days

int CAskAnswerActivityManager::typeOf(int day)
{
    static constexpr int kTypes[kDays] = {1, 1, 2, 2, 3};
    return day >= 0 && day < kDays ? kTypes[day] : 0;
}

CAskAnswerActivityManager::Outcome CAskAnswerActivityManager::getOutcome(int day) const
{
    const int today = getDay();
    if (today < 0 || day > today) return Outcome::Later;
    if (day == today) return Outcome::Today;
    return m_state.exam.examFlags >> day & 1 ? Outcome::Passed : Outcome::Failed;
}

bool CAskAnswerActivityManager::isLocked(int day) const
{
    const auto bothFailed = [this](int first) {
        return getOutcome(first) == Outcome::Failed && getOutcome(first + 1) == Outcome::Failed;
    };
    return (day >= 2 && bothFailed(0)) || (day >= 4 && bothFailed(2));
}

CAskAnswerActivityManager::Status CAskAnswerActivityManager::getStatus() const
{
    enum { kRunning = 1, kFinished = 2 };
    const int day = getDay();
    const auto& exam = m_state.exam;
    if (day < 0) return Status::None;
    if (isLocked(day)) return Status::Locked;
    const int64_t lastHour = getDayEnd() - kHourSec;
    const bool isOfToday = exam.examStartTime > getDayEnd() - kDaySec;
    if (!exam.examStartTime) // the first one takes its time
        return SSTimer::getServerTime() < lastHour ? Status::CanStart : Status::TooLate;
    if (!isOfToday) return Status::CanStart;
    if (exam.examState == kRunning) return Status::Running;
    if (exam.examState != kFinished) return Status::CanStart;
    return exam.examFlags >> day & 1 ? Status::Passed : Status::Failed;
}

// Exams

const Question_rewardXml::Head* CAskAnswerActivityManager::getRules(int type)
{
    return Question_rewardXml::singleton().getHeadByKey(type);
}

static const Question_rewardXml::Cell* rewardRow(int type, int number) // whose range has it
{
    if (const auto* rules = CAskAnswerActivityManager::getRules(type))
        for (const auto* row : rules->getDataArr())
            if (row->score.size() >= 2 && row->score[0] <= number && number <= row->score[1]) return row;
    return nullptr;
}

int CAskAnswerActivityManager::getCurCountDownMaxTime(int type, int question)
{
    constexpr int kUsualSec = 15;
    const auto* row = rewardRow(type, question);
    return row ? row->time : kUsualSec;
}

std::vector<NumberValue> CAskAnswerActivityManager::getRewardItems(int type, int rightAnswers)
{
    std::vector<NumberValue> items;
    if (const auto* row = rewardRow(type, rightAnswers))
        for (const auto& [item, count] : row->reward)
            items.push_back({item, count});
    return items;
}

const CAskAnswerActivityManager::Question* CAskAnswerActivityManager::getQuestion(int index) const
{
    const auto* rules = getRules(getCurStageType());
    const auto& ids = m_state.exam.questionIds;
    if (!rules || index < 0 || index >= int(ids.size())) return nullptr;
    return Question_taskXml::singleton().getCellByKey(rules->questionID, ids[size_t(index)]);
}

void CAskAnswerActivityManager::request_CMSG_ASK_MODULE_START_REQUEST()
{
    CMSG_ASK_MODULE_START_REQUEST request;
    const auto* rules = getRules(getCurStageType());
    const auto* set = rules ? Question_taskXml::singleton().getHeadByKey(rules->questionID) : nullptr;
    if (set && getStatus() == Status::CanStart) {
        for (const auto* question : set->getDataArr())
            request.questionIds.push_back(int16_t(question->list));
        std::ranges::shuffle(request.questionIds, randomEngine());
        if (int(request.questionIds.size()) > rules->maxtask)
            request.questionIds.resize(size_t(std::max(0, rules->maxtask)));
        m_state.isBeginning = true;
    }
    send(request);
}

void CAskAnswerActivityManager::request_CMSG_ASK_MODULE_ANSWER_REQUEST(int question, int answer)
{
    m_state.question = question;
    m_state.answer = answer;
    m_state.mark.end();
    m_state.mark.begin();
    send(CMSG_ASK_MODULE_ANSWER_REQUEST{
        .questionId = int16_t(question), .answer = int16_t(answer), .answerTime = SSTimer::getServerTime()});
}

int CAskAnswerActivityManager::getUnmarkedAnswer(int question) const
{
    return question == m_state.question && m_state.mark.isRunning() ? m_state.answer : 0;
}

// What the server tells

void CAskAnswerActivityManager::onTimes(const CMSG_SYNC_ASK_ANSWER_ACTION& m)
{
    constexpr int64_t kEverSec = int64_t(1) << 38;
    m_state.times = {
        .begin = m.beginTime,
        .end = m.endTime,
        .roundSec = m.roundDuration,
        .pauseSec = m.roundInterval,
        .beforeSec = kEverSec};
    CActivityManager::SActionInfo info{
        .activityId = GetAskAnswerActivityId(), .firstRoundTime = m.beginTime, .endTime = m.endTime};
    if (const auto* notices = Question_baseXml::singleton().getCellByIndex(0)) { // whatever its number
        info.startNoticeMinutes.assign(notices->NoticeTimeStart.begin(), notices->NoticeTimeStart.end());
        info.endNoticeMinutes.assign(notices->NoticeTimeEnd.begin(), notices->NoticeTimeEnd.end());
    }
    CActivityManager::singleton().insertAction(
        info,
        {.round = [this] { return getRound(); },
         .isOpen = [] { return false; }, // its page tells whether there is an exam
         .clock = [this]() -> CActivityManager::Clock {
             return {getDay() < 0 ? "Sage_list_time_text2" : "Sage_list_time_text"};
         }});
    awaitHour();
    changed();
}

void CAskAnswerActivityManager::onExam(const CMSG_ASK_MODULE_INFO& m)
{
    m_state.exam = m;
    changed();
    // An earlier answer may come in between: then the exam hasn't begun yet.
    if (getStatus() == Status::Running && std::exchange(m_state.isBeginning, false)) begun();
}

void CAskAnswerActivityManager::onAnswer(const CMSG_ASK_MODULE_ANSWER_RETURN& m)
{
    answered(m);
    if (m.questionId == m_state.question) m_state.mark.end();
}

MADE_HERE(CAskAnswerActivityManager);
