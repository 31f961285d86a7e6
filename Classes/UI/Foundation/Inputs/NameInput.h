#pragma once
#include "Base/WordFilters.h"
#include "Engine/Widgets/TextField.h"
#include "UI/Foundation/Controls.h"

// The field "m_pTextFieldName" for a name or a short sentence, and "m_pTextTid2" for how many bytes are left. Line breaks
// and forbidden words go as soon as it is typed. A tap on "Panel_2" puts the keyboard away.
class NameInput {
public:
    explicit NameInput(Controls& ui);
    NameInput(const NameInput&) = delete;
    void open(int mostBytes, const std::string& text = {});
    void set(const std::string& text);
    std::string text(); // with the blanks around it
    std::string name() { return cleanName(text()); }
    bool fits(int least = 1); // false: and the player was told. A name that the filter had to cover is none.

private:
    TextField* field() { return m_ui.find(Name<TextField>("m_pTextFieldName")); }
    void clean();
    void showLeft();
    Controls& m_ui;
    int m_most = 0;
};
