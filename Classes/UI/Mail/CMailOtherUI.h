#pragma once
#include "UI/Mail/CMailUI.h"

// A mail that somebody shared in the chat.
class CMailOtherUI final : public UniqueDialog<CMailOtherUI, MailPtr> {
public:
    CMailOtherUI() : UniqueDialog({.layout = "ui/mail_2.csb", .directClose = true}) {}
    void initData(const MailPtr& mail) override { mail ? m_mails.showMail(mail) : closeUI(); }

private:
    CMailUI m_mails{*this, E_MAIL_SHOW_TYPE::Shared};
};
