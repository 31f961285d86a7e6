#pragma once
#include <string>

// The platform's own message box. Without a window it is a line in the log.
void showMessageBox(const std::string& text, const std::string& title);
void setMessageBox(void (*show)(const std::string& text, const std::string& title)); // by the host
