#pragma once
#include "UI/Foundation/IBaseUIComponent.h"
#include "UI/Foundation/IUniqueDialog.h"

// The spinner while the game waits for the server. Over the whole screen it takes all touches, and only who opened it
// closes it.
class CLoadingUI final : public UniqueDialog<CLoadingUI> {
public:
    CLoadingUI()
        : UniqueDialog(
              {.layout = "effect/e_ui_load.csb",
               .level = 32,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false,
               .isSpinner = true})
    {
    }
    void initControls() override;
};

// The same over the middle of one panel, until hideOver.
class CLoadingCtrl final : public IBaseUIComponent {
public:
    CLoadingCtrl() : IBaseUIComponent("effect/e_ui_load.csb") {}
    static void showOver(Node& panel);
    static void hideOver(Node& panel);
    static void turnWith(const Node& panel); // the page of a tab: its spinner shows while it does
};
