#include "UI/MainUI/BuyWorkerTime.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "Logic/Store/CGiftPackManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/MessageBox/SpendGold.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Store/CGiftPackPopUI.h"

static constexpr int kBuilderItem = 13;

static const Opener s_hire([](ScreenOpeners& open) {
    open.listen(CWorkerManger::singleton().hireWanted, [](const BuyWorkerTimeParam& missing) {
        showUniqueDialog<BuyWorkerTime>(missing);
    });
});

static const ClientItem* builderItem()
{
    return ItemManager::singleton().findItemByItemType(kBuilderItem);
}

void BuyWorkerTime::bindController()
{
    ui.localise(
        "m_pTextTitle_1", "m_pTextTitle_2", "m_pTextDes_2", "m_pTextItemUse", "m_pBtnBuy", "m_pTextBuy");
    ui.click("m_pBtnItemUse", [this] { onBtnItemUse(); });
    ui.click("m_pBtnGoldPay", [this] { onBtnGoldPay(); });
    ui.click("m_pBtnBuy", [this] { onBtnBuy(); });
    listen(CGiftPackManager::singleton().purchaseCame, [this](const CMSG_CHARGE_INFO& purchase) {
        if (purchase.packTypeId == CGlobalConfig::singleton().PermanentBuildPackage.ID)
            closeUI(); // he is there for good
    });
}

void BuyWorkerTime::initData(const BuyWorkerTimeParam&)
{
    follow(*this, [this] { updatePanel(); });
}

int BuyWorkerTime::periodsFor(int64_t missingSec)
{
    const int64_t period = std::max(1, CGlobalConfig::singleton().Employ_Time);
    return int(std::clamp<int64_t>((missingSec + period - 1) / period, 1, 255));
}

int64_t BuyWorkerTime::goldCost() const
{
    return int64_t(periodsFor(data.missingSec)) * CGlobalConfig::singleton().getEmployGold();
}

void BuyWorkerTime::updatePanel()
{
    const bool hasItem = builderItem();
    const int days = periodsFor(data.missingSec) * (CGlobalConfig::singleton().Employ_Time / kDaySec);
    ui.show("m_pBtnItemUse", hasItem);
    ui.show("m_pBtnGoldPay", !hasItem);
    const std::string hired = FormatTimeString(data.hiredSec, 3), work = FormatTimeString(data.neededSec, 3);
    if (hasItem)
        ui.text("m_pTextDes_1", data.missingSec ? "queue_buy_by_item" : "queue_use_note_confirm");
    else if (!data.missingSec)
        ui.text("m_pTextDes_1", "queue_buy_text", days);
    else if (data.hiredSec > 0)
        ui.text("m_pTextDes_1", "queue_buy_text_more", days, hired, tr(data.nameTid), work);
    else
        ui.text("m_pTextDes_1", "queue_buy_text_for", days, tr(data.nameTid), work);
    ui.show("m_pBtnBuy", !CWorkerManger::singleton().isBuyWorkerPackage());
    const bool isEnough = GetMainPlayer()->getResValue(kAttrGold) >= goldCost();
    const char* style = isEnough ? "build_create_ui_btn_once_white" : "build_create_ui_btn_once_red";
    ui.text("m_pTextGoldNum", style, getFormatPrice(goldCost()));
}

void BuyWorkerTime::onBtnItemUse()
{
    if (const ClientItem* item = builderItem())
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = item->id, .count = 1});
    closeUI();
}

void BuyWorkerTime::onBtnGoldPay()
{
    if (GetMainPlayer()->getResValue(kAttrGold) >= goldCost()) {
        spendGold(
            goldCost(), [this] { CWorkerManger::singleton().requestEmploy(periodsFor(data.missingSec)); });
        return closeUI();
    }
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_nogold_txt", .stands = Stands::Leads, .buttonText = "mesbox_use_gold_check_btn"},
        [] { CMessageBoxMgr::singleton().buyGold(); });
}

void BuyWorkerTime::onBtnBuy() // for good
{
    CGiftPackPopUI::open({CGlobalConfig::singleton().PermanentBuildPackage.ID});
}
