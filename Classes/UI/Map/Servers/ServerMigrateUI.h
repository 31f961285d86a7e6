#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Moves the castle to the kingdom that the map shows: what forbids it, and the tickets that it takes.
class ServerMigrateUI final : public UniqueDialog<ServerMigrateUI, int> { // the kingdom
public:
    ServerMigrateUI() : UniqueDialog({.layout = "ui/server_migrate_ui.csb"}) {}
    void bindController() override;
    void initData(const int& server) override;

private:
    struct Tickets {
        int item = 0, shopId = 0, price = 0, needed = 0, owned = 0;
        int missing() const { return std::max(0, needed - owned); }
    };
    static Tickets tickets();
    void showLimits();
    void updateMigrateCost();
    void onBtnConfirm();
};
void onServerMigrate(); // to the kingdom that the map shows, or tells why it is closed
