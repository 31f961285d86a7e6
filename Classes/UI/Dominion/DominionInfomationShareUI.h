#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

#include <set>

// Where something is shared to: a channel of the chat, and the player or the group there.
enum class MyEnumShareType { Person = 1, League, World, World_Map1, Group, World_Map2, League_Map2 };
struct SShareTarget {
    MyEnumShareType type = MyEnumShareType::World;
    int channel = 0;
    uint64_t playerId = 0;
    int serverId = 0;
    uint64_t groupId = 0;
    std::string name = {}; // the player's
};

struct Stu_DominionInfomationShareUI_Info {
    // `share` does it all; otherwise it returns what the line carries: see ChatFunction.h
    bool mailMode = false;
    uint32_t tipKind = 0; // 1: of a mail, else of a place
    std::set<MyEnumShareType> hiddenKinds = {};
    std::function<std::string(const SShareTarget&)> share = {};
};

class DominionShareCellUI final : public CellTemplate {
public:
    DominionShareCellUI() : CellTemplate("ui/alliance_standings_share_cell.csb") {}
    void bindController() override;
    void show(const SShareTarget& target);

private:
    SShareTarget m_target;
};

// The places that the player can share something to. Whoever has it to share opens this.
class DominionInfomationShareUI final
    : public UniqueDialog<DominionInfomationShareUI, Stu_DominionInfomationShareUI_Info> {
public:
    DominionInfomationShareUI() : UniqueDialog({.layout = "ui/alliance_standings_share.csb", .level = 12}) {}
    void bindController() override;
    void initData(const Stu_DominionInfomationShareUI_Info& info) override;
    void share(const SShareTarget& target);

private:
    List m_targets{ui, "m_pListView"};
};
