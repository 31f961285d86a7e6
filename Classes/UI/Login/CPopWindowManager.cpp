#include "UI/Login/CPopWindowManager.h"

#include "Engine/Core/MadeHere.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Notices/News.h"
#include "UI/Foundation/UIManager.h"

#include <algorithm>

void CPopWindowManager::regObserver(E_POP_WINDOW kind, Open open)
{
    if (!open || (kind == kPopDailySign && m_state.windows.contains(kPopBeginnerSign))) return;
    if (kind == kPopBeginnerSign) removeObserver(kPopDailySign);
    m_state.windows[kind] = std::move(open);
    if (!m_state.isLoaded || std::exchange(m_state.waitsForRest, true)) return;
    tellNews(News::Invitation, [this]() -> IUniqueDialog* { // a day begins at midnight, whatever he does then
        m_state.waitsForRest = false;
        return onCloseWindow(), nullptr; // nothing is open any more
    });
}

void CPopWindowManager::removeLoginPopWindows()
{
    for (const auto kind : {kPopVipLogin, kPopVipLevelUp, kPopBeginnerSign, kPopDailySign, kPopMergeServer})
        removeObserver(kind);
}

void CPopWindowManager::openNextWindow()
{
    if (m_state.loadedInTutorial) {
        if (CGameLogic::singleton().isInTutorial()) return removeAllObserver();
        m_state.loadedInTutorial = false;
    }
    if (m_state.windows.empty()) return;
    // Taken out first: a window that has nothing to show asks for the next one at once.
    const auto next = m_state.windows.extract(m_state.windows.begin());
    m_state.isOneOpen = true;
    const auto before = UIManager::singleton().getOpenScreens();
    next.mapped()();
    for (IUniqueDialog* screen : UIManager::singleton().getOpenScreens())
        if (screen->isAutoClosable() && !std::ranges::count(before, screen)) newsAfter(*screen);
}

void CPopWindowManager::openWhenFree()
{
    if (!m_state.isOneOpen && !UIManager::singleton().findScreen("CBulletinUI")) openNextWindow();
}

void CPopWindowManager::onCloseWindow()
{
    const bool wasGreeting = std::exchange(m_state.isOneOpen, false);
    if (m_state.isLoaded && (wasGreeting || !m_state.waitsForRest)) openNextWindow();
}

void CPopWindowManager::regObserverByEvent(E_EVENT_POP event, Open open)
{
    if (open) m_state.atEvents.emplace(event, std::move(open));
}

void CPopWindowManager::openWindowByEvent(E_EVENT_POP event)
{
    std::vector<Open> due;
    const auto [first, last] = m_state.atEvents.equal_range(event);
    for (auto entry = first; entry != last; ++entry)
        due.push_back(entry->second);
    m_state.atEvents.erase(first, last);
    for (const Open& open : due)
        open();
}

void CPopWindowManager::onComplete()
{
    m_state.isLoaded = true;
    m_state.loadedInTutorial = CGameLogic::singleton().isInTutorial();
    if (m_state.loadedInTutorial) return removeLoginPopWindows();
    openWhenFree();
}

MADE_HERE(CPopWindowManager);
