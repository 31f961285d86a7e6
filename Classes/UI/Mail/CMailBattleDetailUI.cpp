#include "UI/Mail/CMailBattleDetailUI.h"

#include "Logic/CLoadingManager.h"
#include "Logic/Mail/BattleBrief.h"
#include "Logic/Mail/BattleRounds.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Layouts/BarBelow.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Mail/BattleBriefPage.h"
#include "UI/Mail/BattleLordsPage.h"
#include "UI/Mail/BattleTroopsPage.h"
#include "UI/Mail/MailSections.h"

CMailBattleDetailUI::CMailBattleDetailUI()
    : UniqueDialog({.layout = "ui/mail_battlefield_main.csb", .directClose = true}),
      m_actions(
          ui,
          {.mails =
               [this] {
                   auto& mails = CMailManager::singleton();
                   if (!data.mail) return CMailManager::Mails();
                   const int type = data.mail->info.type;
                   return data.amongKept ? mails.getFavoriteMails(type) : mails.getMailGroup(type);
               },
           .show =
               [this](const MailPtr& mail) {
                   open({mail, "", data.amongKept});
               },
           .deleted = [this] { closeUI(); }}),
      m_tabs(
          ui,
          {{"m_pBtn_3_1", "m_pTextBtnTitle_3_1", "m_pImageBtn_3_1", "m_pListViewAll_1"},
           {"m_pBtn_3_2", "m_pTextBtnTitle_3_2", "m_pImageBtn_3_2", "m_pListViewAll_2"},
           {"m_pBtn_3_3", "m_pTextBtnTitle_3_3", "m_pImageBtn_3_3", "m_pListViewAll_3"}},
          [this](int tab) { showTab(tab); })
{
}

void CMailBattleDetailUI::bindController()
{
    ui.localise("m_pTextTitle");
    ui.click("m_pInfoBtn", [] { callHelpUI("mail_battledetail_help"); });
    join(CBattleReport::singleton(), static_cast<IBattleReportListener*>(this));
}

void CMailBattleDetailUI::initData(const SBattleDetail&)
{
    constexpr float kBetweenTabs = 8;
    const auto& reports = CMailManager::singleton().getMailGroup(kMailBattle);
    if (!data.mail && data.detailId.empty() && !reports.empty())
        data.mail = reports.front(); // opened by its name: the newest
    for (List* list : {&m_brief, &m_troops, &m_lords})
        list->clear();
    const BattleReport* report = data.mail ? data.mail->getBattleReport() : nullptr;
    m_detailId = report ? report->detail : data.detailId;
    if (report)
        showBrief(*report);
    else if (data.mail)
        m_brief.add<CMailTxtContentCell>(tr("mail_unreadable"));
    m_actions.setMail(data.mail);
    for (const char* list : {"m_pListViewAll_1", "m_pListViewAll_2", "m_pListViewAll_3"})
        showBarBelow(ui, list, "m_pPanelBattlefield_1", m_actions.isOwn());
    ui.show("m_pBtn_3_1", bool(data.mail));
    centreRow(ui, {"m_pBtn_3_1", "m_pBtn_3_2", "m_pBtn_3_3"}, kBetweenTabs);
    // Who fell before he saw anything can tell nothing of the others.
    const bool isTold = !m_detailId.empty() && !(report && isAllDied(*report));
    allowTab("m_pBtn_3_2", kTroops, isTold);
    allowTab("m_pBtn_3_3", kLords, isTold);
    const int tab = data.mail ? kBrief : kTroops;
    tab == m_tabs.current() ? showTab(tab) : m_tabs.choose(tab);
}

void CMailBattleDetailUI::allowTab(const char* button, int tab, bool isTold)
{
    ui.gray(button, !isTold);
    ui.click(button, [=, this] {
        if (!isTold) return CSystemTip::showTid("mail_battle_untold");
        tab == m_tabs.current() ? showTab(tab) : m_tabs.choose(tab);
    });
}

void CMailBattleDetailUI::showBrief(const BattleReport& report)
{
    fillBriefPage(m_brief, *data.mail, report);
}

void CMailBattleDetailUI::showTab(int tab)
{
    List& list = tab == kBrief ? m_brief : tab == kTroops ? m_troops : m_lords;
    if (ListView* view = list.view()) view->jumpTo(ScrollEdge::Top);
    if (tab == kBrief || list.size() || m_detailId.empty()) return;
    ui.await<CMSG_BATTLE_DETAIL_REPORT>(tab == kTroops ? "m_pListViewAll_2" : "m_pListViewAll_3");
    CBattleReport::singleton().requestDownload(m_detailId);
}

void CMailBattleDetailUI::onFinish(bool success)
{
    if (CBattleReport::singleton().getCurrReportID() != m_detailId) return;
    CLoadingManager::singleton().onMsg(CMSG_BATTLE_DETAIL_REPORT{}.id); // no message, if it was here already
    if (m_tabs.current() == kBrief) return;
    if (success) return showDetail();
    CSystemTip::showTid(CBattleReport::singleton().whyNot());
    data.mail ? m_tabs.choose(kBrief) : closeUI();
}

void CMailBattleDetailUI::showDetail()
{
    const BattleDetailReport* report = CBattleReport::singleton().findReport(m_detailId);
    if (!report) return;
    const Rounds round = makeRounds(*report);
    if (m_tabs.current() == kTroops && !m_troops.size()) fillTroopsPage(m_troops, *report, round);
    if (m_tabs.current() == kLords && !m_lords.size()) fillLordsPage(m_lords, round);
}
