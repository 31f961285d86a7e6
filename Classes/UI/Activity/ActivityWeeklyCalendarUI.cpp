#include "UI/Activity/ActivityWeeklyCalendarUI.h"

#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Xml/WeeklyCalendar.h"
#include "Logic/Activity/CActivityManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/FilledText.h"

static constexpr int kDays = 7;

static std::tm dateOf(int64_t time)
{
    const time_t seconds = time;
    std::tm date{};
    gmtime_r(&seconds, &date);
    return date;
}

static int64_t weekBegin()
{
    const int64_t now = SSTimer::getServerTime();
    return now / kDaySec * kDaySec - dateOf(now).tm_wday * kDaySec;
}

// several may stand for it: the one that is listed
static unsigned eventOf(const Weekly_calendarXml::Cell& entry)
{
    for (const int event : entry.ID_List)
        if (events().getActionInfoByActionID(unsigned(event))) return unsigned(event);
    return unsigned(entry.ActivityID);
}

// What is another one each time has its own.
static FilledText nameOf(const Weekly_calendarXml::Cell& entry, int64_t time)
{
    const std::string own = events().getNameValue(eventOf(entry), time);
    return own.empty() ? FilledText(entry.NameTid) : FilledText::plain(own);
}

void ActivityWeeklyCalendarItem::bindController()
{
    ui.click("m_pImgBg", [this] {
        events().addWeeklyActivityCheck(m_event);
        showUniqueDialog<WeeklyCalendarActivityDetailUI>(m_event);
    });
}

void ActivityWeeklyCalendarItem::show(int event, int row)
{
    static constexpr Name<Widget> kBar{"m_pPnlLayout"};
    static const char* const kColours[] = {
        "theme/button_green", "theme/button", "theme/button_gold", "theme/button_red"};
    m_event = event;
    const auto* entry = Weekly_calendarXml::singleton().getCellByKey(event);
    const auto week = events().isWeeklyActivityActive(event);
    if (!entry || !week) return;
    const int first = int(std::max<int64_t>(0, (week->begin - weekBegin()) / kDaySec));
    const int last = int(std::min<int64_t>(kDays, (week->end - weekBegin() + kDaySec - 1) / kDaySec));
    const int days = std::max(1, last - first);
    if (Widget* bar = ui.find(kBar)) {
        const float day = getContentSize().w / kDays, width = day * float(days);
        bar->setContentSize({width, bar->getContentSize().h});
        bar->setPosition({day * float(first) + width * bar->getAnchorPoint().x, bar->getPosition().y});
        bar->layOutChildren();
    }
    ui.image("m_pImgBg", kColours[row % std::size(kColours)]);
    ui.image("m_pImgIcon", entry->Activity_Icon);
    ui.text("m_pTxtName", nameOf(*entry, week->begin).get());
    ui.show("m_pTxtName", days > 1);
    ui.showLong("m_pTxtName");
    ui.show("m_pImgTips", week->isNew);
}

void ActivityWeeklyCalendarUI::bindController()
{
    ui.localise("m_pTxtTitle", "m_pTxtTips");
    follow(*this, [this] {
        updateDays();
        updateOpenActivity();
    });
}

void ActivityWeeklyCalendarUI::updateDays()
{
    const int today = dateOf(SSTimer::getServerTime()).tm_wday;
    for (int day = 0; day < kDays; ++day) {
        ui.text(numbered("m_pTxtWeek%d", day), "weekly_calendar_day_" + std::to_string(day));
        const std::tm date = dateOf(weekBegin() + day * kDaySec);
        ui.text(numbered("m_pTxtDay%d", day), own, date.tm_mday, date.tm_mon + 1);
        ui.show(numbered("m_pImgDay%d", day), day == today);
        ui.show(numbered("m_pImgActivity%d", day), day == today);
    }
}

void ActivityWeeklyCalendarUI::updateOpenActivity()
{
    std::vector<int> rows;
    for (const auto* entry : Weekly_calendarXml::singleton().getDataArr())
        if (events().isWeeklyActivityActive(entry->ID)) rows.push_back(entry->ID);
    refill<ActivityWeeklyCalendarItem>(m_events, rows);
}

void WeeklyCalendarActivityDetailUI::bindController()
{
    ui.localise("m_pTxtTitle", "m_pTxtTime", "m_pTxtReward", "m_pBtnGo");
    ui.click("m_pBtnGo", [this] { jumpToActivity(); });
}

void WeeklyCalendarActivityDetailUI::initData(const int& row)
{
    const auto* entry = Weekly_calendarXml::singleton().getCellByKey(row);
    const auto week = events().isWeeklyActivityActive(row);
    follow(*this, [this] {
        const auto week = events().isWeeklyActivityActive(data);
        const int64_t now = SSTimer::getServerTime();
        ui.allow("m_pBtnGo", week && week->begin <= now && now < week->end);
    });
    if (!entry || !week) return;
    const unsigned event = eventOf(*entry);
    ui.image("m_pImgActivityImage", events().getImage(event, week->begin));
    ui.text("m_pTxtActivityName", nameOf(*entry, week->begin).get());
    ui.text("m_pTxtActivityDesc", entry->HelpTid);
    const std::tm date = dateOf(week->begin);
    ui.text("m_pTxtOpenTime", own, date.tm_mday, date.tm_mon + 1);
    Rewards rewards;
    for (const int item : entry->Reward_Show)
        rewards.push_back({RewardInfo::Item, item});
    showRewards(ui.find(Name<>("m_pPanelReward")), rewards, {.side = 100, .perLine = 5, .centred = true});
}

void WeeklyCalendarActivityDetailUI::jumpToActivity()
{
    const auto* entry = Weekly_calendarXml::singleton().getCellByKey(data);
    if (!entry) return;
    const unsigned event = eventOf(*entry);
    const auto* special = CSpecialEventConfig::singleton().getActivityCfgInfo(event);
    if (auto* calendar = ActivityWeeklyCalendarUI::_getDialog()) calendar->closeUI();
    closeUI();
    special ? openSpecialEvent(unsigned(special->GroupID)) : openEvent(event);
}
