/*
 * Holds the questions that are still open in a map by rising id, so the newest is the last entry.
 * ask() adds one and signals asked; answer() and withdraw() both take it out and signal closed,
 * but only answer() runs the asker's callback.
 */
#include "Logic/Question.h"

#include "Base/LookUp.h"

Questions::Questions()
{
    GameReloadManager::singleton().Register(this);
}

static constexpr size_t kMostOpen = 20; // what a server floods the player with closes one after the other

static void closeOldest(Questions& questions)
{
    constexpr int kClosed = 0;
    const auto& open = questions.getOpen();
    // The lowest id that doesn't block goes first; only when all of them block is it the first of
    // all. It is answered rather than withdrawn, so its asker hears that it closed.
    const auto oldest = std::ranges::find_if(open, [](const auto& entry) { return !entry.second.blocks; });
    questions.answer((oldest == open.end() ? open.begin() : oldest)->first, kClosed);
}

Questions::Id Questions::ask(SQuestion question)
{
    const auto last = std::ranges::find_if(m_open, [](const auto& entry) { return entry.second.isNotice; });
    if (question.isNotice && last != m_open.end()) withdraw(last->first);
    if (m_open.size() >= kMostOpen) closeOldest(*this);
    const Id id = ++m_last;
    m_open[id] = std::move(question);
    asked(id);
    return id;
}

void Questions::answer(Id id, int event)
{
    // Out of the map before anyone is told: a listener or callback that answers the same id again
    // finds nothing, so the callback runs once at most.
    const auto question = m_open.extract(id);
    if (!question) return;
    closed(id);
    if (question.mapped().answered) question.mapped().answered(event);
}

void Questions::withdraw(Id id)
{
    if (m_open.erase(id)) closed(id);
}

void Questions::withdrawAll()
{
    // Looks up the last entry anew each round, since listeners of closed may change the map.
    while (!m_open.empty())
        withdraw(m_open.rbegin()->first);
}

const SQuestion* Questions::find(Id id) const
{
    return lookUp(m_open, id);
}

bool Questions::isBlocking() const
{
    return std::ranges::any_of(m_open, [](const auto& entry) { return entry.second.blocks; });
}
