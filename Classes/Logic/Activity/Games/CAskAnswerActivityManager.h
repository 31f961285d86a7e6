#pragma once
#include "Config/Xml/Quiz.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Events/AskAnswerMsg.h"

#include <array>

// The quiz: five days with an exam each. The first two are easy, the next two need one of those, the last one needs one
// of either pair. The server marks the answers.
class CAskAnswerActivityManager final : public Manager<CAskAnswerActivityManager> {
public:
    static constexpr int kDays = 5;
    enum class Outcome { Later, Today, Passed, Failed };
    enum class Status { None, CanStart, Running, Passed, Failed, TooLate, Locked }; // of today's exam
    using Question = Question_taskXml::Cell;
    Signal<> changed, begun; // begun: the exam that the player has asked for
    Signal<const CMSG_ASK_MODULE_ANSWER_RETURN&> answered;

    void init();
    void OnGameReloaded() override { m_state = {}; }

    static unsigned GetAskAnswerActivityId();
    static int getNeedCastleLv();
    EventTimes::Round getRound() const; // it changes with each day
    int64_t getBegin() const { return m_state.times.now().begin; }
    int getDay() const; // from 0; -1: none of the five
    Outcome getOutcome(int day) const;
    Status getStatus() const;
    // Questions, answers, and when the present one began
    const CMSG_ASK_MODULE_INFO& getExam() const { return m_state.exam; }

    // Kinds of exams
    static int typeOf(int day);
    int getCurStageType() const { return typeOf(getDay()); }   // 0: there is no exam today
    static const Question_rewardXml::Head* getRules(int type); // null: there is no such exam
    static int getCurCountDownMaxTime(int type, int question); // seconds for that one, from 1
    static std::vector<NumberValue> getRewardItems(int type, int rightAnswers);
    const Question* getQuestion(int index) const; // of the exam; null: it has no more

    void request_CMSG_ASK_MODULE_INFO_REQUEST() const { send(CMSG_ASK_MODULE_INFO_REQUEST{}); }
    void request_CMSG_ASK_MODULE_START_REQUEST();
    static constexpr int kOutOfTime = -1;
    void request_CMSG_ASK_MODULE_ANSWER_REQUEST(int question, int answer);
    int getUnmarkedAnswer(int question) const; // which the player has given; 0: none

private:
    void onTimes(const CMSG_SYNC_ASK_ANSWER_ACTION& m);
    void onExam(const CMSG_ASK_MODULE_INFO& m);
    void onAnswer(const CMSG_ASK_MODULE_ANSWER_RETURN& m);
    bool isLocked(int day) const;
    int64_t getDayEnd() const;
    void awaitHour();
    struct State {
        EventTimes times;
        CMSG_ASK_MODULE_INFO exam;
        bool isBeginning = false; // he has asked for it
        int question = 0, answer = 0;
        Pending mark;         // lost: he may answer again
        DelayCallerPtr clock; // the last hour of a day allows no new exam; then comes the next day
    } m_state;
};

inline CAskAnswerActivityManager& quiz()
{
    return CAskAnswerActivityManager::singleton();
}
