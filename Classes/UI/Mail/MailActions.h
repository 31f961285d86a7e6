#pragma once
#include "Logic/Mail/CMailManager.h"
#include "UI/Foundation/Controls.h"

// Asks first, if gifts would be lost that the player has not taken.
void deleteMails(
    const CMailManager::Mails& mails, std::function<void()> deleted = [] {});

// The bar below one mail: to the one before or after it, delete, share, keep.
class MailActions : Listening {
public:
    struct Host {
        std::function<CMailManager::Mails()> mails; // that the arrows lead through
        std::function<void(const MailPtr& mail)> show;
        std::function<void()> deleted;
    };
    MailActions(Controls& ui, Host host);
    void setMail(const MailPtr& mail);
    bool isOwn() const; // with somebody else's mail there is nothing to do

private:
    void bind();
    void refresh();
    void step(int way);
    Controls& m_ui;
    Host m_host;
    MailPtr m_mail;
    std::shared_ptr<int> m_alive = std::make_shared<int>();
};
