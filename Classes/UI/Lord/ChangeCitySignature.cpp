#include "UI/Lord/ChangeCitySignature.h"

#include "Logic/Lord/LogicSkin.h"
#include "Logic/PlayerUser.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Store/CVipUI.h"

void ChangeCitySignature::bindController()
{
    ui.localise("m_pTextTitle", "m_pTextBtntext1");
    ui.click("Button_1", [this] { confirm(); });
    listen(skins().signatureAnswered, [this](uint64_t playerId, const std::string& text, bool isChanged) {
        if (playerId != m_whose) return;
        // Opened anew, or when he has written on, it is about another one.
        const bool isOver = !View::singleton().getTextInput() && m_words.text() == text;
        if (isChanged && isOver) closeUI();
    });
}

void ChangeCitySignature::initData(const uint64_t& playerId)
{
    m_whose = playerId ? playerId : GetMainPlayer()->getQoxID();
    follow(*this, [this] { showGold(ui, "m_pTextBtntext2", LogicSkin::getChangeSingatureGold(isOwn())); });
    m_words.open(LogicSkin::getSingatureMaxLength());
}

bool ChangeCitySignature::isOwn() const
{
    return GetMainPlayer()->isSelf(m_whose);
}

void ChangeCitySignature::confirm()
{
    if (!LogicSkin::checkCanChangeLord(GetMainPlayer()->getQoxID())) return; // who is caught writes nothing
    if (int(m_words.text().size()) > LogicSkin::getSingatureMaxLength())
        return CSystemTip::showTid("city_signature_1");
    const int vip = LogicSkin::getSingatureVipLevel();
    if (isOwn() && GetMainPlayer()->getValue(kAttrVipLevel) < vip) {
        CMessageBoxMgr::singleton().showConfirm(
            {.text = {"vip_lv_insufficient_go", vip},
             .stands = Stands::Leads,
             .buttonText = "task_reward_vip_go_btn"},
            [] { CVipUI::open({}); });
        return;
    }
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "city_signature_11",
         .stands = whileOpen<ChangeCitySignature>(),
         .buttonText = "ui_msg_btn_confirm",
         .cost = LogicSkin::getChangeSingatureGold(isOwn()),
         .checkGold = true},
        [this] { skins().requestChangeSignature(m_whose, m_words.text()); });
}
