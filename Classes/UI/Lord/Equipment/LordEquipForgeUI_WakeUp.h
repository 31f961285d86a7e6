#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordEquipForgeBase.h"
#include "UI/Lord/Equipment/LordPieces.h"

// Awakening: a piece of the last step gets an attribute by chance, and another one each time.
class LordEquipForgeUI_WakeUp final : public UniqueDialog<LordEquipForgeUI_WakeUp, int>,
                                      IUserListener { // the piece
public:
    LordEquipForgeUI_WakeUp()
        : UniqueDialog({.layout = "ui/lord_equip_forge_honour.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& piece) override;

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { update(); }
    void onClickPart(int part);
    void refreshEquipsList();
    void onClickEquip(int piece);
    void update();
    void showAwakened();
    void showAttributes(const LogicLordEquipment::Row& product, bool isKnown);
    int product() const; // what comes of the piece; 0: nothing
    List m_pieces{ui, "m_pListEquip"}, m_attributes{ui, "m_pListBonus"};
    MarkedButtons m_parts{
        ui, "m_pPanelPart%d", "m_pImgPartSel%d", 6, [this](int index) { onClickPart(index + 1); }};
    LordEquipForgeBase m_bench{ui, {.refresh = [this] { update(); }}};
    int m_part = 1, m_piece = 0;
    bool m_isAwakened = false; // just now
};

// All attributes that awakening may bring.
class LordEquipWakeUpAttrTip final
    : public UniqueDialog<LordEquipWakeUpAttrTip, int> { // what comes of the piece
public:
    LordEquipWakeUpAttrTip() : UniqueDialog({.layout = "ui/lord_equip_attr_random.csb", .directClose = true})
    {
    }
    void bindController() override { ui.localise("m_pTxtTitle", "m_pTxtTaskLabel"); }
    void initData(const int& product) override;

private:
    List m_attributes{ui, "m_pListViewPreview"};
};
