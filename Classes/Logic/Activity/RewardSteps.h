#pragma once
#include "Base/NumberValue.h"

#include <algorithm>
#include <cstdint>
#include <vector>

// Rewards that wait along a way: boxes at scores, spins, days or levels. The server keeps a bit for each that is taken.
struct RewardStep {
    enum State { Locked, Ready, Taken } state = Locked;
    int64_t mark = 0; // what has to be reached
    std::vector<NumberValue> rewards;
    bool isMailed = false; // nobody has to open it
};

// Bits by the rows' ids, from 1, as bits by their places.
template <class Rows>
uint64_t bitsOfRows(uint64_t byId, const Rows& rows)
{
    uint64_t bits = 0;
    for (size_t row = 0; row < std::min<size_t>(rows.size(), 64); ++row)
        if (const int id = rows[row]->ID; id >= 1 && id <= 64 && byId >> (id - 1) & 1)
            bits |= uint64_t(1) << row;
    return bits;
}

// Steps that the player takes, where the server answers with its bits only.
class AskedSteps {
public:
    void ask(int step) { m_asked |= uint64_t(1) << (step - 1); } // from 1
    std::vector<int> given(uint64_t takenBits);                  // of those asked for, once
private:
    uint64_t m_asked = 0;
};

class RewardSteps {
public:
    static constexpr uint64_t kByMail = ~uint64_t(0); // nobody takes them: they come when they are reached
    RewardSteps(int64_t reached = 0, uint64_t takenBits = 0) : m_reached(reached), m_taken(takenBits) {}
    template <class Items> // of a table or a message: an id and how many
    void add(int64_t mark, const Items& items)
    {
        RewardStep& step = m_steps.emplace_back(RewardStep{.mark = mark, .isMailed = m_taken == kByMail});
        for (const auto& [id, count] : items)
            step.rewards.push_back({int32_t(id), int32_t(count)});
        const bool isTaken = m_steps.size() <= 64 && m_taken >> (m_steps.size() - 1) & 1;
        step.state = m_taken == kByMail && m_reached < mark ? RewardStep::Locked
            : isTaken                                       ? RewardStep::Taken
            : m_reached >= mark                             ? RewardStep::Ready
                                                            : RewardStep::Locked;
    }
    const std::vector<RewardStep>& all() const& { return m_steps; }
    std::vector<RewardStep> all() && { return std::move(m_steps); } // of one that nobody keeps
    RewardSteps first(size_t most) const
    {
        RewardSteps some = *this;
        if (some.m_steps.size() > most) some.m_steps.resize(most);
        return some;
    }
    int64_t reached() const { return m_reached; }
    int countReady() const; // for the red dot
    float percent() const;  // of a bar on which the steps stand at equal distances, the last one at its end
    const RewardStep* next() const; // the first that is not taken; null: none is left

private:
    int64_t m_reached;
    uint64_t m_taken;
    std::vector<RewardStep> m_steps; // by rising mark
};
