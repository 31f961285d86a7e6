#include "UI/Mail/CMailMainCell.h"

#include "Base/DateTime.h"
#include "Config/Lord.h"
#include "Config/Mail.h"
#include "Engine/Text/Bidi.h"
#include "Engine/Widgets/CheckBox.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/Chat/EmojiManager.h"
#include "Logic/Mail/BattleBrief.h"
#include "Logic/Mail/MailTitles.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Chat/ChatCell_Personal.h"
#include "UI/Chat/ChatFunctionText.h"
#include "UI/Foundation/Layouts/PlayerNodes.h"
#include "UI/Mail/CMailUI.h"

static constexpr Name<CheckBox> kCheck{"m_pCheckBoxCheck"};

void CMailMainCell::bindController()
{
    setClickFunction([this](Widget&) {
        if (m_mails) m_mails->open(m_row);
    });
    if (CheckBox* box = ui.find(kCheck))
        box->setSelectFunction([this](CheckBox&, bool on) {
            if (m_mails) m_mails->select(m_row, on);
        });
}

void CMailMainCell::show(CMailUI& mails, const SMailRow& row)
{
    m_mails = &mails;
    m_row = row;
    ui.hide(
        "m_pPanelBattleTitle", "m_pImageGift", "m_pImageRedunread", "m_pPanelRed", "m_pPanelIcon",
        "m_pImageEmoji", "Panel_vip");
    ui.gray("m_pImageIcon", false);
    ui.show("m_pTextTopic");
    ui.show("m_pImageIcon", !row.group);
    ui.show("m_pImageArrow", !row.getId());
    ui.show("m_pPanelCheckBox", mails.canSelect(row));
    if (CheckBox* box = ui.find(kCheck)) box->setSelected(mails.isSelected(row));
    const auto* group = CMailConfig::singleton().getGroupInfo(row.type);
    if (group) ui.image("m_pImageIcon", group->icon);
    if (row.partner || row.group)
        showTalk();
    else if (row.mail)
        showMail();
    else if (row.type == kMailTalk)
        showTalks();
    else
        showKind();
}

void CMailMainCell::showLine(const std::string& name, const std::string& topic, int64_t time)
{
    ui.text("m_pTextMailname", "mail_list_name", name);
    ui.text("m_pTextTopic", "mail_list_topic", topic);
    ui.showLong("m_pTextMailname");
    ui.showLong("m_pTextTopic");
    ui.text("m_pTextTime", "mail_list_time", time ? FormateDateFromNow(time) : "");
}

void CMailMainCell::showKind()
{
    const auto& all = CMailManager::singleton();
    if (m_row.type == kKeptMails) {
        ui.image("m_pImageIcon", "icons/favourite.png");
        const size_t kept = all.getFavoriteMailCount();
        return showLine(
            tr("mail_favorite_info_title"),
            kept ? tr("mail_ui_item_favorites", kept) : tr("ui_mail_cell_no_mail"), 0);
    }
    const auto* group = CMailConfig::singleton().getGroupInfo(m_row.type);
    const bool isKept = m_mails->getShowType() == E_MAIL_SHOW_TYPE::Favourites;
    const auto mails = isKept ? all.getFavoriteMails(m_row.type) : all.getMailGroup(m_row.type);
    if (mails.empty()) return;
    showLine(group ? tr(group->name) : "", getMailTitle(*mails.front()), mails.front()->info.time);
    if (const auto* report = mails.front()->getBattleReport()) showLosses(*report);
    ui.show(
        "m_pImageGift", std::ranges::any_of(mails, [](const auto& mail) { return mail->canTakeGifts(); }));
    showBadge(ui, "m_pTextNum", isKept ? 0 : int(all.getUnreadCount(m_row.type)));
}

// Conversations

void CMailMainCell::showTalks()
{
    const auto talks = getChatTalks();
    const auto& groups = GroupChatManager::singleton();
    const int unread = ChatManager::singleton().getPersonalChatUnReadNum() + groups.getTotalUnreadCount();
    const char* none = groups.areLeftAtHome() ? "chat_groups_at_home" : "ui_mail_cell_no_mail";
    ui.image("m_pImageIcon", "icons/chat.png");
    showLine(
        tr("tid_chat_main_channel_player"), talks.empty() ? tr(none) : tr("mail_list_count", talks.size()),
        talks.empty() ? 0 : talks[0].time);
    showBadge(ui, "m_pTextNum", unread);
}

void CMailMainCell::showTalk()
{
    auto& chat = ChatManager::singleton();
    const auto& groups = GroupChatManager::singleton();
    const auto* contact = chat.getContactInfo(m_row.partner);
    const ChatGroup* group = groups.getGroup(m_row.group);
    const auto* head = contact ? CLordHeadConfig::singleton().getHeadInfo(contact->nHead) : nullptr;
    ui.image("m_pImageIcon", head ? head->SmallIcon : "people/lord_man.png");
    showChatVip(ui, contact ? contact->cVip : 0);
    if (group) showHeads(*group);
    const auto* lines =
        group ? groups.getGroupChatHistory(m_row.group) : chat.getHistoryByPlayerId(m_row.partner);
    const ChatHistory last = lines && !lines->empty() ? lines->back() : ChatHistory();
    const std::string translation = chat.getTranslation(last);
    const std::string said = translation.empty() ? getRealString(last) : translation;
    const auto* face = EmojiManager::getEmojiConfig(EmojiManager::getEmojiID(said));
    ui.show("m_pImageEmoji", face);
    if (face) showEmoji(ui.find(Name<ImageView>("m_pImageEmoji")), *face);
    showLine(
        group         ? group->name
            : contact ? getNameWithLeague(contact->strPlayerLeagueName, contact->strPlayerName)
                      : tr("tid_chat_somebody"),
        face ? "" : getHeading(last) + asWritten(said),
        !last.tSendTime && group ? group->timeStamp : last.tSendTime);
    showBadge(
        ui, "m_pTextNum",
        group         ? groups.getUnreadCount(m_row.group)
            : contact ? int(contact->un64Unread)
                      : 0);
}

void CMailMainCell::showHeads(const ChatGroup& group)
{
    Node* holder = ui.find(Name<>("m_pPanelIcon"));
    if (!m_heads && (m_heads = makeCell<GroupChatHeadIcon>()) && holder) holder->addChild(m_heads);
    if (m_heads) m_heads->show(group.heads);
    ui.show("m_pPanelIcon");
}

// Mails

void CMailMainCell::showMail()
{
    const CMail& mail = *m_row.mail;
    const bool isRead = mail.isMailFlag(kMailRead);
    ui.gray("m_pImageIcon", isRead);
    ui.show("m_pImageRedunread", !isRead);
    ui.show("m_pImageGift", mail.canTakeGifts());
    if (const auto* report = mail.getBattleReport()) {
        showLine("", "", mail.info.time);
        return showBattle(*report);
    }
    if (const auto* report = mail.get<SpyReport>()) {
        const bool isSeen =
            report->type != SpyReport::Failed && (report->type != SpyReport::Noticed || report->success);
        return showLine(
            tr(isSeen ? "mail_type_21_3" : "mail_type_21_4"), getSpyTitle(*report), mail.info.time);
    }
    const std::string title = getMailTitle(mail);
    showLine(
        title, mail.info.senderName.empty() ? tr("mail_notice_title") : mail.info.senderName, mail.info.time);
}

void CMailMainCell::showBattle(const BattleReport& report)
{
    const SBattleSides sides = getBattleSides(report);
    ui.text(
        "m_pTextMailname", report.victory ? "mail_list_name_won" : "mail_list_name_lost",
        getBattleTitle(report, sides));
    showLosses(report);
}

void CMailMainCell::showLosses(const BattleReport& report)
{
    ui.hide("m_pTextTopic");
    ui.show("m_pPanelBattleTitle");
    ui.text("m_pTextBattleObj", "mail_list_topic", getBattleTarget(report, getBattleSides(report)));
    const auto& side = report.getOwnSide();
    ui.text("m_pTextBattleKill", "mail_list_kill", getFormatCount(side.kill));
    ui.text("m_pTextBattleLoss", "mail_list_loss", getFormatCount(int64_t(side.loss) + side.injured));
}
