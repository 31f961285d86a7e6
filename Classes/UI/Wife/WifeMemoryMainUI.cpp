#include "UI/Wife/WifeMemoryMainUI.h"

#include "Config/Xml/Wife.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Wife/WifeFavorRewardUI.h"
#include "UI/Wife/WifePhotoUI.h"

void DateAchieveCell::show(const SAchievementRow& row)
{
    const auto* known = Wife_achievementXml::singleton().getCellByKey(row.achievement, row.stage);
    if (!known) return;
    const auto state = wives().getDateAchievementState(row.achievement, row.stage);
    const int favour = known->Value.size() > 1 ? known->Value[1] : 0; // that one kind asks for
    const int64_t done = state.state == SWifeAchievement::Open ? state.progress : state.target;
    const std::string target = FormateNumber(state.target);
    ui.text(
        "m_pTextDes", "wife_achievement_cell_info", tr(known->AchievementDescriptionId, target, favour),
        FormateNumber(done), target);
    ui.percent("m_pLoadingBar", done, state.target);
    ui.show("m_pBtnOpenDetail", state.state == SWifeAchievement::Claimable);
    ui.show("m_pImageComplete", state.state == SWifeAchievement::Received);
    showRewards(ui.find(Name<>("m_pNodeEffect")), toRewards(known->ItemReward), {.side = 92, .gap = 8});
    ui.click("m_pBtnOpenDetail", [row] { wives().requestGetAchieveAward(row.achievement, row.stage); });
}

void WifeMemoryMainUI::bindController()
{
    ui.localise("m_pTextBtnAchieve", "m_pTextBtnMemory", "m_pTextBtnPhoto");
    listen(wives().wifeChanged, [this](int) { refresh(); });
}

void WifeMemoryMainUI::initControls()
{
    Node* root = ui.find(Name<>("m_pPhotoRoot"));
    const auto album = makeCell<WifePhotoUI>();
    if (!root || !album) return;
    album->setContentSize(root->getContentSize());
    album->initController(); // with its size
    root->addChild(album);
}

void WifeMemoryMainUI::initData(const NoData&)
{
    refresh();
    if (m_tabs.current() < 0) m_tabs.choose(0);
}

void WifeMemoryMainUI::showTitle(int tab)
{
    static constexpr const char* kTitles[] = {"wife_chengjiu_title", "wife_help_label", "family_photos"};
    ui.text("m_pTextTitle", kTitles[tab]);
}

void WifeMemoryMainUI::refresh()
{
    std::vector<SAchievementRow> rows;
    for (const auto* group : Wife_achievementXml::singleton().getDataArr())
        for (const auto* stage : group->getDataArr())
            rows.push_back({group->Id, stage->TaskId});
    const auto order = [](const SAchievementRow& row) { // what can be had stands first, what he has last
        static constexpr int kOrder[] = {1, 0, 2};
        return std::pair(
            kOrder[wives().getDateAchievementState(row.achievement, row.stage).state], row.achievement);
    };
    std::ranges::stable_sort(rows, {}, order);
    m_achievements.fill<DateAchieveCell>(rows);
    ui.show("m_pImgTipGreen", wives().getWifeAchieveState());
    showFamilyBuffs(m_buffs);
}
