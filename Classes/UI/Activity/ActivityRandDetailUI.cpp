#include "UI/Activity/ActivityRandDetailUI.h"

#include "Base/Format.h"
#include "Config/Activity.h"
#include "Logic/Activity/CActivityManager.h"
#include "UI/Activity/ActivityRankHistoryUI.h"
#include "UI/Foundation/Events/AcitiviRankMarkOrRankUI.h"
#include "UI/Foundation/Events/ActivityMarkBoxPreviewUI.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static CActivityManager& events()
{
    return CActivityManager::singleton();
}

void ActivityDetailCellUI::show(unsigned activity)
{
    const auto& own = events().getMyActivityInfo();
    showClock(ui, "m_pTextTimenum", events().getRound(activity), [this, activity] { show(activity); });
    ui.text("m_pTextScorenum", "activity_act_score_txt", getFormatCount(own.score));
    if (own.rank < 1)
        ui.text("m_pTextRanknote", "activity_act_rank_no", getFormatCount(own.scoreGap));
    else if (own.rank == 1)
        ui.text("m_pTextRanknote", "activity_act_rank_onerank", own.rank, getFormatCount(own.scoreGap));
    else
        ui.text(
            "m_pTextRanknote", "activity_act_rank_torank", own.rank, own.rank - 1,
            getFormatCount(own.scoreGap));
    const auto steps = events().getMarkAwardInfo();
    m_steps.show(steps, [steps](int step) {
        showUniqueDialog<ActivityMarkBoxPreviewUI>({.step = steps.all()[step], .reached = steps.reached()});
    });
}

void ActivityDetailImageCellUI::show(const std::vector<unsigned>& targets)
{
    const struct {
        const char *panel, *name, *icon, *text;
    } halves[] = {
        {"Panel_1", "Text_26", "Image_14", "m_pTextDesc1"},
        {"Panel_2", "Text_26_0", "Image_15", "m_pTextDesc2"}};
    for (size_t i = 0; i < std::size(halves); ++i) {
        const auto* row = i < targets.size()
            ? CActivityIconConfig::singleton().getActivityTargetCfgInfo(targets[i])
            : nullptr;
        ui.show(halves[i].panel, row);
        if (!row) continue;
        ui.text(halves[i].name, row->NameTid);
        ui.text(halves[i].text, row->DescribeTid);
        ui.image(halves[i].icon, row->Icon);
    }
}

void ActivityRandDetailUI::bindController()
{
    ui.localise("Text_rank");
    ui.click("m_pBtnRank", [this] { showUniqueDialog<ActivityRankHistoryUI>(data); });
    listen(events().detailCame, [this](unsigned activity) {
        if (activity == data) updateUiInfo();
    });
}

void ActivityRandDetailUI::initData(const unsigned& activity)
{
    data = activity;
    if (const auto* row = CActivityIconConfig::singleton().getActivityCfgInfo(activity)) {
        ui.text("m_pTextTitle", row->NameTid);
        ui.text("m_pTextDes", row->BriefTid);
        ui.image("m_pImageActivity", row->Image);
    }
    ui.show("m_pPanelLeague", events().isLeagueActivity(activity));
    m_tabs.choose(0);
    events().requestActivityInfoByID(activity);
    updateUiInfo();
    ui.await<CMSG_SYNC_CYCLE_ACTION>("m_pListView_Info");
}

void ActivityRandDetailUI::updateUiInfo()
{
    const auto& own = events().getMyActivityInfo();
    ui.text("m_pTextMyscore", "activity_my_score", getFormatCount(own.score));
    if (own.rank > 0)
        ui.text("m_pTextMyrank", "activity_my_rank", own.rank);
    else
        ui.text("m_pTextMyrank", "activity_reward_norank");
    showTab(m_tabs.current());
}

void ActivityRandDetailUI::showTab(int tab)
{
    const auto& own = events().getMyActivityInfo();
    if (own.activityId != data) return; // it is on its way
    if (tab == 0) {
        m_info.clear();
        m_info.add<ActivityDetailCellUI>(data);
        for (size_t i = 0; i < own.tasks.size(); i += 2)
            m_info.add<ActivityDetailImageCellUI>(std::vector(
                own.tasks.begin() + long(i), own.tasks.begin() + long(std::min(i + 2, own.tasks.size()))));
    } else if (tab == 1) {
        m_marks.clear();
        for (const auto& step : events().getMarkAwardInfo().all())
            m_marks.add<AcitiviRankMarkOrRankUI>(
                stepRow(step, {"activity_points", getFormatCount(step.mark)}));
    } else {
        m_ranks.clear();
        for (const auto& band : own.topAwards)
            m_ranks.add<AcitiviRankMarkOrRankUI>(
                rankRow(int(band.rankFrom), int(band.rankTo) - 1, toRewards(band.items)));
    }
}
