#include "Logic/Mail/CMailManager.h"

#include "Config/Mail.h"
#include "Logic/Mail/CMailDBUtil.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"

static constexpr size_t kMailsAtOnce = 20;

const BattleReport* CMail::getBattleReport() const
{
    if (!std::exchange(m_isParsed, true)) {
        BattleReport report;
        if (report.parse(info.content)) m_report = std::move(report);
    }
    return m_report ? &*m_report : nullptr;
}

void CMailManager::init()
{
    receive(&CMailManager::onMailList, &CMailManager::onMailDetail);
}

void CMailManager::loadLocalData()
{
    m_state = {};
    CMailDBUtil::singleton().openDB(GetMainPlayer()->getQoxID());
    CMailDBUtil::singleton().getDataInfo(
        [this](MailInfo mail) { m_state.local.emplace(mail.id, std::move(mail)); });
}

const CMailManager::Mails& CMailManager::getMailGroup(int type) const
{
    static const Mails s_none;
    const auto* mails = lookUp(m_state.groups, type);
    return mails ? *mails : s_none;
}

std::vector<int> CMailManager::getMailGroups() const
{
    std::vector<int> types;
    for (const auto& row : CMailConfig::singleton().getData())
        if (!getMailGroup(row.id).empty()) types.push_back(row.id);
    return types;
}

size_t CMailManager::getUnreadCount(int type) const
{
    return size_t(std::ranges::count_if(
        getMailGroup(type), [](const MailPtr& mail) { return !mail->isMailFlag(kMailRead); }));
}

// From the server

void CMailManager::onMailList(const CMSG_MAILBOX_MAIL_IDS& message)
{
    auto& store = CMailDBUtil::singleton();
    for (const auto& [id, flag] : message.mails) {
        auto stored = m_state.local.extract(id);
        if (stored.empty()) {
            if (!m_state.known.contains(id)) m_state.toFetch.push_back(id);
            continue;
        }
        if (std::exchange(stored.mapped().flag, flag) != flag) store.updateFlag(id, flag);
        add(std::move(stored.mapped()));
    }
    for (const auto& [id, mail] : std::exchange(m_state.local, {})) // the server has them no more
        store.deleteData(id);
    delayGetMail();
    mailsChanged();
}

void CMailManager::delayGetMail()
{
    CMSG_MAILBOX_MAIL_REQUEST request;
    auto& ids = m_state.toFetch;
    const auto end = ids.begin() + std::ptrdiff_t(std::min(ids.size(), kMailsAtOnce));
    request.mailIds.assign(ids.begin(), end);
    ids.erase(ids.begin(), end);
    if (!request.mailIds.empty()) send(request);
}

void CMailManager::onMailDetail(const CMSG_MAILBOX_MAIL& message)
{
    for (const MailInfo& mail : message.mails) {
        CMailDBUtil::singleton().insertData(mail);
        add(mail);
    }
    delayGetMail();
    mailsChanged();
}

void CMailManager::add(MailInfo mail)
{
    if (mail.id && !m_state.known.insert(mail.id).second) return;
    mail.type = analyzeMailType(mail.type);
    auto& mails = m_state.groups[mail.type];
    const auto place =
        std::ranges::find_if(mails, [&](const MailPtr& m) { return m->info.time <= mail.time; });
    mails.insert(place, std::make_shared<CMail>(std::move(mail)));
}

void CMailManager::addMail(const std::vector<MailInfo>& mails)
{
    for (const MailInfo& mail : mails)
        add(mail);
    mailsChanged();
}

// By the player

void CMailManager::setFlag(const MailPtr& mail, int flag, int operation)
{
    if (mail->info.flag == flag) return;
    mail->info.flag = flag;
    CMailDBUtil::singleton().updateFlag(mail->info.id, flag);
    send(CMSG_MAILBOX_MAIL_OPERATION{.mailIds = {mail->info.id}, .operation = operation});
    mailsRead();
}

void CMailManager::readMail(const MailPtr& mail)
{
    setFlag(mail, mail->info.flag | kMailRead, 1);
}

void CMailManager::favoriteMail(const MailPtr& mail, bool on)
{
    setFlag(mail, on ? mail->info.flag | kMailFavourite : mail->info.flag & ~kMailFavourite, on ? 2 : 3);
    showTip({.textId = on ? "mail_msg_Favoris_ok" : "mail_msg_Favoris_cancel"});
}

void CMailManager::recvAccessory(const MailPtr& mail)
{
    setFlag(mail, mail->info.flag | kMailTaken, 5);
}

bool CMailManager::deleteMail(const MailPtr& mail)
{
    if (mail->isMailFlag(kMailFavourite)) {
        showTip({.textId = "mail_msg_notdelete"});
        return false;
    }
    const MailPtr alive = mail; // the caller's may be the list's own
    send(CMSG_MAILBOX_MAIL_OPERATION{.mailIds = {alive->info.id}, .operation = 6});
    CMailDBUtil::singleton().deleteData(alive->info.id);
    std::erase(m_state.groups[alive->info.type], alive);
    mailsChanged();
    return true;
}
