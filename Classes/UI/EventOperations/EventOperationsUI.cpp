#include "UI/EventOperations/EventOperationsUI.h"

#include "Base/DateTime.h"
#include "Config/Version.h"
#include "Config/Xml/EventHub.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Layouts/NewMark.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Lists/ShowWhole.h"
#include "UI/Foundation/Notices/CWebUI.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Login/CPopWindowManager.h"
#include "UI/Task/TaskRoute.h"

void EventOperationsTabCell::show(int page)
{
    m_page = page;
    ui.localise("Text_New");
    refresh();
}

void EventOperationsTabCell::setSelected(bool selected)
{
    ui.show("m_pSelectedBgNd", selected);
    ui.enable("m_pTabButton", !selected);
    for (const char* label : {"m_pTextName", "m_pTextTime"})
        if (Text* text = ui.find(Name<Text>(label))) setTabBtnTextColor(*text, selected, false);
}

void EventOperationsTabCell::refresh()
{
    ui.image("m_pImageIcon", hub().getIcon(m_page));
    ui.text("m_pTextName", hub().getTitle(m_page));
    showNewMark(ui, "m_pImageNewNd", hub().isNew(m_page));
    showBadge(ui, "m_pTextCircle", hub().getTipNum(m_page));
    refreshClock();
}

void EventOperationsTabCell::refreshClock()
{
    static constexpr Name<Text> kName{"m_pTextName"}, kTime{"m_pTextTime"};
    constexpr int kTurns = 1;
    constexpr float kEachSec = 4, kFadeSec = 0.3f;
    const auto round = hub().getRound(m_page);
    constexpr int64_t kSoonSec = 99 * kDaySec; // what ends in years needs no clock
    static constexpr int kTimeless[] = {3,  4,  13, 15,
                                        17, 20, 38}; // pages that tell their time themselves, if any
    const bool ticks = !std::ranges::count(kTimeless, m_page) && round.changesAt &&
        round.phase != EventPhase::Over && round.secondsLeft() < kSoonSec;
    ui.show(kTime, ticks);
    stopActionByTag(kTurns);
    const auto fade = [this](bool toTime) { // one after the other: they stand in the same place
        Text *comes = ui.find(toTime ? kTime : kName), *goes = ui.find(toTime ? kName : kTime);
        for (Text* label : {comes, goes}) // the tab may be drawn again while they change places
            if (label) label->stopAllActions();
        if (goes) goes->runAction(act::fadeTo(kFadeSec, 0));
        if (comes) comes->runAction(act::sequence(act::delay(kFadeSec), act::fadeTo(kFadeSec, 255)));
    };
    fade(false);
    if (!ticks) return;
    ui.countdown(
        kTime, round.isRunning() ? "event_operation_time" : "event_operation_time_start", round.secondsLeft(),
        [this] { refresh(); });
    const auto turn = [&](bool toTime) {
        return act::sequence(act::delay(kEachSec), act::call([fade, toTime] { fade(toTime); }));
    };
    runAction(act::repeatForever(act::sequence(turn(true), turn(false))))->setTag(kTurns);
}

void EventOperationsUI::bindController()
{
    ui.localise("m_pTextTitle");
    const std::string chances = CUrlConfig::singleton().getProbabilityUrl();
    ui.show("m_pBtnProb", !chances.empty());
    ui.click("m_pBtnProb", [chances] {
        CWebUI::open({.address = fillText(chances, {CUrlConfig::singleton().getGameInfo()->gameIdText})});
    });
    listen(hub().pageChanged, [this](int page) { refreshTabs(page); });
}

void EventOperationsUI::initData(const int& page)
{
    refreshTabs();
    if (m_shown.empty()) return;
    switchPage(std::ranges::count(m_shown, page) ? page : getUsual());
    showTab();
}

void EventOperationsUI::showTab()
{
    if (const Widget* tab = findTab(m_page.number())) showWhole(*m_tabs.view(), *tab);
}

int EventOperationsUI::getUsual() const
{
    constexpr int kUsual = EventOperationsManager::kSign;
    return std::ranges::count(m_shown, kUsual) ? kUsual : m_shown.front();
}

void EventOperationsUI::onClose()
{
    auto& windows = CPopWindowManager::singleton();
    windows.removeObserver(kPopBeginnerSign); // what they lead to was seen here
    windows.removeObserver(kPopDailySign);
    windows.onCloseWindow();
}

EventOperationsTabCell* EventOperationsUI::findTab(int page)
{
    if (const ListView* list = m_tabs.view())
        for (Widget* item : list->getItems())
            if (auto* tab = dynamic_cast<EventOperationsTabCell*>(item); tab && tab->page() == page)
                return tab;
    return nullptr;
}

void EventOperationsUI::refreshTabs(int changed)
{
    auto pages = hub().getPages();
    std::erase_if(pages, [](int page) { return !EventPages::all().count(page); });
    const int open = m_page.number();
    const bool isGone = open && !std::ranges::count(pages, open),
               isOver = isGone && hasEnded(hub().getRound(open));
    // Where all is taken he stays, or his next tap would meet another page's button.
    if (isGone && !isOver) pages.push_back(open);
    const bool isSame = std::ranges::is_permutation(pages, m_shown);
    if (isSame) {
        if (auto* tab = findTab(changed)) tab->refresh();
    } else {
        m_shown = pages;
        m_tabs.clear();
        for (const int page : pages)
            if (auto* tab = m_tabs.add<EventOperationsTabCell>(page))
                tab->ui.click("m_pTabButton", [this, page] {
                    switchPage(page);
                    if (const auto* chosen = findTab(page)) showWhole(*m_tabs.view(), *chosen, 0.2f);
                });
    }
    ui.show("m_pTextEmpty", pages.empty());
    if (isOver && !pages.empty()) {
        CSystemTip::showTid("event_clock_over");
        switchPage(getUsual());
        return showTab();
    }
    for (const int page : m_shown)
        if (auto* tab = findTab(page)) tab->setSelected(page == open);
    if (!isSame) showTab();
}

void EventOperationsUI::switchPage(int page)
{
    if (m_page.choose(page)) refreshTabs(page);
}

static const TaskRoute s_route(9, [](const TaskTarget& target) {
    if (!hub().isShown(target.skipValue)) return CSystemTip::showTid("hub_none"), false;
    return showUniqueDialog<EventOperationsUI>(target.skipValue) != nullptr;
});
