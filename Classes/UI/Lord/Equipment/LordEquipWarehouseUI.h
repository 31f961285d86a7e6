/*
 * Keeps tabs, filter and grid of the lord's store in step. Opening chooses the remembered tab,
 * whose callback sets the filter and fills the grid; a change of the filter empties and refills
 * it. Page and conditions lie in a static record for each player, so they outlast the dialog.
 */
#pragma once
#include "Logic/PerPlayer.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Lord/Equipment/LordPieces.h"

// All that the lord keeps for himself: pieces, gems, materials. It opens where it was left.
class LordEquipWarehouseUI final : public UniqueDialog<LordEquipWarehouseUI> {
public:
    LordEquipWarehouseUI() : UniqueDialog({.layout = "ui/lord_equip_warehouse.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { m_pages.choose(s_look->page); }

private:
    // The page also indexes Look::conditions, so it must stay within 0 to 2, in the order of
    // m_pages.
    void onClickPage(int page);
    void refreshItems();
    std::vector<SLordThing> things() const;
    struct Look {
        int page = 0, conditions[3] = {}; // conditions: by page
    };
    static inline PerPlayer<Look> s_look;
    DetailGrid<LordPieceCell, SLordThing> m_things{ui, "m_pLayerBaglist", 4};
    ConditionFilter m_filter{ui, [this] {
                                 m_things.fill({}, {});
                                 refreshItems();
                             }};
    Tabs m_pages{
        ui,
        {{"m_pPage0", "m_pTxtPage0", "m_pImgSel0", ""},
         {"m_pPage1", "m_pTxtPage1", "m_pImgSel1", ""},
         {"m_pPage2", "m_pTxtPage2", "m_pImgSel2", ""}},
        [this](int page) { onClickPage(page); }};
};
