#pragma once
#include "Logic/CUserManager.h"

// Lets the people of the city talk: after a while without anything one of them says a line, or asks a question whose right
// answer earns something.
class NpcDialogManager final : public Manager<NpcDialogManager>, public ISSTimerListener {
public:
    enum class Talk { Outside, Waits, Speaks, Asks }; // outside: nobody sees the city
    Signal<> changed;

    void init();
    void OnGameReloaded() override { m_state = {}; }
    void enterMainCityUI();
    void leaveMainCityUI();
    void getNpcReward(bool isRight); // the answer to his question

    Talk getTalk() const { return m_state.talk; }
    const std::string& getNpc() const { return m_state.npc; } // his node on the city's ground
    std::string getLine() const;                              // what he says or asks, as a text id
    struct Question {
        std::string text, answers[2];
        int right = 1; // 1 or 2
    };
    Question getQuestion() const;
    static Question drawQuestion();  // any that suits the castle; for others who ask
    static int getNpcQuestionType(); // by the castle's level

    int onTimeUp(uint64_t lateMs) override; // every second

private:
    void setTalk(Talk talk);
    bool mayAsk() const;
    void chooseNpc(const std::vector<std::string>& names);
    struct State {
        Talk talk = Talk::Outside;
        int idleSec = 0, leftSec = 0, line = 0, questionType = 1;
        bool isInCity = false;
        std::string npc;
    } m_state;
};
