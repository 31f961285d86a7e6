#include "Logic/Activity/EventOperationsManager.h"

#include "Config/Xml/EventHub.h"

void EventOperationsManager::change(int page)
{
    restartClock();
    pageChanged(page);
}

EventTimes::Round EventOperationsManager::getRound(int page) const
{
    const auto* known = lookUp(m_pages, page);
    return !known      ? EventTimes::Round()
        : known->round ? known->round()
                       : EventTimes::Round{EventPhase::Running};
}

bool EventOperationsManager::isShown(int page) const
{
    const auto* row = Activity_switchXml::singleton().getCellByKey(page);
    return row && row->IsShow && getRound(page).isSeen();
}

std::vector<int> EventOperationsManager::getPages() const
{
    std::map<int, int> pages; // by their place
    for (const auto& [page, answers] : m_pages)
        if (isShown(page)) pages[Activity_switchXml::singleton().getCellByKey(page)->NumberID] = page;
    std::vector<int> shown;
    for (const auto& [place, page] : pages)
        shown.push_back(page);
    return shown;
}

int EventOperationsManager::getTipNum(int page) const
{
    const auto* known = lookUp(m_pages, page);
    return known && known->tips && isShown(page) ? known->tips() : 0;
}

int EventOperationsManager::getTipNum() const
{
    int all = 0;
    for (const int page : getPages())
        all += getTipNum(page);
    return all;
}

void EventOperationsManager::restartClock()
{
    std::vector<EventTimes::Round> rounds;
    for (const auto& [page, answers] : m_pages)
        rounds.push_back(getRound(page));
    m_clock = awaitNextPhase(rounds, [this] {
        restartClock();
        for (const auto& [page, answers] : m_pages)
            pageChanged(page);
    });
}
