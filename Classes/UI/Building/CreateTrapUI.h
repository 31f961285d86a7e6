#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

struct TrapConfig;

// A kind of traps: how many he has, and while some are being made, how long it takes.
class CreateTrapNormalCell final : public CellTemplate {
public:
    CreateTrapNormalCell() : CellTemplate("ui/trap_list_1.csb") {}
    void bindController() override;
    void show(const TrapConfig* trap);

private:
    int m_trap = 0;
};

// All traps in one list; a tap on one leads to its order.
class CreateTrapUI final : public UniqueDialog<CreateTrapUI> {
public:
    CreateTrapUI() : UniqueDialog({.layout = "ui/trap_1.csb", .directClose = true}) {}
    void bindController() override;

private:
    void initList();
    List m_traps{ui, "m_pListView"};
};
