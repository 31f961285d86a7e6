#pragma once
#include <cstdint>
#include <cstdio>
#include <ctime>
#include <string>

// A date of an event's table, "2026-01-31 18:05:00" in UTC, in seconds. 0: it is none.
inline int64_t parseDateTime(const std::string& text)
{
    std::tm date{};
    const int found = std::sscanf(
        text.c_str(), "%d-%d-%d %d:%d:%d", &date.tm_year, &date.tm_mon, &date.tm_mday, &date.tm_hour,
        &date.tm_min, &date.tm_sec);
    date.tm_year -= 1900;
    --date.tm_mon;
    return found == 6 ? timegm(&date) : 0;
}
