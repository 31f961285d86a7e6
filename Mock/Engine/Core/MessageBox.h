#pragma once
#include "Engine/Core/Log.h"

inline void (*messageBox)(const std::string& text, const std::string& title) = nullptr;
inline void setMessageBox(void (*show)(const std::string& text, const std::string& title))
{
    messageBox = show;
}
inline void showMessageBox(const std::string& text, const std::string& title)
{
    messageBox ? messageBox(text, title) : logLine("%s: %s", title.c_str(), text.c_str());
}
