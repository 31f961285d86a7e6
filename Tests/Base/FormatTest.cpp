/*
 * Checks how templates are filled: numbered placeholders, word groups that follow a count, and
 * named placeholders answered by sources. Results are compared literally, so odd ones such as 3.00
 * beside a plain 1 are part of what callers get. Number printing and the cutting of wide texts are
 * pinned here too.
 */
#include "Base/Format.h"

#include <gtest/gtest.h>

TEST(Format, PlaceholdersTakeTheirValues)
{
    // An unmatched number stays as written, whereas a name without a source vanishes, and {-1}
    // vanishes likewise. An unclosed brace swallows the rest if a name follows it, but not if a
    // number does.
    const struct {
        const char *name, *text, *result;
    } cases[] = {
        {"in any order", "{2} of {1}", "x of 5"},
        {"only the first of a number", "{1} and {1}", "5 and {1}"},
        {"with a remark", "{1:n}", "5"},
        {"in a group without a value", "{9 {1}}", "{9 5}"},
        {"no value for the number", "{3}{0}", "{3}{0}"},
        {"a number beyond all", "{99999999999}{-1}", "{99999999999}"},
        {"never closed", "a{1", "a{1"},
        {"no placeholder", "a}b", "a}b"},
        {"an empty one", "a{}b", "a}b"},
        {"a brace at the end", "abc{", "abc"},
        {"a name that no source knows", "Hello {name}!", "Hello !"},
        {"a name that goes on to the end", "a{name", "a"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(SSString::format(c.text, 5, "x"), c.result) << c.name;
}

TEST(Format, OneIsNotMany)
{
    // The group follows {1}, which stands next to it, and not {2}: with 21 and 1 it takes the
    // plural.
    const char* const text = "{2} of {1} {spoon is|spoons are} bent";
    EXPECT_EQ(SSString::format(text, 1, 1), "1 of 1 spoon is bent");
    EXPECT_EQ(SSString::format(text, 21, 1), "1 of 21 spoons are bent");
    EXPECT_EQ(SSString::format(text, 0, 0), "0 of 0 spoons are bent");
}

TEST(Format, ArabicHasItsOwnForms)
{
    // The last two digits decide: 3 to 10 take the few form, 11 to 99 the next if there are four
    // forms, so 1,103 counts as 03. The dual needs exactly 2, not 102, and replaces the number.
    // With three forms 1 loses its number as well, with four it keeps it.
    const struct {
        const char *count, *days, *points;
    } cases[] = {{"1", "1 يوم", "نقطة"},
                 {"2", "يومان", "نقطتان"},
                 {"3", "3 أيام", "3 نقاط"},
                 {"10", "10 أيام", "10 نقاط"},
                 {"11", "11 يوماً", "11 نقطة"},
                 {"99", "99 يوماً", "99 نقطة"},
                 {"100", "100 يوم", "100 نقطة"},
                 {"102", "102 يوم", "102 نقطة"},
                 {"1,103", "1,103 أيام", "1,103 نقاط"},
                 {"0", "0 يوم", "0 نقطة"},
                 {"1.2K", "1.2K يوم", "1.2K نقطة"}};
    for (const auto& c : cases) {
        EXPECT_EQ(SSString::format("{1} {يومان|أيام|يوماً|يوم}", c.count), c.days);
        EXPECT_EQ(SSString::format("{1} {نقطتان|نقاط|نقطة}", c.count), c.points);
    }
    for (const auto& [count, task] :
         {std::pair("1", "أنجز بحثًا"), {"2", "أنجز بحثين"}, {"100", "أنجز 100 بحث"}})
        EXPECT_EQ(SSString::format("أنجز {1} {بحثًا|بحثين|أبحاث|بحثًا|بحث}", count), task);
    // The plus sign between number and group keeps the 2 in the text.
    EXPECT_EQ(SSString::format("{1}+ {دقيقة|دقائق|دقيقة}", 2), "2+ دقيقة");
    EXPECT_EQ(SSString::format("{1} {point|points}", 2), "2 points"); // not translated yet
}

TEST(Format, AValueIsNoTemplate)
{
    // Inserted values are not scanned again, so braces inside them stay plain characters.
    EXPECT_EQ(SSString::format("{1} attacks {2}", "x{2}{y}z{", "}{1}"), "x{2}{y}z{ attacks }{1}");
    const std::vector<std::string> values = {"{2}", "b"};
    EXPECT_EQ(SSString::format("{1}{2}{3}", values), "{2}b{3}");
}

TEST(Format, NumbersAsTheGameWritesThem)
{
    // The cases fit a choice of decimals made before rounding: 2.999 has 99 hundredths, so it
    // prints two decimals and rounds up to 3.00, while 1.005 has no full hundredth and prints 1.
    const struct {
        float value;
        const char* text;
    } cases[] = {
        {3.14159f, "3.14"}, {2.5f, "2.5"}, {2.05f, "2.05"},        {2.999f, "3.00"},
        {-1.25f, "-1.25"},  {7, "7"},      {0.125f, "0.12"},       {1.005f, "1"},
        {-0.001f, "-0"},    {0, "0"},      {1e10f, "10000000000"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(float2String(c.value), c.text);
    EXPECT_EQ(SSString::format("{1} {2}", -5LL, UINT64_MAX), "-5 18446744073709551615");
    EXPECT_EQ(SSString::format("{1} {2}", true, 0.5), "1 0.5");
    EXPECT_EQ(SSString::format("{1}"), "{1}");
    EXPECT_EQ(getFormatCount(-1234567), "-1,234,567");
    EXPECT_EQ(clockText(3723), "01:02:03");
}

TEST(Format, SourcesFillNamedPlaceholders)
{
    RegisterStringSourceID("lord", [](const std::string&) { return "Merrit"; });
    // The first source registered under a name wins; the second changes nothing.
    RegisterStringSourceID("lord", [](const std::string&) { return "nobody"; });
    EXPECT_EQ(FormatStringBySourceID("{lord} of {castle}{1}"), "Merrit of {1}");
    const auto echo = [](const std::string& name) { return '<' + name + '>'; };
    // A name without its closing brace is still looked up, and a number is not handed to the
    // source.
    EXPECT_EQ(FormatStringByCustomSourceID("{a}{1}{b", echo), "<a>{1}<b>");
}

TEST(Format, WideTextsAreCut)
{
    // A cut of 0 derives the kept length from the width, while 2 keeps two characters. Characters
    // beyond ASCII weigh more than one: four of them exceed a width of 5. An encoded surrogate is
    // invalid UTF-8 and turns the whole text into question marks.
    const struct {
        const char* text;
        int width, cut;
        const char* result;
    } cases[] = {
        {"short", 6, 0, "short"},     {"Larkstead", 5, 0, "Lark..."},
        {"Larkstead", 5, 2, "La..."}, {"ä€ä€", 5, 0, "ä€..."},
        {"ab", 1, 5, "..."},          {"a\xED\xA0\x80", 4, 0, "???"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(mathValueOmit(c.text, c.width, c.cut), c.result) << c.text;
}
