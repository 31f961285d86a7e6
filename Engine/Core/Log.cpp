/*
 * Formats a line in full, whatever its length, and passes it to the listener or to standard error.
 */
#include "Engine/Core/Log.h"

#include <atomic>
#include <cstdarg>
#include <cstdio>

static std::atomic<void (*)(const std::string&)> s_listener{nullptr};

void setLogListener(void (*listener)(const std::string&))
{
    s_listener = listener;
}

void logLine(const char* format, ...)
{
    std::va_list arguments, again;
    va_start(arguments, format);
    // The measuring pass uses up its argument list, so the writing pass needs a copy.
    va_copy(again, arguments);
    const int length = std::vsnprintf(nullptr, 0, format, arguments);
    va_end(arguments);
    // A formatting error gives an empty line.
    std::string line(length < 0 ? 0 : size_t(length), 0);
    std::vsnprintf(line.data(), line.size() + 1, format, again);
    va_end(again);
    if (const auto listener = s_listener.load())
        listener(line);
    else
        std::fprintf(stderr, "%s\n", line.c_str());
}
