#include "UI/Child/ChangeChildNameUI.h"

#include "Config/Client.h"
#include "Engine/Core/Random.h"
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

#include <set>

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

static std::set<std::string> namesOfChildren()
{
    std::set<std::string> names;
    for (const auto tab : {ChildDataManager::kBabies, ChildDataManager::kYouths, ChildDataManager::kCouples})
        for (const uint64_t id : children().getChildCatalogueTabData(tab))
            names.insert(children().getChild(id)->name);
    return names;
}

void ChangeChildNameUI::onButtonRandom()
{
    const auto* child = children().getChild(data);
    const auto* names = child ? Posterity_nameXml::singleton().getHeadByKey(child->gender()) : nullptr;
    if (!names) return;
    const auto offer = [&](const std::set<std::string>& except) {
        std::vector<std::string> left;
        for (const auto* row : names->getDataArr())
            if (!except.contains(row->Name)) left.push_back(row->Name);
        if (!left.empty()) m_name.set(left[size_t(randomInt(0, int(left.size()) - 1))]);
        return !left.empty();
    };
    const std::string shown = m_name.name();
    std::set<std::string> taken = namesOfChildren();
    taken.insert(shown);
    if (!offer(taken)) offer({shown}); // he has more children than there are names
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
    children().requestChangeChildName(data, m_name.name());
}

void ChangeChildNameUI::onCmsgChangeNameReturn(const CMSG_WIFE_CHILD_NAME_RETURN& m)
{
    static constexpr const char* kTips[] = {
        "setting_name_msg_ok", "setting_name_msg_illicit", "setting_name_msg_long",
        "setting_name_msg_repeat"};
    // Opened anew, or when he has written on, it is about another one.
    const bool isOver = !View::singleton().getTextInput() && m_name.name() == m.name;
    if (m.result < std::size(kTips)) CSystemTip::showTid(kTips[m.result], m.name);
    if (!m.result && isOver) closeUI();
}
