#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"

void showPiece(Node* holder, int piece); // as large as it, in place of what it held

// A piece of the lord's equipment in a grid.
class LordPieceCell final : public CellTemplate {
public:
    LordPieceCell() : CellTemplate("ui/lord_piece_cell.csb") {}
    void show(int piece);
    void setSelected(bool selected) { ui.show("m_pImgHighlightFrame", selected); }
};

// What is to be worn in one of the lord's places: the worn piece on the left, the chosen one on the right, and what
// changes between them.
struct SLordPlace {
    int slot = 0, worn = 0;
};
class LordEquipmentChangeUI final : public UniqueDialog<LordEquipmentChangeUI, SLordPlace> {
public:
    LordEquipmentChangeUI() : UniqueDialog({.layout = "ui/lord_equip_change.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SLordPlace& place) override;

private:
    void createCellList();
    void updateSelectInfo();
    void putOn();
    void resolve();
    DetailGrid<LordPieceCell, int> m_pieces{ui, "m_pLayerBaglist", 4};
    List m_effects{ui, "m_pDescListView"};
    Pending m_request;
};
