#pragma once
#include <string>

// The platform's own message box. Tests read the last one here.
inline std::string& shownMessageBox()
{
    static std::string shown;
    return shown;
}
inline void showMessageBox(const std::string& text, const std::string& title)
{
    shownMessageBox() = title + ": " + text;
}
