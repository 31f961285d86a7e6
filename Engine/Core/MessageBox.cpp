/*
 * Passes messages to the function the host has set; while there is none, they are logged as
 * "title: text".
 */
#include "Engine/Core/MessageBox.h"

#include "Engine/Core/Log.h"

static void (*s_show)(const std::string&, const std::string&) = nullptr;

void setMessageBox(void (*show)(const std::string&, const std::string&))
{
    s_show = show;
}

void showMessageBox(const std::string& text, const std::string& title)
{
    if (s_show)
        s_show(text, title);
    else
        logLine("%s: %s", title.c_str(), text.c_str());
}
