#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// One effect of a buff on the battle map.
class ActivityOverlordBuffAttributeCell final : public IBaseUIComponent {
public:
    ActivityOverlordBuffAttributeCell() : IBaseUIComponent("ui/overlord_buff_attribute_cell.csb") {}
    void show(int effect, int row);
};

// What the buff of this war does.
class ActivityOverlordBuffInfoUI final : public UniqueDialog<ActivityOverlordBuffInfoUI> {
public:
    ActivityOverlordBuffInfoUI() : UniqueDialog({.layout = "ui/overlord_buff_info.csb", .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTxtTitle", "m_pTxtDesc"); }
    void initControls() override;

private:
    List m_effects{ui, "m_pListBuff"};
};
std::vector<int> effectsOfWarBuff(int type); // a buff war's, from 1
