#pragma once
#include "Logic/Mail/CMailManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

// One battle: how it ended, the two sides, what was won, what happened, and whose leaders were stronger.
class CMailBattleDetailUI final : public UniqueDialog<CMailBattleDetailUI, MailPtr> {
public:
    CMailBattleDetailUI() : UniqueDialog({.layout = "ui/mail_battlefield_main.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const MailPtr& mail) override;

private:
    void show(const BattleReport& report);
    void updateBottomBtnState();
    void step(int way); // to the next mail of its kind, or the one before
    List m_brief{ui, "m_pListViewAll_1"};
};
