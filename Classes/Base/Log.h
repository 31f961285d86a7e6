#pragma once

// The game's own log. It is silent in this edition; the compiler still checks what would be written.
[[gnu::format(printf, 1, 2)]] inline void LOG_SERIOUS(const char*, ...) {}
[[gnu::format(printf, 1, 2)]] inline void LOG_ERROR(const char*, ...) {}
[[gnu::format(printf, 1, 2)]] inline void LOG_WARNING(const char*, ...) {}
[[gnu::format(printf, 1, 2)]] inline void LOG_INFO(const char*, ...) {}
