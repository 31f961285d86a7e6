#include "Base/Markup.h"

std::string escapeMarkup(const std::string& words)
{
    std::string text;
    for (const char c : words)
        text.append(c == '[' ? 2 : 1, c);
    return text;
}
