#include "Logic/Activity/RewardSteps.h"

std::vector<int> AskedSteps::given(uint64_t takenBits)
{
    std::vector<int> steps;
    for (int step = 1; step <= 64; ++step)
        if (m_asked & takenBits & uint64_t(1) << (step - 1)) steps.push_back(step);
    m_asked &= ~takenBits;
    return steps;
}

int RewardSteps::countReady() const
{
    return int(std::ranges::count(m_steps, RewardStep::Ready, &RewardStep::state));
}

float RewardSteps::percent() const
{
    std::vector<int64_t> marks;
    for (const auto& step : m_steps)
        marks.push_back(step.mark);
    std::ranges::sort(marks); // a table may have them in any order
    float steps = 0;
    for (int64_t from = 0; const int64_t mark : marks) {
        if (mark > from) steps += std::clamp(float(m_reached - from) / float(mark - from), 0.f, 1.f);
        from = mark;
    }
    return m_steps.empty() ? 0 : 100 * steps / float(m_steps.size());
}

const RewardStep* RewardSteps::next() const
{
    const RewardStep* next = nullptr;
    for (const auto& step : m_steps)
        if (step.state != RewardStep::Taken && (!next || step.mark < next->mark)) next = &step;
    return next;
}
