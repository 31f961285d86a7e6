#pragma once
#include "Logic/Pending.h"

#include <deque>

// Orders that count with what the one before them leaves: each goes out when that one is answered, and none is lost.
class InTurn {
public:
    explicit InTurn(std::function<void()> gaveUp = [] {})
        : m_asked([this, gaveUp = std::move(gaveUp)] { gaveUp(), answered(); })
    {
    }
    InTurn(const InTurn&) = delete;
    // `send` says whether it has sent anything: he may lack something by then.
    void add(std::function<bool()> send)
    {
        m_waiting.push_back(std::move(send));
        sendNext();
    }
    void answered()
    {
        m_asked.end();
        sendNext();
    }
    void clear()
    {
        m_waiting.clear();
        m_asked.end();
    }
    bool isRunning() const { return m_asked.isRunning(); }

private:
    void sendNext()
    {
        while (!m_waiting.empty() && m_asked.begin()) {
            const auto send = std::move(m_waiting.front());
            m_waiting.pop_front();
            if (!send()) m_asked.end();
        }
    }
    std::deque<std::function<bool()>> m_waiting;
    Pending m_asked;
};
