#pragma once
#include <string>

// Leaves the game's window: web pages and the clipboard.
namespace OpenUrl {
void open_url(const std::string& address);
void open_urlByType(int kind); // an address that the Java side keeps
void setClipboard(const std::string& text);
inline std::string getClipboard()
{
    return {}; // nothing in the game reads another app's text
}
inline void postBackMessage() {}
} // namespace OpenUrl
