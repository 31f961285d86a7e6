/*
 * Shows a war that runs in stages, or a notice while none is running. refresh chooses between the
 * two; for a running war it leads through the tabs or initPageView to showStage, which asks for
 * the stage's standing and draws what is known so far. The answer comes back through detailCame
 * and redraws the numbers and the open tab's list. m_stage is the stage on show, with 0 for the
 * whole war, while the manager's getStage is the one being fought; much of the code turns on
 * comparing them.
 */
#include "UI/Competition/WarKingActivityMainUI.h"

#include "Base/Format.h"
#include "Config/Activity.h"
#include "Engine/Widgets/PageView.h"
#include "Logic/Activity/Wars/WarKingManager.h"
#include "UI/Activity/ActivityRandDetailUI.h"
#include "UI/Activity/ActivityRankHistoryUI.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Rewards/RewardItems.h"

#include <cmath>

static WarKingManager& kingWar()
{
    return WarKingManager::singleton();
}

static EventTimes::Round roundOfWar()
{
    return CActivityManager::singleton().getRound(kingWar().getActivityId());
}

static void showBest()
{
    const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(kingWar().getActivityId());
    showUniqueDialog<ActivityRankHistoryUI>(
        {.activity = kingWar().getActivityId(), .title = row ? row->NameTid : ""});
}

void PageNewStageCell::show(int stage, bool isCurrent)
{
    // Stage 0 is the page of the whole war and gets a word instead of a number.
    ui.text("m_pTextNum", stage ? "hero_plain_value" : "war_trek_all", stage);
    ui.show("m_pImgStageBeginBg", isCurrent);
    ui.show("m_pImgStageUnBeginBg", !isCurrent);
}

// Between two wars

void WarKingNoticeLayer::bindController()
{
    ui.localise("m_pText_1", "Text_rank", "m_pTextAcitvityDes");
    ui.click("m_pBtnRank", showBest);
    refreshUI();
}

void WarKingNoticeLayer::refreshUI()
{
    showClock(ui, "m_pTextTime", roundOfWar(), {}, {.announced = "war_trek_notice_time"});
    ui.show("m_pBtnRank", !kingWar().isFirst());
    m_info.clear();
    const auto awards = kingWar().getTopAwards(0);
    // One row is shown, for the first group of places. rankTo is the first place behind the group:
    // from 1 to 2 means place 1 alone.
    if (!awards.empty())
        m_info.add<AcitiviRankMarkOrRankUI>(
            rankRow(int(awards[0].rankFrom), int(awards[0].rankTo) - 1, toRewards(awards[0].items)));
}

// The screen

void WarKingActivityMainUI::bindController()
{
    ui.localise("m_pTextTotalRankTitle", "Text_rank");
    ui.click("m_pBtnLeft", [this] { turn(-1); });
    ui.click("m_pBtnRight", [this] { turn(1); });
    ui.click("m_pBtnRank", showBest);
    if (PageView* pages = ui.find(Name<PageView>("m_pPageView"))) {
        pages->setClipping(false); // the neighbours stand beside the stage
        // A page's index and its stage differ by m_firstPage, which depends on the tab.
        pages->setPageFunction([this](PageView& view) { showStage(m_firstPage + view.getCurrentPage()); });
        // Sizes follow the pages' positions, so they are worked out again and again while a finger
        // or an animation moves them.
        pages->schedule("depth", [this](float) { updateCellSizeAndOrder(); });
    }
    listen(CActivityManager::singleton().detailCame, [this](unsigned event) {
        if (event == data) updateUiInfo();
    });
    listen(CActivityManager::singleton().listChanged, [this] { // it may have begun or ended
        // The list may change for other events too. Without this test the pages would be rebuilt
        // each time under the player's finger.
        if (m_seen != std::pair(roundOfWar().phase, kingWar().getStage())) refresh();
    });
}

void WarKingActivityMainUI::initData(const unsigned& event)
{
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(event))
        ui.text("m_pTextTitle", "activity_act_title", tr(row->NameTid));
    askServer(*this, [this] {
        // What an earlier look at the screen left behind goes first, so that the stages are filled
        // from new answers.
        kingWar().forgetStandings();
        refresh();
    });
}

void WarKingActivityMainUI::onClose()
{
    kingWar().forgetStandings();
}

void WarKingActivityMainUI::refresh()
{
    const auto round = roundOfWar();
    // m_seen is renewed before either panel is built, so the listener compares with what is on the
    // screen.
    const auto before = std::exchange(m_seen, {round.phase, kingWar().getStage()});
    ui.show("m_pPanelBegin", round.isRunning());
    ui.show("m_pPanelNotice", !round.isRunning());
    if (!round.isRunning()) {
        Node* holder = ui.find(Name<>("m_pPanelNotice"));
        if (!holder) return;
        holder->removeAllChildren();
        if (const auto notice = makeCell<WarKingNoticeLayer>()) {
            notice->setContentSize(holder->getContentSize());
            holder->addChild(notice);
        }
        return;
    }
    showClock(ui, "m_pTextTime", round, {}, {.running = "war_trek_time"});
    // The view jumps to the current stage if the war has moved on; otherwise the stage that the
    // player turned to is kept.
    if (m_seen != before) m_stage = kingWar().getStage();
    // Below 0 no tab has been chosen yet. Choosing one runs jumpToCurStagePage, which builds the
    // pages itself.
    m_tabs.current() < 0 ? m_tabs.choose(firstEventTab()) : initPageView();
}

// The stages. Among the places there is one for the whole war.
void WarKingActivityMainUI::initPageView()
{
    constexpr int kRanks = 2;
    PageView* pages = ui.find(Name<PageView>("m_pPageView"));
    if (!pages) return;
    pages->removeAllPages();
    // The tab of the places starts with the whole war. There stage 3 is page 3; in the other tabs,
    // which start at stage 1, it is page 2.
    m_firstPage = m_tabs.current() == kRanks ? 0 : 1;
    // Stage 0 has no page in the other tabs, so they show stage 1 in its stead.
    const int shown = std::max(m_stage, m_firstPage);
    for (int stage = m_firstPage; stage <= kingWar().getStageCount(); ++stage) {
        auto page = make<Layout>();
        const auto cell = makeCell<PageNewStageCell>();
        if (!cell) return;
        cell->show(stage, stage == kingWar().getStage());
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->setPosition({pages->getContentSize().w / 2, pages->getContentSize().h / 2});
        page->addChild(cell);
        pages->addPage(page);
    }
    pages->jumpToPage(shown - m_firstPage);
    // Sized at once, so the new pages do not appear at full size until the next run of the
    // schedule.
    updateCellSizeAndOrder();
    showStage(shown);
}

void WarKingActivityMainUI::updateCellSizeAndOrder()
{
    const PageView* pages = ui.find(Name<PageView>("m_pPageView"));
    for (size_t i = 0; pages && i < pages->getPages().size(); ++i) {
        constexpr float kShrink = 0.4f;
        const Widget* page = pages->getPage(i);
        // Distance from the middle in page widths: the page on show has 0 and scale 1, halfway
        // gives 0.8, a neighbour 0.6. From two pages on it stays at 0.2, as the formula would go
        // on below zero.
        const float away = std::abs(page->getPosition().x) / pages->getContentSize().w;
        // The cast relies on initPageView, which gives each page its cell as the first child.
        auto& cell = static_cast<PageNewStageCell&>(*page->getChildren()[0]);
        cell.setScale(std::max(0.2f, 1 - kShrink * away));
        cell.ui.show("m_pPanelSelect", int(i) == pages->getCurrentPage());
    }
}

void WarKingActivityMainUI::jumpToCurStagePage()
{
    // Changing the tab gives up the stage that was turned to and returns to the current one.
    m_stage = kingWar().getStage();
    initPageView();
}

void WarKingActivityMainUI::turn(int by)
{
    if (PageView* pages = ui.find(Name<PageView>("m_pPageView")))
        pages->scrollToPage(pages->getCurrentPage() + by);
}

void WarKingActivityMainUI::showStage(int stage)
{
    m_stage = stage;
    // The arrows stop at the ends, so turn needs no check of its own.
    ui.allow("m_pBtnLeft", stage > m_firstPage);
    ui.allow("m_pBtnRight", stage < kingWar().getStageCount());
    updateTextActivityStage();
    kingWar().requestStanding(stage);
    updateUiInfo();
}

void WarKingActivityMainUI::updateTextActivityStage()
{
    const int current = kingWar().getStage();
    const std::string name = tr(kingWar().getStageName(m_stage));
    // For the whole war a title takes the place of the stage's number and state.
    ui.show("m_pTextTotalRankTitle", !m_stage);
    ui.show("m_pTextStageNum", m_stage);
    ui.show("m_pTextStageType", m_stage);
    ui.text("m_pTextStageNum", own, m_stage, name);
    // The current stage counts down to the next. At the end refresh finds a new stage and moves
    // the view there.
    if (m_stage == current)
        return ui.countdown(
            "m_pTextStageType", "war_trek_stage_time", kingWar().getSecondsToNextStage(),
            [this] { refresh(); });
    ui.text("m_pTextStageType", m_stage < current ? "war_trek_stage_completed" : "war_trek_stage_notstarted");
}

static std::string rankText(int rank)
{
    return rank < 1 ? tr("rank_list_myrank_no") : std::to_string(rank);
}

void WarKingActivityMainUI::updateUiInfo()
{
    const auto& own = CActivityManager::singleton().getMyActivityInfo();
    // The manager holds one standing at a time, and it may still be that of another event.
    const bool isKnown = own.activityId == data; // else it is on its way
    const Node* shown = ui.find(Name<>("m_pTextTotalScore"));
    // When asked again, the old numbers stay until the answer comes instead of giving way to an
    // empty page.
    if (!isKnown && isRepeatedAsk() && shown && shown->isVisible()) return;
    for (const char* number :
         {"m_pTextStageScore", "m_pTextStageRank", "m_pTextTotalScore", "m_pTextTotalRank"})
        ui.show(number, isKnown);
    if (!isKnown) {
        for (List* list : {&m_info, &m_marks, &m_ranks})
            list->clear();
        return ui.await<CMSG_SYNC_WAR_KING_ACTION>("m_pListView_Info");
    }
    // The local variable own hides the global of that name, which the texts need; hence the
    // colons.
    ui.text("m_pTextStageScore", ::own, getFormatCount(m_stage ? own.score : kingWar().getTotalScore()));
    ui.text("m_pTextStageRank", ::own, rankText(m_stage ? own.rank : kingWar().getTotalRank()));
    ui.text("m_pTextTotalScore", ::own, getFormatCount(kingWar().getTotalScore()));
    ui.text("m_pTextTotalRank", ::own, rankText(kingWar().getTotalRank()));
    showBarBelow(ui, "m_pListView_RankReward", "m_pBtnRank", !m_stage && !kingWar().isFirst());
    if (m_tabs.current() == 0) {
        // The last argument is true for a stage that is already over, never for the whole war.
        fillEventDetails(m_info, data, m_stage && m_stage < kingWar().getStage());
        const auto* list = m_info.view();
        auto* head = list && m_info.size() ? dynamic_cast<IBaseUIComponent*>(list->getItems()[0]) : nullptr;
        if (head) head->ui.hide("m_pTextTimenum"); // the whole war's; the stage has its own above
    } else if (m_tabs.current() == 1)
        fillEventMarks(m_marks);
    else
        fillEventRanks(m_ranks);
}

// Ties the event to its screen. While there is no such war its number may be 0, so an event of 0
// must not match.
static const EventScreen s_kingWar(
    [](unsigned event) { return event && event == kingWar().getActivityId(); },
    [](unsigned event) { showUniqueDialog<WarKingActivityMainUI>(event); });
