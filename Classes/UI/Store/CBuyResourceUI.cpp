#include "UI/Store/CBuyResourceUI.h"

#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Store/MonthCardManager.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/Follow.h"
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
    ui.localise("m_pTextShopText", "m_pTextNeedText", "m_pTextEmpty");
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    for (const auto& [tab, lock, function] : kLocks)
        ui.click(lock, [id = function] { PlotTaskManager::singleton().tellHowToUnlock(id); });
}

void CBuyResourceUI::initData(const SMissingResource& missing)
{
    for (const auto& [attribute, amount] : missing.costs)
        m_needed[attribute] = amount;
    if (missing.amount > 0)
        m_needed[missing.attribute] = GetMainPlayer()->getValue(missing.attribute) + missing.amount;
    const auto tab = std::ranges::find(kTabs, missing.attribute, [](const auto& t) { return t.attribute; });
    m_kinds.choose(tab == std::end(kTabs) ? 0 : int(tab - std::begin(kTabs)));
    follow(*this, [this] {
        showLocks();
        updateAmounts();
        updateNeedResource();
        updateList();
    });
}

void CBuyResourceUI::showLocks()
{
    for (const auto& [tab, lock, function] : kLocks) {
        const bool isOpen = PlotTaskManager::singleton().isMainUIFunctionUnlock(function);
        ui.show(tab, isOpen);
        ui.show(lock, !isOpen);
    }
}

void CBuyResourceUI::updateAmounts()
{
    for (const auto& tab : kTabs)
        ui.text(tab.amount, own, getFormatValue(tab.attribute, GetMainPlayer()->getValue(tab.attribute)));
}

int CBuyResourceUI::attribute() const
{
    return kTabs[std::max(0, m_kinds.current())].attribute;
}

int64_t CBuyResourceUI::owned() const
{
    return GetMainPlayer()->getValue(attribute());
}

int64_t CBuyResourceUI::missing() const
{
    return std::max<int64_t>(0, lookUp(m_needed, attribute(), 0) - owned());
}

void CBuyResourceUI::updateTempAttributeValue(int64_t more)
{
    m_more = more, m_before = owned();
    updateNeedResource();
}

void CBuyResourceUI::updateNeedResource()
{
    const int64_t needed = lookUp(m_needed, attribute(), 0);
    ui.show("Panel_7", needed > 0);
    if (owned() != m_before) m_more = 0; // they have come
    const int64_t shown = owned() + m_more;
    ui.text(
        "m_pTextNow", shown < needed ? "shop_resources_now_red" : "shop_resources_now",
        getFormatCount(shown));
    ui.text("m_pTextNeed", own, getFormatCount(needed));
}

void CBuyResourceUI::updateList()
{
    const auto& tab = kTabs[std::max(0, m_kinds.current())];
    const int card = MonthCardManager::getPackageIDByAttributeType(tab.attribute);
    const bool isOffered =
        MonthCardManager::singleton().getMonthCardStatus(card) > MonthCardManager::NotForSale;
    fillWithHelp(m_offers, tab.shopType, missing(), isOffered ? card : 0);
    ui.show("m_pTextEmpty", !m_offers.size());
}
