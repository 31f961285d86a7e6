#include "Tests/Edition.h"

#include <algorithm>
#include <cctype>

static bool isLetter(unsigned char c)
{
    return std::isalpha(c) || c >= 0x80;
}

// "Castle" becomes "Castletl"; values, marks and breaks stay.
static std::string longer(const std::string& text)
{
    constexpr float kMore = 0.4f;
    std::string result;
    float missing = 0;
    for (size_t i = 0; i < text.size();) {
        size_t end = i + 1;
        if (isLetter(text[i])) {
            const auto begins = [&](size_t at) { return (text[at] & 0xC0) != 0x80; }; // a letter
            while (end < text.size() && isLetter(text[end]))
                ++end;
            std::string more;
            for (size_t at = end; at > i; --at)
                if (begins(at - 1)) missing += kMore;
            for (size_t at = end; at > i && missing >= 1;)
                if (begins(--at)) --missing, more = text.substr(at, end - at);
            result.append(text, i, end - i) += more;
        } else {
            const char* closing = text[i] == '{' ? "}"
                : text[i] == '['                 ? "]"
                : text[i] == '&'                 ? ";"
                                                 : nullptr;
            if (closing) end = std::min(text.find(closing, i), text.size() - 1) + 1;
            if (text[i] == '\\') ++end;
            result.append(text, i, end - i);
        }
        i = end;
    }
    return result;
}

std::string withLongerWords(const std::string& xml)
{
    std::string result;
    size_t done = 0;
    for (size_t at = 0; (at = xml.find(" t=", done)) != xml.npos;) {
        const size_t begin = at + 4, end = xml.find(xml[at + 3], begin);
        if (end == xml.npos) break;
        result.append(xml, done, begin - done) += longer(xml.substr(begin, end - begin));
        done = end;
    }
    return result.append(xml, done);
}
