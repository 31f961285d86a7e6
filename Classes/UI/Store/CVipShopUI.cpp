#include "UI/Store/CVipShopUI.h"

#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/VipShopManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Events/GoodsShelf.h"
#include "UI/Foundation/Follow.h"
#include "UI/Store/CGiftPackNewUI.h"
#include "UI/Store/CIndependentShopListUI.h"
#include "UI/Store/CVipUI.h"
#include "UI/Store/ShopPurchase.h"

static VipShopManager& vipShop()
{
    return VipShopManager::singleton();
}

void CVipShopUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextTip", "m_pTextVipBuy");
    ui.click("m_pBtnVipBuy", [] { CIndependentShopListUI::open({kShopVip}); });
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    listen(vipShop().changed, [] { vipShop().requestVipShopBuyNum(); }); // another week may have begun
    askServer(*this, [this] {
        vipShop().requestVipShopBuyNum();
        if (!vipShop().isKnown()) ui.await<CMSG_VIP_SHOP_ITEM_INFO_RETURN>("m_pListViewItem");
    });
    follow(*this, [this] { refreshUI(); });
}

void CVipShopUI::refreshUI()
{
    showVipLevel(ui);
    ui.countdown("m_pTextTime", own, VipShopManager::getRemainTimes(), {});
    vipShop().requestVipShopBuyNum(); // again, if no answer came
    if (!vipShop().isKnown() && !m_shelves.size()) return;
    const int64_t level = GetMainPlayer()->getValue(kAttrVipLevel);
    std::vector<SOffer> goods;
    for (const auto& good : CItemShopManager::singleton().getItemShopInfoByType(VipShopManager::kGoods)) {
        SOffer offer = offerOf(good);
        offer.left = vipShop().getLeft(good.ID);
        if (level < good.VIP) offer.lock = {"goods_vip", good.VIP};
        offer.buy = [id = good.ID](int count) { vipShop().requestBuy(id, count); };
        goods.push_back(std::move(offer));
    }
    fillShelves<NamedGoodsShelf>(m_shelves, toShelves(goods));
}
