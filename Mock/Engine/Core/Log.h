#pragma once
#include <cstdarg>
#include <cstdio>
#include <string>

inline void (*logListener)(const std::string& line) = nullptr;
inline void setLogListener(void (*listener)(const std::string& line))
{
    logListener = listener;
}
[[gnu::format(printf, 1, 2)]] inline void logLine(const char* format, ...)
{
    char line[2000];
    va_list values;
    va_start(values, format);
    std::vsnprintf(line, sizeof line, format, values);
    va_end(values);
    logListener ? logListener(line) : void(std::fprintf(stderr, "%s\n", line));
}
