#pragma once
#include "Base/SSTimer.h"
#include "Logic/Mail/CMail.h"
#include "Logic/Manager.h"

#include <set>

struct CMSG_CHAT_READ_SHARE_MAIL;
struct CMSG_CHAT_READ_SHARE_MAIL_RESULT;

// Where a mail is shared to: a channel of the chat, a friend there, or a group.
struct SMailShare {
    int channel = 0;
    uint64_t playerId = 0;
    int serverId = 0;
    uint64_t groupId = 0;
};

// The player's mails by their type, the newest first. This device keeps them; the server tells which there are.
class CMailManager final : public Manager<CMailManager> {
public:
    using Mails = std::vector<MailPtr>;
    static constexpr size_t kMostFavourites = 50;
    Signal<> mailsChanged;             // mails came or went
    Signal<> mailsRead;                // or were kept, or their gifts taken
    Signal<const MailPtr&> letterCame; // the newest of those that nobody has read yet
    Signal<const MailPtr&> giftsCame;  // those of this mail, which the player had asked for
    Signal<const MailPtr&> giftsFound; // not taken after all, or taken: the server knows better
    Signal<const MailPtr&> mailViewed; // somebody else's, see requestViewMail

    void init();
    void loadLocalData(); // of the account that plays
    void OnGameReloaded() override { m_state = {}; }

    static int analyzeMailType(int type) { return type > 100 && type < 999 ? kMailNotice : type; }
    void addMail(const std::vector<MailInfo>& mails); // that another feature made of its own records
    const Mails& getMailGroup(int type) const;
    std::vector<int> getMailGroups() const; // the types that have mails, in the order of their table
    size_t getUnreadCount(int type) const;
    Mails getFavoriteMails(int type) const;
    size_t getFavoriteMailCount() const;
    bool isFavoriteMailFull() const { return getFavoriteMailCount() >= kMostFavourites; }
    MailPtr getBattleMail(const std::string& detailId) const; // null: there is none

    void readMail(const MailPtr& mail); // opened
    void readMails(const Mails& mails);
    size_t readAllMailByOneKey(); // returns how many were unread
    bool favoriteMail(const MailPtr& mail, bool on);
    void recvAccessory(const MailPtr& mail);
    bool isTaking() const { return !m_state.claims.empty(); } // gifts that have not come yet
    bool deleteMail(const MailPtr& mail);                     // false: favourites stay
    void deleteMails(const Mails& mails);

    void share(const MailPtr& mail, const SMailShare& where);
    // Asks for a mail that somebody shared in the chat; his name stands in its title.
    void requestViewMail(const CMSG_CHAT_READ_SHARE_MAIL& which, const std::string& sharer);
    const std::string& getSharerName() const { return m_state.sharer; }
    // A letter of this device alone: it goes when it was opened.
    void addNotice(const std::string& title, const std::string& content);

private:
    void onMailList(const CMSG_MAILBOX_MAIL_IDS& message);
    void onMailDetail(const CMSG_MAILBOX_MAIL& message);
    void onMailView(const CMSG_CHAT_READ_SHARE_MAIL_RESULT& message);
    void delayGetMail();
    MailPtr add(MailInfo mail); // null: it is known
    std::map<int64_t, MailPtr> findKnown() const;
    void correctFlag(const MailPtr& mail, int flag);      // as the server has it
    int64_t countComing(const MailAccessory& gift) const; // from all mails whose gifts he has asked for
    void operate(const std::vector<int64_t>& mails, int operation);
    void setFlag(const MailPtr& mail, int flag, int operation);
    void forget(const MailPtr& mail);

    struct State {
        std::map<int, Mails> groups;
        std::map<int64_t, MailInfo> local; // stored ones of which the server has not spoken yet
        std::set<int64_t> known;
        std::vector<int64_t> toFetch;
        Mails claims; // whose gifts are on their way
        std::string sharer;
    } m_state;
};

inline CMailManager& mails()
{
    return CMailManager::singleton();
}
