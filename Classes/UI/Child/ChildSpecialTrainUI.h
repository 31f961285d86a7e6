#pragma once
#include "Logic/Child/ChildDataManager.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// Training for a grown-up child: its second talent, and another one perhaps. What waits to be chosen from comes up again.
class ChildSpecialTrainUI final : public UniqueDialog<ChildSpecialTrainUI, uint64_t> {
public:
    ChildSpecialTrainUI() : UniqueDialog({.layout = "ui/children_special_train.csb", .directClose = true}) {}
    void bindController() override;
    void initControls() override;
    void initData(const uint64_t& child) override;
    void train(int times);

private:
    void updateUI();
    bool showFound(); // more training would throw it away
};

// What training may bring.
class ChildTalentRow final : public IBaseUIComponent {
public:
    ChildTalentRow() : IBaseUIComponent("ui/children_special_train_preview_cell.csb") {}
    void show(int buff, int row);
};
class ChildSpecialTrainPreview final : public UniqueDialog<ChildSpecialTrainPreview, uint64_t> {
public:
    ChildSpecialTrainPreview()
        : UniqueDialog({.layout = "ui/children_special_train_preview.csb", .level = 12, .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTxtTitle"); }
    void initData(const uint64_t& child) override;

private:
    List m_talents{ui, "m_pListViewPreview"};
};

// A talent beside the present one: green is better.
class ChildSpecialTrainResultInfoCellUI final : public CellTemplate {
public:
    ChildSpecialTrainResultInfoCellUI() : CellTemplate("ui/children_special_train_ten_cell.csb") {}
    void show(int buff, int present);
    void setSelected(bool on) { ui.show("m_pImgSelect", on); }
    int getBuffID() const { return m_buff; }

private:
    int m_buff = 0;
};

// The talents that were found, and the one the child has. The old one stays until another is chosen.
class ChildSpecialTrainResultUI final : public UniqueDialog<ChildSpecialTrainResultUI, uint64_t> {
public:
    ChildSpecialTrainResultUI()
        : UniqueDialog({.layout = "ui/children_special_train_ten.csb", .level = 12, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const uint64_t& child) override;

private:
    void selecctBetterBuffStrategy(int present);
    void showAgain();
    void choose(int buff);                                     // 0: none
    void select(const ChildSpecialTrainResultInfoCellUI* row); // null: none; several may bring the same
    void replace();
    List m_talents{ui, "m_pListViewTrainResult"};
    int m_selected = 0;
};

class ChildSpecialTrainSucPop final : public UniqueDialog<ChildSpecialTrainSucPop, uint64_t> {
public:
    ChildSpecialTrainSucPop()
        : UniqueDialog({.layout = "ui/children_special_train_suc_pop.csb", .level = 13, .fullScreen = false})
    {
    }
    void bindController() override { ui.localise("m_pTextSucTip", "m_pTextPowerDesc"); }
    void initData(const uint64_t& child) override;
};
