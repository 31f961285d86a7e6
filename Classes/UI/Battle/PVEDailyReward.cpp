/*
 * Draws the daily star reward from what PVEManager says at that moment and lets the player claim
 * it. The callback given to follow redraws the whole dialog, so no state is kept here. One pair of
 * cells belongs to the stage reached and the other to the stage after it, both filled by showStage
 * from the same table.
 */
#include "UI/Battle/PVEDailyReward.h"

#include "Config/Xml/Pve.h"
#include "Logic/Battle/PVEManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Rewards/RewardItems.h"

void PVEDailyReward::bindController()
{
    ui.localise(
        "m_pTextTitle", "m_pBtnText1", "m_pBtnText2", "m_pTextNextTitle", "m_pTextAquire",
        "m_pTextNoRewardTip", "m_pTextMaxTip");
    ui.click("m_pBtnClaim", [this] {
        const PVEManager& stages = PVEManager::singleton();
        // The state is asked again at the click, as it may have changed since the button was last
        // drawn.
        if (stages.getDailyRewardState() != PVEManager::Reward::Ready) return;
        stages.requestPveDialyReward(stages.getDailyRewardStage());
        closeUI();
    });
    follow(*this, [this] { refreshUI(); });
}

void PVEDailyReward::showStage(int stage, const char* received, const char* shown)
{
    const auto* row = Pve_daily_rewardXml::singleton().getCellByKey(stage);
    // Stage 0 or a stage past the last may have no row; its cells then stay as they were.
    if (!row) return;
    Rewards rewards, others;
    for (const auto& item : row->DropItem1)
        rewards.push_back(
            {item.kind == 1 ? RewardInfo::Attribute : RewardInfo::Item, item.itemId, item.count});
    for (const int id : row->DropShow)
        if (others.size() < 3) others.push_back({RewardInfo::Item, id, 0});
    showRewards(ui.find(Name<>(received)), rewards, {.side = 100});
    showRewards(ui.find(Name<>(shown)), others, {.side = 80});
}

void PVEDailyReward::refreshUI()
{
    updateRefreshTime();
    const PVEManager& stages = PVEManager::singleton();
    const int stage = stages.getDailyRewardStage();
    // A null next means that the top stage is reached, so the tip replaces the panel and no star
    // count is written.
    const auto* next = Pve_daily_rewardXml::singleton().getCellByKey(stage + 1);
    ui.show("m_pPanelLastTip", !stage);
    ui.show("Panel_last", stage);
    ui.show("m_pPanelNextTip", !next);
    ui.show("Panel_next", next);
    showStage(stage, "m_pPanelCell_1", "m_pPanelCell_2");
    showStage(stage + 1, "m_pPanelCell_3", "m_pPanelCell_4");
    if (next) ui.text("m_pTextStarNum", own, stages.getStarTotal(), next->MinStar);
}

void PVEDailyReward::updateRefreshTime()
{
    using Reward = PVEManager::Reward;
    const Reward state = PVEManager::singleton().getDailyRewardState();
    ui.show("m_pImageComplete", state == Reward::Taken);
    ui.show("m_pBtnClaim", state == Reward::None || state == Reward::Ready);
    ui.allow("m_pBtnClaim", state == Reward::Ready);
    ui.show("m_pBtnText1", state == Reward::Ready);
    ui.show("m_pBtnText2", state == Reward::None);
    // The countdown runs only once today's reward is taken, with or without more stars since.
    const bool waits = state == Reward::Taken || state == Reward::TakenWithMoreStars;
    ui.show("m_pTextTime", waits);
    if (waits) ui.countdown("m_pTextTime", own, PVEManager::singleton().getNextGetRewardTime(), {});
}
