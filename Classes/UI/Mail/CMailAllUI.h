#pragma once
#include "UI/Mail/CMailUI.h"

// The player's mailbox. Who names a kind opens at its mails.
class CMailAllUI final : public UniqueDialog<CMailAllUI, int> {
public:
    CMailAllUI() : UniqueDialog({.layout = "ui/mail.csb", .directClose = true}) {}
    void initData(const int& type) override { type ? m_mails.showMails(type) : m_mails.showKinds(); }
    void onKeyBackImplement() override
    {
        if (!m_mails.back()) closeUI();
    }

private:
    CMailUI m_mails{*this, E_MAIL_SHOW_TYPE::All};
};
