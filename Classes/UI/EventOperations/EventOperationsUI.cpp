#include "UI/EventOperations/EventOperationsUI.h"

#include "Config/Xml/EventHub.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "UI/EventOperations/EventPages.h"
#include "UI/Foundation/PlayerNodes.h"
#include "UI/Foundation/TextStyles.h"
#include "UI/Task/TaskRoute.h"

static EventOperationsManager& events()
{
    return EventOperationsManager::singleton();
}

std::map<int, EventPages::Make>& EventPages::all()
{
    static std::map<int, Make> s_all;
    return s_all;
}

void EventOperationsTabCell::show(int page)
{
    m_page = page;
    const auto* row = Activity_switchXml::singleton().getCellByKey(page);
    if (!row) return;
    ui.text("m_pTextName", row->name);
    ui.image("m_pImageIcon", row->icon);
    refreshTips();
}

void EventOperationsTabCell::setSelected(bool selected)
{
    ui.show("m_pSelectedBgNd", selected);
    if (Text* name = ui.find(Name<Text>("m_pTextName"))) setTabBtnTextColor(*name, selected, false);
}

void EventOperationsTabCell::refreshTips()
{
    showBadge(ui, "m_pTextCircle", events().getTipNum(m_page));
}

void EventOperationsUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(events().pageChanged, [this](int) { refreshTabs(); });
}

void EventOperationsUI::initData(const int& page)
{
    refreshTabs();
    if (m_shown.empty()) return;
    switchPage(std::ranges::count(m_shown, page) ? page : m_shown.front());
}

void EventOperationsUI::refreshTabs()
{
    auto pages = events().getPages();
    std::erase_if(pages, [](int page) { return !EventPages::all().count(page); });
    if (pages != std::exchange(m_shown, pages)) {
        m_tabs.clear();
        for (const int page : pages)
            if (auto* tab = m_tabs.add<EventOperationsTabCell>(page))
                tab->ui.click("m_pTabButton", [this, page] { switchPage(page); });
    }
    ui.show("m_pTextEmpty", pages.empty());
    for (Widget* item : m_tabs.view() ? m_tabs.view()->getItems() : std::vector<Widget*>())
        if (auto* tab = dynamic_cast<EventOperationsTabCell*>(item))
            tab->refreshTips(), tab->setSelected(tab->page() == m_current);
}

void EventOperationsUI::switchPage(int page)
{
    static constexpr Name<> kContent{"m_pPanelContent"};
    Node* content = ui.find(kContent);
    const auto make = EventPages::all().find(page);
    if (!content || make == EventPages::all().end()) return;
    auto& shown = m_pages[page];
    if (!shown && (shown = make->second())) {
        shown->setContentSize(content->getContentSize());
        content->addChild(shown);
    }
    for (const auto& [number, other] : m_pages)
        if (other) other->setVisible(number == page);
    m_current = page;
    refreshTabs();
}

static const TaskRoute s_route(9, [](const TaskTarget& target) {
    return events().isShown(target.skipValue) && showUniqueDialog<EventOperationsUI>(target.skipValue);
});
