#pragma once
#include "UI/Building/BuildingPicture.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"
#include "UI/Foundation/Texts/FilledText.h"

class CMainCityBuilding;

struct BuildingDetail {
    std::string icon; // none: the name stands in its place
    FilledText name, value, more;
};

// One thing that a building does.
class CBuildingInfoList final : public IBaseUIComponent {
public:
    CBuildingInfoList() : IBaseUIComponent("ui/bulidinfolist_1.csb") {}
    void show(const BuildingDetail& detail);
};

// A sentence about it.
class CBuildingTextList final : public IBaseUIComponent {
public:
    CBuildingTextList() : IBaseUIComponent("ui/bulidinfolist_2.csb") {}
    void show(const FilledText& text) { ui.text("m_pTextBuildinfo", text.get()); }
};

// The heading of the effects that it grants.
class BuildingSubTitleCell final : public IBaseUIComponent {
public:
    BuildingSubTitleCell() : IBaseUIComponent("ui/buildupdatelistSubTitle.csb") {}
    void bindController() override { ui.localise("text_title"); }
    void show() {}
};

// What a building of the city does at its level. It opens with the building's position, leads to the table of all levels,
// and removes the building or ends its work, where that is allowed.
class CBuildingDetailInfo final : public UniqueDialog<CBuildingDetailInfo, int> {
public:
    CBuildingDetailInfo() : UniqueDialog({.layout = "ui/buildinginfo_1.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const int& position) override;

private:
    const CMainCityBuilding* building() const;
    void refresh();
    void fillDetails(int kind, int level);
    void showTroops(int kind);     // who lies in the hospital
    const char* endButton() const; // the text of what can be ended; null: nothing
    void onClickMoreDetailInfo();
    void onClickEnd();
    void onRemoveBuilding();
    void onStopCreateTrap();
    BuildingPicture m_picture{ui};
    List m_details{ui, "m_pLayerBuildlist"};
};
