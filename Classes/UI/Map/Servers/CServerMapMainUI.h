#pragma once
#include "Protocol/Elements.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/LongList.h"

// A kingdom: its castle, number and name, king and banner; how long it is still protected or merges, and the title that
// the emperor gave it. A tap looks at it.
class CServerMapServer final : public IBaseUIComponent {
public:
    CServerMapServer() : IBaseUIComponent("ui/map_server_build_1.csb") {}
    void bindController() override;
    void show(const SServerInfo& server);

private:
    void showSafety(const SServerInfo& server);
    void showTitle(int server);
    std::string m_usualCastle; // a picture
};

// All kingdoms, and who rules them all.
class CServerMapMainUI final : public UniqueDialog<CServerMapMainUI> {
public:
    CServerMapMainUI() : UniqueDialog({.layout = "ui/map_server_main_1.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void showEmperor(bool on);
    void refreshData();
    LongList<CServerMapServer, SServerInfo> m_servers{ui, "m_pPanelList"};
};
