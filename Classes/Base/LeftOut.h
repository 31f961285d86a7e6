#pragma once
#include <string>
#include <string_view>

// Tests set it, to learn of values that a text has no place for: the player isn't told what the game knows.
inline void (*onValueLeftOut)(std::string_view text, const std::string& value) = nullptr;
