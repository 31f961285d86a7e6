#pragma once
#include "Logic/Mail/BattleReport.h"
#include "Logic/Manager.h"
#include "Protocol/MailMsg.h"

#include <memory>
#include <optional>
#include <set>

enum MailType { kMailSystem = 1, kMailSpy = 21, kMailBattle = 22, kMailNotice = 100 };
enum MailFlagType { kMailRead = 1, kMailFavourite = 2, kMailTaken = 4 };

class CMail {
public:
    explicit CMail(MailInfo mail) : info(std::move(mail)) {}
    bool isMailFlag(MailFlagType flag) const { return info.flag & flag; }
    const BattleReport* getBattleReport() const; // read once; null: the body is none
    MailInfo info;

private:
    mutable std::optional<BattleReport> m_report;
    mutable bool m_isParsed = false;
};
using MailPtr = std::shared_ptr<CMail>;

// The player's mails by their type, the newest first. This device keeps them; the server tells which there are.
class CMailManager final : public Manager<CMailManager> {
public:
    using Mails = std::vector<MailPtr>;
    Signal<> mailsChanged; // mails came or went
    Signal<> mailsRead;

    void init();
    void loadLocalData(); // of the account that plays
    void OnGameReloaded() override { m_state = {}; }

    static int analyzeMailType(int type) { return type > 100 && type < 999 ? kMailNotice : type; }
    void addMail(const std::vector<MailInfo>& mails); // that another feature made of its own records
    const Mails& getMailGroup(int type) const;
    std::vector<int> getMailGroups() const; // the types that have mails, in the order of their table
    size_t getUnreadCount(int type) const;
    void readMail(const MailPtr& mail);
    void favoriteMail(const MailPtr& mail, bool on);
    void recvAccessory(const MailPtr& mail);
    bool deleteMail(const MailPtr& mail); // false: favourites stay

private:
    void onMailList(const CMSG_MAILBOX_MAIL_IDS& message);
    void onMailDetail(const CMSG_MAILBOX_MAIL& message);
    void delayGetMail();
    void add(MailInfo mail);
    void setFlag(const MailPtr& mail, int flag, int operation);

    struct State {
        std::map<int, Mails> groups;
        std::map<int64_t, MailInfo> local; // stored ones of which the server has not spoken yet
        std::set<int64_t> known;
        std::vector<int64_t> toFetch;
    } m_state;
};
