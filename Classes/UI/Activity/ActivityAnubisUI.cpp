/*
 * Presents one event and the way to its monsters on the map. initData() fills in once what does
 * not change, from the event's row and the calendar, and then hands over to updateTime(). follow()
 * keeps calling that one, so the clock, the stage and the button stay right and the dialog closes
 * when the event can no longer be seen.
 */
#include "UI/Activity/ActivityAnubisUI.h"

#include "Config/Activity.h"
#include "Config/Xml/WeeklyCalendar.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Map/LogicAnubis.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Task/TaskRoute.h"

void ActivityAnubisUI::bindController()
{
    ui.localise("m_pTextItemTip", "Text_Expedition");
    ui.click("m_pButtonExpedition", [] {
        enum { kToMap = 4, kMonsters = 5 };
        TaskRoute::go({.skipType = kToMap, .skipValue = kMonsters}, 0);
    });
}

void ActivityAnubisUI::initData(const unsigned& event)
{
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(event)) {
        ui.text("m_pTextTitle", "activity_act_title", tr(row->NameTid));
        ui.image("m_pImageActivity", row->Image);
        ui.image("m_pImageIcon", row->UIIcon);
        if (Text* text = ui.find(Name<Text>("m_pTextDes")))
            showWrapped(*text, *TextConfigManager::singleton().getConfig(row->DescTid));
    }
    Rewards rewards;
    // Held in a variable so that the search and the check against end() use one and the same list.
    // The first week with this event decides; without one the panel gets no items.
    const auto weeks = Weekly_calendarXml::singleton().getDataArr();
    const auto week = std::ranges::find(weeks, int(event), &Weekly_calendarXml::Cell::ActivityID);
    if (week != weeks.end())
        for (const int item : (*week)->Reward_Show)
            rewards.push_back({RewardInfo::Item, item});
    showRewards(ui.find(Name<>("m_pPanelItems")), rewards, {.side = 100, .perLine = 6, .centred = true});
    follow(*this, [this] { updateTime(); });
}

void ActivityAnubisUI::updateTime()
{
    const auto round = CActivityManager::singleton().getRound(data);
    if (!round.isSeen()) return closeAsOver(*this, round);
    // The clock gets no function to call, since follow() comes back here anyway.
    showClock(
        ui, "m_pTextTimer", round, {},
        {.announced = "Byzantium_event_time_1", .running = "Byzantium_event_time_2"});
    ui.text("m_pTextStage", round.isRunning() ? "Byzantium_event_stage_2" : "Byzantium_event_stage_1");
    // The event can be seen before it begins, but the button stays shut until then.
    ui.allow("m_pButtonExpedition", round.isRunning());
}

static const EventScreen s_anubis(
    [](unsigned event) { return LogicAnubis::isAnubisActivity(event); },
    [](unsigned event) { showUniqueDialog<ActivityAnubisUI>(event); });
