#include "UI/Activity/ActivityRandDetailUI.h"

#include "Base/Format.h"
#include "Config/Activity.h"
#include "Config/Global.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Activity/Wars/KingdomExpeditionManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "UI/Activity/EventScreens.h"
#include "UI/Activity/KingdomStages.h"
#include "UI/Activity/StageActivityRankHistoryUI.h"
#include "UI/Empire/EmpireBattle.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/WrappedText.h"
#include "UI/Store/CRechargeFullUI.h"
#include "UI/Task/TaskRoute.h"

#include <ranges>

void ActivityDetailCellUI::bindController()
{
    ui.localise("m_pTextIntroduce");
    listen(events().listChanged, [this] { // its dates may be others
        if (events().getMyActivityInfo().activityId == m_activity) show(m_activity);
    });
}

void ActivityDetailCellUI::show(unsigned activity)
{
    m_activity = activity;
    const auto& own = events().getMyActivityInfo();
    showClock(ui, "m_pTextTimenum", events().getRound(activity), [this, activity] { show(activity); });
    ui.text("m_pTextScorenum", "activity_act_score_txt", getFormatCount(own.score));
    const int last = own.topAwards.empty() ? 0 : int(own.topAwards.back().rankTo) - 1; // place that is paid
    const bool isPaid = !last || own.rank <= last;
    ui.text(
        "m_pTextRanknote",
        placeText({own.rank, own.score, own.rankMinScore, own.scoreGap + !isPaid, last}).get());
    showEventBoxes(m_steps, events().getMarkAwardInfo());
}

void showEventBoxes(StepBar& bar, const RewardSteps& steps)
{
    static constexpr int kLooks[] = {0, 1, 2, 3, 4, 4, 7}; // ever more precious
    std::vector<BoxLook> looks;
    for (size_t i = 0; i < steps.all().size(); ++i)
        looks.push_back({kLooks[std::min(i, std::size(kLooks) - 1)]});
    const auto open = [reached = steps.reached()](const RewardStep& step, const BoxLook& look) {
        showUniqueDialog<ActivityMarkBoxPreviewUI>({.step = step, .reached = reached, .look = look.type});
    };
    bar.show(steps, open, looks);
}

static FilledText textOf(const SEventTarget& target)
{
    std::vector<TextValue> values;
    for (const int64_t mark : target.marks)
        values.push_back(getFormatCount(mark));
    values.insert(values.end(), target.places.begin(), target.places.end());
    return {target.text, values};
}

static TextInfo helpOf(const SEventTarget& target)
{
    TextInfo help = textOf(target).get();
    if (target.limit)
        help.text += '\n' +
            tr("activity_target_explain_limitsocre_tip", tr(target.name), getFormatCount(target.limit));
    return help;
}

void ActivityDetailImageCellUI::show(const std::vector<SEventTarget>& targets)
{
    const struct {
        const char *panel, *name, *icon, *text, *limit;
    } halves[] = {
        {"Panel_1", "Text_26", "Image_14", "m_pTextDesc1", "m_pLimitScoreText_1"},
        {"Panel_2", "Text_26_0", "Image_15", "m_pTextDesc2", "m_pLimitScoreText_2"}};
    float more = 0; // than the layout has room for
    for (size_t i = 0; i < std::size(halves); ++i) {
        ui.show(halves[i].panel, i < targets.size());
        if (i >= targets.size()) continue;
        const SEventTarget& target = targets[i];
        ui.text(halves[i].name, target.name);
        if (Text* text = ui.find(Name<Text>(halves[i].text))) {
            constexpr float kLimit = 28;
            const float room = text->getContentSize().h - (target.limit ? kLimit : 0);
            more = std::max(more, showWrapped(*text, textOf(target).get()) - room);
        }
        ui.image(halves[i].icon, target.icon);
        ui.show(halves[i].limit, target.limit);
        const int64_t earned = target.marks.empty() ? 0 : target.marks.back();
        ui.text(halves[i].limit, "event_progress", getFormatCount(earned), getFormatCount(target.limit));
        ui.click(halves[i].panel, [target] { showUniqueDialog<CHelpUI>(helpOf(target)); });
    }
    if (more > 0) setContentSize({getContentSize().w, getContentSize().h + more});
}

void fillTargets(List& list, const std::vector<SEventTarget>& targets)
{
    for (size_t i = 0; i < targets.size(); i += 2)
        list.add<ActivityDetailImageCellUI>(
            std::vector(targets.begin() + long(i), targets.begin() + long(std::min(i + 2, targets.size()))));
}

ActivityRandDetailUI::ActivityRandDetailUI() : UniqueDialog({.layout = "ui/event.csb", .directClose = true})
{
}
ActivityRandDetailUI::~ActivityRandDetailUI() = default;

const char* ActivityRandDetailUI::getUIFilePath() const
{
    return data && data == expedition().getActivityId() ? "ui/event_dominant_kingdom.csb" : info.layout;
}

void ActivityRandDetailUI::bindController()
{
    ui.localise("Text_rank", "Text_ButtonEmpire");
    ui.click("m_pBtnHelp", [] {
        showUniqueDialog<CHelpUI>(
            FilledText::plain(CEmpireBattleManager::singleton().getDominionActionDes()));
    });
    if (data && data == expedition().getActivityId()) {
        m_stages = std::make_unique<KingdomStages>(ui);
        m_stages->bind();
    }
    ui.click("m_pBtnRank", [this] { showRankInfo(); });
    ui.click("m_pPanelEmpire", [] { showUniqueDialog<EmpireBattle>(); });
    ui.click("m_pPanelAlienType", [] {
        enum { kToMap = 4, kInvaders = 6 };
        TaskRoute::go({.skipType = kToMap, .skipValue = kInvaders}, 0);
    });
    listen(events().detailCame, [this](unsigned activity) {
        if (activity == data) updateUiInfo();
    });
    listen(events().replaced, [this](unsigned before, unsigned now) {
        if (data == before) data = now;
    });
    listen(events().listChanged, [this] {
        CRechargeSoldierIcon::place(ui.find(Name<>("m_pPanelBuySoldier")), data); // offered while it runs
        if (m_round && m_round != events().getRound(data).begin) askForStanding();
    });
}

void ActivityRandDetailUI::onClose()
{
    if (m_stages) expedition().forgetStandings();
}

void ActivityRandDetailUI::askForStanding() // in the round that is shown: each begins without points
{
    m_round = events().getRound(data).begin;
    m_stages ? m_stages->open() : events().requestActivityInfoByID(data);
}

void ActivityRandDetailUI::showRankInfo()
{
    if (!m_stages) return (void) showUniqueDialog<ActivityRankHistoryUI>({.activity = data});
    showUniqueDialog<StageActivityRankHistoryUI>(
        {.activity = data,
         .stage = m_stages->shown(),
         .title = expedition().getStage() ? "activity_rank_history_title_2" : "",
         .request = [](int stage) { expedition().requestRankRecord(stage); }});
}

void ActivityRandDetailUI::initData(const unsigned& activity)
{
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(activity)) {
        ui.text("m_pTextTitle", "activity_act_title", tr(row->NameTid));
        ui.image("m_pImageActivity", row->Image);
        ui.click("m_pBtnInfo", [row] { showUniqueDialog<CHelpUI>(row->HelpTid); });
    }
    const bool isInLeague = LeagueDataManager::singleton().isSelfInLeague();
    ui.show("m_pPanelLeague", events().isLeagueActivity(activity));
    ui.text("m_pTextLeague", isInLeague ? "activity_league_tip_1" : "activity_league_tip_2");
    ui.show("m_pPanelEmpire", CActivityManager::isEmpireActivity(activity));
    if (!m_stages) // else its own layout has help
        ui.show(CActivityManager::isEmpireActivity(activity) ? "m_pBtnHelp" : "m_pBtnInfo");
    updateFeature();
    m_tabs.choose(firstEventTab());
    CRechargeSoldierIcon::place(ui.find(Name<>("m_pPanelBuySoldier")), activity);
    askServer(*this, [this] { askForStanding(); });
    updateUiInfo();
}

// What the event is about this time: an item, or the kind of invaders that walk the map.
void ActivityRandDetailUI::updateFeature()
{
    const auto* action = events().getActionInfoByActionID(data);
    const RewardInfo item{RewardInfo::Item, action ? int(action->actionParam) : 0};
    ui.show("m_pPanelHeroChip", item.id);
    if (item.id) {
        showRewards(ui.find(Name<>("m_pPanelItem")), {item}, {.side = 72});
        ui.text("m_pTextItemName", "activity_text_item_name", lookOf(item).name);
    }
    const bool isInvasion = data && int(data) == CGlobalConfig::singleton().invasion.ID;
    const int kind = isInvasion ? CActivityManager::GetCurrentActiveAlienType() : 0;
    const auto invaders = InvasionXml::singleton().getDataArr();
    const auto invader = std::ranges::find(invaders, kind, &InvasionXml::Cell::type);
    ui.show("m_pPanelAlienType", !item.id && kind > 0 && invader != invaders.end());
    if (kind <= 0 || invader == invaders.end()) return;
    ui.image("m_pAlienIcon", (*invader)->icon);
    ui.text("m_pTextAlien", "activity_btn_text_alien", tr((*invader)->Name));
}

void ActivityRandDetailUI::updateUiInfo()
{
    const Node* shown = ui.find(Name<>("m_pTextMyscore"));
    const bool isKnown = events().getMyActivityInfo().activityId == data;
    if (!isKnown && isRepeatedAsk() && shown && shown->isVisible()) return;
    showTab(m_tabs.current());
    if (m_stages && !m_stages->showsCurrent()) return; // the player's own place is that of now
    const auto& own = events().getMyActivityInfo();
    for (const char* label : {"m_pTextMyscore", "m_pTextMyrank"})
        ui.show(label, isKnown); // else they are on their way
    ui.text("m_pTextMyscore", "activity_my_score", getFormatCount(own.score));
    if (own.rank > 0)
        ui.text("m_pTextMyrank", "activity_my_rank", own.rank);
    else
        ui.text("m_pTextMyrank", "activity_reward_norank");
}

static SEventTarget targetOfTask(unsigned task)
{
    const auto* row = CActivityIconConfig::singleton().getActivityTargetCfgInfo(task);
    if (!row) return {};
    return {row->Icon, row->NameTid, row->DescribeTid, events().getTargetMarkDetail(task)};
}

void fillEventDetails(List& list, unsigned activity, bool isOver)
{
    list.clear();
    if (auto* head = list.add<ActivityDetailCellUI>(activity); head && isOver) {
        head->ui.hide("m_pTextRanknote"); // nobody can win a place any more
        head->ui.text("m_pTextIntroduce", "activity_how_over");
    }
    std::vector<SEventTarget> targets;
    for (const unsigned task : events().getMyActivityInfo().tasks)
        targets.push_back(targetOfTask(task));
    fillTargets(list, targets);
}

void fillEventMarks(List& list)
{
    fillMarks(list, events().getMarkAwardInfo(CActivityManager::MarkedBy::Boxes));
}

void fillMarks(List& list, const RewardSteps& steps)
{
    list.clear();
    for (const auto& step : std::views::reverse(steps.all()))
        list.add<AcitiviRankMarkOrRankUI>(stepRow(step, {"activity_points", getFormatCount(step.mark)}));
}

void fillEventRanks(List& list)
{
    list.clear();
    for (const auto& band : events().getMyActivityInfo().topAwards)
        list.add<AcitiviRankMarkOrRankUI>(
            rankRow(int(band.rankFrom), int(band.rankTo) - 1, toRewards(band.items)));
}

void ActivityRandDetailUI::showTab(int tab)
{
    ui.show("m_pTextDes", tab > 0);
    ui.text("m_pTextDes", tab == 1 ? "activity_reward_score_des" : "activity_reward_rank_des");
    if (events().getMyActivityInfo().activityId != data) { // it is on its way
        for (List* list : {&m_info, &m_marks, &m_ranks})
            list->clear();
        return m_stages ? ui.await<CMSG_SYNC_KINGDOM_ACTION>("m_pListView_Info")
                        : ui.await<CMSG_SYNC_CYCLE_ACTION>("m_pListView_Info");
    }
    if (tab == 0)
        fillEventDetails(m_info, data, m_stages && m_stages->isOver());
    else if (tab == 1)
        fillEventMarks(m_marks);
    else
        fillEventRanks(m_ranks);
}
