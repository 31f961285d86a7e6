#pragma once
#include <charconv>

// std::from_chars, for fractions as well: the phones' library can't read them. They have a point in every language.
template <class Whole>
std::from_chars_result readNumber(const char* at, const char* end, Whole& value)
{
    return std::from_chars(at, end, value);
}
std::from_chars_result readNumber(const char* at, const char* end, float& value);
std::from_chars_result readNumber(const char* at, const char* end, double& value);
