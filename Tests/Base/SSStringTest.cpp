/*
 * Checks string helpers that work on UTF-8 held in std::string. Positions and lengths count
 * characters, not bytes, and invalid bytes end the text. Searching, replacing, trimming, parsing
 * of numbers and splitting follow, mostly with their edge cases: empty input, positions past the
 * end and numbers that overflow.
 */
#include "Base/SSString.h"

#include <gtest/gtest.h>

TEST(SSString, PositionsAreCharacters)
{
    // Seven characters in ten bytes: é takes two and the euro sign three, so byte positions would
    // give other results from the second character on.
    const std::string text = "héllo €";
    EXPECT_EQ(SSString::length(text), 7);
    EXPECT_EQ(SSString::at(text, 1), 0xE9);
    EXPECT_EQ(SSString::at(text, 6), 0x20AC);
    EXPECT_EQ(SSString::at(text, 7), 0);
    EXPECT_EQ(SSString::find(text, "l"), 2);
    EXPECT_EQ(SSString::find(text, "l", 4), -1);
    EXPECT_EQ(SSString::rfind(text, "l"), 3);
    // The third argument is where the search range begins, not where it ends: the last l is at 3,
    // before 4, so nothing is found.
    EXPECT_EQ(SSString::rfind(text, "l", 4), -1);
    EXPECT_EQ(SSString::substr(text, 1, 2), "él");
    EXPECT_EQ(SSString::substr(text, 5), " €");
    EXPECT_EQ(SSString::substr(text, 9), "");

    std::string changed = text;
    // The text goes from "ho €" to "ho€ €", and then the position 99 past the end means appending.
    // Erasing at 99 does nothing, and erasing without a count removes everything from there on.
    SSString::erase(changed, 1, 3);
    SSString::insert(changed, 2, "€");
    SSString::insert(changed, 99, "!");
    EXPECT_EQ(changed, "ho€ €!");
    SSString::erase(changed, 99);
    SSString::erase(changed, 2);
    EXPECT_EQ(changed, "ho");
}

TEST(SSString, ATextEndsWhereItStopsBeingUtf8)
{
    // Reading stops before the first byte that breaks the encoding, even if good characters
    // follow. Zero ends the text too, which is why that case gives its length of 4 explicitly.
    const struct {
        const char* name;
        std::string text;
        int length;
    } cases[] = {
        {"cut character", "ab\xE2\x82", 2},
        {"no lead byte", "ab\x82z", 2},
        {"too short a form", "ab\xC0\x80z", 2},
        {"not followed up", "ab\xE2zz", 2},
        {"invalid byte", "\xFFz", 0},
        {"embedded zero", std::string("ab\0z", 4), 2},
        {"six bytes", "\xFD\xBF\xBF\xBF\xBF\xBF", 1},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(SSString::length(c.text), c.length) << c.name;
        EXPECT_EQ(SSString::at(c.text, c.length), 0) << c.name;
        // The case with length 1 is a single character of six bytes; in the others characters and
        // bytes agree, as what remains is ASCII.
        EXPECT_EQ(SSString::substr(c.text, 0, 9), c.text.substr(0, c.length == 1 ? 6 : c.length)) << c.name;
    }
}

TEST(SSString, CodePointsComeBack)
{
    // The values lie on both sides of the limits where an encoded character grows by a byte, from
    // one byte up to six.
    for (uint32_t code :
         {0x41u, 0x7Fu, 0x80u, 0x7FFu, 0x800u, 0xFFFFu, 0x10000u, 0x1FFFFFu, 0x200000u, 0x7FFFFFFFu}) {
        std::string text;
        SSString::push_back(text, code);
        EXPECT_EQ(SSString::length(text), 1) << code;
        // Just the low 16 bits come back, so 0x10000 reads as 0, the same as a position past the
        // end.
        EXPECT_EQ(SSString::at(text, 0), code & 0xFFFF) << code;
    }
    std::string text = "x";
    // A value above 0x7FFFFFFF has no encoding and leaves the text as it was.
    SSString::push_back(text, uint32_t(-1));
    EXPECT_EQ(text, "x");
    EXPECT_EQ(SSString::c_wstr("héllo €", 3), u"hél");
}

TEST(SSString, PiecesAreFoundAndReplaced)
{
    // Matches are taken from the left without overlap, so aaa becomes ba. Inserted text is not
    // searched again, otherwise replacing a by aa would never end. An empty search text changes
    // nothing.
    const struct {
        std::string from, to, text, all;
    } cases[] = {
        {"aa", "b", "aaaa", "bb"}, {"aa", "b", "aaa", "ba"}, {"a", "aa", "aba", "aabaa"},
        {"", "b", "a", "a"},       {"a", "", "aba", "b"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(SSString::replace(c.text, c.from, c.to), c.all) << c.text;
    EXPECT_TRUE(SSString::beginsWith("Resource", "resO"));
    EXPECT_FALSE(SSString::beginsWith("re", "res"));
    EXPECT_TRUE(SSString::endsWith("a.PNG", ".png"));
    // Lower case is for ASCII letters; the umlaut stays.
    EXPECT_EQ(SSString::getLower("ÄB"), "Äb");
    EXPECT_EQ(SSString::strip(" \t a b\r\n"), "a b");
    EXPECT_EQ(SSString::strip("xxaxx", "x"), "a");
    EXPECT_EQ(SSString::strip("  "), "");
    EXPECT_EQ(SSString::repeat("ab", 3), "ababab");
    EXPECT_EQ(SSString::getHashCode("ab"), 1'934'084u);
}

TEST(SSString, NumbersEndWhereTheirDigitsEnd)
{
    const struct {
        const char* text;
        int64_t number;
    } cases[] = {{"", 0}, {"x", 0}, {"12x", 12}, {" -3", -3}, {"+7", 7}, {"-9000000000", -9'000'000'000}};
    for (const auto& c : cases)
        EXPECT_EQ(SSString::toInteger64(c.text), c.number) << c.text;
    // Numbers out of range stop at the nearest limit instead of wrapping around.
    EXPECT_EQ(SSString::toInteger("99999999999"), INT_MAX);
    EXPECT_EQ(SSString::toInteger("-99999999999"), INT_MIN);
    EXPECT_EQ(SSString::toUInteger64("18446744073709551615x"), UINT64_MAX);
    // A plain strtoull would wrap -5 to a huge number; here it must give 0.
    EXPECT_EQ(SSString::toUInteger64("-5"), 0u);
    EXPECT_EQ(SSString::toLongFormRadix("ff8000", 16), 0xFF8000u);
    EXPECT_EQ(SSString::toLongFormRadix("0xff8000", 16), 0xFF8000u);
    EXPECT_EQ(SSString::toDouble("2.5%"), 2.5);
}

TEST(SSString, PartsBetweenSeparators)
{
    using Parts = std::vector<std::string>;
    // An empty text has no parts, but a separator at the end adds an empty one. The limit counts
    // cuts, so 2 gives three parts, yet 0 still allows one cut.
    const struct {
        const char* text;
        int mostCuts;
        Parts parts;
    } cases[] = {
        {"", INT_MAX, {}},
        {"a", INT_MAX, {"a"}},
        {"a;;b;", INT_MAX, {"a", "", "b", ""}},
        {"a;b;c;d", 2, {"a", "b", "c;d"}},
        {"a;b;c;d", 0, {"a", "b;c;d"}},
    };
    for (const auto& c : cases) {
        Parts parts;
        SSString::splitTo(c.text, parts, ';', c.mostCuts);
        EXPECT_EQ(parts, c.parts) << c.text;
    }
    std::vector<int> numbers{1};
    // Parts are appended to what the vector holds, and x, which is no number, becomes 0.
    SSString::splitTo("12,-3,x", numbers, ',');
    EXPECT_EQ(numbers, (std::vector<int>{1, 12, -3, 0}));
}
