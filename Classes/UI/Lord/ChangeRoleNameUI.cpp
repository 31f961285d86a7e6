#include "UI/Lord/ChangeRoleNameUI.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Protocol/Account/AttributeMsg.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static const auto& limits()
{
    return CClientGlobalConfig::singleton().ChangeName;
}

void ChangeRoleNameUI::bindController()
{
    ui.localise("m_pTextLockTip", "m_pTextTitle", "m_pTextBtntext1");
    ui.click("Button_1", [this] { confirm(); });
    MessageSubject::singleton().registerListener<CMSG_CHANGE_NAME_RETURN>(
        this, [this](const CMSG_CHANGE_NAME_RETURN& m) { answered(m.result); });
}

void ChangeRoleNameUI::onClose()
{
    MessageSubject::singleton().unregisterListener(this);
}

void ChangeRoleNameUI::initData(const NoData&)
{
    showChangeNameTip(false);
    follow(*this, [this] { showCost(); });
    m_name.open(limits().max);
}

void ChangeRoleNameUI::showCost()
{
    const ClientItem* ribbon = ItemManager::singleton().findChangedNameItem();
    m_item = ribbon ? ribbon->id : 0;
    ui.show("m_pImageIcon", !m_item);
    ui.show("m_pImageItem", m_item);
    if (m_item)
        ui.text("m_pTextBtntext2", own, 1);
    else
        showGold(ui, "m_pTextBtntext2", CGlobalConfig::singleton().ChangeName.Gold);
}

void ChangeRoleNameUI::confirm()
{
    if (!m_name.fits(limits().min)) return;
    if (m_name.name() == GetMainPlayer()->getName()) // by himself
        return CSystemTip::showTid("setting_name_msg_repeat");
    if (m_item) return request(m_item);
    // Who lacks gold is led to the shop. This stays open below it, or he would have to think of the name again.
    const int gold = CGlobalConfig::singleton().ChangeName.Gold;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"lord_change_name", gold},
         .stands = whileOpen<ChangeRoleNameUI>(),
         .buttonText = "ui_msg_btn_confirm",
         .cost = gold,
         .checkGold = true},
        [] { _getDialog()->request(0); });
}

void ChangeRoleNameUI::request(int item)
{
    CUserManager::singleton().requestChangeName(
        m_name.name(), item ? CUserManager::WithItem : CUserManager::WithGold, item);
}

void ChangeRoleNameUI::answered(int result)
{
    static constexpr const char* kTips[] = {
        "setting_name_msg_ok", "setting_name_msg_illicit", "setting_name_msg_long",
        "setting_name_msg_repeat"};
    // Opened anew, or when he has written on, it is about another one.
    const bool isOver = !View::singleton().getTextInput() && m_name.name() == GetMainPlayer()->getName();
    if (result >= 0 && size_t(result) < std::size(kTips))
        CSystemTip::showTid(kTips[result], GetMainPlayer()->getName());
    if (result == 0 && isOver) closeUI();
}
