#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The payment page outside the game, which sells bound gold. It knows the player by a token of his account.
class CGiftPack3thUI final : public UniqueDialog<CGiftPack3thUI> {
public:
    CGiftPack3thUI()
        : UniqueDialog(
              {.layout = "ui/gift_shop_3th.csb", .level = 41, .directClose = true, .bottomMargin = 0})
    {
    }
    void bindController() override;
    void onClose() override { ui.hide("Panel_content"); } // the device's view goes at once
};
