#pragma once
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordPieces.h"

// What is to be worn in one of the lord's places, or in those of the suit that is edited: the worn piece on the left, the
// chosen one on the right, and what changes between them.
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
    void forge();
    int chosen() const; // 0: nothing is
    DetailGrid<LordPieceCell, SLordThing> m_pieces{ui, "m_pLayerBaglist", 4};
    List m_effects{ui, "m_pDescListView"}, m_sockets{ui, "m_pListView"};
    bool m_isDone = false; // he looks at what he has put on or off, by the last news
};
