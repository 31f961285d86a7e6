/*
 * Finds a way by taking the open node with the lowest m_f, closing it and reaching its neighbours,
 * until the goal is one of them. The m_parent links, followed back from the goal, then fill
 * m_path. States and scores live in the nodes themselves, so two searches must not use the same
 * nodes at once.
 */
#include "Base/CAStarImpl.h"

#include <algorithm>

void CAStarImpl::AddToOpen(CAStarNode* node)
{
    node->m_state = 1;
    m_open.emplace(node->m_f, node);
}

void CAStarImpl::reach(CAStarNode* node, CAStarNode* from, int estimate)
{
    node->m_parent = from;
    node->m_g = from ? Gn(from, node) : 0;
    node->m_h = estimate;
    node->m_f = node->m_g + node->m_h;
}

bool CAStarImpl::Search(CAStarNode* start, CAStarNode* goal)
{
    m_path.clear();
    m_open.clear();
    if (start == goal) return false;
    reach(start, nullptr, Hn(start, nullptr, goal));
    AddToOpen(start);
    while (!m_open.empty()) {
        CAStarNode* current = m_open.begin()->second;
        m_open.erase(m_open.begin());
        AddToClose(current);
        for (CAStarNode* next : current->m_neighbours) {
            if (next == goal) {
                reach(goal, current, Hn(goal, current, goal));
                for (CAStarNode* node = goal; node; node = node->m_parent)
                    m_path.push_front(node);
                return true;
            }
            // Closed nodes stay closed, so each node is expanded once at most.
            const int estimate = IsInClose(next) ? kImpossible : Hn(next, current, goal);
            if (estimate == kImpossible) continue;
            if (IsInOpen(next)) {
                // With 4 so far, a cost of 1 and an estimate of 3, an old m_f of 9 gives way to 8,
                // but an old 8 stays.
                if (Gn(current, next) + estimate >= next->m_f) continue;
                // The old m_f is the key of the entry, so the entry has to go before reach()
                // changes it.
                const auto [begin, end] = m_open.equal_range(next->m_f);
                m_open.erase(std::find_if(begin, end, [&](auto& entry) { return entry.second == next; }));
            }
            reach(next, current, estimate);
            AddToOpen(next);
        }
    }
    return false;
}
