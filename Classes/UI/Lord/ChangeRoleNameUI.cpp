#include "UI/Lord/ChangeRoleNameUI.h"

#include "Base/WordFilters.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Protocol/AttributeMsg.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr Name<TextField> kField{"m_pTextFieldName"};

static const auto& limits()
{
    return CClientGlobalConfig::singleton().ChangeName;
}

static int renameItem() // 0: he has none
{
    constexpr int kRename = 0;
    std::vector<NumberValue> items;
    ItemManager::singleton().getItemsByType(kItemFunction, items);
    const auto found = std::ranges::find(items, kRename, &NumberValue::value);
    return found == items.end() ? 0 : found->id;
}

void ChangeRoleNameUI::bindController()
{
    ui.localise("m_pTextLockTip", "m_pTextTitle", "m_pTextBtntext1");
    ui.click("Button_1", [this] { confirm(); });
    ui.click("Panel_2", [this] {
        if (TextField* field = ui.find(kField)) field->closeKeyboard();
    });
    if (TextField* field = ui.input(kField)) {
        field->setMaxLength(limits().max);
        field->setEventFunction([this](TextField&, TextField::Event event) {
            if (event == TextField::Event::Detached) inputEnded();
            showLeft();
        });
    }
    MessageSubject::singleton().registerListener<CMSG_CHANGE_NAME_RETURN>(
        this, [this](const CMSG_CHANGE_NAME_RETURN& m) { answered(m.result); });
}

void ChangeRoleNameUI::onClose()
{
    MessageSubject::singleton().unregisterListener(this);
}

void ChangeRoleNameUI::initData(const NoData&)
{
    m_item = renameItem();
    showChangeNameTip(false);
    ui.show("m_pImageIcon", !m_item);
    ui.show("m_pImageItem", m_item);
    if (m_item)
        ui.text("m_pTextBtntext2", own, 1);
    else
        showGold(ui, "m_pTextBtntext2", CGlobalConfig::singleton().ChangeName.Gold);
    showLeft();
}

void ChangeRoleNameUI::showLeft()
{
    const TextField* field = ui.find(kField);
    ui.text("m_pTextTid2", own, std::max(0, limits().max - (field ? int(field->getText().size()) : 0)));
}

void ChangeRoleNameUI::inputEnded()
{
    TextField* field = ui.find(kField);
    if (!field) return;
    std::string text = field->getText();
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    field->setText(CNameFilterWords::singleton().filtrateKeywords(text));
}

void ChangeRoleNameUI::confirm()
{
    inputEnded();
    const TextField* field = ui.find(kField);
    const int length = field ? int(field->getText().size()) : 0;
    if (length > limits().max) return CSystemTip::showTid("setting_name_msg_long");
    if (length < std::max(1, limits().min)) return CSystemTip::showTid("setting_name_msg_short");
    if (m_item) return request(m_item);
    const int gold = CGlobalConfig::singleton().ChangeName.Gold;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"lord_change_name", gold},
         .buttonText = "item_pop_btn_01",
         .cost = gold,
         .checkGold = true},
        [alive = Ref<ChangeRoleNameUI>(this)](eMessageBoxEvent event) {
            if (event == kBoxConfirmed && alive->isOpen()) alive->request(0);
        });
}

void ChangeRoleNameUI::request(int item)
{
    const TextField* field = ui.find(kField);
    if (!field || !m_request.begin()) return;
    CUserManager::singleton().requestChangeName(
        field->getText(), item ? CUserManager::WithItem : CUserManager::WithGold, item);
}

void ChangeRoleNameUI::answered(int result)
{
    static constexpr const char* kTips[] = {
        "setting_name_msg_ok", "setting_name_msg_illicit", "setting_name_msg_long",
        "setting_name_msg_repeat"};
    m_request.end();
    if (result >= 0 && size_t(result) < std::size(kTips))
        CSystemTip::showTid(kTips[result], GetMainPlayer()->getName());
    if (result == 0) closeUI();
}
