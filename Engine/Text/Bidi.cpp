#include "Engine/Text/Bidi.h"

#include "Engine/Text/TextStyle.h"
#include "Engine/Text/Utf8.h"

#include <fribidi/fribidi.h>

#include <algorithm>
#include <numeric>

static_assert(sizeof(FriBidiChar) == sizeof(char32_t) && sizeof(FriBidiCharType) == sizeof(unsigned));

static bool isRightToLeftLetter(char32_t c)
{
    return (c >= 0x590 && c < 0x900) || (c >= 0xFB1D && c < 0xFE00) || (c >= 0xFE70 && c < 0xFEFF) ||
        (c >= 0x10800 && c < 0x11000) || (c >= 0x1E800 && c < 0x1F000) || c == 0x200F; // the mark for such
}

bool hasRightToLeft(std::u32string_view text)
{
    return std::any_of(text.begin(), text.end(), isRightToLeftLetter);
}

bool beginsAtRight(std::u32string_view text)
{
    return hasRightToLeft(text) && BidiParagraph(text, false).isRightToLeft();
}

// A word does, or a price, which stays as the shop writes it. "1.2M" is a number.
static bool readsFromLeft(std::u32string_view text)
{
    const auto isLetter = [](char32_t c) { return fribidi_get_bidi_type(c) == FRIBIDI_TYPE_LTR; };
    const auto isWord = [&](char32_t a, char32_t b) { return isLetter(a) && isLetter(b); };
    const auto isCurrency = [](char32_t c) {
        return c == U'$' || (c >= 0xA2 && c <= 0xA5) || (c >= 0x20A0 && c < 0x20D0);
    };
    return std::ranges::adjacent_find(text, isWord) != text.end() || std::ranges::any_of(text, isCurrency);
}

// In a name, a single mark would end ours too early or turn what follows. Those of a text within the text are pairs.
static std::u32string withoutLoneMarks(std::u32string letters)
{
    constexpr char32_t kEnd = 0x2069;
    std::vector<size_t> lone;
    for (size_t i = 0; i < letters.size(); ++i) {
        const bool isEnd = letters[i] == kEnd;
        if (isEnd && !lone.empty() && letters[lone.back()] != kEnd)
            lone.pop_back();
        else if (isEnd || (letters[i] >= 0x2066 && letters[i] < kEnd))
            lone.push_back(i);
    }
    for (; !lone.empty(); lone.pop_back())
        letters.erase(lone.back(), 1);
    return letters;
}

// A text of both kinds of letters begins where the game's own do.
std::string keptTogether(const std::string& words)
{
    const std::u32string letters = withoutLoneMarks(toLetters(words));
    const std::string text = toUtf8(letters);
    const bool isRight = hasRightToLeft(letters), isArabic = textDirection().rightToLeft;
    if (isArabic ? !readsFromLeft(letters) : !isRight) return text;
    // A blank behind it parts it from the next words, at whichever side they stand.
    const size_t end = text.find_last_not_of(' ') + 1;
    return (isArabic && isRight ? "\u2067" : "\u2068") + text.substr(0, end) + "\u2069" + text.substr(end);
}

std::string asWritten(std::string text)
{
    if (!textDirection().rightToLeft || !hasRightToLeft(toLetters(text))) return text;
    const std::string begin = "\u2068", end = "\u2069", between = end + '\n' + begin;
    for (size_t at = 0; (at = text.find('\n', at)) != text.npos; at += between.size())
        text.replace(at, 1, between);
    return begin + text + end;
}

static FriBidiChar* data(std::u32string& text)
{
    return reinterpret_cast<FriBidiChar*>(text.data());
}

// What belongs to a number stays where it is written, between Arabic letters, too: "2026-01-31", "3 / 10", "%15+", "1.2K+",
// "#2".
static void keepNumbersWhole(std::u32string_view text, std::vector<unsigned>& types)
{
    const auto isDigit = [&](size_t i) { return i < text.size() && text[i] >= U'0' && text[i] <= U'9'; };
    const auto isSign = [&](size_t i) { return i < text.size() && (text[i] == U'+' || text[i] == U'-'); };
    const auto isUnit = [&](size_t i) {
        return i < text.size() && (text[i] == U'K' || text[i] == U'M' || text[i] == U'B');
    };
    for (size_t i = 0; i < text.size(); ++i) {
        if (!isDigit(i)) continue;
        const size_t next = i + 1 + isUnit(i + 1);
        size_t more = 0;
        if (text.substr(next, 3) == U" / " && isDigit(next + 3))
            more = 3;
        else if (
            isSign(next) &&
            (isDigit(next + 1) || text.substr(next + 1, 1).find_first_not_of(U" .:)\u060C") == text.npos))
            more = 1;
        std::fill_n(types.begin() + long(next), more, unsigned(FRIBIDI_TYPE_EN));
        if (i > 0 && (text[i - 1] == U'%' || text[i - 1] == U'#') && (i < 2 || !isDigit(i - 2)))
            types[i - 1] = FRIBIDI_TYPE_EN;
    }
}

BidiParagraph::BidiParagraph(std::u32string_view text, bool rightToLeft)
    : m_joined(text),
      m_types(text.size()),
      m_levels(text.size())
{
    const auto length = FriBidiStrIndex(text.size());
    std::vector<FriBidiBracketType> brackets(text.size());
    std::vector<FriBidiArabicProp> joins(text.size());
    fribidi_get_bidi_types(data(m_joined), length, m_types.data());
    for (unsigned& type : m_types) // we write none; in a name they would turn round what stands behind it
        if (FRIBIDI_IS_EXPLICIT(type)) type = FRIBIDI_TYPE_BN;
    keepNumbersWhole(text, m_types);
    fribidi_get_bracket_types(data(m_joined), length, m_types.data(), brackets.data());
    FriBidiParType direction = rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_ON;
    [[maybe_unused]] FriBidiLevel highest = fribidi_get_par_embedding_levels_ex(
        m_types.data(), brackets.data(), length, &direction, m_levels.data());
    m_direction = direction;
    fribidi_get_joining_types(data(m_joined), length, joins.data());
    fribidi_join_arabic(m_types.data(), length, m_levels.data(), joins.data());
    fribidi_shape(
        FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, m_levels.data(), length, joins.data(), data(m_joined));
}

bool BidiParagraph::isRightToLeft() const
{
    return FRIBIDI_IS_RTL(m_direction);
}

std::vector<int> BidiParagraph::getOrder(size_t first, size_t end) const
{
    std::vector<int> order(end - first);
    std::iota(order.begin(), order.end(), int(first));
    if (order.empty()) return order;
    std::vector<FriBidiLevel> levels(m_levels.begin() + long(first), m_levels.begin() + long(end));
    [[maybe_unused]] const FriBidiLevel highest = fribidi_reorder_line(
        FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, &m_types[first], FriBidiStrIndex(order.size()), 0,
        m_direction, levels.data(), nullptr, order.data());
    return order;
}
