#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Moves the castle to the kingdom that the map shows: what forbids it, and the tickets that it takes.
struct Migration {
    int server = 0;
    bool isFree = false; // a young player's ticket to a new kingdom: others do not count
};
class ServerMigrateUI final : public UniqueDialog<ServerMigrateUI, Migration> {
public:
    ServerMigrateUI() : UniqueDialog({.layout = "ui/server_migrate_ui.csb"}) {}
    void bindController() override;
    void initData(const Migration& migration) override;

private:
    struct Tickets {
        int item = 0, shopId = 0, price = 0, needed = 0, owned = 0;
        bool isKnown = false; // how many are needed: the server tells
        int missing() const { return std::max(0, needed - owned); }
    };
    Tickets tickets() const;
    void showLimits();
    static void explain();        // the rules
    static void explainTickets(); // why it takes so many
    void updateMigrateCost();
    void onBtnConfirm();
};
void onServerMigrate(); // to the kingdom that the map shows, or tells why it is closed
