#pragma once
#include "Logic/Friends/CRedEnvelopesManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class RedEnvelopesListUICell final : public CellTemplate {
public:
    RedEnvelopesListUICell() : CellTemplate("ui/red_envelopes_list_cell.csb") {}
    void bindController() override;
    void show(const LuckyGiftBaseInfo& gift);

private:
    LuckyGiftBaseInfo m_gift;
};

// The player's red envelopes that are still being opened, and the king's.
class RedEnvelopesListUI final : public UniqueDialog<RedEnvelopesListUI> {
public:
    RedEnvelopesListUI() : UniqueDialog({.layout = "ui/red_envelopes_list.csb"}) {}
    void bindController() override;
    void initControls() override;
    static void openSendPage(); // or tells what is missing

private:
    void initListView();
    List m_gifts{ui, "m_pListViewRecords"};
};
