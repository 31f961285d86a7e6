#pragma once
#include "Config/Xml/Solomon.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Protocol/Events/SolomonMsg.h"

// A treasure map for one: a die moves the player from field to field, some bring something, some ask a question. Every map
// that he has crossed is a lap, and some laps buy a reward of his choice. A roll is free now and then, else it costs a coin.
class SolomonManager final : public Manager<SolomonManager> {
public:
    static constexpr int kPage = 23;                   // of the event hub
    static constexpr int kQuestion = 2, kSurprise = 3; // types of fields
    using Rules = SolomonXml::Cell;
    using Field = Solomon_positionXml::Cell;
    using Gains = std::vector<NumberValue>;
    enum class Outcome { Reward, Advance, Bonus, Item, Jump }; // of an answer
    struct Answered {
        Outcome outcome = Outcome::Reward;
        int value = 0; // fields to go on
    };
    Signal<> changed;
    // Who shows them takes what they brought, else it is told at once.
    Signal<int> rolled;               // the die shows so much
    Signal<const Answered&> answered; // the question

    void init();
    void OnGameReloaded() override
    {
        m_state = {};
        m_roll.end();
        m_answer.end();
    }

    static const Rules* getRules() { return SolomonXml::singleton().getCellByIndex(0); }
    static const Solomon_positionXml::Head* getMap(int map)
    {
        return Solomon_positionXml::singleton().getHeadByKey(map);
    }
    bool isUnlock() const;
    int getMapID() const { return m_state.info.mapId; }
    int getPosition() const { return m_state.info.position; } // 0: before the first field
    bool isAnswerDue() const { return m_state.info.answerTag == 1; }
    int getCircleCount() const { return m_state.info.circleCount; }
    int64_t getNextFreeTime() const { return m_state.info.nextFreeTime; }
    bool hasFreeTime() const;
    int getSolomonCoin() const;
    int getRollCount() const { return getSolomonCoin() + hasFreeTime(); }
    bool canTakeReward() const;
    Gains takeRewards() { return std::exchange(m_state.gains, {}); } // of the last roll or answer, once

    void requestSolomonInfo() const { send(CMSG_SOLOMON_INFO_REQUEST{}); }
    bool requestRollDice(); // false: there is no roll left
    void requestAnswerQuestion(bool isRight);
    void requestChooseReward(NumberValue reward);

private:
    void onInfo(const CMSG_SYNC_SOLOMON_INFO& m);
    void onRoll(const CMSG_SOLOMON_ROLL_DICE_RETURN& m);
    void onAnswer(const CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN& m);
    void onAnswerLost();
    void onChoice(const CMSG_SOLOMON_CHOOSE_REWARD_RETURN& m);
    void goOn(int fields); // the one where he stops may ask
    void change();
    struct State {
        CMSG_SYNC_SOLOMON_INFO info;
        Gains gains;
        std::map<int, int> chosen; // counts by item, as they were offered
        DelayCallerPtr clock;
    } m_state;
    Pending m_roll, m_answer{[this] { onAnswerLost(); }};
};
