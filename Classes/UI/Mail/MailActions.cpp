#include "UI/Mail/MailActions.h"

#include "Engine/App/MainThread.h"
#include "UI/Dominion/DominionInfomationShareUI.h"
#include "UI/Foundation/Layouts/CentreRow.h"
#include "UI/Foundation/Lists/TurnedPages.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"

#include <algorithm>

static void share(const MailPtr& mail)
{
    showUniqueDialog<DominionInfomationShareUI>(
        {.mailMode = true, .tipKind = 1, .share = [mail](const SShareTarget& target) {
             mails().share(mail, {target.channel, target.playerId, target.serverId, target.groupId});
             return std::string();
         }});
}

void deleteMails(const CMailManager::Mails& mails, std::function<void()> deleted)
{
    const auto remove = [mails, deleted] {
        if (mails.size() != 1) return CMailManager::singleton().deleteMails(mails), deleted();
        if (CMailManager::singleton().deleteMail(mails[0])) deleted();
    };
    const bool losesGifts = std::ranges::any_of(
        mails, [](const MailPtr& mail) { return mail->canTakeGifts() && !mail->isMailFlag(kMailFavourite); });
    if (!losesGifts) return remove();
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "mail_msg_delete_gifts", .stands = Stands::Lasts, .buttonText = "mail_btn_delete_gifts"},
        remove);
}

MailActions::MailActions(Controls& ui, Host host) : m_ui(ui), m_host(std::move(host))
{
    ui.whenBound([this] { bind(); });
}

void MailActions::bind()
{
    m_ui.localise("m_pTextDel", "m_pTextShare", "m_pTextFav1", "m_pTextFav2");
    m_ui.click("m_pPrevBtn", [this] { step(-1); });
    m_ui.click("m_pNextBtn", [this] { step(1); });
    m_ui.click("m_pBtnBtlDel", [this] {
        deleteMails({m_mail}, [this, alive = std::weak_ptr<int>(m_alive)] {
            if (alive.lock()) m_host.deleted();
        });
    });
    m_ui.click("m_pBtnBtlShare", [this] { share(m_mail); });
    m_ui.click("m_pBtnBtlFav", [this] { mails().favoriteMail(m_mail, true); });
    m_ui.click("m_pBtnBtlUnFav", [this] { mails().favoriteMail(m_mail, false); });
    for (auto* changed : {&mails().mailsRead, &mails().mailsChanged})
        listen(*changed, [this] { refresh(); });
}

void MailActions::setMail(const MailPtr& mail)
{
    m_mail = mail;
    refresh();
}

bool MailActions::isOwn() const
{
    return m_mail && std::ranges::count(mails().getMailGroup(m_mail->info.type), m_mail);
}

void MailActions::refresh()
{
    constexpr float kBetween = 8;
    const bool own = isOwn(), kept = own && m_mail->isMailFlag(kMailFavourite);
    const auto all = m_host.mails();
    const bool isListed = std::ranges::count(all, m_mail); // not when it was a favourite until now
    m_ui.show("m_pPrevBtn", isListed && all.front() != m_mail);
    m_ui.show("m_pNextBtn", isListed && all.back() != m_mail);
    m_ui.show("m_pBtnBtlDel", own);
    m_ui.show("m_pBtnBtlShare", own && (m_mail->info.type == kMailSpy || m_mail->info.type == kMailBattle));
    m_ui.show("m_pBtnBtlFav", own && !kept && m_mail->info.type != kMailArena);
    m_ui.show("m_pBtnBtlUnFav", kept);
    centreRow(m_ui, {"m_pBtnBtlDel", "m_pBtnBtlShare", "m_pBtnBtlFav", "m_pBtnBtlUnFav"}, kBetween);
}

void MailActions::step(int way)
{
    const auto all = m_host.mails();
    const auto found = std::ranges::find(all, m_mail);
    const auto place = found - all.begin() + way;
    if (found == all.end() || place < 0 || place >= std::ssize(all)) return;
    const MailPtr next = all[size_t(place)];
    ++TurnedPages::singleton().count;
    MainThread::post([next] { mails().readMail(next); }); // the arrow waits for no answer
    m_host.show(next);
}
