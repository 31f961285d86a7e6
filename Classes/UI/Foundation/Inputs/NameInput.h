#pragma once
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
    std::string text();       // as it would be sent
    bool fits(int least = 1); // false: and the player was told
    // As somebody's name, which may cost something: no blanks around it, nothing that the filter had to cover.
    bool fitsSomebody(int least);

private:
    TextField* field() { return m_ui.find(Name<TextField>("m_pTextFieldName")); }
    void clean();
    void showLeft();
    Controls& m_ui;
    int m_most = 0;
};
