#include "UI/Activity/ActivityUI.h"

#include "App/AuthManager.h"
#include "Config/Activity.h"
#include "Config/Global.h"
#include "Config/Version.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Activity/ActivityMobileDetailCell.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/ActivitySpecialDetailUI.h"
#include "UI/Activity/ActivityWeeklyCalendarUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/KeepShape.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Task/TaskRoute.h"

static const HudButton s_button(
    "m_pLayerBtn_Activity",
    [] {
        constexpr int kEvents = 13; // a function of the main screen
        return PlotTaskManager::singleton().isMainUIFunctionUnlock(kEvents);
    },
    [] { ActivityUI::open({}); });
static const HudBadge s_badge("m_pTextActivityTip", [] { return events().getActiveNum(); });

static auto& eventScreens()
{
    static std::vector<std::pair<EventScreen::Owns, EventScreen::Open>> s_all;
    return s_all;
}

EventScreen::EventScreen(Owns owns, Open open)
{
    eventScreens().push_back({std::move(owns), std::move(open)});
}

static int s_firstPage = 0; // of the screen that is being opened

int firstEventPage()
{
    return s_firstPage;
}

int firstEventTab()
{
    return std::max(0, s_firstPage - 1);
}

void openEvent(unsigned event, int page)
{
    s_firstPage = page;
    const auto own =
        std::ranges::find_if(eventScreens(), [event](const auto& screen) { return screen.first(event); });
    if (own != eventScreens().end())
        own->second(event);
    else
        showUniqueDialog<ActivityRandDetailUI>(event);
    s_firstPage = 0;
}

void openSpecialEvent(unsigned group)
{
    showUniqueDialog<ActivitySpecialDetailUI>(group);
}

void ActivityInfoCellUI::bindController()
{
    ui.localise("m_pTextActive");
    ui.click(
        "Panel_touch", [this] { m_event.isSpecial ? openSpecialEvent(m_event.id) : openEvent(m_event.id); });
    ui.click("m_pBtnActivityHelp", [this] { showHelp(); });
}

void ActivityInfoCellUI::show(const CActivityManager::Listed& event)
{
    m_event = event;
    if (event.isSpecial) {
        const auto* row = CSpecialEventConfig::singleton().getActivityCfgInfoByGroupID(event.id);
        if (!row) return;
        ui.text("m_pTextActname", row->text1);
        ui.text("m_pTextBrief", row->text4);
        ui.image("m_pImagePic", row->event_icon);
    } else if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(event.id)) {
        ui.plain("m_pTextActname", events().getName(event.id));
        ui.text("m_pTextBrief", row->BriefTid);
        const std::string picture = events().getImage(event.id); // its own this time, or that of its page
        ui.image("m_pImagePic", picture == row->Image ? row->Icon : picture);
    }
    keepShape(ui.find(Name<ImageView>("m_pImagePic")));
    ui.showLong("m_pTextActname");
    ui.showLong("m_pTextBrief");
    showTime();
    const int tips = event.isSpecial ? 0 : events().getTipNum(event.id);
    ui.show("m_pImageActive", event.isOpen() && !tips);
    showBadge(ui, "m_pTextBubble", tips);
}

void ActivityInfoCellUI::showTime()
{
    const auto clock = m_event.isSpecial ? CActivityManager::Clock() : events().getClock(m_event.id);
    const char* text = clock.text.c_str();
    const SClockTexts texts =
        *text ? SClockTexts{text, text, text} : SClockTexts{.over = "activity_list_time_3"};
    if (!clock.end) return showClock(ui, "m_pTextTimetxt", m_event.round, {}, texts); // then the list changes
    auto stage = m_event.round;
    stage.changesAt = clock.end;
    showClock(
        ui, "m_pTextTimetxt", stage, [this] { showTime(); }, texts);
}

void ActivityInfoCellUI::showHelp() const
{
    if (m_event.isSpecial) {
        if (const auto* row = CSpecialEventConfig::singleton().getActivityCfgInfoByGroupID(m_event.id))
            showUniqueDialog<CHelpUI>(row->text2);
    } else if (events().isEmpireActivity(m_event.id)) {
        showUniqueDialog<CHelpUI>(
            FilledText::plain(CEmpireBattleManager::singleton().getDominionActionDes()));
    } else if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(m_event.id)) {
        showUniqueDialog<CHelpUI>(row->HelpTid);
    }
}

void ActivityUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextEmpty", "m_pTxtWeekly");
    ui.click("m_pBtnWeekly", [] { showUniqueDialog<ActivityWeeklyCalendarUI>(); });
    ui.show("m_pBtnInfo", !CUrlConfig::singleton().getActivityUrl().empty());
    ui.click("m_pBtnInfo", [] { AuthManager::singleton().requestSSOToken("vk2_activity"); });
    listen(AuthManager::singleton().activityPageReady, [](const std::string& page) {
        showUniqueDialog<ActivityMobileDetailCell>(page);
    });
    listen(events().listChanged, [this] { updateListView(); });
    listen(events().weekChanged, [this] { updateWeeklyTips(); });
    updateWeeklyTips();
}

void ActivityUI::initData(const NoData&)
{
    if (CBuildingDataManager::singleton().getHighestLvl(kCastle) >=
        CGlobalConfig::singleton().CycleActionLimit.Lv)
        return;
    callHelpUI("msg_activity_notlv");
    closeUI();
}

void ActivityUI::updateWeeklyTips()
{
    ui.show("m_pImgWeeklyTips", events().isWeeklyCalendarActive());
}

void ActivityUI::updateListView()
{
    m_events.clear();
    int tips[2] = {};
    for (const auto& event : events().getListed()) {
        const int tab = event.isSoon() ? 0 : 1;
        if (!event.isSpecial) tips[tab] += events().getTipNum(event.id);
        if (tab == m_tabs.current()) m_events.add<ActivityInfoCellUI>(event);
    }
    for (int tab = 0; tab < 2; ++tab)
        showBadge(ui, numbered("m_pTextNum_%d", tab + 1), tips[tab]);
    ui.show("m_pTextEmpty", m_events.size() == 0);
}

static const TaskRoute s_route(8, [](const TaskTarget& target) {
    const auto event = unsigned(target.skipValue);
    const bool isListed = events().getActionInfoByActionID(event);
    isListed ? openEvent(event, target.emptyIndex) : CSystemTip::showTid("hub_none");
    return isListed;
});
