#pragma once
#include <cstdint>
#include <string>

inline constexpr int64_t kMinuteSec = 60, kHourSec = 60 * kMinuteSec, kDaySec = 24 * kHourSec,
                         kWeekSec = 7 * kDaySec;

// Dates, from seconds since 1970
std::string FormateDate(int64_t time);   // 2026-01-31 18:05:00, as FormateDateMin, Day and Hour in local time
std::string FormateGmDate(int64_t time); // the same in UTC
std::string FormateDateMin(int64_t time);     // 2026-01-31 18:05
std::string FormateDateDay(int64_t time);     // 2026-01-31
std::string FormateDateHour(int64_t time);    // 18:05
std::string FormateDateFromNow(int64_t time); // "3 hours ago" by the server's time; from a day on 01-31

// Durations
enum class E_FormateTimeType { Days, Hours, Minutes, Seconds };   // the smallest unit shown
std::string FormatTime(unsigned seconds, E_FormateTimeType type); // 1d 02h 03m 04s, rounded up
std::string FormatTimeString(int64_t seconds, unsigned parts);    // 1D 02:03, at most that many numbers
std::string FormateDateTime(unsigned seconds);                    // 1D 02:03:04
std::string FormateTimeTrim(unsigned seconds, unsigned char mostParts = 0); // 1d2h03m04s; 0: all parts

// The text of an id in the player's language. The text tables put their own function here.
extern std::string (*findLocalText)(const std::string& id);

// Units as words of the player's language instead of letters.
extern bool g_bInChina;
void setToolInChina(bool on);
