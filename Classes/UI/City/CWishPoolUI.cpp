#include "UI/City/CWishPoolUI.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Xml/Unlock.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Bag/Gains.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Task/PlotTaskManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Foundation/WhileThere.h"
#include "UI/Store/CGiftPackNewUI.h"

static constexpr int kEffectChosen = 50000, kEffectWish = 50001, kEffectLucky = 50002;

// What must be unlocked, by resource
static constexpr struct {
    int resource, function;
} kLocks[] = {{CWishPoolUI::Steel, 19}, {CWishPoolUI::Silver, 21}, {CWishPoolUI::Iron, 20}};

static CWishPoolManager& pool()
{
    return CWishPoolManager::singleton();
}

static const Opener s_wish([](ScreenOpeners& open) {
    const auto show = [](int attribute, int64_t amount, int times, bool* isShown) {
        auto* screen = showUniqueDialog<CWishPoolUI>();
        if (screen) screen->showWish(attribute, amount, times);
        *isShown = screen;
    };
    open.listen(pool().wishGranted, [show = whileThere(show)](int attribute, int64_t amount, int times) {
        bool isShown = false;
        show(attribute, amount, times, &isShown);
        if (!isShown) flyGains({}, std::map<int, int64_t>{{attribute, amount * times}}); // he has left
    });
});

static int attributeOf(int resource)
{
    return CWishPoolManager::kResources[resource];
}

static int countOfItems()
{
    return ItemManager::singleton().getItemCount(CGlobalConfig::singleton().WishPool.itemID);
}

static CWishPoolUI::Pay getPay()
{
    using Pay = CWishPoolUI::Pay;
    return pool().isHaveFreeTimesWish() ? Pay::Nothing : countOfItems() > 0 ? Pay::Items : Pay::Gold;
}

static void showItem(Controls& ui, Name<ImageView> picture) // that a wish takes
{
    if (const auto* item =
            ItemConfig::singleton().getItemInofByID(CGlobalConfig::singleton().WishPool.itemID))
        ui.image(picture, item->IconFile);
}

static void showPrice(Controls& ui, Name<TextHolder> name, int attribute)
{
    const int price = pool().getGoldCost(attribute);
    const bool isShort = GetMainPlayer()->getResValue(kAttrGold) < price;
    ui.text(name, isShort ? "shop_resources_gold_red" : "shop_resources_gold", price);
}

// CWishPoolUI

void CWishPoolUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtnFree", "m_pTextBtnTitle");
    for (int resource = 0; resource < kResources; ++resource) {
        ui.localise(numbered("m_pTextFree_%d", resource + 1));
        showItem(ui, numbered("m_pImageItemMat%d", resource + 1));
        ui.click(numbered("Panel_Material%d", resource + 1), [this, resource] { onClickWishRes(resource); });
    }
    for (const auto& [resource, function] : kLocks)
        ui.click(numbered("Panel_Material_lock_%d", resource + 1), [function = function] {
            PlotTaskManager::singleton().tellHowToUnlock(function);
        });
    showItem(ui, "m_pImageBtnItemMat");
    ui.click("m_pButtonWish", [this] { onBtnWishClick(); });
    ui.click("m_pBtnGiftShop", [] { CGiftPackNewUI::open({}); });
    join(CUserManager::singleton(), static_cast<IUserListener*>(this));
    listen(pool().changed, [this] { upDateInfo(); });
    listen(GetMainPlayer()->spendableChanged, [this](int) { upDateInfo(); });
    listen(ItemManager::singleton().itemsChanged, [this](auto&, auto&) { upDateInfo(); });
}

void CWishPoolUI::initData(const NoData&)
{
    upDateInfo();
    follow(*this, [this] { showLocks(); });
    onClickWishRes(m_chosen);
}

void CWishPoolUI::onMainPlayerAttrChange(int attribute)
{
    if (attribute == kAttrGold || attribute == kAttrAll) upDateInfo();
}

void CWishPoolUI::upDateInfo()
{
    ui.text("m_pTextStarnum", "main_currency_gold", FormateNumber(GetMainPlayer()->getResValue(kAttrGold)));
    ui.text("m_pTextWishnum", own, pool().getFreeTimesWish());
    for (int resource = 0; resource < kResources; ++resource)
        showTile(resource);
    updateBtnState();
}

void CWishPoolUI::showTile(int resource)
{
    const int number = resource + 1, attribute = attributeOf(resource);
    const Pay pay = getPay();
    ui.text(
        numbered("m_pTextMaterialnum%d", number), "build_ui_vow_res_num",
        getFormatCount(pool().getAmount(attribute)));
    ui.show(numbered("m_pTextFree_%d", number), pay == Pay::Nothing);
    ui.show(numbered("m_pImageItemMat%d", number), pay == Pay::Items);
    ui.show(numbered("m_pTextFreenum%d", number), pay == Pay::Items);
    ui.text(numbered("m_pTextFreenum%d", number), "ui_wish_items", countOfItems());
    ui.show(numbered("m_pImageMat%d", number), pay == Pay::Gold);
    ui.show(numbered("m_pTextGoldnum%d", number), pay == Pay::Gold);
    showPrice(ui, numbered("m_pTextGoldnum%d", number), attribute);
}

void CWishPoolUI::updateBtnState()
{
    const Pay pay = getPay();
    const int attribute = attributeOf(m_chosen);
    ui.text("m_pTextBtnMaterialnum", "build_ui_vow_res_num", getFormatCount(pool().getAmount(attribute)));
    ui.show("m_pTextBtnFree", pay == Pay::Nothing);
    ui.show("m_pImageBtnItemMat", pay == Pay::Items);
    ui.show("m_pTextBtnFreenum", pay == Pay::Items);
    ui.text("m_pTextBtnFreenum", "ui_wish_items", countOfItems());
    ui.show("m_pImageBtnMat", pay == Pay::Gold);
    ui.show("m_pTextBtnGoldnum", pay == Pay::Gold);
    showPrice(ui, "m_pTextBtnGoldnum", attribute);
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < pool().getGoldCost(attribute);
    ui.gray("m_pButtonWishBg", pay == Pay::Gold && (isShort || !pool().canWish(attribute)));
}

void CWishPoolUI::showLocks()
{
    for (const auto& [resource, function] : kLocks) {
        const bool isOpen = PlotTaskManager::singleton().isMainUIFunctionUnlock(function);
        const auto* row = Unlock_lvXml::singleton().getCellByKey(function);
        ui.show(numbered("Panel_Material_lock_%d", resource + 1), !isOpen);
        ui.show(numbered("Panel_Material%d", resource + 1), isOpen);
        ui.text(numbered("m_pTextMaterial_lock_%d", resource + 1), own, row ? row->BuildLv : 0);
    }
}

void CWishPoolUI::onClickWishRes(int resource)
{
    m_chosen = resource;
    for (int i = 0; i < kResources; ++i)
        if (Node* holder = ui.find(Name<>(numbered("node_eff_%d", i + 1)))) holder->removeAllChildren();
    ui.effect(numbered("node_eff_%d", resource + 1), kEffectChosen);
    updateBtnState();
}

static void wishForGold(int attribute)
{
    pool().setFirstTimesUseGoldWish(attribute, false);
    pool().sendMsgToServerWish(attribute);
}

void CWishPoolUI::onBtnWishClick()
{
    if (pool().isAsked()) return;
    const int attribute = attributeOf(m_chosen), price = pool().getGoldCost(attribute);
    const Pay pay = getPay();
    if (pay != Pay::Gold) {
        showUniqueDialog<FreeWishCountUI>({attribute, pay == Pay::Items});
        return;
    }
    if (!pool().canWish(attribute)) return CSystemTip::showTid("build_ui_vow_no_more");
    const bool isShort = GetMainPlayer()->getValue(kAttrGold) < price;
    if (!isShort && !pool().isFirstTimesUseGoldWish(attribute))
        return spendGold(price, [attribute] { wishForGold(attribute); });
    const char* question =
        pool().isFirstTimesUseGoldWish(attribute) ? "build_ui_vow_gold_note" : "bag_shop_check_are_you_sure";
    CMessageBoxMgr::singleton().showConfirm(
        {.text = question,
         .stands = unchanged([attribute] { return pool().getGoldCost(attribute); }),
         .buttonText = "item_pop_btn_01",
         .cost = price,
         .checkGold = true},
        [attribute] { wishForGold(attribute); });
}

void CWishPoolUI::showWish(int attribute, int64_t amount, int times)
{
    const bool isLucky = times > 1;
    ui.effect("m_pNodeEffect", isLucky ? kEffectLucky : kEffectWish);
    Node* number = ui.find(Name<>{"m_pNodeNumber"});
    if (!number) return;
    number->removeAllChildren();
    const auto label = makeCell<IBaseUIComponent>("effect/e_b_vow_num.csb");
    if (!label) return;
    if (isLucky)
        label->ui.text("BitmapFontLabel_1", "build_ui_vow_gain_num", getFormatCount(amount), times);
    else
        label->ui.text("BitmapFontLabel_1", "build_ui_vow_gain_num_base", getFormatCount(amount));
    label->setAnchorPoint({0.5f, 0.5f});
    number->addChild(label);
    label->runAction(act::sequence(act::moveBy(1.5f, {0, 60}), act::fadeOut(0.3f), act::removeSelf()));
    if (!isResourceAttribute(attribute)) return;
    constexpr int kIcons = 10;
    constexpr float kPauseSec = 0.2f;
    number->stopAllActions();
    number->runAction(act::repeat(
        act::sequence(
            act::delay(kPauseSec), act::call([this, attribute, number] { flyResource(number, attribute); })),
        kIcons));
}

// FreeWishCountUI

void FreeWishCountUI::bindController()
{
    ui.localise("m_pTextItemcheck", "m_pBtnOK");
    ui.rich("m_pTextItemname");
    ui.click("m_pBtnOK", [this] {
        pool().sendMsgToServerWish(data.attribute, int(m_count.amount()));
        closeUI();
    });
}

void FreeWishCountUI::initData(const WishOrder&)
{
    updateMost();
    m_count.set(data.withItems ? 1 : m_count.most());
    follow(*this, [this] { updateMost(); });
    showItem(ui, "img_wishing");
    ui.show("img_wishing", data.withItems);
    if (const auto* icon = CClientGlobalConfig::singleton().getUICommonIcon(data.attribute))
        ui.image("img_mate", icon->Image);
}

void FreeWishCountUI::updateMost()
{
    const int most = data.withItems ? countOfItems() : pool().getFreeTimesWish();
    m_count.setRange(std::min(1, most), most);
    ui.allow("m_pBtnOK", most > 0); // the next one would cost gold
    ui.text("m_pTextItemMax", "item_ui_maxnum", getFormatCount(most));
    update(m_count.amount());
}

void FreeWishCountUI::update(int64_t count)
{
    ui.text("m_pTextItemname", "build_ui_vow_num_tips", count);
    ui.text("m_pTextMaterialnum", "build_ui_vow_res_num", getFormatCount(pool().getAmount(data.attribute)));
}
