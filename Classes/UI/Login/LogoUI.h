#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// The first picture of the game. It opens the login screen below itself and fades away over it.
class LogoUI final : public UniqueDialog<LogoUI> {
public:
    LogoUI()
        : UniqueDialog(
              {.layout = "ui/logo.csb",
               .level = 41,
               .directClose = true,
               .autoClosable = false,
               .fullScreen = false})
    {
    }
    void initUI();
};
