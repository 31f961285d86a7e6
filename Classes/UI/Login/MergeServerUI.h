#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

class MergeServerCell final : public IBaseUIComponent {
public:
    MergeServerCell() : IBaseUIComponent("ui/merge_server_cell.csb") {}
    void bindController() override { ui.rich("m_pTextTip"); }
    void show(const std::string& textId, const std::string& text); // in the style of the id
};

// Tells which kingdoms are about to become one with the player's, and when. It closes when the time is over.
class MergeServerUI final : public UniqueDialog<MergeServerUI> {
public:
    MergeServerUI() : UniqueDialog({.layout = "ui/merge_server.csb"}) {}
    void bindController() override;
    void initControls() override;
    void onClose() override;

private:
    void updateTimes();
    int64_t m_endSec = 0; // server time
    List m_notices{ui, "m_pListViewTip"};
};
