#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// How the player's army gets on in the league's mine.
class DominionResCollectInfoUI final : public UniqueDialog<DominionResCollectInfoUI, int> { // its territory
public:
    DominionResCollectInfoUI()
        : UniqueDialog(
              {.layout = "ui/dominion_building_res_collectinfo.csb", .level = 11, .directClose = true})
    {
    }
    void bindController() override;
    void initData(const int& territory) override;

private:
    void refresh();
    void ask();
};
