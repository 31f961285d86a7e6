#include "UI/Friends/FriendApplicationUI.h"

#include "Logic/City/BuildingLevelText.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Friends/PlayerMenu.h"
#include "UI/League/LeagueTexts.h"

void FriendApplicationCell::bindController()
{
    ui.click("m_pImageLordBg", [this] { lookAtPlayer(m_apply.playerId, 0); });
    ui.click("m_pBtnAccept", [this] { friends().requestAcceptApplication(m_apply.playerId); });
    ui.click("m_pBtnRefuse", [this] { friends().requestRefuseApplication(m_apply.playerId); });
}

void FriendApplicationCell::show(const MSG_FRIEND_APPLY_VIEW& application)
{
    m_apply = application;
    showHead(ui, "m_pImageIcon", application.headId);
    ui.text("m_pTxtApplication", "friend_text_addme_plz", application.message);
    ui.showLong("m_pTxtApplication");
    if (application.leagueText.empty())
        ui.text("m_pTxtName", "friend_text_sqlb_onlyID", application.serverId, application.name);
    else
        ui.text(
            "m_pTxtName", "friend_text_sqlb_lmid", application.serverId, application.leagueText,
            application.name);
    ui.showLong("m_pTxtName");
    ui.text("m_pTxtLevel", "friend_text_sqlb_caslev", getBuildingLvString(application.castleLevel));
}

void FriendApplicationUI::bindController()
{
    ui.localise("m_pTextHandTitle", "m_pBtnRefuse", "m_pBtnAccept", "m_pTxtNoApply");
    ui.click("m_pButtonHelp", [] { callHelpUI("friend_text_rule_3tiao"); });
    ui.click("m_pBtnAccept", [] { friends().requestAcceptApplication(0); });
    ui.click("m_pBtnRefuse", [] { friends().requestRefuseApplication(0); });
    listen(friends().applicationsChanged, [this] { updateApplicationList(); });
    listen(friends().friendsChanged, [] { friends().requestApplyList(); });
}

void FriendApplicationUI::initControls()
{
    updateApplicationList();
    askServer(*this, [this] {
        friends().requestApplyList();
        ui.await<CMSG_FRIEND_APPLY_VIEW_RETURN>("m_pListView");
    });
}

void FriendApplicationUI::updateApplicationList()
{
    const auto& all = friends().getApplications();
    m_list.fill(all);
    ui.showNone("m_pTxtNoApply", all.empty(), "m_pListView");
    ui.allow("m_pBtnAccept", !all.empty());
    ui.allow("m_pBtnRefuse", !all.empty());
}
