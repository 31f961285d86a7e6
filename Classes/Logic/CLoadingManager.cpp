#include "Logic/CLoadingManager.h"

#include "App/AuthManager.h"
#include "Engine/App/MainThread.h"
#include "Engine/Core/MadeHere.h"

void CLoadingManager::init()
{
    auto& accounts = AuthManager::singleton();
    listen(accounts.waitingBegan, [this](int message) { setGlobalLoading(uint16_t(message)); });
    listen(accounts.waitingEnded, [this](int message) { onMsg(uint16_t(message)); });
}

void CLoadingManager::setGlobalLoading(uint16_t message, int64_t patienceMs)
{
    m_globalMessage = message;
    m_patience = patienceMs ? DelayCaller::create([this, message] { onMsg(message); }) : nullptr;
    if (m_patience) m_patience->await(patienceMs);
    globalLoading(true);
}

void CLoadingManager::addListener(Node* node, uint16_t message)
{
    if (!node) return;
    const auto found = std::ranges::find_if(m_waiting, [&](const Waiting& w) { return w.node == node; });
    if (found == m_waiting.end())
        m_waiting.push_back({node, message});
    else if (found->message != message)
        return;
    if (message) m_unanswered[node] = message;
    loadingBegan(*node);
}

void CLoadingManager::removeListener(const Node& node)
{
    const auto found = std::ranges::find_if(m_waiting, [&](const Waiting& w) { return w.node == &node; });
    if (found == m_waiting.end()) return;
    const Waiting ended = std::move(*found);
    m_waiting.erase(found);
    loadingEnded(*ended.node);
}

bool CLoadingManager::isAwaiting(const Node& node) const
{
    return std::ranges::any_of(m_waiting, [&](const Waiting& w) { return w.node == &node; });
}

void CLoadingManager::onMsg(uint16_t message)
{
    if (message && isGlobalMsgType(message)) {
        m_globalMessage = 0;
        m_patience = nullptr;
        MainThread::post([this] { // a handler of the same message may wait for the next one
            if (!m_globalMessage) globalLoading(false);
        });
    }
    std::erase_if(m_unanswered, [message](const auto& one) { return one.second == message; });
    const auto ended = std::ranges::stable_partition(
        m_waiting, [&](const Waiting& waiting) { return waiting.message != message; });
    const std::vector<Waiting> done(ended.begin(), ended.end());
    m_waiting.erase(ended.begin(), m_waiting.end());
    for (const Waiting& waiting : done)
        loadingEnded(*waiting.node);
}

void CLoadingManager::clearLoading()
{
    for (const Waiting& waiting : std::exchange(m_waiting, {}))
        loadingEnded(*waiting.node);
}

bool CLoadingManager::isUnanswered(const Node& node) const
{
    return m_unanswered.contains(&node);
}

void CLoadingManager::OnGameReloaded()
{
    m_globalMessage = 0;
    m_patience = nullptr;
    globalLoading(false);
    clearLoading();
    m_unanswered.clear();
}

MADE_HERE(CLoadingManager);
