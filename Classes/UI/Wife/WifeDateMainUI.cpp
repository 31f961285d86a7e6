#include "UI/Wife/WifeDateMainUI.h"

#include "Config/Client.h"
#include "Config/Item.h"
#include "Config/Xml/Wife.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CItemShopManager.h"
#include "Logic/Wife/WifeDataManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Wife/WifeChatUI.h"
#include "UI/Wife/WifeDateEndUI.h"

static void startDate(int wife, int date)
{
    if (wives().getDateCountLeft(wife) > 0)
        showUniqueDialog<WifeChatUI>({wife, date});
    else
        CSystemTip::showTid("wife_date_count_not_enough");
}

static void askHowOften(int wife, int date, const std::string& picture)
{
    const auto most = [wife] {
        return std::min(wives().getDateCountLeft(wife), CClientGlobalConfig::singleton().UseItem.max);
    };
    if (most() < 1) return CSystemTip::showTid("wife_date_count_not_enough");
    ScreenClasses::openOrTell(
        "UsedItemInBatches",
        UseParams{
            .use = [=](int, int count) { wives().requestQuickFinishDate(wife, date, count); },
            .most = most,
            .text = "wife_date_quick_num",
            .buttonText = "wife_date_quick",
            .picture = picture});
}

void WifeDateCell::show(int wife, int date)
{
    const auto* row = Wife_appointment_baseXml::singleton().getCellByKey(wife, date);
    if (!row) return;
    const int reached = wives().getCompleteDateNumByAppoint(wife, date);
    const int endings = wives().getEndCountByAppointID(date);
    const bool isOpen = wives().isDateOpen(wife, date), isKnown = reached >= endings && endings > 0;
    ui.image("m_pImagePic", row->Background);
    ui.gray("m_pImagePic", !isOpen);
    ui.show("m_pImgDes", isOpen);
    ui.show("m_pTextDes", isOpen);
    ui.text("m_pTextDes", "wife_date_end_num", tr(row->Name), reached, endings);
    ui.show("m_pImgLock", !isOpen);
    ui.show("m_pTextUnlockTip", !isOpen);
    ui.text("m_pTextUnlockTip", own, row->Unlock_Level);
    ui.show("m_pPanelStar", isOpen);
    showDateStar(reached, endings);
    ui.show("m_pBtnQuickDate", isOpen && isKnown);
    ui.allow("m_pBtnQuickDate", wives().getDateCountLeft(wife) > 0);
    ui.click("m_pBtnQuickDate", [=, picture = row->Background] { askHowOften(wife, date, picture); });
    ui.click("m_pPanelStar", [=] { showUniqueDialog<WifeDateEndUI>({wife, date}); });
    ui.click("Panel_touch", [=] {
        if (isOpen) startDate(wife, date);
    });
}

void WifeDateCell::showDateStar(int reached, int endings)
{
    constexpr float kApart = 50;
    Node* panel = ui.find(Name<>("m_pPanelStar"));
    if (!panel) return;
    panel->removeAllChildren();
    for (int i = 0; i < endings; ++i) {
        auto heart = make<ImageView>("family/heart");
        heart->setContentSize({46, 46});
        heart->setAnchorPoint({});
        heart->setPosition({float(i) * kApart, 8});
        if (i >= reached) heart->setColor({120, 100, 90, 255});
        panel->addChild(heart);
    }
}

void WifeDateMainUI::bindController()
{
    ui.localise("m_pTextDateTitle", "m_pBtnAddCount");
    ui.click("m_pBtnAddCount", [this] { showUniqueDialog<CBuyLetterUI>(data); });
    listen(wives().wifeChanged, [this](int wife) {
        if (!wife || wife == data) refresh();
    });
}

void WifeDateMainUI::initData(const int&)
{
    if (!data && !wives().getWives().empty()) data = wives().getWives().begin()->first; // by its name
    refresh();
}

void WifeDateMainUI::refresh()
{
    ui.text("m_pTextTip", "wife_date_time", wives().getDateCountLeft(data));
    m_dates.clear();
    if (const auto* dates = Wife_appointment_baseXml::singleton().getHeadByKey(data))
        for (const auto* date : dates->getDataArr())
            m_dates.add<WifeDateCell>(data, date->Appointment_ID);
}

// Invitations

void CBuyLetterCell::show(int good, int wife)
{
    const auto* sold = CItemShopManager::singleton().getItemShopInfoByShopId(good);
    if (!sold) return;
    const int item = sold->valueType, has = ItemManager::singleton().getItemCount(item);
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pImageBag_1")))) cell->setItemID(item);
    const auto* known = ItemManager::singleton().getItemByID(item);
    ui.text("m_pText_1", "family_plain", known ? tr(known->config->NameID) : "");
    ui.text("m_pTextExplanation", ItemManager::getItemDes(item));
    ui.show("m_pBtnUse", has > 0);
    ui.show("m_pBtnBuy", has == 0);
    showGold(ui, "m_pTextPrice", sold->priceValue);
    ui.click("m_pBtnUse", [=] {
        ScreenClasses::openOrTell(
            "UsedItemInBatches", UseParams{.itemId = item, .use = [=](int id, int count) {
                                               wives().requestDateTime(wife, id, count);
                                               if (auto* screen = CBuyLetterUI::_getDialog())
                                                   screen->closeUI();
                                           }});
    });
    ui.click("m_pBtnBuy", [=, price = std::max(1, int(sold->priceValue))] {
        const auto buy = [=](int, int count) {
            CMessageBoxMgr::singleton().showConfirm(
                {.text = {"wife_date_buy", count},
                 .stands = Stands::Lasts,
                 .buttonText = "item_pop_btn_01",
                 .cost = int64_t(price) * count,
                 .checkGold = true},
                [=] { wives().requestDateTimeByGold(wife, good, count); });
        };
        const auto most = [price] {
            return int(std::min<int64_t>(
                GetMainPlayer()->getValue(kAttrGold) / price, CClientGlobalConfig::singleton().UseItem.max));
        };
        if (most() <= 1) return buy(good, 1);
        ScreenClasses::openOrTell(
            "UsedItemInBatches",
            UseParams{
                .itemId = item,
                .use = buy,
                .most = most,
                .buttonText = "bag_shop_buy",
                .gives = {{kAttrGold, price}}});
    });
}

void CBuyLetterUI::bindController()
{
    ui.localise("m_pTextTitle");
    follow(*this, [this] { refresh(); });
}

void CBuyLetterUI::refresh()
{
    constexpr int kInvitations = 33; // in the shop
    Refill goods(m_goods);
    for (const auto& good : CItemShopManager::singleton().getItemShopInfoByType(kInvitations))
        goods.add<CBuyLetterCell>(good.ID, data);
    ui.text("m_pTextTips", "wife_date_time", wives().getDateCountLeft(data));
}
