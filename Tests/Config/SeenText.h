#pragma once
#include "Engine/Text/Bidi.h"
#include "Engine/Text/TextStyle.h"
#include "Engine/Text/Utf8.h"

// As it stands from left to right. Hebrew letters are as many as one types, and are not joined.
inline std::string seen(const std::string& text)
{
    const std::u32string letters = toLetters(text);
    std::u32string line = letters;
    if (hasRightToLeft(letters)) {
        const BidiParagraph paragraph(letters, textDirection().rightToLeft);
        line.clear();
        for (const int i : paragraph.getOrder(0, letters.size()))
            line += paragraph.getJoined()[size_t(i)];
    }
    std::erase_if(line, [](char32_t c) { return c >= 0x202A && c <= 0x2069; });
    return toUtf8(line);
}
