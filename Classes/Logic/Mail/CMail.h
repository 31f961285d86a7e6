#pragma once
#include "Logic/Mail/BattleReport.h"
#include "Logic/Mail/MailReports.h"
#include "Protocol/Social/MailMsg.h"

#include <memory>
#include <variant>

enum MailType {
    kMailSystem = 1,
    kMailSpy = 21,
    kMailBattle,
    kMailMonster = 31,
    kMailBoss,
    kMailResource = 41,
    kMailArena = 51,
    kMailCannon,
    kMailNotice = 100,
    kMailTalk = 999 // the player's conversations, which the mailbox lists, too
};
enum MailGiftKind { kMailItem = 2, kMailHero }; // any other: an attribute
enum MailFlagType { kMailRead = 1, kMailFavourite = 2, kMailTaken = 4 };

// Nothing: it is plain text, or can't be read.
using MailBody = std::variant<
    std::monostate, SystemMailBody, SpyReport, BattleReport, MonsterBattleReport, BossBattleReport,
    ResourceReport, CannonBattleReport>;

class CMail {
public:
    explicit CMail(MailInfo mail) : info(std::move(mail)) {}
    bool isMailFlag(MailFlagType flag) const { return info.flag & flag; }
    bool hasGifts() const { return !info.accessory.empty(); } // even if they are taken
    bool isLetter() const { return info.type == kMailSystem || info.type == kMailNotice; }
    // What other mails list, the player has.
    bool canTakeGifts() const { return isLetter() && hasGifts() && !isMailFlag(kMailTaken); }
    template <class Report>
    const Report* get() const // null: it says something else
    {
        return std::get_if<Report>(&getBody());
    }
    const BattleReport* getBattleReport() const { return get<BattleReport>(); }
    MailInfo info;

private:
    const MailBody& getBody() const; // read once
    mutable MailBody m_body;
    mutable bool m_isParsed = false;
};
using MailPtr = std::shared_ptr<CMail>;
