#include "UI/Store/CGiftBuySuccess.h"

#include "Config/Shop.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Store/CGiftPackDetailPage.h"

void CGiftBuySuccess::bindController()
{
    ui.localise("m_pTextTitle", "Text_confirm");
    ui.click("m_pButtonCost", [this] { m_waiting.empty() ? closeUI() : showNext(); });
}

void CGiftBuySuccess::initData(const CMSG_CHARGE_INFO& purchase)
{
    m_waiting.push_back(purchase);
    if (m_rewards.size() == 0) showNext();
}

void CGiftBuySuccess::showNext()
{
    const CMSG_CHARGE_INFO purchase = m_waiting.front();
    m_waiting.erase(m_waiting.begin());
    const auto* row = CGiftPackConfig::singleton().getInfo(unsigned(purchase.packTypeId));
    if (row) ui.text("m_pTextName", row->Tid);
    m_rewards.fill<CGiftPackDetailCell>(rewardsOf(purchase.smallGift));
}

static const Opener s_purchases([](ScreenOpeners& open) {
    open.listen(CGiftPackManager::singleton().purchaseCame, [](auto& purchase) {
        showUniqueDialog<CGiftBuySuccess>(purchase);
    });
});
