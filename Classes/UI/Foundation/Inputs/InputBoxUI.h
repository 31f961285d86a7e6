#pragma once
#include "UI/Foundation/IUniqueDialog.h"
#include "UI/Foundation/Inputs/NameInput.h"

struct SInputBox {
    std::string text = {}; // to begin with
    int maxBytes = 15;     // of UTF-8
    std::function<void(const std::string& text)> confirmed = {};
};

// Asks for a short name. Forbidden words go as soon as it is typed; a blank or long one is refused.
class InputBoxUI final : public UniqueDialog<InputBoxUI, SInputBox> {
public:
    InputBoxUI() : UniqueDialog({.layout = "ui/inputbox.csb", .directClose = true}) {}
    void bindController() override;
    void initData(const SInputBox& d) override;

private:
    void confirm();
    NameInput m_input{ui};
};
