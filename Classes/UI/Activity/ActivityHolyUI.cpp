/*
 * Shows the holy places event: a tab for the player's or the league's score, a gauge for the
 * kingdom's, and a second dialog with the kingdom's rewards. All of it is drawn from
 * HolyActivityManager, whose changed signal makes the open dialogs redraw themselves. Taking a box
 * only sends a request.
 */
#include "UI/Activity/ActivityHolyUI.h"

#include "Base/Format.h"
#include "Config/Activity.h"
#include "Config/Dominion.h"
#include "Logic/Activity/Wars/HolyActivityManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"

static HolyActivityManager& holy()
{
    return HolyActivityManager::singleton();
}

void ActivityHolyDetailCell::show(int score)
{
    constexpr int kBoxLooks = 8;
    // When the clock calls back, the cell draws itself anew with the same score.
    showClock(
        ui, "m_pTextTimenum", holy().getRound(), [this, score] { show(score); },
        {.running = "sanctuary_event_time1", .over = "sanctuary_event_time3"});
    ui.text("m_pTextScorenum", "activity_act_score_txt", getFormatCount(holy().getActionScore(score)));
    ui.text(
        "m_pTextRanknote",
        score == HolyActivityManager::Personal ? "sanctuary_event_tip1" : "sanctuary_event_tip2", 1,
        holy().getAttackMark());
    const auto boxes = holy().getBoxes(score);
    std::vector<BoxLook> looks;
    // Boxes from the eighth on share the last look: index 7 and index 9 both give 7.
    for (int box = 0; box < int(boxes.all().size()); ++box)
        looks.push_back({std::min(box, kBoxLooks - 1)}); // ever more precious
    // The preview gets copies of the step and of what was reached when the cell was drawn, so it
    // doesn't depend on the local variables here.
    const auto open = [reached = boxes.reached(), score](const RewardStep& box, const BoxLook& look) {
        showUniqueDialog<ActivityMarkBoxPreviewUI>(
            {.step = box,
             .reached = reached,
             .take = [score, id = box.id] { holy().requestReceiveBox(score, id); },
             .look = look.type});
    };
    m_steps.show(boxes, open, looks);
}

void ActivityHolyUI::bindController()
{
    ui.localise("Text_Dominion", "Panel_Click");
    ui.click("Panel_Click", [] { showUniqueDialog<ActivityHolyRewardUI>(); });
    listen(holy().changed, [this] { refresh(); });
}

void ActivityHolyUI::initControls()
{
    // The chosen tab decides in refresh() which score the page shows.
    m_tabs.choose(firstEventTab());
}

void ActivityHolyUI::initData(const unsigned& event)
{
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(event)) {
        ui.text("m_pTextTitle", "activity_act_title", tr(row->NameTid));
        ui.text("m_pTextDes", row->HelpTid);
        ui.image("m_pImageActivity", row->UIIcon);
    }
    askServer(*this, [this] {
        holy().requestQueryAction();
        ui.await<CMSG_SYNC_HOLY_PLACE_ACTION_INFO>("m_pListViewPerson");
    });
    // Draws at once with what is already known; the changed signal draws again when the manager
    // has news.
    refresh();
}

void ActivityHolyUI::refresh()
{
    // Once the round is no longer to be seen the page closes, and nothing below may run for it.
    if (!holy().getRound().isSeen()) return closeAsOver(*this, holy().getRound());
    m_page.clear();
    m_page.add<ActivityHolyDetailCell>(
        m_tabs.current() == 1 ? HolyActivityManager::League : HolyActivityManager::Personal);
    // Both dots are set whichever tab is open, so a ready box on the other tab is noticed.
    showDot(ui, "m_pTextNum2_1", holy().getBoxes(HolyActivityManager::Personal).countReady());
    showDot(ui, "m_pTextNum2_2", holy().getBoxes(HolyActivityManager::League).countReady());
    updateKingdomProgress();
}

void ActivityHolyUI::updateKingdomProgress()
{
    constexpr int kHolyPlace = 1;
    const int64_t score = holy().getActionScore(HolyActivityManager::Kingdom);
    const auto boxes = holy().getBoxes(HolyActivityManager::Kingdom);
    const auto places =
        std::ranges::count_if(CDominionConfig::singleton().getAllConfig(0), [](const auto& city) {
            return city.second.Lv == kHolyPlace;
        });
    // The gauge is built once and kept, since refresh() runs again and again and would pile up
    // children. It is scaled to the panel's width: a panel of 300 and an image of 150 give 2. The
    // lower bound of 1 avoids dividing by a width of zero.
    if (Node* panel = ui.find(Name<>("m_pPanelProgress")); panel && !m_gauge) {
        m_gauge = make<RadialProgress>("events/gauge.png");
        m_gauge->setAnchorPoint({0.5f, 0.5f});
        m_gauge->setPosition({panel->getContentSize().w / 2, panel->getContentSize().h / 2});
        m_gauge->setScale(panel->getContentSize().w / std::max(1.f, m_gauge->getContentSize().w));
        panel->addChild(m_gauge);
    }
    if (m_gauge) m_gauge->setPercent(boxes.percent());
    ui.text("m_pTextProgress", "sanctuary_event_places", getFormatCount(score), int64_t(places));
    const auto next = CDominionMemberManager::singleton().getHolyNewOpen();
    // secondsLeft only tells whether an opening is due; the time itself is reckoned from the
    // round's begin. With begin 1000, nextOpenAfter 600 and now 1300, 300 seconds are left. Zero
    // or less hides the timer.
    const int64_t left = next.secondsLeft && next.nextOpenAfter
        ? holy().getRound().begin + next.nextOpenAfter - SSTimer::getServerTime()
        : 0;
    ui.show("m_pTextTimer", left > 0);
    if (left > 0) ui.countdown("m_pTextTimer", "sanctuary_event_next", left, [this] { refresh(); });
    setRewardBoxEff(ui.find(Name<>("m_pNodeBox")), 6, boxes.countReady() ? 1 : 0);
}

void ActivityHolyRewardUI::bindController()
{
    ui.localise("m_pTextTitle");
    listen(holy().changed, [this] { refreshUI(); });
}

void ActivityHolyRewardUI::refreshUI()
{
    // Emptied first, because each change fills the list again and the rows would double.
    m_rewards.clear();
    for (const auto& step : holy().getBoxes(HolyActivityManager::Kingdom).all())
        m_rewards.add<AcitiviRankMarkOrRankUI>(
            stepRow(step, {"sanctuary_event_kingdom_mark", getFormatCount(step.mark)}, [box = step.id] {
                holy().requestReceiveBox(HolyActivityManager::Kingdom, box);
            }));
}

// The first function picks out the events that belong here, the second opens the page with the
// event's number.
static const EventScreen s_holy(
    [](unsigned event) { return holy().isHolyActivity(event); },
    [](unsigned event) { showUniqueDialog<ActivityHolyUI>(event); });
