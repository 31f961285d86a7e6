#pragma once
#include "Logic/Battle/CBattleReport.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Layouts/GrowWith.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Mail/MailActions.h"

// A battle: its mail, or only the name of the report that tells it man by man.
struct SBattleDetail {
    MailPtr mail = {};
    std::string detailId = {};
    bool amongKept = false; // the arrows lead to mails that the player keeps
};

// One battle: in brief, troop by troop, lord by lord. What the mail does not say is fetched when it is looked at.
class CMailBattleDetailUI final : public UniqueDialog<CMailBattleDetailUI, SBattleDetail>,
                                  IBattleReportListener {
public:
    CMailBattleDetailUI();
    void bindController() override;
    void initData(const SBattleDetail& battle) override;

private:
    void onFinish(bool success) override;
    void showBrief(const BattleReport& report);
    void allowTab(const char* button, int tab, bool isTold); // else a tap says so
    void showTab(int tab);
    void showDetail();
    enum { kBrief, kTroops, kLords };
    std::string m_detailId;
    List m_brief{ui, "m_pListViewAll_1"}, m_troops{ui, "m_pListViewAll_2"}, m_lords{ui, "m_pListViewAll_3"};
    MailActions m_actions;
    Tabs m_tabs;
};
