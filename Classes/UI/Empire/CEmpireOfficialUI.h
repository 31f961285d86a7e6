#pragma once
#include "Config/Dominion.h"
#include "Logic/EffectSum.h"
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A post at the king's court. A tap shows what it is good for, and gives it.
class CEmpireOfficialPlaceCell final : public IBaseUIComponent {
public:
    CEmpireOfficialPlaceCell() : IBaseUIComponent("ui/empire_official_list_cell.csb") {}
    void show(const DominionPlace& place);
};

// Up to four of them in a row, or the heading of a group.
class CEmpireOfficialPlaceCellList final : public IBaseUIComponent {
public:
    CEmpireOfficialPlaceCellList() : IBaseUIComponent("ui/empire_official_list.csb") {}
    enum PlaceType { Three = 3, Four = 4 };
    void show(const std::vector<DominionPlace>& places, PlaceType type); // three stand in the middle
};
class CEmpireOfficialPlaceCellLine final : public IBaseUIComponent {
public:
    CEmpireOfficialPlaceCellLine() : IBaseUIComponent("ui/empire_official_list_line.csb") {}
    void show(const char* title) { ui.text("m_pTextType", title); }
};

// The king, his officials, and those he punishes.
class CEmpireOfficialUI final : public UniqueDialog<CEmpireOfficialUI> {
public:
    CEmpireOfficialUI()
        : UniqueDialog({.layout = "ui/empire_official.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const NoData&) override { showInfo(); }

private:
    void showInfo();
    void updateKingInfo(const DominionPlace& place);
    List m_rows{ui, "m_pListViewAll"};
};

// A post of shame, for a player who was chosen on the map or in the chat.
class EmpireSlaveCell final : public IBaseUIComponent {
public:
    EmpireSlaveCell() : IBaseUIComponent("ui/empire_slave_list_cell.csb") {}
    void show(const DominionPlace& place, uint64_t player);
};
class EmpireSlaveCellList final : public IBaseUIComponent {
public:
    EmpireSlaveCellList() : IBaseUIComponent("ui/empire_slave_list.csb") {}
    void show(const std::vector<DominionPlace>& places, uint64_t player);
};

// Which of them he gets.
class CEmpireSlaveUI final : public UniqueDialog<CEmpireSlaveUI, uint64_t> { // the player
public:
    CEmpireSlaveUI() : UniqueDialog({.layout = "ui/empire_slave.csb", .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void initData(const uint64_t& player) override;

private:
    void showInfo();
    List m_rows{ui, "m_pListViewAll"};
};

// Something that a post brings.
class EmpireOfficialSetCell final : public IBaseUIComponent {
public:
    EmpireOfficialSetCell() : IBaseUIComponent("ui/empire_authority_cell.csb") {}
    void show(const EffectSum::Line& line, int row);
};

// One post of the court: what it brings, who has it, and the button that gives or takes it.
struct SEmpirePost {
    int place = 0;
    uint64_t slave = 0; // who is to get it, if it is one of shame
};
class EmpireOfficialSet final : public UniqueDialog<EmpireOfficialSet, SEmpirePost> {
public:
    EmpireOfficialSet()
        : UniqueDialog({.layout = "ui/empire_authority.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const SEmpirePost& post) override;

private:
    enum class Action { None, Appoint, Dismiss };
    void refresh();
    void onOkButtonClicked();
    Action m_action = Action::None;
    List m_effects{ui, "m_pListView"};
};
