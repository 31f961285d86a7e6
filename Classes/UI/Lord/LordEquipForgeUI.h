#pragma once
#include "Logic/Pending.h"
#include "UI/Foundation/Growth/DetailGrid.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/List.h"
#include "UI/Lord/LordEquipmentChangeUI.h"

// A step of the chain on the anvil.
class ForgeStepCell final : public CellTemplate {
public:
    ForgeStepCell() : CellTemplate("ui/lord_forge_step.csb") {}
    void show(int config);
    void setSelected(bool selected) { ui.show("m_pImgHighlightFrame", selected); }
    int config() const { return m_config; }

private:
    int m_config = 0;
};

// The smithy: a kind of piece and its steps, what the next one needs and gives, and the piece on the anvil.
class LordEquipForgeUI final : public UniqueDialog<LordEquipForgeUI, int> { // the step; 0: of the first part
public:
    LordEquipForgeUI() : UniqueDialog({.layout = "ui/lord_equip_forge.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& config) override;

private:
    void choose(int config);
    void update();
    std::vector<struct SNeed> needs() const;
    void forge();
    void forgeWithGold();
    void finishWithGold();
    List m_steps{ui, "m_pListView"}, m_needs{ui, "m_pListViewCondition"}, m_effects{ui, "m_pListBonus"};
    JobView m_job{ui, {"m_pProgressForge", "m_pTxtProgress", "m_pTextGold_num"}};
    Pending m_request;
    int m_config = 0;
};

// All pieces that the lord has.
class LordEquipWarehouseUI final : public UniqueDialog<LordEquipWarehouseUI> {
public:
    LordEquipWarehouseUI() : UniqueDialog({.layout = "ui/lord_equip_warehouse.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override { refreshUI(); }
    void refreshUI();

private:
    void updateInfo();
    List m_effects{ui, "m_pListBonus"};
    DetailGrid<LordPieceCell, int> m_pieces{ui, "m_pLayerBaglist", 4};
    int m_part = 0; // 0: all of them
};
