/*
 * Checks the filters for forbidden words in chat texts and names. The fixture puts the word lists
 * into the memory files before a filter singleton is first used, and ends the singletons
 * afterwards so that each test loads its lists anew. Entries without a word, or with an empty one,
 * are among the lists and must match nothing.
 */
#include "Base/WordFilters.h"

#include "Engine/Core/Files.h"

#include <gtest/gtest.h>

namespace {
class WordFilters : public testing::Test {
protected:
    WordFilters()
    {
        memoryFiles() = {
            {"resource/xml/Illegality.xml",
             R"(<a><X X="abc"/><X X="ab" W="cable"/><X X="bad" W="badge"/><X X="schändlich"/><X/></a>)"},
            {"resource/xml/Illegality_en.xml", R"(<a><X X="foo"/><X X="foobar"/><X X="88"/></a>)"},
            {"resource/xml/name.xml", R"(<a><X X="ab"/><X X="b"/><X X=""/></a>)"},
            {"resource/xml/league_short_name.xml", R"(<a><Head><List name_Illegality="GM"/></Head></a>)"},
        };
    }
    ~WordFilters() override
    {
        memoryFiles().clear();
        Singles::endAll();
    }
};
} // namespace

TEST_F(WordFilters, ForbiddenWordsBecomeAsterisks)
{
    // W names a longer word that protects its part: badge keeps bad. Words from the English list
    // match as whole words, with letters and digits separate, so both halves of foo88 are hidden
    // but 188 is not. Asterisks count bytes: the umlaut takes two, which makes 11.
    const struct {
        const char *name, *text, *result;
    } cases[] = {
        {"nothing", "a fine day", "a fine day"},
        {"the shorter word covers the longer", "abcd", "**cd"},
        {"an allowed word protects", "a badge", "a badge"},
        {"the forbidden one alone", "a bad day", "a *** day"},
        {"an allowed word around it", "cable", "cable"},
        {"whole English words only", "foo, food, foobar!", "***, food, ******!"},
        {"whole numbers, too", "88, 188, foo88", "**, 188, *****"},
        {"each byte", "schändlich", "***********"},
        {"line breaks go", "line1\nline2\r", "line1line2"},
        {"a break does not hide a word", "b\nad", "***"},
    };
    const auto& words = CKeyWords::singleton();
    for (const auto& c : cases) {
        // Starting with true shows that the filter also resets the flag when nothing changed.
        // Removed line breaks count as a change.
        bool changed = true;
        EXPECT_EQ(words.filtrateKeywords(c.text, &changed), c.result) << c.name;
        EXPECT_EQ(changed, std::string(c.text) != c.result) << c.name;
    }
}

TEST_F(WordFilters, NamesHaveTheirOwnList)
{
    // Once the break is gone, ab and the following b are hidden; badge is not protected, as that
    // exception belongs to the other list.
    EXPECT_EQ(CNameFilterWords::singleton().filtrateKeywords("cab\nbadge"), "c***adge");
    // Blanks of many kinds are trimmed from both ends, but the invisible selector that belongs to
    // the heart must stay.
    const std::pair<const char*, const char*> typed[] = {
        {" \u3000 Wet\n Dogs\u00A0 ", "Wet Dogs"},
        {"\t\u2009\u3164\u2800 \u200D", ""},
        {" ❤️ ", "❤️"}};
    for (const auto& [name, clean] : typed)
        EXPECT_EQ(cleanName(name), clean) << name;
    // An asterisk alone makes a name refused, although no listed word is in it.
    const std::pair<const char*, bool> names[] = {{"Wet Dogs", true}, {"cab", false}, {"c**", false}};
    for (const auto& [name, isAllowed] : names)
        EXPECT_EQ(CNameFilterWords::singleton().allows(name), isAllowed) << name;
    EXPECT_TRUE(ShortNameFilterWords::singleton().hasIllegalityName("GM"));
    // Short names are compared as a whole, so a blank at the end is enough to differ.
    EXPECT_FALSE(ShortNameFilterWords::singleton().hasIllegalityName("GM "));
}

TEST_F(WordFilters, WithoutItsFileAFilterLetsAllPass)
{
    // The files must go before the singleton is first asked for, since it would otherwise have its
    // words already.
    memoryFiles().clear();
    EXPECT_EQ(CKeyWords::singleton().filtrateKeywords("bad"), "bad");
}
