/*
 * Steps the actions of all nodes from one list of entries, with a map to find the entry of a node.
 * Actions may start and stop others while `update` walks that list, so stopping only clears an
 * entry's node, and the entry itself is removed when a walk is over.
 */
#include "Engine/Scene/Action.h"

#include "Engine/Scene/Node.h"

#include <algorithm>

void IntervalAction::step(float seconds)
{
    m_elapsed += seconds;
    // A duration of 0 gives 1 on the first step and is never divided by. With 0.5 seconds, steps
    // of 0, 0.3 and 0.3 give 0, 0.6 and 1.
    update(m_elapsed >= m_duration ? 1 : std::max(0.f, m_elapsed / m_duration));
}

Action* ActionManager::run(Node& target, Ref<Action> action)
{
    if (!action) return nullptr;
    Entry*& entry = m_byNode[&target];
    if (!entry) {
        m_entries.push_back(std::make_unique<Entry>());
        entry = m_entries.back().get();
        entry->node = &target;
        target.m_hasActions = true;
    }
    entry->actions.push_back(action);
    action->m_stepped = false;
    action->m_update = m_updates; // it waits for the next one
    action->start(target);
    return action.get();
}

void ActionManager::stop(Action* action)
{
    if (!action || !action->getTarget()) return;
    Node& target = *action->getTarget();
    const auto found = m_byNode.find(&target);
    if (found == m_byNode.end()) return;
    auto& actions = found->second->actions;
    const auto at = std::find(actions.begin(), actions.end(), action);
    if (at == actions.end()) return; // it runs inside another action, which stops it
    const Ref<Action> alive = *at;   // it may be the one that is stepping
    ReleasePool::keep(alive);
    actions.erase(at);
    if (actions.empty()) {
        found->second->node = nullptr;
        m_byNode.erase(found);
        target.m_hasActions = false;
    }
    alive->stop();
}

void ActionManager::stopAll(Node& target)
{
    const auto found = m_byNode.find(&target);
    if (found == m_byNode.end()) return;
    // The list is taken out first: a `stop` that runs a new action on this node neither disturbs
    // the loop below nor gets that action stopped.
    const auto actions = std::exchange(found->second->actions, {});
    found->second->node = nullptr;
    m_byNode.erase(found);
    target.m_hasActions = false;
    for (const auto& action : actions) {
        ReleasePool::keep(action);
        action->stop();
    }
}

const std::vector<Ref<Action>>& ActionManager::of(const Node& target) const
{
    static const std::vector<Ref<Action>> none;
    const auto found = m_byNode.find(&target);
    return found == m_byNode.end() ? none : found->second->actions;
}

void ActionManager::update(float seconds, float pauseGap, float timeScale)
{
    const float step = seconds * timeScale;
    // After a gap of 30 seconds a real-time action advances by 30 and others by the frame's 0.02;
    // beyond the limit both get 0.02.
    const float realStep = pauseGap > 0 && pauseGap <= m_catchUpLimit ? pauseGap * timeScale : step;
    ++m_updates;
    const size_t count = m_entries.size();
    for (size_t i = 0; i < count; ++i) {
        Entry& entry = *m_entries[i]; // entries stay until the end of the update
        if (!entry.node || !entry.node->isRunning() || entry.node->isPaused()) continue;
        for (size_t a = 0; entry.node && a < entry.actions.size(); ++a) {
            const Ref<Action> action = entry.actions[a];
            if (std::exchange(action->m_update, m_updates) == m_updates) continue;
            const bool isFirst = !std::exchange(action->m_stepped, true);
            action->step(isFirst ? 0 : action->isRealTime() ? realStep : step);
            // Without a target it was stopped during its own step; with `m_stepped` cleared it was
            // run anew and is not to be ended yet.
            if (action->getTarget() && action->m_stepped && action->isDone()) stop(action.get());
            const bool hasStayed = a < entry.actions.size() && entry.actions[a] == action;
            // The loop's increment turns this into 0. If B of A, B, C stops A, C moves to index 1
            // and would be passed over; from 0 on, B counts as stepped and C gets its turn.
            if (!hasStayed) a = size_t(-1); // it or others are gone: look again for those that wait
        }
    }
    std::erase_if(m_entries, [](const auto& entry) { return !entry->node; });
}
