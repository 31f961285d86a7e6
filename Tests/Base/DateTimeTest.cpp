/*
 * Checks the texts made from durations, dates and ages. Durations are compared in tables first
 * with the built-in letters and then with the language's own words, where a looked-up word shows
 * as its id. Ages are measured against the server time set in the test. The flags and the lookup
 * function are global, so each test puts back what it has changed.
 */
#include "Base/DateTime.h"

#include "Base/SSTimer.h"
#include "Engine/Text/TextStyle.h"

#include <gtest/gtest.h>

TEST(DateTime, Durations)
{
    using Type = E_FormateTimeType;
    const struct {
        std::string text, expected;
    } cases[] = {
        {FormatTime(90'061, Type::Seconds), "1d 01h 01m 01s"},
        {FormatTime(86'400, Type::Seconds), "1d 00h 00m 00s"},
        {FormatTime(59, Type::Seconds), "59s"},
        {FormatTime(60, Type::Seconds), "01m 00s"},
        {FormatTime(0, Type::Seconds), "00s"},
        {FormatTime(61, Type::Minutes), "02m"},
        {FormatTime(1, Type::Hours), "01h"},
        {FormatTime(1, Type::Days), "1d"},
        {FormatTime(0, Type::Days), ""},
        {FormatTime(UINT_MAX, Type::Days), "49711d"},
        {FormatTimeString(90'061, 3), "1D 01:01"},
        {FormatTimeString(3'661, 3), "01:01:01"},
        {FormatTimeString(3'661, 2), "01:01"},
        {FormatTimeString(90'061, 1), "1"},
        {FormatTimeString(3'661, 0), ""},
        {FormatTimeString(-5, 3), "00:00:00"},
        {FormateDateTime(3'661), "01:01:01"},
        {FormateDateTime(90'061), "1D 01:01:01"},
        {FormateTimeTrim(90'061), "1d1h01m01s"},
        {FormateTimeTrim(90'061, 2), "1d1h"},
        {FormateTimeTrim(3'700, 1), "1h"},
        {FormateTimeTrim(59), "59s"},
        {FormateTimeTrim(120), "02m00s"},
        {FormateTimeTrim(86'400), "1d00h00m00s"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(c.text, c.expected);
}

TEST(DateTime, WordsOfThePlayersLanguage)
{
    setToolInChina(true);
    EXPECT_EQ(FormatTime(3'600, E_FormateTimeType::Hours), "01ui_time_2");
    EXPECT_EQ(FormateDateTime(90'061), "1ui_time_1 01:01:01");
    setToolInChina(false);
    EXPECT_EQ(FormatTime(3'600, E_FormateTimeType::Hours), "01h");
    // A right-to-left language also takes its words from the lookup, without the flag set above.
    textDirection().rightToLeft = true;
    EXPECT_EQ(FormatTimeString(90'061, 3), "1ui_time_1 01:01");
    EXPECT_EQ(FormateTimeTrim(90'061, 2), "1ui_time_11ui_time_2");
    textDirection().rightToLeft = false;
}

TEST(DateTime, DatesAndAges)
{
    EXPECT_EQ(FormateGmDate(1'700'000'000), "2023-11-14 22:13:20");
    // Local time depends on the machine, so these texts are only compared with each other. The
    // first 16 characters reach as far as the minute.
    EXPECT_EQ(FormateDate(1'700'000'000).substr(0, 16), FormateDateMin(1'700'000'000));
    EXPECT_EQ(
        FormateDateDay(1'700'000'000) + ' ' + FormateDateHour(1'700'000'000), FormateDateMin(1'700'000'000));
    EXPECT_EQ(FormateGmDate(INT64_MAX), ""); // no such year

    const int64_t now = 1'700'000'000;
    SSTimer::singleton().initServerTime(now);
    // Only these two texts have a place for a number; every other id comes back unchanged.
    findLocalText = [](const std::string& id) {
        return id == "mail_list_time_1h" ? "{1} h" : id == "mail_list_time_10m" ? "{1} min" : id;
    };
    const struct {
        int64_t ageSec;
        const char* text;
    } cases[] = {
        {-100, "mail_list_time_now"},
        {59, "mail_list_time_now"},
        {60, "mail_list_time_1m"},
        {300, "mail_list_time_5m"},
        {600, "10 min"},
        {1'679, "27 min"},
        {1'800, "mail_list_time_30m"},
        {7'300, "2 h"},
        {86'400, "11-13"},
    };
    for (const auto& c : cases)
        EXPECT_EQ(FormateDateFromNow(now - c.ageSec), c.text) << c.ageSec;
    findLocalText = [](const std::string& id) { return id; };
    Singles::endAll();
}
