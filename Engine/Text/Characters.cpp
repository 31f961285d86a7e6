#include "Engine/Text/Characters.h"

#include "Engine/Text/Utf8.h"

#include <fribidi/fribidi.h>

constexpr char32_t kNonJoiner = 0x200C, kJoiner = 0x200D;

static bool isIn(char32_t letter, char32_t first, char32_t last)
{
    return letter >= first && letter <= last;
}

static bool isVariant(char32_t letter) // of the letter before it, or the colour of its skin
{
    return isIn(letter, 0xFE00, 0xFE0F) || isIn(letter, 0x1F3FB, 0x1F3FF);
}
static bool isTag(char32_t letter) // what the flags of England and others are spelt with
{
    return isIn(letter, 0xE0000, 0xE007F);
}

static bool isJoiner(char32_t letter) // nobody sees it, but what it does to its neighbours
{
    return letter == kNonJoiner || letter == kJoiner || isVariant(letter) || isTag(letter);
}

bool isMark(char32_t letter)
{
    return fribidi_get_bidi_type(letter) == FRIBIDI_TYPE_NSM;
}

bool isInvisible(char32_t letter)
{
    return letter < 0x20 || isIn(letter, 0x7F, 0x9F) || isIn(letter, 0x200B, 0x200F) ||
        isIn(letter, 0x2028, 0x202E) || isIn(letter, 0x2060, 0x206F) || letter == 0x61C || letter == 0xFEFF ||
        isVariant(letter) || isTag(letter);
}

bool isTypeable(char32_t letter)
{
    const bool isBroken = isIn(letter, 0xFFF9, 0xFFFF); // half an emoji
    return isJoiner(letter) || !(isInvisible(letter) || isBroken);
}

bool continues(std::u32string_view text, size_t at)
{
    if (at == 0 || at >= text.size() || text[at - 1] == U'\n') return false;
    const auto isFlag = [](char32_t c) { return isIn(c, 0x1F1E6, 0x1F1FF); }; // half of one
    const char32_t letter = text[at];
    if (isFlag(letter)) {
        size_t before = 0;
        while (before < at && isFlag(text[at - before - 1]))
            ++before;
        return before % 2;
    }
    return isMark(letter) || isJoiner(letter) || (letter > 0x2000 && text[at - 1] == kJoiner);
}

size_t characterEnd(std::u32string_view text, size_t at)
{
    if (at < text.size()) ++at;
    while (continues(text, at))
        ++at;
    return at;
}

size_t characterBegin(std::u32string_view text, size_t end)
{
    if (end > 0) --end;
    while (continues(text, end))
        --end;
    return end;
}

std::string withPlainDigits(const std::string& text)
{
    constexpr char32_t kArabic = 0x660, kPersian = 0x6F0;
    std::u32string letters = toLetters(text);
    for (char32_t& letter : letters)
        for (const char32_t zero : {kArabic, kPersian})
            if (isIn(letter, zero, zero + 9)) letter = U'0' + (letter - zero);
    return toUtf8(letters);
}
