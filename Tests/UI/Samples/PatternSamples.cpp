#include "Config/Item.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"

// The layouts that new screens begin with, filled with a few things.
namespace {

class PatternCell final : public IBaseUIComponent {
public:
    PatternCell() : IBaseUIComponent("ui/pattern_cell.csb") {}
    void bindController() override { ui.localise("m_pBtnUse"); }
    void show(int item)
    {
        const auto* row = ItemConfig::singleton().getItemInofByID(item);
        if (!row) return;
        ui.image("m_pImageIcon", row->IconFile);
        ui.plain("m_pTextName", tr("w_item_" + std::to_string(item)));
        ui.plain("m_pTextInfo", "x 5");
        ui.show("m_pImageTip", item == 10001);
    }
};

class PatternRow final : public CellTemplate {
public:
    PatternRow() : CellTemplate("ui/pattern_row.csb") {}
    void show(int item, int row)
    {
        const auto* known = ItemConfig::singleton().getItemInofByID(item);
        if (!known) return;
        ui.image("m_pImageIcon", known->IconFile);
        ui.plain("m_pTextName", tr("w_item_" + std::to_string(item)));
        ui.plain("m_pTextInfo", "x 5");
        ui.plain("m_pTextNum", "2");
        ui.show("m_pPanelRed", row == 0);
        ui.click("m_pBtnGo", [] {});
    }
};

class PatternWindow final : public UniqueDialog<PatternWindow> {
public:
    PatternWindow() : UniqueDialog({.layout = "ui/pattern_window.csb"}) {}
    void bindController() override
    {
        ui.localise("m_pTextTitle", "m_pTextInfo", "m_pBtnGet");
        ui.click("m_pBtnGet", [this] { closeUI(); });
        m_list.fill<PatternCell>(std::vector{10001, 10002, 10003, 10004, 10005, 10006});
    }

private:
    List m_list{ui, "m_pListView"};
};

class PatternPage final : public UniqueDialog<PatternPage> {
public:
    PatternPage() : UniqueDialog({.layout = "ui/pattern_page.csb", .directClose = true}) {}
    void bindController() override
    {
        ui.localise("m_pTextTitle", "m_pBtnText_1", "m_pBtnText_2", "m_pBtnText_3");
        m_tabs.choose(0);
    }

private:
    List m_list{ui, "m_pListView"};
    Tabs m_tabs{
        ui,
        {{"m_pBtnTable_1", "m_pBtnText_1", "m_pImgBtnFlag_1", "m_pSubPanel_1"},
         {"m_pBtnTable_2", "m_pBtnText_2", "m_pImgBtnFlag_2", "m_pSubPanel_2"},
         {"m_pBtnTable_3", "m_pBtnText_3", "m_pImgBtnFlag_3", "m_pSubPanel_3"}},
        [this](int tab) {
            m_list.fill<PatternRow>(std::vector{10001 + tab, 10002 + tab, 10003 + tab});
        }};
};

class PatternResult final : public UniqueDialog<PatternResult> {
public:
    PatternResult() : UniqueDialog({.layout = "ui/pattern_result.csb"}) {}
    void bindController() override
    {
        ui.localise("m_pTextTitle", "m_pTextName_1", "m_pTextName_2", "m_pTextGet", "m_pBtnGet");
        ui.plain("m_pTextNum_1", "1,910");
        ui.plain("m_pTextNum_2", "430");
        ui.click("m_pBtnGet", [this] { closeUI(); });
        for (const int item : {10001, 10002, 10003})
            if (const auto cell = ItemCellUI::createItemCell(ItemCellUI::Style::Plain, {124, 124})) {
                cell->setItemID(item);
                if (ListView* list = m_list.view()) list->addItem(cell);
            }
    }

private:
    List m_list{ui, "m_pListView"};
};

} // namespace

static const Samples s_patterns({
    {"pattern window", [] { return showUniqueDialog<PatternWindow>(); }},
    {"pattern page", [] { return showUniqueDialog<PatternPage>(); }},
    {"pattern result", [] { return showUniqueDialog<PatternResult>(); }},
});
