#include "Logic/Mail/CMailManager.h"

#include "Config/Mail.h"
#include "Config/Text.h"
#include "Engine/Core/Json.h"
#include "Engine/Core/MadeHere.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Lord/LogicLordPrison.h"
#include "Logic/Mail/CMailDBUtil.h"
#include "Logic/PlayerUser.h"
#include "Logic/Tip.h"
#include "Net/Proven.h"
#include "Net/Taps.h"
#include "Protocol/Social/ChatMsg.h"

static constexpr size_t kMailsAtOnce = 20, kMostInOperation = 1000; // servers read no more
static constexpr int64_t kPaceMs = 333;
static constexpr const char* kFetching = "mails";
enum MailOperationType { kRead = 1, kFavourite, kNoFavourite, kShare, kTake, kDelete };

void CMailManager::init()
{
    receive(&CMailManager::onMailList, &CMailManager::onMailDetail, &CMailManager::onMailView);
}

void CMailManager::loadLocalData()
{
    m_state = {};
    CMailDBUtil::singleton().openDB(GetMainPlayer()->getQoxID());
    CMailDBUtil::singleton().getDataInfo(
        [this](MailInfo mail) { m_state.local.emplace(mail.id, std::move(mail)); });
}

// What there is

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

CMailManager::Mails CMailManager::getFavoriteMails(int type) const
{
    Mails kept;
    std::ranges::copy_if(getMailGroup(type), std::back_inserter(kept), [](const MailPtr& mail) {
        return mail->isMailFlag(kMailFavourite);
    });
    return kept;
}

size_t CMailManager::getFavoriteMailCount() const
{
    size_t count = 0;
    for (const auto& [type, mails] : m_state.groups)
        count += getFavoriteMails(type).size();
    return count;
}

MailPtr CMailManager::getBattleMail(const std::string& detailId) const
{
    for (const int type : {kMailBattle, kMailArena})
        for (const MailPtr& mail : getMailGroup(type))
            if (const auto* report = mail->getBattleReport(); report && report->detail == detailId)
                return mail;
    return nullptr;
}

// From the server

void CMailManager::onMailList(const CMSG_MAILBOX_MAIL_IDS& message)
{
    auto& store = CMailDBUtil::singleton();
    m_state.toFetch.clear();
    auto shown = findKnown(); // after a lost connection: another device may have changed them since
    // What he has done without a line goes out after this. Until then the server doesn't know it.
    const bool isOrdered = Taps::singleton().isAsked(CMSG_MAILBOX_MAIL_OPERATION{}.id);
    for (const auto& [id, flag] : message.mails) {
        if (!id) continue; // the list was cut off: it says that there are more than it names
        if (const auto mail = shown.extract(id)) {
            if (!isOrdered) correctFlag(mail.mapped(), flag);
            continue;
        }
        auto stored = m_state.local.extract(id);
        if (stored.empty()) {
            if (isOrdered && m_state.known.contains(id)) continue; // he has deleted it
            m_state.known.erase(id);
            m_state.toFetch.push_back(id);
            continue;
        }
        if (std::exchange(stored.mapped().flag, flag) != flag) store.updateFlag(id, flag);
        add(std::move(stored.mapped()));
    }
    for (const auto& [id, mail] : shown) // the server has them no more
        if (!LogicLordPrison::singleton().isBePusishMailRecord(id)) forget(mail);
    for (const auto& [id, mail] : std::exchange(m_state.local, {}))
        store.deleteData(id);
    SSTimer::singleton().ReleaseDelayCallerByName(kFetching);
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
    if (!ids.empty()) // whatever is answered: some may have gone meanwhile
        DelayCaller::callOnce([this] { delayGetMail(); }, kPaceMs, kFetching);
}

std::map<int64_t, MailPtr> CMailManager::findKnown() const
{
    std::map<int64_t, MailPtr> known;
    for (const auto& [type, mails] : m_state.groups)
        for (const MailPtr& mail : mails)
            if (mail->info.id) known.emplace(mail->info.id, mail); // else only this device has it
    return known;
}

void CMailManager::correctFlag(const MailPtr& mail, int flag)
{
    const int before = std::exchange(mail->info.flag, flag);
    if (before == flag) return;
    CMailDBUtil::singleton().updateFlag(mail->info.id, flag);
    mailsRead();
    if ((before ^ flag) & kMailTaken) giftsFound(mail);
}

void CMailManager::onMailDetail(const CMSG_MAILBOX_MAIL& message)
{
    MailPtr letter;
    const auto known = findKnown();
    for (const MailInfo& mail : message.mails) {
        if (const auto* shown = lookUp(known, mail.id)) {
            correctFlag(*shown, mail.flag);
            continue;
        }
        CMailDBUtil::singleton().insertData(mail);
        const MailPtr added = add(mail);
        if (added && added->isLetter() && !added->isMailFlag(kMailRead)) letter = added;
    }
    mailsChanged();
    if (letter) letterCame(letter);
}

MailPtr CMailManager::add(MailInfo mail)
{
    if (mail.id && !m_state.known.insert(mail.id).second) return nullptr;
    mail.type = analyzeMailType(mail.type);
    auto& mails = m_state.groups[mail.type];
    const auto place =
        std::ranges::partition_point(mails, [&](const MailPtr& m) { return m->info.time > mail.time; });
    return *mails.insert(place, std::make_shared<CMail>(std::move(mail)));
}

void CMailManager::addMail(const std::vector<MailInfo>& mails)
{
    for (const MailInfo& mail : mails)
        add(mail);
    mailsChanged();
}

void CMailManager::addNotice(const std::string& title, const std::string& content)
{
    add(
        {.senderName = tr("mail_sender_system"),
         .receiverID = int64_t(GetMainPlayer()->getQoxID()),
         .type = kMailNotice,
         .title = title,
         .content = content,
         .time = SSTimer::getServerTime()});
    mailsChanged();
}

// By the player

static std::vector<int64_t> idsOf(const CMailManager::Mails& mails)
{
    std::vector<int64_t> ids;
    for (const MailPtr& mail : mails)
        ids.push_back(mail->info.id);
    return ids;
}

void CMailManager::operate(const std::vector<int64_t>& mails, int operation)
{
    std::vector<int64_t> ids;
    auto& prison = LogicLordPrison::singleton(); // keeps some mails itself
    for (const int64_t id : mails) {
        if (!id) continue;
        if (!prison.isBePusishMailRecord(id))
            ids.push_back(id);
        else if (operation == kRead)
            prison.requestSetBePunishMailRecordFlag(id);
        else if (operation == kDelete)
            prison.requestDeleteBePunishMailRecord(id);
    }
    for (auto first = ids.begin(); first != ids.end();) {
        const auto next = first + std::ptrdiff_t(std::min(size_t(ids.end() - first), kMostInOperation));
        send(CMSG_MAILBOX_MAIL_OPERATION{.mailIds = {first, next}, .operation = operation});
        first = next;
    }
}

void CMailManager::setFlag(const MailPtr& mail, int flag, int operation)
{
    if (std::exchange(mail->info.flag, flag) == flag) return;
    CMailDBUtil::singleton().updateFlag(mail->info.id, flag);
    operate({mail->info.id}, operation);
    mailsRead();
}

void CMailManager::readMail(const MailPtr& mail)
{
    readMails({mail});
    if (mail->info.id) return;
    forget(mail); // only this device had it
    mailsChanged();
}

void CMailManager::readMails(const Mails& mails)
{
    Mails unread;
    std::ranges::copy_if(
        mails, std::back_inserter(unread), [](const MailPtr& mail) { return !mail->isMailFlag(kMailRead); });
    if (unread.empty()) return;
    for (const MailPtr& mail : unread) {
        mail->info.flag |= kMailRead;
        if (mail->info.id) CMailDBUtil::singleton().updateFlag(mail->info.id, mail->info.flag);
    }
    operate(idsOf(unread), kRead);
    mailsRead();
}

size_t CMailManager::readAllMailByOneKey()
{
    Mails unread;
    for (const int type : getMailGroups())
        for (const MailPtr& mail : getMailGroup(type))
            if (!mail->isMailFlag(kMailRead)) unread.push_back(mail);
    readMails(unread);
    return unread.size();
}

bool CMailManager::favoriteMail(const MailPtr& mail, bool on)
{
    if (on == mail->isMailFlag(kMailFavourite)) return true;
    if (on && isFavoriteMailFull()) {
        showTip({.textId = "mail_msg_Favoris_full"});
        return false;
    }
    setFlag(
        mail, on ? mail->info.flag | kMailFavourite : mail->info.flag & ~kMailFavourite,
        on ? kFavourite : kNoFavourite);
    mailsChanged(); // among those that are kept
    showTip({.textId = on ? "mail_msg_Favoris_ok" : "mail_msg_Favoris_cancel"});
    return true;
}

static int64_t owned(const MailAccessory& gift)
{
    if (gift.kind == kMailItem) return ItemManager::singleton().getItemCount(gift.id);
    if (gift.kind == kMailHero) return heroes().beHeroHaveRecruited(gift.id);
    return GetMainPlayer()->getValue(gift.id);
}

int64_t CMailManager::countComing(const MailAccessory& gift) const
{
    int64_t count = 0;
    for (const MailPtr& mail : m_state.claims)
        for (const MailAccessory& other : mail->info.accessory)
            if (other.kind == gift.kind && other.id == gift.id) count += other.count;
    return count;
}

// No answer says that gifts are on their way; they are just there.
void CMailManager::recvAccessory(const MailPtr& mail)
{
    if (!mail->canTakeGifts()) return;
    m_state.claims.push_back(mail);
    std::vector<std::pair<MailAccessory, int64_t>> due; // what he has then; nobody joins him twice
    for (const MailAccessory& gift : mail->info.accessory)
        due.emplace_back(gift, gift.kind == kMailHero ? 1 : owned(gift) + countComing(gift));
    std::vector<int> newHeroes;
    for (const MailAccessory& gift : mail->info.accessory)
        if (gift.kind == kMailHero && !owned(gift)) newHeroes.push_back(gift.id);
    setFlag(mail, mail->info.flag | kMailTaken, kTake);
    const auto have = [due] {
        return std::ranges::all_of(due, [](const auto& one) { return owned(one.first) >= one.second; });
    };
    const auto came = [this, mail, newHeroes] {
        std::erase(m_state.claims, mail);
        giftsCame(mail);
        for (const int hero : newHeroes)
            heroes().heroJoined(hero);
    };
    whenProven(have, came, [this, mail] {
        std::erase(m_state.claims, mail);
        correctFlag(mail, mail->info.flag & ~kMailTaken);
        send(CMSG_MAILBOX_MAIL_REQUEST{.mailIds = {mail->info.id}}); // the server knows better
    });
}

void CMailManager::forget(const MailPtr& mail)
{
    if (mail->info.id) CMailDBUtil::singleton().deleteData(mail->info.id);
    std::erase(m_state.groups[mail->info.type], mail);
}

bool CMailManager::deleteMail(const MailPtr& mail)
{
    if (mail->isMailFlag(kMailFavourite)) {
        showTip({.textId = "mail_msg_notdelete"});
        return false;
    }
    if (std::ranges::count(m_state.claims, mail)) {
        showTip({.textId = "mail_gifts_coming"});
        return false;
    }
    deleteMails({mail});
    return true;
}

void CMailManager::deleteMails(const Mails& mails)
{
    Mails gone;
    std::ranges::copy_if(mails, std::back_inserter(gone), [this](const MailPtr& mail) {
        const bool isClaimed = std::ranges::count(m_state.claims, mail); // its gifts would go with it
        return !isClaimed && !mail->isMailFlag(kMailFavourite);
    });
    if (gone.empty()) return;
    operate(idsOf(gone), kDelete);
    for (const MailPtr& mail : gone)
        forget(mail);
    mailsChanged();
}

// Between players

void CMailManager::share(const MailPtr& mail, const SMailShare& where)
{
    if (!where.channel || mail->info.type == kMailArena) return;
    base::JsonSerializor data;
    data.serialize("channel", where.channel);
    if (where.playerId) {
        data.serialize("player_id", where.playerId);
        data.serialize("server_id", where.serverId);
    }
    if (where.groupId) data.serialize("group_id", where.groupId);
    send(CMSG_MAILBOX_MAIL_OPERATION{
        .mailIds = {mail->info.id}, .operation = kShare, .text = writeJson(data.value())});
}

void CMailManager::requestViewMail(const CMSG_CHAT_READ_SHARE_MAIL& which, const std::string& sharer)
{
    m_state.sharer = sharer;
    send(which);
}

void CMailManager::onMailView(const CMSG_CHAT_READ_SHARE_MAIL_RESULT& m)
{
    if (m.result) return showTip({.textId = "msg_mail_battledetail_delete"});
    mailViewed(std::make_shared<CMail>(MailInfo{
        .id = int64_t(m.mailId),
        .type = m.mailType,
        .flag = kMailRead,
        .title = m.title,
        .content = m.content,
        .time = m.time}));
}

MADE_HERE(CMailManager);
