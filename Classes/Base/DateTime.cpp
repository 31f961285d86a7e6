/*
 * Turns seconds into text: dates go through date() and strftime, durations are divided into days,
 * hours, minutes and seconds. The units come from unit(), as letters or as words from
 * findLocalText. With g_bInChina set, these are the words that setToolInChina stored in s_words,
 * so findLocalText has to be in place before that call. Until it is replaced, findLocalText
 * returns the id itself.
 */
#include "Base/DateTime.h"

#include "Base/Format.h"
#include "Base/SSTimer.h"
#include "Engine/Text/TextStyle.h"

#include <algorithm>
#include <ctime>

std::string (*findLocalText)(const std::string& id) = [](const std::string& id) { return id; };
bool g_bInChina = false;

struct STR_TIME {
    std::string day, hour, minute, second;
};
static STR_TIME s_words;

static STR_TIME findWords()
{
    return {
        findLocalText("ui_time_1"), findLocalText("ui_time_2"), findLocalText("ui_time_3"),
        findLocalText("ui_time_4")};
}

// The member pointer picks the word that stands for the letter. A space at the end of the letter,
// as in "D ", is kept behind the word in right-to-left text, but not behind the stored words.
static std::string unit(std::string STR_TIME::*word, std::string_view letter)
{
    if (g_bInChina) return s_words.*word;
    if (!textDirection().rightToLeft) return std::string(letter);
    return findWords().*word + (letter.ends_with(' ') ? " " : ""); // Latin letters would turn the line round
}

void setToolInChina(bool on)
{
    g_bInChina = on;
    // The words are looked up only here, so after a change of language this has to be called
    // again.
    if (on) s_words = findWords();
}

static std::string date(int64_t time, const char* format, tm* (*convert)(const time_t*, tm*) )
{
    const time_t seconds = time;
    tm parts;
    char text[64];
    // A time that does not convert to a calendar date gives an empty text.
    if (!convert(&seconds, &parts)) return {};
    // strftime returns the length it wrote. The longest format here needs 19 characters for a year
    // of four digits.
    return {text, std::strftime(text, sizeof text, format, &parts)};
}

std::string FormateDate(int64_t time)
{
    return date(time, "%Y-%m-%d %H:%M:%S", localtime_r);
}

std::string FormateGmDate(int64_t time)
{
    return date(time, "%Y-%m-%d %H:%M:%S", gmtime_r);
}

std::string FormateDateMin(int64_t time)
{
    return date(time, "%Y-%m-%d %H:%M", localtime_r);
}

std::string FormateDateDay(int64_t time)
{
    return date(time, "%Y-%m-%d", localtime_r);
}

std::string FormateDateHour(int64_t time)
{
    return date(time, "%H:%M", localtime_r);
}

std::string FormateDateFromNow(int64_t time)
{
    const int64_t age = SSTimer::getServerTime() - time;
    // The date is in UTC here, unlike that of FormateDateDay.
    if (age >= kDaySec) return date(time, "%m-%d", gmtime_r);
    // Times ahead of the server's have a negative age and end up here too.
    if (age < kMinuteSec) return findLocalText("mail_list_time_now");
    if (age >= kHourSec) return SSString::format(findLocalText("mail_list_time_1h"), age / kHourSec);
    const int64_t minutes = age / kMinuteSec; // a text may name them, or round them to its step
    // An age of 700 seconds is 11 minutes: the text is "mail_list_time_10m", and the number passed
    // to it is 11.
    const char* step = minutes >= 30 ? "30m" : minutes >= 10 ? "10m" : minutes >= 5 ? "5m" : "1m";
    return SSString::format(findLocalText(std::string("mail_list_time_") + step), minutes);
}

static std::string twoDigits(int64_t number)
{
    return (number < 10 ? "0" : "") + std::to_string(number);
}

std::string FormatTime(unsigned seconds, E_FormateTimeType type)
{
    constexpr int steps[] = {kDaySec, kHourSec, kMinuteSec, 1};
    // The enum's order is the index into steps. With Minutes, 61 seconds become (61 + 59) / 60 *
    // 60 = 120 and show as 02m.
    const int64_t step = steps[int(type)], s = (seconds + step - 1) / step * step;
    // Nothing left gives an empty text, except with Seconds, where it is 00s.
    if (!s && type != E_FormateTimeType::Seconds) return {};

    std::string text;
    const auto add = [&](const std::string& number, const std::string& word) {
        text += (text.empty() ? "" : " ") + number + word;
    };
    if (s >= kDaySec) add(std::to_string(s / kDaySec), unit(&STR_TIME::day, "d"));
    // Compares the whole duration, not the hours alone, so a full day shows as 1d 00h.
    if (type >= E_FormateTimeType::Hours && s >= kHourSec)
        add(twoDigits(s / kHourSec % 24), unit(&STR_TIME::hour, "h"));
    if (type >= E_FormateTimeType::Minutes && s >= kMinuteSec)
        add(twoDigits(s / kMinuteSec % 60), unit(&STR_TIME::minute, "m"));
    if (type == E_FormateTimeType::Seconds) add(twoDigits(s % 60), unit(&STR_TIME::second, "s"));
    return text;
}

std::string FormatTimeString(int64_t seconds, unsigned parts)
{
    if (!parts) return {};
    seconds = std::max<int64_t>(seconds, 0); // what is over shows as 0
    std::string text;
    if (const int64_t days = seconds / kDaySec) {
        text = std::to_string(days);
        // Days use up one of the parts. 93,784 seconds give 1D 02:03 with three parts, but a bare
        // 1 with one, as the unit is only added when a clock follows.
        if (!--parts) return text;
        text += unit(&STR_TIME::day, "D ");
    }
    text += twoDigits(seconds / kHourSec % 24);
    if (parts > 1) text += ':' + twoDigits(seconds / kMinuteSec % 60);
    if (parts > 2) text += ':' + twoDigits(seconds % 60);
    return text;
}

std::string FormateDateTime(unsigned seconds)
{
    const std::string clock = clockText(seconds % kDaySec);
    // Below a day there is no leading 0D.
    if (seconds < kDaySec) return clock;
    return std::to_string(seconds / kDaySec) + unit(&STR_TIME::day, "D") + ' ' + clock;
}

std::string FormateTimeTrim(unsigned seconds, unsigned char mostParts)
{
    const struct {
        int64_t length, number;
        int digits;
        std::string word;
    } all[] = {
        {kDaySec, seconds / kDaySec, 1, unit(&STR_TIME::day, "d")},
        {kHourSec, seconds / kHourSec % 24, 1, unit(&STR_TIME::hour, "h")},
        {kMinuteSec, seconds / kMinuteSec % 60, 2, unit(&STR_TIME::minute, "m")},
        {0, seconds % 60, 2, unit(&STR_TIME::second, "s")},
    };
    std::string text;
    int written = 0;
    for (const auto& part : all) {
        // Units longer than the whole duration are left out. Seconds have the length 0 and so pass
        // even for 0, which gives 00s. What mostParts cuts off is not rounded: 119 seconds with
        // one part are 01m.
        if (seconds < part.length || (mostParts && written == mostParts)) continue;
        // Days and hours have no leading zero, but a zero between other parts is written as 00:
        // 86,405 seconds give 1d00h00m05s.
        text += (part.digits == 2 || !part.number ? twoDigits(part.number) : std::to_string(part.number));
        text += part.word;
        ++written;
    }
    return text;
}
