#pragma once
#include "UI/Foundation/Growth/AmountChooser.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/BatchUse.h"
#include "UI/Foundation/Lists/List.h"

// How many: to use, to buy, to sell, to give away. It hands the number to its opener and closes.
class UsedItemInBatches final : public UniqueDialog<UsedItemInBatches, UseParams> {
public:
    UsedItemInBatches() : UniqueDialog({.layout = "ui/itemuselist.csb", .level = 20, .directClose = true}) {}
    const char* getUIFilePath() const override
    {
        return data.preview ? "ui/itemuselist2.csb" : "ui/itemuselist.csb"; // with the level that it leads to
    }
    void bindController() override;
    void initData(const UseParams& batch) override;
    void onClose() override; // the screens behind it forget what they showed for a moment

private:
    void update(int64_t count);
    void updateMost();
    void showLevel(int64_t points);
    int64_t most() const;
    AmountChooser m_count{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", "TextField_1"}, [this](int64_t count) {
            update(count);
        }};
    int64_t m_each = 0; // points of one
    bool m_isUsed = false;
};

// One of several things, and how often.
class ChooseItemInBatchesCell : public CellTemplate {
public:
    struct Option {
        int id = 0;
        int64_t count = 0; // of one item
        std::string name, picture;
        bool isItem = false; // a tap on its picture tells more
    };
    explicit ChooseItemInBatchesCell(const char* layout = "ui/chooseitemlist_cell.csb") : CellTemplate(layout)
    {
    }
    void show(const Option& option);
    void setSelected(bool selected) { ui.show("m_pCheckSel", selected); }
};
class ChooseSoldierInBatchesCell final : public ChooseItemInBatchesCell {
public:
    ChooseSoldierInBatchesCell() : ChooseItemInBatchesCell("ui/choose_soldier_list_cell.csb") {}
};

// The options of an item: what a box gives, or which soldiers join.
class ItemOptions {
public:
    explicit ItemOptions(Controls& ui);
    ItemOptions(const ItemOptions&) = delete;
    using Options = std::vector<ChooseItemInBatchesCell::Option>;
    template <class Cell>
    void open(int item, Options options)
    {
        m_list.clear();
        for (const auto& option : options)
            if (auto* cell = m_list.add<Cell>(option))
                cell->setClickFunction([this, id = option.id](Widget&) { choose(id); });
        begin(item, std::move(options));
    }
    int item() const { return m_item; }
    int option() const { return m_option; } // its id; 0: there is none
    int count() const { return int(m_count.amount()); }
    void updateMost(); // of those that he has

private:
    void begin(int item, Options options);
    void choose(int option);
    void update();
    Controls& m_ui;
    List m_list;
    AmountChooser m_count;
    Options m_options;
    int m_item = 0, m_option = 0;
};

class ChooseItemInBatches final : public UniqueDialog<ChooseItemInBatches, int> { // the box
public:
    ChooseItemInBatches() : UniqueDialog({.layout = "ui/chooseitemlist.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& box) override;

private:
    void use(bool andGet);
    ItemOptions m_options{ui};
};

class ChooseSoldierInBatches final : public UniqueDialog<ChooseSoldierInBatches, int> { // the item
public:
    ChooseSoldierInBatches() : UniqueDialog({.layout = "ui/choose_soldier_list.csb", .directClose = true}) {}
    static int getRecruitNumByArmyId(int soldier, int item); // for one item
    void bindController() override;
    void initData(const int& item) override;

private:
    ItemOptions m_options{ui};
};

// Pieces become what they are pieces of: all whole sets at once, or souls as long as there is room.
class NormalPieceComposeUI final : public UniqueDialog<NormalPieceComposeUI, int> { // the piece
public:
    NormalPieceComposeUI() : UniqueDialog({.layout = "ui/normal_piece_compose.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& piece) override;

private:
    void update();
    int m_used = 0;
};

class SoulPieceComposeUI final : public UniqueDialog<SoulPieceComposeUI, int> {
public:
    SoulPieceComposeUI() : UniqueDialog({.layout = "ui/soul_piece_compose.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& piece) override;

private:
    void update(int64_t sets);
    void updateMost();
    AmountChooser m_sets{
        ui, {"m_pBtnLessen", "m_pBtnAdd", "Slider_1", ""}, [this](int64_t sets) { update(sets); }};
};
