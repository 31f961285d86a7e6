/*
 * Puts a table of texts through readNumber and compares the value, the characters left over and
 * the error code, with a decimal comma locale asked for during the table so that a reader
 * following the C locale would fail.
 */
#include "Engine/Core/Number.h"

#include <gtest/gtest.h>

#include <clocale>
#include <string_view>

TEST(Number, IsReadAsItIsWrittenInEveryLanguage)
{
    const struct {
        std::string_view text;
        double value;    // -1: stays as it was
        size_t unread;   // characters that are left
        std::errc error; // none, if not given
    } cases[] = {
        {"0", 0, 0},
        {"12.5px", 12.5, 2},
        {"-.25", -0.25, 0},
        {"7.", 7, 0},
        {"1.2.3", 1.2, 2},
        {"3e", 3, 1},
        {"25e-1", 2.5, 0},
        {"0.1000000000000000055", 0.1, 0},
        {"1234567890123456.7", 1234567890123456.7, 0},
        {"0.00000000000000000000000012", 1.2e-25, 0},
        {"1e-99999999999", 0, 0},
        {"1,5", 1, 2},
        {"", -1, 0, std::errc::invalid_argument},
        {"-.", -1, 2, std::errc::invalid_argument},
        {"nan", -1, 3, std::errc::invalid_argument},
        {" 1", -1, 2, std::errc::invalid_argument},
        {"1e400", -1, 0, std::errc::result_out_of_range},
    };
    std::setlocale(LC_ALL, "de_DE.UTF-8"); // if it is there
    for (const auto& c : cases) {
        // No text in the table spells -1, so a reader that writes to its target in spite of an
        // error is caught.
        double value = -1;
        const char* const end = c.text.data() + c.text.size();
        const auto [after, error] = readNumber(c.text.data(), end, value);
        EXPECT_EQ(value, c.value) << c.text;
        EXPECT_EQ(size_t(end - after), c.unread) << c.text;
        EXPECT_EQ(error, c.error) << c.text;
    }
    std::setlocale(LC_ALL, "C");
    float small = 1;
    constexpr std::string_view kTooLarge = "1e39";
    // A double could hold 1e39, but the largest float is about 3.4e38: the type of the target sets
    // the range.
    EXPECT_EQ(readNumber(kTooLarge.begin(), kTooLarge.end(), small).ec, std::errc::result_out_of_range);
    EXPECT_EQ(small, 1);
}
