/*
 * Marks each bracket in plain words as no tag by a character behind it, and takes the marks out
 * again for plain labels.
 */
#include "Base/Markup.h"

#include <string_view>

static constexpr std::string_view kNoTag = "\u2060"; // behind a bracket; no font shows it

static bool isEscaped(std::string_view text, size_t bracket)
{
    return text.substr(bracket + 1, kNoTag.size()) == kNoTag;
}

std::string escapeMarkup(const std::string& words)
{
    std::string text = words;
    for (size_t at = 0; (at = text.find('[', at)) != text.npos; ++at)
        if (!isEscaped(text, at)) text.insert(at + 1, kNoTag);
    return text;
}

std::string unescapeMarkup(const std::string& text)
{
    std::string words;
    for (size_t i = 0; i < text.size(); ++i) {
        words += text[i];
        if (text[i] != '[') continue;
        // The mark is dropped, and of a doubled bracket the second: "[[b" gives "[b".
        if (isEscaped(text, i))
            i += kNoTag.size();
        else if (text.compare(i, 2, "[[") == 0)
            ++i;
    }
    return words;
}
