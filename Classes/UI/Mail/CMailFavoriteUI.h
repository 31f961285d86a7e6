#pragma once
#include "UI/Mail/CMailUI.h"

// The mails that the player keeps.
class CMailFavoriteUI final : public UniqueDialog<CMailFavoriteUI> {
public:
    CMailFavoriteUI() : UniqueDialog({.layout = "ui/mail_2.csb", .directClose = true}) {}
    void initData(const NoData&) override { m_mails.showKinds(); }
    void onKeyBackImplement() override
    {
        if (!m_mails.back()) closeUI();
    }

private:
    CMailUI m_mails{*this, E_MAIL_SHOW_TYPE::Favourites};
};
