#include "Engine/Text/Utf8.h"

constexpr char32_t kBroken = 0xFFFD;

// The letter at `at`, which moves behind it. A broken sequence ends before the first byte that does not belong.
static char32_t next(std::string_view utf8, size_t& at)
{
    const auto first = static_cast<unsigned char>(utf8[at++]);
    if (first < 0x80) return first;
    const int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : 1;
    if (first < 0xC2 || first > 0xF4) return kBroken;
    char32_t letter = first & (0x3Fu >> more);
    for (int i = 0; i < more; ++i, ++at) {
        if (at == utf8.size() || (utf8[at] & 0xC0) != 0x80) return kBroken;
        letter = letter << 6 | (utf8[at] & 0x3F);
    }
    const char32_t least = more == 3 ? 0x10000 : more == 2 ? 0x800 : 0x80;
    const bool isSurrogate = letter >= 0xD800 && letter < 0xE000;
    return letter < least || letter > 0x10FFFF || isSurrogate ? kBroken : letter;
}

std::u32string toLetters(std::string_view utf8)
{
    std::u32string letters;
    letters.reserve(utf8.size());
    for (size_t at = 0; at < utf8.size();)
        letters += next(utf8, at);
    return letters;
}

std::string toUtf8(std::u32string_view letters)
{
    std::string utf8;
    for (const char32_t letter : letters) {
        const int more = letter < 0x80 ? 0 : letter < 0x800 ? 1 : letter < 0x10000 ? 2 : 3;
        constexpr unsigned kFirst[] = {0, 0xC0, 0xE0, 0xF0};
        utf8 += char(kFirst[more] | letter >> 6 * more);
        for (int i = more; i-- > 0;)
            utf8 += char(0x80 | (letter >> 6 * i & 0x3F));
    }
    return utf8;
}

size_t countLetters(std::string_view utf8)
{
    size_t count = 0;
    for (size_t at = 0; at < utf8.size(); ++count)
        next(utf8, at);
    return count;
}

std::string firstLetters(std::string_view utf8, size_t count)
{
    size_t at = 0;
    while (count-- > 0 && at < utf8.size())
        next(utf8, at);
    return std::string(utf8.substr(0, at));
}

std::vector<std::string> tokenize(std::string_view utf8)
{
    const auto kindOf = [](char32_t c) {
        const bool isLatin = (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
            (c >= 0xC0 && c < 0x250 && c != 0xD7 && c != 0xF7);
        return isLatin ? 'a' : c >= '0' && c <= '9' ? '0' : ' ';
    };
    std::vector<std::string> tokens;
    char last = ' ';
    for (size_t at = 0; at < utf8.size();) {
        const size_t start = at;
        const char kind = kindOf(next(utf8, at));
        if (kind == ' ' || kind != last) tokens.emplace_back();
        tokens.back() += utf8.substr(start, at - start);
        last = kind;
    }
    return tokens;
}

std::string cutToBytes(std::string utf8, size_t most)
{
    if (utf8.size() <= most) return utf8;
    while (most > 0 && (utf8[most] & 0xC0) == 0x80) // within a letter
        --most;
    utf8.resize(most);
    return utf8;
}
