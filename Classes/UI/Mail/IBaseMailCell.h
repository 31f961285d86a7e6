#pragma once
#include "Logic/Mail/CMailManager.h"
#include "UI/Foundation/IBaseUIComponent.h"

class CMailUI;

// What the mailbox lists: a kind of mails, one mail, or a conversation.
struct SMailRow {
    int type = 0;         // kKeptMails: all that the player keeps
    MailPtr mail = {};    // null: the row stands for all of its type
    uint64_t partner = 0; // of the conversation
    int64_t group = 0;    // or a conversation of several
    bool operator==(const SMailRow&) const = default;
    int64_t getId() const { return mail ? mail->info.id : int64_t(partner); } // 0: it can't be chosen
};
constexpr int kKeptMails = -1;

// A row of the mailbox. Each kind of report has a cell of its own.
class IBaseMailCell : public CellTemplate {
public:
    virtual void show(CMailUI& mails, const SMailRow& row) = 0;
};
