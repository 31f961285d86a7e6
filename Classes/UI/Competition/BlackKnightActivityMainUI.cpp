#include "UI/Competition/BlackKnightActivityMainUI.h"

#include "Base/DateTime.h"
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Competition/BlackKnightActivityScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Tips/CSystemTip.h"

using Knights = CBlackKnightActivityManager;

// A picker

void TimePicker::fill(int first, int last, int chosen, std::function<void()> changed)
{
    PageView* pages = ui.find(m_pages);
    const Widget* model = ui.find(Name<Widget>("Panel_Item"));
    if (!pages || !model) return;
    m_first = first;
    pages->setPageFunction({});
    pages->removeAllPages();
    pages->setLooping(true); // the last hours and the first lie side by side
    if (Node* frame = getFrame()) frame->setVisible(last > 0);
    for (int value = first; value <= last; ++value) {
        auto page = ui.copy<IBaseUIComponent>("Panel_Item");
        if (!page) return;
        page->setVisible(true);
        page->ui.text("m_pTextVal", m_text, (value < 10 ? "0" : "") + std::to_string(value));
        pages->addPage(page);
    }
    pages->jumpToPage(std::clamp(chosen, first, last) - first);
    pages->setPageFunction([changed](PageView&) { changed(); });
}

int TimePicker::getValue() const
{
    const PageView* pages = ui.find(m_pages);
    return pages && !pages->getPages().empty() ? m_first + pages->getCurrentPage() : 0;
}

Node* TimePicker::getFrame() const
{
    const PageView* pages = ui.find(m_pages);
    return pages ? pages->getParent() : nullptr;
}

// The page

void BlackKnightActivityMainUI::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pDesctText", "SettingTimeTextTitle1", "Text_JoinLeague", "Text_NoLeagueTip",
        "m_pDetailBtn", "m_pRewardBtn", "m_pRankBtn", "m_pOkSetOpenTimeBtn", "m_pSetStartTimeBtn");
    ui.hide("PanelTimeSetting", "Panel_Item");
    ui.click("m_pDetailBtn", [] { jumpToSpecPage(1); });
    ui.click("m_pRewardBtn", [] { jumpToSpecPage(2); });
    ui.click("m_pRankBtn", [] { jumpToSpecPage(3); });
    ui.click("m_pSetStartTimeBtn", [this] { openPicker(); });
    ui.click("PanelTimeSetting", [this] { ui.hide("PanelTimeSetting"); });
    ui.click("m_pSettingTimeCloseBtn", [this] { ui.hide("PanelTimeSetting"); });
    ui.click("m_pOkSetOpenTimeBtn", [this] { chooseStart(); });
    ui.click("Button_JoinLeague", [] { ScreenClasses::openOrTell("League"); });
    listen(LeagueDataManager::singleton().ownerInfoCame, [this] { initControls(); });
}

void BlackKnightActivityMainUI::jumpToSpecPage(int page)
{
    if (page == 1) showUniqueDialog<BlackKnightActivityScoreUI>();
    if (page == 2) showUniqueDialog<BlackKnightActivityRewardUI>();
    if (page == 3) showUniqueDialog<BlackKnightActivityRankUI>();
}

void BlackKnightActivityMainUI::initControls()
{
    follow(*this, [this] { refresh(); });
    askServer(*this, [this] {
        if (!LeagueDataManager::singleton().isSelfInLeague()) return;
        knights().requestBlackKnightQueryOpenTime();
        ui.await<CMSG_KNIGHT_ACTION_RETURN>("TimePanel_2");
    });
}

void BlackKnightActivityMainUI::refresh()
{
    const auto round = knights().getRound();
    if (knights().GetStage() == Knights::Hidden) return closeAsOver(*this, round);
    const int64_t now = SSTimer::getServerTime(), settlement = knights().getSettlement();
    const bool isFighting = now >= round.begin && now < settlement;
    const int64_t next = now < round.begin ? round.begin : isFighting ? settlement : knights().getNextBegin();
    ui.text("m_pStateTxt_1", isFighting ? "activity_220_ui_main_text8" : "activity_220_ui_main_text9");
    ui.countdown(
        "m_pTimeTxt_1", isFighting ? "lord_war_event_detail_info_time0" : "lord_war_event_detail_info_time",
        next - now, {});
    const bool isInLeague = LeagueDataManager::singleton().isSelfInLeague();
    ui.show("m_pPanelLock", !isInLeague);
    ui.show("TimePanel_2", isInLeague);
    ui.text(
        "m_TextTip", knights().isJoinedLate() ? "activity_220_ui_main_text21" : "activity_220_ui_main_text6");
    showStart();
}

void BlackKnightActivityMainUI::showStart()
{
    static constexpr struct {
        const char *state, *time;
    } kTexts[] = {// by stage
                  {"", ""},
                  {"", "activity_220_ui_main_text5"},
                  {"activity_220_ui_main_text1", "activity_220_ui_main_text2"},
                  {"activity_220_ui_main_text1", "activity_220_ui_main_text18"},
                  {"", "activity_220_ui_main_text3"},
                  {"", "activity_220_ui_main_text4"},
                  {"activity_220_ui_main_text19", "activity_220_ui_main_text20"}};
    const auto stage = knights().GetStage();
    const auto& texts = kTexts[stage];
    ui.show("m_pStateTxt_2", *texts.state);
    if (*texts.state) ui.text("m_pStateTxt_2", texts.state);
    const bool counts = stage == Knights::StartChosen || stage == Knights::Settlement;
    if (counts)
        ui.countdown("m_pTimeTxt_2", texts.time, knights().getStageEnd() - SSTimer::getServerTime(), {});
    else
        ui.text("m_pTimeTxt_2", texts.time);
    const bool canChoose = stage == Knights::NoStartChosen || stage == Knights::StartChosen;
    ui.allow("m_pSetStartTimeBtn", canChoose);
    if (!canChoose) ui.hide("PanelTimeSetting");
}

// When the attack begins

void BlackKnightActivityMainUI::openPicker()
{
    if (!Knights::mayChooseStart()) return CSystemTip::showTid("activity_220_box_text1");
    const int64_t left = knights().getLongestLead();
    const int64_t chosen = knights().GetBattleStageOpenTime() - SSTimer::getServerTime();
    const int days = int(left / kDaySec), hours = int(left % kDaySec / kHourSec);
    const int shortest = int(Knights::getShortestLead() / kMinuteSec);
    ui.text("SettingTimeTextTitle2", own, shortest);
    // As it was chosen before, else the last whole day or hour
    const bool isChosen = chosen > 0;
    const auto changed = [this] { showChoice(); };
    m_days.fill(0, days, isChosen ? int(chosen / kDaySec) : days, changed);
    m_hours.fill(
        0, days > 0 ? 23 : hours,
        isChosen       ? int(chosen % kDaySec / kHourSec)
            : days > 0 ? 0
                       : hours,
        changed);
    if (days > 0 || hours > 0)
        m_minutes.fill(0, 59, isChosen ? int(chosen % kHourSec / kMinuteSec) : 0, changed);
    else
        m_minutes.fill(
            1, std::max(int(left / kMinuteSec), shortest), isChosen ? int(chosen / kMinuteSec) : shortest,
            changed);
    centrePickers();
    showChoice();
    ui.show("PanelTimeSetting");
}

void BlackKnightActivityMainUI::centrePickers() // those that have a choice
{
    std::vector<Node*> frames;
    for (const TimePicker* picker : {&m_days, &m_hours, &m_minutes})
        if (Node* frame = picker->getFrame(); frame && frame->isVisible()) frames.push_back(frame);
    constexpr float kGap = 34;
    for (size_t i = 0; i < frames.size(); ++i) {
        const float width = frames[i]->getContentSize().w, room = frames[i]->getParent()->getContentSize().w;
        const float row = float(frames.size()) * (width + kGap) - kGap;
        const float left = (room - row) / 2 + float(i) * (width + kGap);
        frames[i]->setPosition({left + width * frames[i]->getAnchorPoint().x, frames[i]->getPosition().y});
    }
}

int64_t BlackKnightActivityMainUI::getChoice() const
{
    return m_days.getValue() * kDaySec + m_hours.getValue() * kHourSec + m_minutes.getValue() * kMinuteSec;
}

void BlackKnightActivityMainUI::showChoice()
{
    ui.text(
        "m_pTextChoice", "activity_220_ui_choice", FormateDateMin(SSTimer::getServerTime() + getChoice()));
}

void BlackKnightActivityMainUI::chooseStart()
{
    const int64_t lead = getChoice(), shortest = Knights::getShortestLead();
    ui.hide("PanelTimeSetting");
    const auto stage = knights().GetStage(); // they may have come while he chose, or their round is over
    if (stage != Knights::NoStartChosen && stage != Knights::StartChosen) return;
    if (lead < shortest) return CSystemTip::showTid("activity_220_box_text3", shortest / kMinuteSec);
    if (lead > knights().getLongestLead()) return CSystemTip::showTid("activity_220_box_text2");
    knights().requestBlackKnightSettingOpenTime(lead);
}

static const EventScreen s_knights(
    [](unsigned event) { return event && event == Knights::getId(); },
    [](unsigned) {
        showUniqueDialog<BlackKnightActivityMainUI>();
        BlackKnightActivityMainUI::jumpToSpecPage(firstEventPage());
    });
