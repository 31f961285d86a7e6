#include "UI/Child/ChangeChildNameUI.h"

#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static const auto& limits()
{
    return CClientGlobalConfig::singleton().ChangeName;
}

void ChangeChildNameUI::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtntext1");
    ui.click("Button_1", [this] { confirm(); });
    ui.click("m_pButtonRandom", [this] { onButtonRandom(); });
    listen(children().renamed, [this](const CMSG_WIFE_CHILD_NAME_RETURN& m) {
        if (m.childId == data) onCmsgChangeNameReturn(m);
    });
}

void ChangeChildNameUI::initData(const uint64_t& id)
{
    const auto* child = children().getChild(id);
    if (!child) return;
    m_name.open(limits().max, isFree() ? child->name : "");
    follow(*this, [this] { showPrice(); });
}

bool ChangeChildNameUI::isFree() const
{
    return children().isNameFree(data);
}

void ChangeChildNameUI::showPrice()
{
    constexpr float kMiddle = 64, kAbovePrice = 88;
    ui.show("m_pImageIcon", !isFree());
    ui.show("m_pTextBtntext2", !isFree());
    showGold(ui, "m_pTextBtntext2", children().rules().RenameGold);
    if (Node* label = ui.find(Name<>("m_pTextBtntext1")))
        label->setPosition({label->getPosition().x, isFree() ? kMiddle : kAbovePrice});
    ui.allow("Button_1", !children().isFirstNameAwaited(data));
}

void ChangeChildNameUI::onButtonRandom()
{
    const auto* child = children().getChild(data);
    const auto* names = child ? Posterity_nameXml::singleton().getHeadByKey(child->gender()) : nullptr;
    const size_t count = names ? names->getDataArr().size() : 0;
    if (!count) return;
    size_t next = size_t(randomInt(0, int(count) - 1));
    if (m_name.name() == names->getDataArr()[next]->Name) next = (next + 1) % count;
    m_name.set(names->getDataArr()[next]->Name);
}

void ChangeChildNameUI::confirm()
{
    if (!m_name.fits(limits().min)) return;
    if (isFree()) return request();
    const auto* child = children().getChild(data);
    if (child && m_name.name() == child->name) return CSystemTip::showTid("setting_name_msg_repeat");
    const int gold = children().rules().RenameGold;
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"lord_change_name", gold},
         .stands = whileOpen<ChangeChildNameUI>(),
         .buttonText = "ui_msg_btn_confirm",
         .cost = gold,
         .checkGold = true},
        [] { _getDialog()->request(); });
}

void ChangeChildNameUI::request()
{
    if (!m_request.begin()) return;
    ui.await<CMSG_WIFE_CHILD_NAME_RETURN>("Button_1");
    children().requestChangeChildName(data, m_name.name());
}

void ChangeChildNameUI::onCmsgChangeNameReturn(const CMSG_WIFE_CHILD_NAME_RETURN& m)
{
    static constexpr const char* kTips[] = {
        "setting_name_msg_ok", "setting_name_msg_illicit", "setting_name_msg_long",
        "setting_name_msg_repeat"};
    // Opened anew, or when he has written on, it is about another one.
    const bool isOver = !View::singleton().getTextInput() && m_name.name() == m.name;
    m_request.end();
    if (m.result < std::size(kTips)) CSystemTip::showTid(kTips[m.result], m.name);
    if (!m.result && isOver) closeUI();
}
