#pragma once
#include "Base/NumberValue.h"

#include <algorithm>
#include <cstdint>
#include <vector>

// Rewards that wait along a way: boxes at scores, spins, days or levels. The server keeps a bit for each that is taken.
struct RewardStep {
    enum State { Locked, Ready, Taken } state = Locked;
    int id = 0;       // from 1: what requests and answers call it; its bit is that number
    int64_t mark = 0; // what has to be reached
    std::vector<NumberValue> rewards;
    bool isMailed = false; // nobody has to open it
};

// Steps that the player takes, where the server answers with its bits only.
class AskedSteps {
public:
    void ask(int id) { m_asked |= uint64_t(1) << (id - 1); }
    std::vector<int> given(uint64_t takenBits); // of those asked for, once
private:
    uint64_t m_asked = 0;
};

// The lowest first, whatever the order of the table.
class RewardSteps {
public:
    static constexpr uint64_t kByMail = ~uint64_t(0); // nobody takes them: they come when they are reached
    RewardSteps(int64_t reached = 0, uint64_t takenBits = 0) : m_reached(reached), m_taken(takenBits) {}
    template <class Items> // of a table or a message: an item and how many
    void add(int id, int64_t mark, const Items& items)
    {
        RewardStep step{.id = id, .mark = mark, .isMailed = m_taken == kByMail};
        for (const auto& [item, count] : items)
            step.rewards.push_back({int32_t(item), int32_t(count)});
        const bool hasBit = id >= 1 && id <= 64; // else nobody can ask for it
        const bool isTaken = step.isMailed ? m_reached >= mark : hasBit && m_taken >> (id - 1) & 1;
        step.state = isTaken              ? RewardStep::Taken
            : hasBit && m_reached >= mark ? RewardStep::Ready
                                          : RewardStep::Locked;
        m_steps.insert(std::ranges::upper_bound(m_steps, mark, {}, &RewardStep::mark), std::move(step));
    }
    template <class Items> // of rows that the server counts: the first one added is 1
    void add(int64_t mark, const Items& items)
    {
        add(int(m_steps.size()) + 1, mark, items);
    }
    const std::vector<RewardStep>& all() const& { return m_steps; }
    std::vector<RewardStep> all() && { return std::move(m_steps); } // of one that nobody keeps
    RewardSteps first(size_t most) const
    {
        RewardSteps some = *this;
        if (some.m_steps.size() > most) some.m_steps.resize(most);
        return some;
    }
    const RewardStep* find(int id) const;
    bool isReady(int id) const;
    int64_t reached() const { return m_reached; }
    int countReady() const; // for the red dot
    float percent() const;  // of a bar on which the steps stand at equal distances, the last one at its end
    const RewardStep* next() const; // the first that is not taken; null: none is left

private:
    int64_t m_reached;
    uint64_t m_taken;
    std::vector<RewardStep> m_steps;
};
