#pragma once
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordPieces.h"

// The gems of the bag, one of which is set into a socket. A piece holds one gem of each type.
class LordEquipmentGemChangeUI final : public UniqueDialog<LordEquipmentGemChangeUI, SSocket> {
public:
    LordEquipmentGemChangeUI() : UniqueDialog({.layout = "ui/lord_equip_gem_change.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SSocket& socket) override;

private:
    void createCellList();
    void updateInfo();
    void onPutOn();
    int m_quality = 0, m_condition = 0; // 0: all
    DetailGrid<LordPieceCell, SLordThing> m_gems{ui, "m_pLayerBaglist", 4};
    List m_effects{ui, "m_pDescListView"};
    ConditionFilter m_filter{ui, [this] { createCellList(); }};
    MarkedButtons m_qualities{ui, "m_pBtnQuality%d", "m_pImgQuality%d", 6, [this](int quality) {
                                  m_quality = quality;
                                  createCellList();
                              }};
};

// Takes a gem out: with a tool, or without one.
class CLordRemoveGemItemUI final : public UniqueDialog<CLordRemoveGemItemUI, SSocket> {
public:
    CLordRemoveGemItemUI()
        : UniqueDialog({.layout = "ui/lord_equip_gem_remove.csb", .level = 16, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SSocket& socket) override;

private:
    void createCellList();
    void remove(int tool); // 0: without one
    List m_tools{ui, "m_pListView"};
};
