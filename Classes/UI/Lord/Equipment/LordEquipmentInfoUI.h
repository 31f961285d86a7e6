#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordPieces.h"

// One of the player's pieces: what it gives, its gems, and what can be done with it.
struct SLordPiece {
    int piece = 0;
    int slot = -1; // the place that it is meant for; -1: the first that will do
};
class LordEquipmentInfoUI final : public UniqueDialog<LordEquipmentInfoUI, SLordPiece> {
public:
    LordEquipmentInfoUI()
        : UniqueDialog(
              {.layout = "ui/lord_equip_info.csb", .level = 15, .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SLordPiece& piece) override;

private:
    void updateUI();
    void onPutOn();
    void onPutOff();
    bool isInUse() const; // worn, or in the suit that is edited
    int slot() const;
    List m_effects{ui, "m_pDescListView"}, m_sockets{ui, "m_pListView"};
};

// A piece of another player's lord. There is nothing to do but look.
class LordEquipmentInfoOtherUI final : public UniqueDialog<LordEquipmentInfoOtherUI, LordEquipInfo> {
public:
    LordEquipmentInfoOtherUI()
        : UniqueDialog(
              {.layout = "ui/lord_equip_info_other.csb",
               .level = 15,
               .directClose = true,
               .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextInfo"); }
    void initData(const LordEquipInfo& piece) override;

private:
    List m_effects{ui, "m_pDescListView"}, m_gems{ui, "m_pListView"};
};
