#include "UI/Foundation/Rewards/NewRewardEffect.h"

#include "App/AudioManager.h"
#include "Config/Item.h"
#include "Engine/App/View.h"
#include "Engine/Scene/Actions.h"
#include "Logic/CGameLogic.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Foundation/Items/ItemText.h"
#include "UI/Foundation/Rewards/RewardEffect.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Texts/FilledText.h"

#include <tuple>

static constexpr Name<> kEffect{"m_pNodeEffect"}, kIconHolder{"m_pNodeItem"};
static constexpr int kRays = 20020, kHighlight = 7002, kSound = 515; // two effects, a sound

static int placeOf(RewardInfo::Type type)
{
    switch (type) {
    case RewardInfo::Item: return 0;
    case RewardInfo::OwnedPiece: return 1;
    case RewardInfo::Equipment: return 2;
    default: return 3; // the server's numbers become types: there may be others
    }
}

// The best of each kind first
static auto order(const RewardInfo& reward)
{
    const auto* item =
        reward.type == RewardInfo::Item ? ItemConfig::singleton().getItemInofByID(reward.id) : nullptr;
    return std::tuple(placeOf(reward.type), item ? item->Sequence : 0, item ? -item->Quality : 0, ~reward.id);
}

void NewRewardEffect::handleCustomData(const Rewards&)
{
    std::ranges::stable_sort(data, {}, order);
}

void NewRewardEffect::bindController()
{
    constexpr int64_t kDoubleTapMs = 400; // its second half would close what he has not seen yet
    ui.click("touchclose", [this, openedMs = SSTimer::getTimeCountMS()] {
        if (SSTimer::getTimeCountMS() - openedMs > kDoubleTapMs) closeUI();
    });
    if (data.empty()) return;
    ui.localise("Text_award_title", "Text_footer", "m_pTextGet");
    ui.image("m_pStriteTitleText", tr("__tribute_text_congratulation")); // a picture in each language
    m_rewards.fill<NewRewardEffectCell>(data);
}

void NewRewardEffect::initControls()
{
    constexpr float kMostOfScreen = 0.75f;
    m_content.fit(View::singleton().getDesignSize().h * kMostOfScreen);
    AudioManager::singleton().PlayEffect(kSound);
    if (data.empty()) return;
    setTitleText(tr("tribute_reward_text"));
    setFooterText("");
}

void NewRewardEffect::setEffect(bool on)
{
    Node* holder = on ? ui.find(kEffect) : nullptr;
    if (!holder) return;
    if (auto* effect = dynamic_cast<IEffect*>(holder->getChildByTag(kRays)))
        effect->PlayAnimation("autoplay", {}, 1);
    else if ((effect = IEffect::createFromID(kRays, holder)))
        effect->setTag(kRays);
}

void NewRewardEffect::setAutoCloseDelayTime(int seconds)
{
    if (seconds) runAction(act::sequence(act::delay(float(seconds)), act::call([this] { closeUI(); })));
}

void NewRewardEffect::onClose()
{
    if (const auto closed = m_closed) closed();
    if (CGameLogic::singleton().IsDoReloading())
        RewardEffect::singleton().clearData(), RewardEffect::singleton().setCloseCallback({});
    else
        RewardEffect::singleton().showNextReward();
}

// One reward

void NewRewardEffectCell::show(const RewardInfo& reward)
{
    const SRewardLook look = lookOf(reward);
    const auto icon = makeRewardItem({reward.type, reward.id}); // its count stands beside it
    if (Node* holder = ui.find(kIconHolder); holder && icon) {
        const Size room = holder->getContentSize();
        const float scale = room.w / std::max(1.f, icon->getContentSize().w);
        icon->setAnchorPoint({0.5f, 0.5f});
        icon->setPosition({room.w / 2, room.h / 2});
        icon->setScale(scale);
        holder->addChild(icon);
        auto* glow = reward.isHighlighted ? IEffect::createFromID(kHighlight, holder) : nullptr;
        if (glow) {
            glow->setScale(1.2f * scale);
            glow->setPosition({room.w / 2, room.h / 2});
        }
    }
    if (const Text* label = ui.find(Name<Text>("m_pTextItemname"))) {
        TextInfo name = FilledText(label->getLayoutText(), {look.name}).get();
        colourByQuality(name, look.quality);
        ui.text("m_pTextItemname", name);
        ui.showLong("m_pTextItemname");
    }
    ui.text("m_pTextItemnum", own, countOf(reward));
}
