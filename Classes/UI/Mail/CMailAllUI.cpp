#include "UI/Mail/CMailAllUI.h"

#include "Base/DateTime.h"
#include "Config/Mail.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/PlayerNodes.h"
#include "UI/Mail/CMailBattleDetailUI.h"

// The row of a kind, or of a mail

void CMailMainCell::bindController()
{
    setClickFunction([this](Widget&) {
        if (auto* screen = CMailAllUI::_getDialog()) screen->open(m_row);
    });
}

void CMailMainCell::show(const SMailRow& row)
{
    m_row = row;
    const auto* group = CMailConfig::singleton().getGroupInfo(row.type);
    if (group) ui.image("m_pImageIcon", group->icon);
    ui.hide("m_pPanelBattleTitle", "m_pImageGift", "m_pImageRedunread", "m_pPanelRed");
    ui.show("m_pTextTopic");
    ui.show("m_pImageArrow", !row.mail);
    const auto& mails = CMailManager::singleton().getMailGroup(row.type);
    const MailPtr mail = row.mail ? row.mail : mails.empty() ? nullptr : mails.front();
    if (!mail) return;
    ui.text("m_pTextTime", "mail_list_time", FormateDateFromNow(mail->info.time));
    const bool isRead = mail->isMailFlag(kMailRead);
    ui.gray("m_pImageIcon", row.mail && isRead);
    if (!row.mail) return showGroup();
    ui.show("m_pImageRedunread", !isRead);
    ui.show("m_pImageGift", !mail->info.accessory.empty() && !mail->isMailFlag(kMailTaken));
    if (const auto* report = row.type == kMailBattle ? mail->getBattleReport() : nullptr)
        return showBattleReport(*report);
    ui.text(
        "m_pTextMailname", "mail_list_name",
        mail->info.title.empty() ? tr("mail_notice_title") : mail->info.title);
    ui.text("m_pTextTopic", "mail_list_topic", mail->info.senderName);
}

void CMailMainCell::showGroup()
{
    const auto* group = CMailConfig::singleton().getGroupInfo(m_row.type);
    ui.text("m_pTextMailname", "mail_list_name", group ? tr(group->name) : "");
    ui.text("m_pTextTopic", "mail_list_count", CMailManager::singleton().getMailGroup(m_row.type).size());
    showBadge(ui, "m_pTextNum", int(CMailManager::singleton().getUnreadCount(m_row.type)));
}

void CMailMainCell::showBattleReport(const BattleReport& report)
{
    ui.text(
        "m_pTextMailname", report.victory ? "mail_list_name_won" : "mail_list_name_lost",
        tr(SSString::format("mail_type_22_{1}_{2}", report.type, report.victory ? 1 : 2)));
    ui.hide("m_pTextTopic");
    ui.show("m_pPanelBattleTitle");
    ui.text(
        "m_pTextBattleObj", report.isAttack() ? "ui_mail_battle_obj_def" : "ui_mail_battle_obj_attack",
        getNameWithLeague(report.getOpponent().leguage, report.getOpponent().name));
    const auto& side = report.getOwnSide();
    ui.text("m_pTextBattleKill", "mail_list_kill", getFormatCount(side.kill));
    ui.text("m_pTextBattleLoss", "mail_list_loss", getFormatCount(int64_t(side.loss) + side.injured));
}

// The screen

CMailAllUI::CMailAllUI()
    : UniqueDialog({.layout = "ui/mail.csb", .directClose = true}),
      m_list(
          ui, "m_pListLayer1", TallList<CMailMainCell>::Start::Top,
          {.count = [this] { return m_rows.size(); },
           .layout = [](size_t) { return "ui/mail_cell.csb"; },
           .show = [this](CMailMainCell& cell, size_t row) { cell.show(m_rows[row]); }})
{
}

void CMailAllUI::bindController()
{
    ui.click("m_pBtnClose", [this] { onKeyBackImplement(); });
    auto& mails = CMailManager::singleton();
    listen(mails.mailsChanged, [this] { showPage(m_type); });
    listen(mails.mailsRead, [this] { refresh(); });
}

void CMailAllUI::initData(const NoData&)
{
    showPage(0);
}

void CMailAllUI::showPage(int type)
{
    auto& mails = CMailManager::singleton();
    m_type = mails.getMailGroup(type).empty() ? 0 : type;
    m_rows.clear();
    if (m_type)
        for (const MailPtr& mail : mails.getMailGroup(type))
            m_rows.push_back({type, mail});
    else
        for (const int kind : mails.getMailGroups())
            m_rows.push_back({kind});
    const auto* group = m_type ? CMailConfig::singleton().getGroupInfo(m_type) : nullptr;
    ui.text("m_pTextTitle", group ? group->name : "mail_list_title");
    ui.show("m_pTextNoMailTip", m_rows.empty());
    m_list.reload();
}

void CMailAllUI::refresh()
{
    m_list.forEachCell([this](CMailMainCell& cell, size_t row) { cell.show(m_rows[row]); });
}

void CMailAllUI::open(const SMailRow& row)
{
    const SMailRow opened = row; // the list goes
    if (!opened.mail) return showPage(opened.type);
    CMailManager::singleton().readMail(opened.mail);
    if (opened.mail->getBattleReport()) showUniqueDialog<CMailBattleDetailUI>(opened.mail);
}
