#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Logic/Tip.h"

// Tells the player when the server says nothing to what he has ordered. Any of the answers will do.
//   static constexpr char kNoAnswer[] = "march_no_answer";
//   using DepartureWatch = AnswerWatch<kNoAnswer, CMSG_NOTIFY_OWNER_MARCH, CMSG_SYSTEM_MESSAGE>;
template <const char* kText, class... Answers>
class AnswerWatch final : public Manager<AnswerWatch<kText, Answers...>> {
public:
    static constexpr bool kMadeInOwnFile = false; // it has none
    void init() { this->receive(&AnswerWatch::template onAnswer<Answers>...); }
    void OnGameReloaded() override { m_asked.end(); }
    void begin() { m_asked.begin(); }
    bool isRunning() const { return m_asked.isRunning(); }

private:
    template <class M>
    void onAnswer(const M&)
    {
        m_asked.end();
    }
    Pending m_asked{[] { showTip({kText}); }};
};
