#include "UI/Foundation/Events/OfferCell.h"

#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Events/ActivityRewardExchangeNumBoxUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Rewards/RewardItems.h"
#include "UI/Foundation/Rewards/TaskTipAttributeCell.h"

static int64_t ownedOf(const RewardInfo& price)
{
    if (price.type == RewardInfo::Attribute) return GetMainPlayer()->getValue(price.id);
    return ItemManager::singleton().getItemCount(price.id);
}

int SOffer::most() const
{
    constexpr int64_t kMost = 9999;
    int64_t count = left < 0 ? kMost : left;
    for (const RewardInfo& part : price)
        if (part.count > 0) count = std::min(count, ownedOf(part) / part.count);
    return int(count);
}

static void showOfferPrice(Node* holder, const Rewards& price) // red: more than the player has
{
    showRewards(holder, price, {.side = 88, .perLine = 2});
    if (!holder || holder->getChildren().size() != price.size()) return;
    for (size_t i = 0; i < price.size(); ++i) {
        Node* cell = holder->getChildren()[i].get();
        const int64_t owned = ownedOf(price[i]), needed = price[i].count;
        TextInfo count = countOfReward(needed);
        count.color = owned < needed ? Color{255, 140, 120, 255} : Color{255, 255, 255, 255},
        count.hasColor = true;
        if (auto* item = dynamic_cast<ItemCellUI*>(cell)) {
            count.text = tr("event_progress", FormateNumber(owned), FormateNumber(needed));
            item->setItemCount(count);
        } else if (
            auto* resource = dynamic_cast<TaskTipAttributeCell*>(cell)) { // the screen says what he has
            count.text = getFormatPrice(needed);
            resource->ui.text("m_pTextItemmun", count);
        }
    }
}

void OfferCell::bindController()
{
    ui.localise("Text_1");
    ui.click("m_pBtnExchange", [this] { showUniqueDialog<ActivityRewardExchangeNumBoxUI>(m_offer); });
}

void OfferCell::show(const SOffer& offer)
{
    m_offer = offer;
    showOfferPrice(ui.find(Name<>("m_pPanelPrice")), offer.price);
    showRewards(ui.find(Name<>("m_pPanelReward")), offer.goods, {.side = 88, .perLine = 2});
    const bool isLocked = bool(offer.lock), isOut = offer.left == 0;
    ui.show("m_pPanelLock", isLocked);
    ui.text("m_pTextLock", offer.lock.get());
    ui.show("m_pTextLimit", offer.left >= 0 && !isLocked);
    ui.text("m_pTextLimit", isOut ? "offer_out" : "offer_left", offer.left);
    ui.show("m_pPanelDiscount", offer.discount);
    ui.text("m_pTextDiscount", "package_discount", offer.discount);
    ui.show("m_pBtnExchange", !isLocked);
    ui.allow("m_pBtnExchange", offer.most() > 0);
}
