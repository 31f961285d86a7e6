#include "UI/Tutorial/CNpcHelpUI.h"

#include "Config/Client.h"
#include "Config/Global.h"
#include "Logic/PlayerUser.h"
#include "Net/MessageSubject.h"
#include "Protocol/Account/SystemMsg.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

static const auto& price()
{
    return CGlobalConfig::singleton().NpcHelp.Cost;
}

void CNpcHelpUI::bindController()
{
    ui.text("m_pTextbtn_1", "build_help_btn3");
    ui.text("m_pTextbtn_2", "build_help_btn4");
    ui.click("m_Btntalk_1", [this] { buy(); });
    ui.click("m_Btntalk_2", [this] { closeUI(); });
    ui.click("m_Btntalk_3", [this] { updateNext(); });
}

void CNpcHelpUI::initData(const SNpcHelp&)
{
    showBuy();
}

void CNpcHelpUI::showBuy()
{
    const auto& client = CClientGlobalConfig::singleton();
    ui.hide("m_Btntalk_3");
    ui.show("m_pLayer_hide");
    if (const auto* icon = client.getUICommonIcon(price().id)) {
        ui.image("m_pimgresource", icon->Icon);
        ui.text("m_pTextresourcenum", "build_help_btn1", price().value);
    }
    const bool isScholar = data.helper == SNpcHelp::Scholar;
    if (!isScholar) ui.image("m_pimg_hero", client.NpcHelp.zs_icon);
    ui.text("m_pText_talk_0", isScholar ? "build_help_text4" : "build_help_text3");
}

void CNpcHelpUI::buy()
{
    const int64_t missing = price().value - GetMainPlayer()->getValue(price().id);
    if (missing > 0) return CMessageBoxMgr::singleton().buyResource(price().id, missing);
    MessageSubject::singleton().send(CMSG_NPC_HELP_REQUEST{.helpType = uint8_t(data.helper)});
    updateNext();
}

void CNpcHelpUI::updateNext()
{
    const std::string page = (data.helper == SNpcHelp::Scholar ? "build_helpfs_msg" : "build_helpzs_msg") +
        std::to_string(data.page++);
    if (!TextConfigManager::singleton().hasConfig(page)) return closeUI();
    ui.show("m_Btntalk_3");
    ui.hide("m_pLayer_hide");
    ui.text("m_pText_talk_0", page);
}
