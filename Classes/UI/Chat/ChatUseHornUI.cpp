#include "UI/Chat/ChatUseHornUI.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "UI/Chat/ChatMainUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

struct HornPrice {
    bool hasItem = false;
    int gold = 0;
    std::string icon{};
};

static HornPrice priceOf(ChatHorn horn)
{
    const auto& global = CGlobalConfig::singleton();
    const auto& client = CClientGlobalConfig::singleton();
    const auto& bag = ItemManager::singleton();
    if (horn == ChatHorn::Global)
        return {
            bag.isHaveItem(global.GlobalSpeaker1.ItemID), global.GlobalSpeaker1.Cost,
            client.BigWorldChatHorn.hornIcon};
    return {bag.isHaveItem(global.GlobalSpeaker.ItemID), global.GlobalSpeaker.Cost, client.ChatHorn.hornIcon};
}

void ChatUseHornUI::bindController()
{
    ui.localise("m_pTextType", "m_pTextLocalSend", "m_pTextGlobalSend");
    ui.click("m_pBtnLocal", [this] { ask(ChatHorn::Local); });
    ui.click("m_pBtnGlobal", [this] { ask(ChatHorn::Global); });
}

void ChatUseHornUI::initData(const NoData&)
{
    follow(*this, [this] { update(); });
}

void ChatUseHornUI::update()
{
    showPrice(ChatHorn::Local, "m_pImgTipLocal", "m_pTextLocalNum");
    showPrice(ChatHorn::Global, "m_pImgTipGlobal", "m_pTextGlobalNum");
    const int level = CClientGlobalConfig::singleton().GlobalSpeakOpenLv.lv;
    const bool isOpen = CBuildingDataManager::singleton().getHighestLvl(kCastle) >= level;
    ui.allow("m_pBtnGlobal", isOpen);
    ui.show("m_pTextUnlockTip", !isOpen);
    ui.text("m_pTextUnlockTip", own, level);
}

void ChatUseHornUI::showPrice(ChatHorn horn, const char* picture, const char* number)
{
    const HornPrice price = priceOf(horn);
    const auto* gold = CClientGlobalConfig::singleton().getUICommonIcon(kAttrGold);
    ui.image(picture, price.hasItem || !gold ? price.icon : gold->Icon);
    ui.text(number, own, price.hasItem ? 1 : price.gold);
}

void ChatUseHornUI::ask(ChatHorn horn)
{
    const HornPrice price = priceOf(horn);
    const bool isGlobal = horn == ChatHorn::Global;
    const auto stands = [horn, hasItem = price.hasItem] { // else he would pay gold
        return _getDialog() && priceOf(horn).hasItem == hasItem;
    };
    ConfirmParam box{.text = {}, .stands = stands};
    if (price.hasItem) {
        box.text = {isGlobal ? "ui_chat_horn_global_pay" : "ui_chat_horn_pay", 1};
        box.icon = price.icon;
        box.iconText = FilledText::plain("1");
    } else {
        box.text = {isGlobal ? "ui_chat_horn_global_pay2" : "ui_chat_horn_pay2", price.gold};
        box.cost = price.gold;
        box.checkGold = true;
    }
    CMessageBoxMgr::singleton().showConfirm(box, [horn] {
        auto* chat = ChatMainUI::_getDialog();
        auto* screen = ChatUseHornUI::_getDialog();
        if (chat && chat->sendHornText(horn) && screen) screen->closeUI();
    });
}
