#include "UI/Child/ChangeChildNameUI.h"

#include "Base/WordFilters.h"
#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Logic/Child/ChildDataManager.h"
#include "UI/Child/ChildBornUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static constexpr Name<TextField> kField{"m_pTextFieldName"};

static const auto& limits()
{
    return CClientGlobalConfig::singleton().ChangeName;
}

void ChangeChildNameUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtntext1");
    ui.click("Button_1", [this] { confirm(); });
    ui.click("m_pButtonRandom", [this] { onButtonRandom(); });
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
    listen(children().renamed, [this](const CMSG_WIFE_CHILD_NAME_RETURN& m) {
        if (m.childId == data) onCmsgChangeNameReturn(m);
    });
}

void ChangeChildNameUI::initData(const uint64_t& id)
{
    data = id;
    const auto* child = children().getChild(id);
    if (!child) return;
    m_isFree = !child->renameCount;
    ui.show("m_pImageIcon", !m_isFree);
    ui.show("m_pTextBtntext2", !m_isFree);
    follow(*this, [this] { showGold(ui, "m_pTextBtntext2", children().rules().RenameGold); });
    constexpr float kMiddle = 64, kAbovePrice = 88;
    if (Node* label = ui.find(Name<>("m_pTextBtntext1")))
        label->setPosition({label->getPosition().x, m_isFree ? kMiddle : kAbovePrice});
    setName(m_isFree ? child->name : "");
}

void ChangeChildNameUI::setName(const std::string& name)
{
    if (TextField* field = ui.find(kField)) field->setText(name);
    showLeft();
}

void ChangeChildNameUI::showLeft()
{
    const TextField* field = ui.find(kField);
    ui.text("m_pTextTid2", own, std::max(0, limits().max - (field ? int(field->getText().size()) : 0)));
}

void ChangeChildNameUI::inputEnded()
{
    TextField* field = ui.find(kField);
    if (!field) return;
    std::string text = field->getText();
    std::erase_if(text, [](char c) { return c == '\n' || c == '\r'; });
    setName(CNameFilterWords::singleton().filtrateKeywords(text));
}

void ChangeChildNameUI::onButtonRandom()
{
    const auto* child = children().getChild(data);
    const auto* names = child ? Posterity_nameXml::singleton().getHeadByKey(child->gender()) : nullptr;
    const size_t count = names ? names->getDataArr().size() : 0;
    if (!count) return;
    const TextField* field = ui.find(kField);
    size_t next = size_t(randomInt(0, int(count) - 1));
    if (field && field->getText() == names->getDataArr()[next]->Name) next = (next + 1) % count;
    setName(names->getDataArr()[next]->Name);
}

void ChangeChildNameUI::confirm()
{
    inputEnded();
    const TextField* field = ui.find(kField);
    const int length = field ? int(field->getText().size()) : 0;
    if (length > limits().max) return CSystemTip::showTid("setting_name_msg_long");
    if (length < std::max(1, limits().min)) return CSystemTip::showTid("setting_name_msg_short");
    if (m_isFree) return request();
    const int gold = children().rules().RenameGold;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"lord_change_name", gold},
         .buttonText = "ui_msg_btn_confirm",
         .cost = gold,
         .checkGold = true},
        [alive = Ref<ChangeChildNameUI>(this)] {
            if (alive->isOpen()) alive->request();
        });
}

void ChangeChildNameUI::request()
{
    const TextField* field = ui.find(kField);
    if (!field || !m_request.begin()) return;
    ui.await<CMSG_WIFE_CHILD_NAME_RETURN>("Button_1");
    children().requestChangeChildName(data, field->getText());
}

void ChangeChildNameUI::onCmsgChangeNameReturn(const CMSG_WIFE_CHILD_NAME_RETURN& m)
{
    static constexpr const char* kTips[] = {
        "setting_name_msg_ok", "setting_name_msg_illicit", "setting_name_msg_long",
        "setting_name_msg_repeat"};
    m_request.end();
    if (m.result < std::size(kTips)) CSystemTip::showTid(kTips[m.result], m.name);
    if (m.result) return;
    if (auto* born = ChildBornUI::_getDialog()) born->closeUI();
    closeUI();
}
