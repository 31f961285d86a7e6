#include "UI/Store/CBuyResourceUI.h"

#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Store/CBuyPackageTypeCell.h"
#include "UI/Store/CBuyResourceTypeCell.h"
#include "UI/Store/CGiftPackNewUI.h"

static constexpr struct {
    int attribute, shopType;
    const char* amount;
} kTabs[] = {
    {kAttrWood, kShopWood, "m_pTextWood"},
    {kAttrFood, kShopFood, "m_pTextFood"},
    {kAttrIron, kShopIron, "m_pTextIron"},
    {kAttrSilver, kShopSilver, "m_pTextSiliver"}};

// Resources that the castle opens later.
static constexpr struct {
    const char *tab, *lock;
    int function;
} kLocks[] = {{"m_pButton_3", "m_pPanelLock_3", 20}, {"m_pButton_4", "m_pPanelLock_4", 21}};

void CBuyResourceUI::bindController()
{
    ui.localise("m_pTextShopText", "m_pTextNeedText");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    for (const auto& [tab, lock, function] : kLocks) {
        const bool isOpen = PlotTaskManager::singleton().isMainUIFunctionUnlock(function);
        ui.show(tab, isOpen);
        ui.show(lock, !isOpen);
        ui.click(lock, [id = function] { PlotTaskManager::singleton().tellHowToUnlock(id); });
    }
    join(CUserManager::singleton(), this);
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) {
        updateList();
    });
    listen(CItemShopManager::singleton().goodsChanged, [this] { updateList(); });
    listen(CGiftPackManager::singleton().changed, [this] { updateList(); });
    listen(MonthCardManager::singleton().changed, [this] { updateList(); });
}

void CBuyResourceUI::initData(const SMissingResource& missing)
{
    if (missing.amount > 0)
        m_needed[missing.attribute] = GetMainPlayer()->getValue(missing.attribute) + missing.amount;
    updateAmounts();
    const auto tab = std::ranges::find(kTabs, missing.attribute, [](const auto& t) { return t.attribute; });
    m_kinds.choose(tab == std::end(kTabs) ? 0 : int(tab - std::begin(kTabs)));
    updateNeedResource();
}

void CBuyResourceUI::onMainPlayerAttrChange(int attribute)
{
    if (attribute != kAttrGold && attribute != kAttrAll && !isResourceAttribute(attribute)) return;
    updateAmounts();
    updateNeedResource();
    updateList();
}

void CBuyResourceUI::updateAmounts()
{
    for (const auto& tab : kTabs)
        ui.text(tab.amount, own, getFormatValue(tab.attribute, GetMainPlayer()->getValue(tab.attribute)));
}

int64_t CBuyResourceUI::missing() const
{
    const int attribute = kTabs[std::max(0, m_kinds.current())].attribute;
    return std::max<int64_t>(0, lookUp(m_needed, attribute, 0) - GetMainPlayer()->getValue(attribute));
}

void CBuyResourceUI::updateTempAttributeValue(int64_t more)
{
    updateNeedResource(more);
}

void CBuyResourceUI::updateNeedResource(int64_t more)
{
    const int attribute = kTabs[std::max(0, m_kinds.current())].attribute;
    const int64_t needed = lookUp(m_needed, attribute, 0);
    ui.show("Panel_7", needed > 0);
    const int64_t owned = GetMainPlayer()->getValue(attribute) + more;
    ui.text(
        "m_pTextNow", owned < needed ? "shop_resources_now_red" : "shop_resources_now",
        getFormatCount(owned));
    ui.text("m_pTextNeed", own, getFormatCount(needed));
}

void CBuyResourceUI::updateList()
{
    if (m_kinds.current() < 0) return;
    const auto& tab = kTabs[m_kinds.current()];
    m_offers.clear();
    const int card = MonthCardManager::getPackageIDByAttributeType(tab.attribute);
    if (MonthCardManager::singleton().getMonthCardStatus(card) > MonthCardManager::NotForSale)
        m_offers.add<CBuyPackageWeekCardCell>(card);
    fillWithHelp(m_offers, tab.shopType, missing());
}
