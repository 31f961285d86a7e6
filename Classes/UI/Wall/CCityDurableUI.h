#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The wall's durability: what is left of it, whether it burns, and the ways to mend both.
class CCityDurableUI final : public UniqueDialog<CCityDurableUI> {
public:
    CCityDurableUI() : UniqueDialog({.layout = "ui/city_durable.csb", .directClose = true}) {}
    void bindController() override;

private:
    void refresh();
    void showState(bool isWhole);
    void showRepair(bool isWhole);
    void onClickAddDurable();
    void onClickPutOutFire();
};
