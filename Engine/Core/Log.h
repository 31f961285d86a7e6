#pragma once
#include <string>

// The engine's own log: one line to standard error, or to whoever listens (tests).
[[gnu::format(printf, 1, 2)]] void logLine(const char* format, ...);
void setLogListener(void (*listener)(const std::string& line)); // null: standard error
