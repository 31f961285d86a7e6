#include "UI/Store/CBuyResourceUI.h"

#include "Config/Item.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Store/CItemShopManager.h"
#include "Protocol/ItemMsg.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Store/CBuyResourceTypeCell.h"

static constexpr struct {
    int attribute, shopType;
    const char* amount;
} kTabs[] = {
    {kAttrWood, 6, "m_pTextWood"},
    {kAttrFood, 5, "m_pTextFood"},
    {kAttrIron, 7, "m_pTextIron"},
    {kAttrSilver, 8, "m_pTextSiliver"}};

static int64_t amountIn(int box)
{
    const auto* row = BoxConfig::singleton().getBoxInfoByID(box);
    return row && !row->Fixed.empty() ? row->Fixed[0].count : 0;
}

static void askHowMany(int item, int64_t missing) // as many are proposed as are missing
{
    constexpr int64_t kMost = 999;
    const int64_t each = amountIn(item);
    const int64_t proposed = each > 0 ? (missing + each - 1) / each : 1;
    ScreenClasses::open(
        "UsedItemInBatches",
        SBatchUse{
            .itemId = item,
            .use =
                [](int used, int count) {
                    MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = used, .count = count});
                },
            .count = int(std::clamp<int64_t>(proposed, 1, kMost))});
}

void CBuyResourceUI::bindController()
{
    ui.localise("m_pTextShopText", "m_pTextNeedText");
    ui.click("m_pBtnGiftShop", [] { ScreenClasses::openOrTell("CGiftPackNewUI"); });
    join(CUserManager::singleton(), this);
    listen(ItemManager::singleton().itemsChanged, [this](const auto&, const std::vector<int>&) { updateList(); });
    listen(CItemShopManager::singleton().goodsChanged, [this] { updateList(); });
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

void CBuyResourceUI::updateNeedResource()
{
    const int attribute = kTabs[std::max(0, m_kinds.current())].attribute;
    const int64_t needed = lookUp(m_needed, attribute, 0);
    ui.show("Panel_7", needed > 0);
    ui.text(
        "m_pTextNow", missing() ? "shop_resources_now_red" : "shop_resources_now",
        getFormatCount(GetMainPlayer()->getValue(attribute)));
    ui.text("m_pTextNeed", own, getFormatCount(needed));
}

void CBuyResourceUI::updateList()
{
    if (m_kinds.current() < 0) return;
    std::vector<SShopUse> offers;
    const int castle = CBuildingDataManager::singleton().getHighestLvl(kCastle);
    for (const auto& good : CItemShopManager::singleton().getItemShopInfoByType(kTabs[m_kinds.current()].shopType)) {
        const bool isSold = good.priceValue > 0 && castle >= good.Castle;
        if (isSold || ItemManager::singleton().getItemCount(good.valueType))
            offers.push_back({good, [lacking = missing()](int item) { askHowMany(item, lacking); }});
    }
    m_offers.fill<CBuyResourceTypeCell>(offers);
}
