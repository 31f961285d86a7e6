#pragma once
#include "Logic/Mail/CMailManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/TallList.h"

// A kind of mails, or one mail.
struct SMailRow {
    int type = 0;
    MailPtr mail = {}; // null: the row stands for all mails of the type
};
class CMailMainCell final : public CellTemplate {
public:
    void bindController() override;
    void show(const SMailRow& row);

private:
    void showGroup();
    void showBattleReport(const BattleReport& report);
    SMailRow m_row;
};

// The player's mailbox: the kinds of mails, then those of one kind.
class CMailAllUI final : public UniqueDialog<CMailAllUI> {
public:
    CMailAllUI();
    void bindController() override;
    void initData(const NoData&) override;
    void onKeyBackImplement() override { m_type ? showPage(0) : closeUI(); }
    void open(const SMailRow& row);

private:
    void showPage(int type); // 0: the kinds
    void refresh();
    std::vector<SMailRow> m_rows;
    TallList<CMailMainCell> m_list;
    int m_type = 0;
};
