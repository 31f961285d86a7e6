#include "UI/Wall/CCityDurableUI.h"

#include "Config/City.h"
#include "Logic/City/CCityDurableManager.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"

static CCityDurableManager& wall()
{
    return CCityDurableManager::singleton();
}

void CCityDurableUI::bindController()
{
    ui.localise("m_pTextInfo", "m_pGold", "m_pTextPrice");
    ui.click("m_pBtnPrice", [this] { onClickAddDurable(); });
    ui.click("m_pBtnGold", [this] { onClickPutOutFire(); });
    follow(*this, [this] { refresh(); });
}

void CCityDurableUI::refresh()
{
    const int64_t now = wall().getDurability(), most = wall().getMaxDurability();
    const bool burns = wall().getFireLeftTime() > 0;
    ui.text("m_pTextDurability", own, getFormatCount(now), getFormatCount(most));
    ui.percent("m_pLoadingBar", std::min(now, most), most);
    ui.show("m_pLoadingBar", !burns);
    ui.percent("m_pLoadingBarFire", std::min(now, most), most);
    ui.show("m_pLoadingBarFire", burns);
    ui.show("m_pImageFire", burns);
    showState(now >= most);
    showRepair(now >= most);
}

void CCityDurableUI::showState(bool isWhole)
{
    const int64_t fireSec = wall().getFireLeftTime();
    const int state = fireSec ? 2 : isWhole ? 1 : 3;
    ui.text(
        "m_pTextPrompt", fireSec ? "city_hp_burn_note_red" : "city_hp_burn_note_plain",
        tr(numbered("city_hp_burn_note_%d", state)));
    ui.text("m_pTime", own, tr(numbered("city_hp_burn_text_%d", state)));
    ui.show("m_pTextHptime", fireSec > 0);
    if (fireSec) ui.countdown("m_pTextHptime", "city_plus_ui_info_time", fireSec, {});
    ui.allow("m_pBtnGold", fireSec > 0);
    ui.text("m_pTextGold", own, getFormatCount(CCityHpConfig::singleton().info.getOutFireGold()));
}

void CCityDurableUI::showRepair(bool isWhole)
{
    const int64_t waitSec = wall().getCityDefenceCD();
    ui.allow("m_pBtnPrice", !waitSec && !isWhole);
    ui.text("m_pPrice", own, getFormatCount(CCityHpConfig::singleton().info.ReplyWear));
    ui.show("m_pPrice", !waitSec);
    ui.show("m_pTextPrice", !waitSec);
    ui.show("m_pTextWait", waitSec > 0);
    if (waitSec) ui.countdown("m_pTextWait", "city_hp_burn_note", waitSec, {});
}

void CCityDurableUI::onClickAddDurable()
{
    if (!wall().getCityDefenceCD() && wall().getDurability() < wall().getMaxDurability())
        wall().sendMsgToAddDurable();
}

void CCityDurableUI::onClickPutOutFire()
{
    const int cost = CCityHpConfig::singleton().info.getOutFireGold();
    if (!wall().getFireLeftTime()) return;
    if (GetMainPlayer()->getValue(kAttrGold) < cost) return CSystemTip::showTid("ui_msg_nocost");
    CMessageBoxMgr::singleton().showConfirm(
        {.text = {"city_hp_out_fire_text", cost},
         .stands = [] { return wall().getFireLeftTime() > 0; },
         .buttonText = "item_pop_btn_01"},
        [] { wall().sendMsgToPutOutFire(); });
}
