#include "Logic/Activity/EventOperationsManager.h"

#include "Config/Xml/EventHub.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Net/Taps.h"

static const Activity_switchXml::Cell* rowOfPage(int page)
{
    return Activity_switchXml::singleton().getCellByKey(page);
}

void EventOperationsManager::init()
{
    auto& users = CUserManager::singleton();
    add(kNews,
        {.tips = [&users] { return int(users.isShowAnnouncementTip()); }, .leads = [] { return true; }});
    listen(users.announcementTipChanged, [this] { change(kNews); });
    listen(game().userInfoComplete, [this] {
        for (const int page : std::exchange(m_changed, {}))
            change(page);
    });
}

void EventOperationsManager::change(int page)
{
    if (Taps::singleton().isLineAway()) return void(m_changed.insert(page)); // half of it isn't known yet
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
    const auto* row = rowOfPage(page);
    return row && row->IsShow && getRound(page).isSeen();
}

std::vector<int> EventOperationsManager::getPages() const
{
    std::map<std::tuple<bool, int, int>, int> pages; // by their place
    for (const auto& [page, answers] : m_pages)
        if (isShown(page)) {
            const bool leads = answers.leads ? answers.leads() : getTipNum(page) > 0;
            pages[{!leads, rowOfPage(page)->NumberID, page}] = page;
        }
    std::vector<int> shown;
    for (const auto& [place, page] : pages)
        shown.push_back(page);
    return shown;
}

std::string EventOperationsManager::getTitle(int page) const
{
    const auto* known = lookUp(m_pages, page);
    const auto* row = rowOfPage(page);
    const std::string own = known && known->title ? known->title() : "";
    return !own.empty() ? own : row ? row->name : "";
}

std::string EventOperationsManager::getIcon(int page) const
{
    const auto* known = lookUp(m_pages, page);
    const auto* row = rowOfPage(page);
    const std::string own = known && known->icon ? known->icon() : "";
    return !own.empty() ? own : row ? row->icon : "";
}

bool EventOperationsManager::isNew(int page) const
{
    const auto* known = lookUp(m_pages, page);
    const auto* row = rowOfPage(page);
    return known && row && row->isNew > 0 && (!known->isNew || known->isNew());
}

int EventOperationsManager::getTipNum(int page) const
{
    const auto* known = lookUp(m_pages, page);
    return known && known->tips && getRound(page).isSeen() ? known->tips() : 0;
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

MADE_HERE(EventOperationsManager);
