#pragma once
#include "Protocol/Map/MapBattleMsg.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// What a dominion is worth: what its level brings to the league that holds it, and what it yields. From here one comes to
// its posts and its news.
class DominionInfoUI final : public UniqueDialog<DominionInfoUI, int> { // the dominion
public:
    DominionInfoUI()
        : UniqueDialog({.layout = "ui/alliance_detail.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const int& dominion) override;

private:
    void onSyncDetail(const CMSG_SYNC_DOMINION_DETAIL_INFO_NEW& detail);
    void onBtnHelpInfo() const;
    List m_effects{ui, "m_pListView"};
};
