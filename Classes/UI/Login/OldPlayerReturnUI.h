#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Welcomes a player who has been away for long with a page of rewards or two, one after the other. It opens with the
// pages' numbers.
class OldPlayerReturnUI final : public UniqueDialog<OldPlayerReturnUI, std::vector<int>> {
public:
    OldPlayerReturnUI() : UniqueDialog({.layout = "ui/old_player_return.csb", .fullScreen = false}) {}
    void bindController() override;
    void initData(const std::vector<int>& pages) override;

private:
    void onClose() override;
    void onClickBtnReceive();
};
