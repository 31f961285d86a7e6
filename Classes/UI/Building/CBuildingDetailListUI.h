#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// The texts of a row, from left to right: two to six.
class CBuildingDetailCell final : public IBaseUIComponent {
public:
    explicit CBuildingDetailCell(size_t columns);
    void show(const std::vector<std::string>& texts, int row, bool isOwnLevel);
    void showFaceImg(); // before the words of the second column
};

class CBuildingDetailBuffTitleCell final : public IBaseUIComponent {
public:
    CBuildingDetailBuffTitleCell() : IBaseUIComponent("ui/building_message_buff_title.csb") {}
    void bindController() override { ui.localise("m_pTextTitle", "m_pTextLv", "m_pTextEff"); }
    void show() {}
};

struct LevelBuff {
    int level = 0, buff = 0;
};
class CBuildingDetailBuffCell final : public CellTemplate {
public:
    CBuildingDetailBuffCell() : CellTemplate("ui/building_message_buff.csb") {}
    void show(const LevelBuff& entry, int row);
};

struct BuildingOfLevel {
    int kind = 1, level = 0; // the player's
};

// What buildings of a kind do at every level, and the effects that they grant. The player's level is marked.
class CBuildingDetailListUI final : public UniqueDialog<CBuildingDetailListUI, BuildingOfLevel> {
public:
    CBuildingDetailListUI() : UniqueDialog({.layout = "ui/building_message.csb", .directClose = true}) {}
    void initData(const BuildingOfLevel& building) override;

private:
    List m_levels{ui, "m_pListView"};
};
