#include "Logic/Tutorial/StepMachine.h"

#include "Engine/Core/Log.h"
#include "Logic/CLoadingManager.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "Net/Taps.h"

static constexpr int64_t kPatienceMs = 1500; // screens need a moment to come

void StepMachine::start(const table::Element& parent, const char* place)
{
    stop();
    for (const auto* step : place ? table::children(&parent, place) : table::childrenFrom(&parent, "Step"))
        m_steps.push_back({step});
}

void StepMachine::goTo(size_t step)
{
    m_at = step;
    m_hasBegun = false;
    m_lostSinceMs = m_lostMs = 0;
    m_inner = {};
    m_place.clear();
}

void StepMachine::look(int64_t nowMs)
{
    while (isRunning() && isDoneAtOnce(nowMs)) {
    } // nobody sees a stage before its people speak
}

static bool mayRun(const ScriptStep& step) // a word that nobody knows holds nothing up
{
    const std::string condition = step.text("cond");
    if (!step.has("cond") || ScriptCondition::holdAll(condition, step)) return true;
    const bool isOne = condition.find(',') == condition.npos;
    return isOne && !ScriptCondition::find(condition.substr(condition.starts_with('!')));
}

static bool isStillWanted(const ScriptStep& step, std::set<std::string>& used)
{
    auto& tutorials = CTutorialManager::singleton();
    tutorials.remember(used); // it is done again
    if (!mayRun(step)) return false;
    used = tutorials.forget(step.text("cond"));
    return true;
}

bool StepMachine::isDoneAtOnce(int64_t nowMs)
{
    const size_t before = m_at;
    const bool isFirst = !m_hasBegun;
    if (isFirst) m_begunMs = nowMs;
    StepState state = lookAt({m_steps[m_at].element, nowMs - m_begunMs}, nowMs);
    if (m_at != before || !isRunning()) return false; // the step has stopped or restarted the script
    const auto* element = m_steps[m_at].element;
    if (state == StepState::Lost && !isStillWanted({element}, m_used[element]))
        state = StepState::Done; // he has done it in his own way
    if (state == StepState::Done) {
        goTo(m_at + 1);
        return isFirst;
    }
    // Who awaits an answer isn't lost: the screen of his order has closed, or the spinner of a broken line lies over all.
    const bool isAwaiting = Taps::singleton().isAnyAwaited() || CLoadingManager::singleton().countWaiting();
    if (state == StepState::Lost && isAwaiting) state = StepState::Waits;
    if (state == StepState::Waits) m_lostSinceMs = m_lostMs = 0;
    if (state != StepState::Lost) return false;
    if (!m_lostSinceMs) m_lostSinceMs = nowMs;
    if (nowMs - m_lostSinceMs < kPatienceMs) return false;
    if (const auto step = findWay())
        goTo(*step);
    else
        m_lostMs = nowMs - m_lostSinceMs;
    return false;
}

StepState StepMachine::lookAt(const ScriptStep& step, int64_t nowMs)
{
    if (!m_hasBegun && !isStillWanted(step, m_used[step.element])) return StepState::Done;
    const std::string name = step.text("func");
    if (const auto* goal = ScriptGoal::find(name)) return lookAt(*goal, step, nowMs);
    const auto* action = ScriptAction::find(name);
    if (!std::exchange(m_hasBegun, true)) {
        if (!action) logLine("Tutorial: no such function '%s'", name.c_str());
        if (action && action->begin) action->begin(step);
    }
    return action && action->look ? action->look(step) : StepState::Done;
}

StepState StepMachine::lookAt(const ScriptGoal& goal, const ScriptStep& step, int64_t nowMs)
{
    m_hasBegun = true;
    const char* place = goal.where(step);
    if (!place) return StepState::Done;
    if (!m_inner) m_inner = std::make_shared<StepMachine>();
    if (m_place != place || !m_inner->isRunning()) {
        // Else it would lead him back to what he has just done.
        if (!m_place.empty() && Taps::singleton().isAnyAwaited()) return StepState::Waits;
        m_place = place;
        auto used = std::move(m_inner->m_used);
        m_inner->start(*step.element, place);
        m_inner->m_used = std::move(used);
    }
    const auto inner = m_inner; // its step may end the script
    inner->look(nowMs);
    return StepState::Waits;
}

bool StepMachine::isHere(size_t step) const
{
    const auto* action = ScriptAction::find(m_steps[step].text("func"));
    return action && action->isHere && action->isHere(m_steps[step]);
}

std::optional<size_t> StepMachine::findWay() const
{
    for (size_t step = m_at; step-- > 0;)
        if (isHere(step)) return step;
    for (size_t step = m_at + 1; step < m_steps.size(); ++step)
        if (isHere(step)) return step;
    return {};
}
