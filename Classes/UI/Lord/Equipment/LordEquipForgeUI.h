#pragma once
#include "Logic/CUserManager.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Lord/Equipment/LordEquipForgeBase.h"
#include "UI/Lord/Equipment/LordPieces.h"

// The smithy: the steps of a piece, what the chosen one takes and gives, and the work on the anvil.
struct SForge {
    int config = 0; // the step; 0: the first of all
    int piece = 0;  // what it is to be made from; 0: any that will do
    const char* then = nullptr; // the screen that follows this one
};
class LordEquipForgeUI final : public UniqueDialog<LordEquipForgeUI, SForge>, IUserListener {
public:
    LordEquipForgeUI() : UniqueDialog({.layout = "ui/lord_equip_forge.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SForge& forge) override;
    void onClose() override;
    void onKeyBackImplement() override;
    void usePiece(int piece); // for the chosen step

private:
    using IUserListener::onMainPlayerAttrChange;
    void onMainPlayerAttrChange(int) override { update(); }
    void choose(int config);
    void update();
    void goOn(int made);
    List m_steps{ui, "m_pListEquip"}, m_effects{ui, "m_pListBonus"};
    LordEquipForgeBase m_bench{
        ui,
        {.choosePiece = [this] { replacePiece(); },
         .makePiece = [this] { makePiece(); },
         .refresh = [this] { update(); }}};
    void replacePiece();
    void makePiece();
    std::map<int, int> m_pieces; // chosen for a step
    int m_config = 0;
};

// Which of several pieces of a kind the smithy uses up. It is taken when the screen closes.
class LordEquipForgeReplaceUI final
    : public UniqueDialog<LordEquipForgeReplaceUI, int> { // the one chosen so far
public:
    LordEquipForgeReplaceUI()
        : UniqueDialog({.layout = "ui/lord_equip_forge_replace.csb", .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& piece) override;
    void onClose() override;

private:
    void updateInfo();
    void onReplace();
    DetailGrid<LordPieceCell, SLordThing> m_pieces{ui, "m_pLayerBaglist", 4};
    List m_effects{ui, "m_pListBonus"};
};
