/*
 * Matches the server's bits with the steps that were asked for, and answers questions about a list
 * of steps. That list is sorted by mark, which percent() and next() rely on.
 */
#include "Logic/Activity/RewardSteps.h"

std::vector<int> AskedSteps::given(uint64_t takenBits)
{
    std::vector<int> steps;
    for (int step = 1; step <= 64; ++step)
        if (m_asked & takenBits & uint64_t(1) << (step - 1)) steps.push_back(step);
    // Only answered steps are forgotten; the others wait for later bits.
    m_asked &= ~takenBits;
    return steps;
}

const RewardStep* RewardSteps::find(int id) const
{
    const auto step = std::ranges::find(m_steps, id, &RewardStep::id);
    return step == m_steps.end() ? nullptr : &*step;
}

bool RewardSteps::isReady(int id) const
{
    const RewardStep* step = find(id);
    return step && step->state == RewardStep::Ready;
}

int RewardSteps::countReady() const
{
    return int(std::ranges::count(m_steps, RewardStep::Ready, &RewardStep::state));
}

float RewardSteps::percent() const
{
    float steps = 0;
    for (int64_t from = 0; const auto& step : m_steps) {
        // Each step fills an equal share. With marks 10 and 30 and 20 reached, the first counts 1
        // and the second 10/20, so the bar stands at 75.
        steps += step.mark > from ? std::clamp(float(m_reached - from) / float(step.mark - from), 0.f, 1.f)
                                  : float(m_reached >= step.mark); // two at the same mark
        from = step.mark;
    }
    return m_steps.empty() ? 0 : 100 * steps / float(m_steps.size());
}

const RewardStep* RewardSteps::next() const
{
    const auto next =
        std::ranges::find_if(m_steps, [](const RewardStep& step) { return step.state != RewardStep::Taken; });
    return next == m_steps.end() ? nullptr : &*next;
}
