#pragma once
#include "Protocol/City/SoldierMsg.h"
#include "UI/Foundation/IUniqueDialog.h"

// All soldiers of a type have a new level: what they were and what they are.
class SoldierUpUI final : public UniqueDialog<SoldierUpUI, CMSG_SOLDIER_CHANGE_LEVEL> {
public:
    SoldierUpUI() : UniqueDialog({.layout = "ui/soldier_level_up.csb", .level = 20, .fullScreen = false}) {}
    void bindController() override;
    void initData(const CMSG_SOLDIER_CHANGE_LEVEL& change) override;

private:
    void setAttribute(int row, int before, int now, int most);
};
