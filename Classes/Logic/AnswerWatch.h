#pragma once
#include "Logic/Manager.h"
#include "Logic/Pending.h"
#include "Logic/Tip.h"

// Tells the player when the server says nothing to what he has ordered. Any of the answers will do, unless the line has
// broken since: the same messages tell then how all stands, and the order may be lost.
//   static constexpr char kNoAnswer[] = "march_no_answer";
//   using DepartureWatch = AnswerWatch<kNoAnswer, CMSG_NOTIFY_OWNER_MARCH, CMSG_SYSTEM_MESSAGE>;
template <const char* kText, class... Answers>
class AnswerWatch final : public Manager<AnswerWatch<kText, Answers...>>, public IMessageListener {
public:
    static constexpr bool kMadeInOwnFile = false; // it has none
    void init()
    {
        this->receive(&AnswerWatch::template onAnswer<Answers>...);
        this->join(MessageSubject::singleton(), this);
    }
    void OnGameReloaded() override { m_asked.end(); }
    void onConnectClose() override { m_isLineLost = true; }
    void begin(bool isSent) // false: the line was gone by then
    {
        if (m_asked.begin()) m_isLineLost = false;
        m_isLineLost |= !isSent;
    }
    bool isRunning() const { return m_asked.isRunning(); }
    bool isLost() const { return m_isLineLost; }

private:
    template <class M>
    void onAnswer(const M&)
    {
        if (!m_isLineLost) m_asked.end();
    }
    bool m_isLineLost = false;
    Pending m_asked{[] { showTip({kText}); }};
};
