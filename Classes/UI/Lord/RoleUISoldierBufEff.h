#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Lists/List.h"

// A kind of soldier: how many the player has, and what an effect adds for them.
struct SSoldierBonus {
    bool isHad = false;
    int64_t count = 0;
    std::string nameId;
    int effect = 0;
};
class RoleUISoldierBufEffCell final : public IBaseUIComponent {
public:
    RoleUISoldierBufEffCell() : IBaseUIComponent("ui/roles_system_soldier_buf_eff_cell.csb") {}
    void show(const SSoldierBonus& bonus, int row);
};

// What the barracks add for the soldiers that they train.
class RoleUISoldierBufEff final : public UniqueDialog<RoleUISoldierBufEff> {
public:
    RoleUISoldierBufEff()
        : UniqueDialog({.layout = "ui/roles_system_soldier_buf_eff.csb", .directClose = true})
    {
    }
    void bindController() override;
    void updateInfo();

private:
    List m_bonuses{ui, "m_pListView"};
};
