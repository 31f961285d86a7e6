#include "UI/Activity/ActivityUI.h"

#include "Config/Activity.h"
#include "Logic/Activity/CActivityManager.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/PlayerNodes.h"

static CActivityManager& events()
{
    return CActivityManager::singleton();
}

static auto& eventScreens()
{
    static std::vector<std::pair<EventScreen::Owns, EventScreen::Open>> s_all;
    return s_all;
}

EventScreen::EventScreen(Owns owns, Open open)
{
    eventScreens().push_back({std::move(owns), std::move(open)});
}

void openEvent(unsigned event)
{
    for (const auto& [owns, open] : eventScreens())
        if (owns(event)) return open(event);
    showUniqueDialog<ActivityRandDetailUI>(event);
}

void ActivityInfoCellUI::bindController()
{
    ui.localise("m_pTextActive");
    ui.click("Panel_touch", [this] { openEvent(m_event); });
    ui.click("m_pBtnActivityHelp", [this] {
        if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(m_event))
            showUniqueDialog<CHelpUI>(row->HelpTid);
    });
}

void ActivityInfoCellUI::show(unsigned event)
{
    m_event = event;
    const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(event);
    if (!row) return;
    ui.text("m_pTextActname", row->NameTid);
    ui.text("m_pTextBrief", row->BriefTid);
    ui.image("m_pImagePic", row->Image);
    const auto round = events().getRound(event);
    showClock(ui, "m_pTextTimetxt", round, [this] { show(m_event); });
    ui.show("m_pImageActive", round.isRunning());
    showBadge(ui, "m_pTextBubble", events().getTipNum(event));
}

void ActivityUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextEmpty");
    listen(events().listChanged, [this] { updateListView(); });
}

void ActivityUI::updateListView()
{
    constexpr int64_t kSoonSec = 86400;
    m_events.clear();
    int tips[2] = {};
    for (const unsigned event : events().getShown()) {
        const auto round = events().getRound(event);
        const int tab = round.isRunning() || round.secondsLeft() <= kSoonSec ? 0 : 1;
        tips[tab] += events().getTipNum(event);
        if (tab == m_tabs.current()) m_events.add<ActivityInfoCellUI>(event);
    }
    for (int tab = 0; tab < 2; ++tab)
        showBadge(ui, numbered("m_pTextNum_%d", tab + 1), tips[tab]);
    ui.show("m_pTextEmpty", m_events.size() == 0);
}
