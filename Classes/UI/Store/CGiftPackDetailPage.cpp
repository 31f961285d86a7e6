#include "UI/Store/CGiftPackDetailPage.h"

#include "Base/Format.h"
#include "Config/Shop.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CProductManager.h"
#include "UI/Foundation/Events/EventClock.h"
#include "UI/Foundation/Rewards/RewardItems.h"

static CGiftPackManager& packs()
{
    return CGiftPackManager::singleton();
}

Rewards rewardsOf(const GiftPackConfig& gift)
{
    Rewards rewards;
    if (const int64_t gold = int64_t(gift.baseGold) + gift.bonusGold)
        rewards.push_back({RewardInfo::Attribute, 1, gold});
    for (const auto& [kind, id, count] : gift.rewards) {
        const auto type = kind == 2 ? RewardInfo::Item : RewardInfo::Attribute;
        const auto same = [&, id = id](auto& reward) { return reward.type == type && reward.id == id; };
        const auto known = std::ranges::find_if(rewards, same);
        known == rewards.end() ? rewards.push_back({type, id, count}) : void(known->count += count);
    }
    return rewards;
}

void CGiftPackDetailCell::show(const RewardInfo& reward, int row)
{
    static constexpr Name<> kItem{"m_pPanelItem"};
    showRewards(ui.find(kItem), {reward}, {.side = 84});
    ui.plain("m_pTextName", lookOf(reward).name);
    ui.text("m_pTextNum", "event_times", getFormatCount(reward.count));
    ui.show("m_pImageBg", row % 2 == 0);
}

void CGiftPackDetailPage::bindController()
{
    ui.localise("m_pTextNoprice", "m_pTextLimit", "Text_Sale");
    listen(packs().changed, [this] {
        if (!initData(m_packType)) gone();
    });
}

bool CGiftPackDetailPage::initData(int packType)
{
    m_packType = packType;
    const auto* gift = packs().getFirstGiftPack(packType);
    if (!gift || !packs().getRound(packType).isRunning()) return false;
    refeshUI();
    return true;
}

void CGiftPackDetailPage::refeshUI()
{
    const auto* gift = packs().getFirstGiftPack(m_packType);
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(m_packType));
    if (!gift || !row) return;
    ui.text("m_pTextTitle", row->Tid);
    ui.image("m_pImageIcon", row->Icon);
    ui.show("m_pPanelDiscount", row->OffPercent);
    ui.text("m_pTextDiscount", "package_discount", row->OffPercent);
    ui.show("m_pPanelLimit", gift->giftState & 1);
    m_rewards.fill<CGiftPackDetailCell>(rewardsOf(*gift));
    const auto round = packs().getRound(m_packType);
    ui.show("m_pPanelTime", round.changesAt);
    showClock(ui, "m_pTextTime", round, [this] {
        if (!initData(m_packType)) gone();
    });
    showPackPrice(ui, m_packType);
    ui.show("m_pTextRequireVip", !packs().isUnlock(m_packType));
    ui.text("m_pTextRequireVip", "package_vip", row->Vip_lv);
}

void showPackPrice(Controls& ui, int packType)
{
    const auto* gift = packs().getFirstGiftPack(packType);
    const int boundGold = gift && packs().isUseBindGold() ? CGiftPackManager::getBindGoldPrice(*gift) : 0;
    const std::string price = boundGold ? getFormatCount(boundGold)
        : gift                          ? CProductManager::singleton().getPriceText(gift->productId)
                                        : "";
    ui.plain("m_pTextAf", price);
    ui.show("m_pImageDiamond", boundGold);
    ui.show("m_pTextNoprice", price.empty());
    ui.allow("m_pButtonCost", !price.empty() && packs().isUnlock(packType));
    if (gift)
        ui.click("m_pButtonCost", [packType, smallGift = gift->smallGiftId] {
            packs().buySmallGiftPack(packType, smallGift);
        });
}
