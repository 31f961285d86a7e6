#include "UI/City/CUpRewardUI.h"

#include "App/AudioManager.h"
#include "Config/City.h"
#include "Engine/Widgets/FittingList.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/Flight.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Rewards/HeldRewards.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/FilledText.h"
#include "UI/Foundation/Texts/TextStyles.h"
#include "UI/Foundation/UIManager.h"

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
        flyRewards();
        closeUI();
    });
}

void CUpRewardUI::initData(const SLevelReward& reward)
{
    ui.text("m_pTextName", reward.isCastle() ? "up_reward_title_2" : "up_reward_title_1");
    ui.text("m_pTextPrevious_Level", "up_reward_lv_now", reward.level - 1);
    ui.text("m_pTextNext_Level", "up_reward_lv_next", reward.level);
    ui.plain("m_pBMLevel", std::to_string(reward.level));
    const std::string icon = CUpRewardConfig::singleton().getCityUnlockIcon(reward.level);
    const bool isUnlocking = reward.isCastle() && !icon.empty();
    ui.show("Panel_Unlock", isUnlocking);
    Node* unlock = ui.find(Name<>("Panel_Unlock"));
    if (unlock && !isUnlocking) growInWindow(*unlock, -unlock->getContentSize().h);
    showItems();
    if (icon.empty()) return;
    ui.image("m_pUnlockIcon", icon);
    ui.text("m_pUnlockText", CUpRewardConfig::singleton().getCityUnlockText(reward.level));
}

static void showNameBelow(Node& item, const RewardInfo& reward)
{
    constexpr char kName[] = "name";
    if (Node* old = item.getChildByName(kName)) old->removeFromParent();
    const Size size = item.getContentSize();
    const auto name = make<Text>();
    name->setName(kName);
    name->setAlign(Align::Centre, VerticalAlign::Top);
    name->setTextArea({size.w + 12, 80}); // two lines; a longer name has smaller letters
    TextInfo text = FilledText("level_up_item_name", lookOf(reward).name).get();
    text.fontSize = 28; // the item is scaled down
    applyText(*name, text);
    name->setAnchorPoint({0.5f, 1});
    name->setPosition({size.w / 2, -6});
    item.addChild(name);
}

void CUpRewardUI::showItems()
{
    Node* holder = ui.find(Name<>("m_pPanelItem_0"));
    const auto* rewards = rewardsOf(data);
    if (!holder || !rewards) return;
    needNoTip(toRewards(*rewards));
    constexpr float kNames = 64; // two lines below each row
    constexpr int kPerLine = 5;
    const auto& items = holder->getChildren();
    const float height = showRewards(
        holder, toRewards(*rewards),
        {.side = 104, .gap = 12, .perLine = kPerLine, .centred = true, .grows = true});
    const int count = int(std::min(rewards->size(), items.size())), lines = (count + kPerLine - 1) / kPerLine;
    holder->setContentSize({holder->getContentSize().w, height + float(lines) * kNames});
    for (int i = 0; i < count; ++i) {
        Node& item = *items[size_t(i)];
        item.setPosition(item.getPosition() + Vec2{0, float(lines - i / kPerLine) * kNames});
        showNameBelow(item, toRewards(*rewards)[size_t(i)]);
    }
}

void CUpRewardUI::flyRewards() // they shine on while the screen closes
{
    constexpr int kFlash = 8044;
    const Node* holder = ui.find(Name<>("m_pPanelItem_0"));
    const auto* given = rewardsOf(data);
    if (!holder || !given) return;
    const Rewards rewards = toRewards(*given);
    const auto& items = holder->getChildren();
    for (size_t i = 0; i < std::min(rewards.size(), items.size()); ++i) {
        if (IEffect* effect = flash(items[i].get(), kFlash)) effect->setScale(2);
        RewardEffect::singleton().shown(rewards[i], *items[i]);
    }
}
