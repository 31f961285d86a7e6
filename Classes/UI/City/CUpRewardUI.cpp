#include "UI/City/CUpRewardUI.h"

#include "App/AudioManager.h"
#include "Config/City.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static const std::vector<NumberValue>* rewardsOf(const SLevelReward& reward)
{
    const auto& table = CUpRewardConfig::singleton();
    return reward.isCastle() ? table.getCityReward(reward.level) : table.getLordReward(reward.level);
}

void CUpRewardUI::bindController()
{
    constexpr int kFanfare = 522;
    AudioManager::singleton().PlayEffect(kFanfare);
    ui.localise("m_pTextReceive");
    ui.click("m_pBtnReceive", [this] {
        if (const auto* rewards = rewardsOf(data)) RewardEffect::singleton().showReward(toRewards(*rewards));
        closeUI();
    });
}

void CUpRewardUI::initData(const SLevelReward& reward)
{
    data = reward;
    ui.text("m_pTextName", reward.isCastle() ? "up_reward_title_2" : "up_reward_title_1");
    ui.text("m_pTextPrevious_Level", "up_reward_lv_now", reward.level - 1);
    ui.text("m_pTextNext_Level", "up_reward_lv_next", reward.level);
    ui.plain("m_pBMLevel", std::to_string(reward.level));
    const std::string icon = CUpRewardConfig::singleton().getCityUnlockIcon(reward.level);
    const bool isUnlocking = reward.isCastle() && !icon.empty();
    ui.show("Panel_Unlock", isUnlocking);
    showItems(isUnlocking);
    if (icon.empty()) return;
    ui.image("m_pUnlockIcon", icon);
    ui.text("m_pUnlockText", CUpRewardConfig::singleton().getCityUnlockText(reward.level));
}

void CUpRewardUI::showItems(bool isUnlocking) // higher where nothing stands above them
{
    Node* holder = ui.find(Name<>("m_pPanelItem_0"));
    const auto* rewards = rewardsOf(data);
    if (!holder || !rewards) return;
    constexpr float kHigher = 96;
    if (!isUnlocking) holder->setPosition(holder->getPosition() + Vec2{0, kHigher});
    showRewards(holder, toRewards(*rewards), {.side = 104, .gap = 12, .centred = true});
}
