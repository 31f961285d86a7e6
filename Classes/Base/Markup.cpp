#include "Base/Markup.h"

std::string escapeMarkup(const std::string& words)
{
    std::string text;
    for (const char c : words)
        text.append(c == '[' ? 2 : 1, c);
    return text;
}

std::string unescapeMarkup(const std::string& text)
{
    std::string words;
    for (size_t i = 0; i < text.size(); ++i) {
        words += text[i];
        if (text.compare(i, 2, "[[") == 0) ++i;
    }
    return words;
}
