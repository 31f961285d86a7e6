#pragma once
#include "UI/Foundation/IUniqueDialog.h"

// Takes a gift code. The result is told by a tip, when this screen is closed already.
class ExchangeUI final : public UniqueDialog<ExchangeUI> {
public:
    ExchangeUI() : UniqueDialog({.layout = "ui/system_exchange.csb", .directClose = true}) {}
    void bindController() override;

private:
    void cleanCode();
    void onButtonClicked();
};

std::string cleanGiftCode(std::string typed); // letters and digits only
