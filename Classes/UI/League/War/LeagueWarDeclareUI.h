#pragma once
#include "UI/Foundation/IUniqueDialog.h"

struct SWarDeclaration {
    int dominion = 0;       // the target, if it is one: the league pays for it, or who calls does, with gold
    std::vector<int> waits; // how long the others may have, in seconds
    std::function<void(int option, bool onlyHeSpeedsUp, bool paysGold)> onConfirm = {};
};

// Where the player calls a rally: how long the others have to come, and whether only he may speed it up.
class LeagueWarDeclareUI final : public UniqueDialog<LeagueWarDeclareUI, SWarDeclaration> {
public:
    LeagueWarDeclareUI() : UniqueDialog({.layout = "ui/guild_masswar.csb", .level = 11, .directClose = true})
    {
    }
    const char* getUIFilePath() const override // with as many options as there are
    {
        return data.waits.size() > 3 ? "ui/guild_masswar_ptp.csb" : "ui/guild_masswar.csb";
    }
    void bindController() override;
    void initData(const SWarDeclaration& declaration) override;

private:
    int countOptions() const { return data.dominion ? 3 : 4; } // the fourth box is for gold then
    void setSelected(int option);
    void showCost();
    bool paysGold();
    bool canPay();
    void onConfirm();
    int m_selected = 0;
};
