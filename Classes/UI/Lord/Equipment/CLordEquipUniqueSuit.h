#pragma once
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Lord/Equipment/LordPieces.h"

// The pieces that can be awakened, part by part.
class LordEquipUniqueSuit_WakeUp final : public IBaseUIComponent {
public:
    LordEquipUniqueSuit_WakeUp() : IBaseUIComponent("ui/lord_equip_honour_list.csb") {}
    void bindController() override;
    void onClickPart(int part);

private:
    void refreshEquips();
    DetailGrid<LordPieceCell, SLordThing> m_pieces{ui, "m_pPanelList", 4};
    MarkedButtons m_parts{
        ui, "m_pPanelPart%d", "m_pImgPartSel%d", 6, [this](int part) { onClickPart(part + 1); }};
    int m_part = 1;
};

// What the lord wears, and the way from each piece to the smithy. From some level on pieces can be awakened, too.
class CLordEquipUniqueSuit final : public UniqueDialog<CLordEquipUniqueSuit> {
public:
    CLordEquipUniqueSuit() : UniqueDialog({.layout = "ui/lord_equip_unique_suit.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;

private:
    void showEquipment();
    void onSlot(int slot);
    void showHonourPanel();
    Ref<LordEquipUniqueSuit_WakeUp> m_honour;
    Tabs m_pages{
        ui,
        {{"m_pPage0", "m_pTxtPage0", "m_pImgSel0", "m_pPanelEvolution"},
         {"m_pPage1", "m_pTxtPage1", "m_pImgSel1", "m_pPanelHonour"}},
        [this](int page) { page ? showHonourPanel() : showEquipment(); }};
};
