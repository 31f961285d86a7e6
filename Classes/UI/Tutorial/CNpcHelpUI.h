#pragma once
#include "UI/Foundation/IUniqueDialog.h"

struct SNpcHelp {
    enum Helper { Scholar = 1, Builder } helper = Scholar;
    int page = 1; // of what he tells
};

// Somebody offers his help for a price, and tells a little while he does it.
class CNpcHelpUI final : public UniqueDialog<CNpcHelpUI, SNpcHelp> {
public:
    CNpcHelpUI() : UniqueDialog({.layout = "ui/guide_talk_0.csb", .directClose = true, .fullScreen = false})
    {
    }
    void bindController() override;
    void initData(const SNpcHelp& help) override;

private:
    void showBuy();
    void buy();
    void updateNext();
};
