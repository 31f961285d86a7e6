#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordPieces.h"

// The lord's suits: to put one on, to change it, and a place for the next.
class LordEquipmentSuitListUI final : public UniqueDialog<LordEquipmentSuitListUI> {
public:
    LordEquipmentSuitListUI() : UniqueDialog({.layout = "ui/lord_equip_suit_list.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initControls() override { createCellList(); }

private:
    void createCellList();
    List m_suits{ui, "m_pListView"};
};

// What belongs to a suit, place by place, and what it gives. Changes are asked for when it closes.
class LordEquipmentSuitInfoUI final : public UniqueDialog<LordEquipmentSuitInfoUI, int> { // its index
public:
    LordEquipmentSuitInfoUI() : UniqueDialog({.layout = "ui/lord_equip_suit_info.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& suit) override;
    void onClose() override;
    void onKeyBackImplement() override { leave(); }

private:
    void showEquipment();
    void onSlot(int slot);
    void onEditClick();
    void onSaveSuit();
    void leave();
    List m_effects{ui, "m_pListView"};
    bool m_isChanged = false; // as it is shown
};

// The same suits for troops: a suit is chosen here, not put on.
class TroopEquimentSuitSetUI final : public UniqueDialog<TroopEquimentSuitSetUI, int> { // the troop
public:
    TroopEquimentSuitSetUI() : UniqueDialog({.layout = "ui/troop_equip_suit_set.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { createCellList(); }

private:
    void createCellList();
    List m_suits{ui, "m_pListView"};
};
