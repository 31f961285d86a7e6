#pragma once
#include "Engine/Widgets/PageView.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Lists/Tabs.h"
#include "UI/Foundation/Texts/FilledText.h"

// A line above attributes, an attribute that a skin grants, and a time for which one can have it.
class CBuildingCitySkinTitleCell final : public IBaseUIComponent {
public:
    CBuildingCitySkinTitleCell() : IBaseUIComponent("ui/building_skin_title_cell.csb") {}
    void show(const char* textId) { ui.text("m_pTextTitle", textId); }
};
class CBuildingCitySkinArrtibCell final : public IBaseUIComponent {
public:
    CBuildingCitySkinArrtibCell() : IBaseUIComponent("ui/building_skin_attrib_cell.csb") {}
    void show(int effect, bool isPermanent); // 0: it grants nothing
};
class CBuildingCitySkinAttribCell final : public CellTemplate {
public:
    CBuildingCitySkinAttribCell() : CellTemplate("ui/building_skin_choose_cell.csb") {}
    void show(const FilledText& time) { ui.text("m_pTextAttrib", time.get()); }
};

// The castle in one look, on a page of its own.
class CBuildingCitySkinSelect final : public IBaseUIComponent {
public:
    CBuildingCitySkinSelect() : IBaseUIComponent("ui/building_skin_select.csb") {}
    void show(int type); // 0: as it is
    void setPageScale(float scale);
};

// The looks of the castle: all that there are, and those that the player may wear now.
class CBuildingCitySkin final : public UniqueDialog<CBuildingCitySkin> {
public:
    CBuildingCitySkin() : UniqueDialog({.layout = "ui/building_skin.csb", .directClose = true}) {}
    void bindController() override;
    void onKeyBackImplement() override { closeUpper("m_pPanelSelectTime"); }
    void initData(const NoData&) override;

private:
    enum Tab { kAll, kOwn };
    void onChooseTable(Tab tab);
    void onSelectSkin(size_t page);
    void fitScreen();
    void fillPages();
    void showCastle(); // as others see it
    void turn(int pages);
    void updateCellSizeAndOrder();
    PageView* view() { return ui.find(Name<PageView>("m_pPageView")); }
    void refresh();
    void updateAttrib();
    void updateItem();
    void updateWorn();
    void showOptions();
    void onButtonUseItem();
    std::vector<int> types() const; // a page each; 0: the castle as it is
    int getSelectSkinType() const;
    int getSelectSkinId() const; // 0: none

    Tabs m_tabs{
        ui,
        {{"m_pTabBtn1", "Text_TabBtn1", "m_pBtnImage1", "m_pPaneBottom1"},
         {"m_pTabBtn2", "Text_TabBtn2", "m_pBtnImage2", "m_pPaneBottom2"}},
        [this](int tab) { onChooseTable(Tab(tab)); }};
    Tab m_tab = kAll;
    size_t m_page[2] = {};
    std::vector<int> m_shown; // the types on the pages
    size_t m_option = 0;      // the chosen time
    List m_attributes{ui, "m_pLayerAttriblist"}, m_options{ui, "m_pSelectListView"};
};

class CCitySkinSourceCell final : public IBaseUIComponent {
public:
    CCitySkinSourceCell() : IBaseUIComponent("ui/building_skin_source_cell.csb") {}
    void show(int source);
};

// Where a skin can be had.
class CCitySkinSource final : public UniqueDialog<CCitySkinSource, std::vector<int>> {
public:
    CCitySkinSource()
        : UniqueDialog({.layout = "ui/building_skin_source.csb", .level = 12, .directClose = true})
    {
    }
    void bindController() override { ui.localise("m_pTextTitle", "m_pText_1"); }
    void initData(const std::vector<int>& sources) override { m_sources.fill<CCitySkinSourceCell>(sources); }

private:
    List m_sources{ui, "m_pListView"};
};
