/*
 * Reads decimal fractions independently of the language setting. readNumber gathers the
 * significant digits and a power of ten, and valueOf combines them. The float overload goes
 * through the double one. On failure the caller's value stays untouched.
 */
#include "Engine/Core/Number.h"

#include <algorithm>
#include <cfloat>
#include <cmath>
#include <cstdint>
#include <cstdlib>
#include <iterator>

static constexpr double kPowers[] = {1,    1e1,  1e2,  1e3,  1e4,  1e5,  1e6,  1e7,  1e8,  1e9,  1e10, 1e11,
                                     1e12, 1e13, 1e14, 1e15, 1e16, 1e17, 1e18, 1e19, 1e20, 1e21, 1e22};

// The value of digits without a point, times a power of ten.
static double valueOf(char* digits, int count, int exponent)
{
    // Up to 15 digits fit a double exactly, and so do the powers up to 1e22, so the single
    // operation rounds once: "12.5" is 125 / 10.
    if (count <= 15 && std::abs(exponent) < int(std::size(kPowers))) { // both are exact
        int64_t whole = 0;
        for (int i = 0; i < count; ++i)
            whole = whole * 10 + (digits[i] - '0');
        return exponent < 0 ? double(whole) / kPowers[-exponent] : double(whole) * kPowers[exponent];
    }
    digits[count] = 'e';
    *std::to_chars(digits + count + 1, digits + count + 12, exponent).ptr = '\0';
    return std::strtod(digits, nullptr); // it would look for the language's own point
}

// Accepts a minus but no leading plus. The end is checked before a character is read, so the text
// needs no terminator.
std::from_chars_result readNumber(const char* const begin, const char* const end, double& value)
{
    constexpr int kMostDigits = 20; // more change nothing
    char digits[kMostDigits + 13];
    int count = 0, exponent = 0;
    const auto isDigit = [end](const char* c) { return c != end && *c >= '0' && *c <= '9'; };
    const char* at = begin;
    const bool isNegative = at != end && *at == '-';
    at += isNegative;
    bool hasDigits = false, hasPoint = false;
    for (; isDigit(at) || (at != end && *at == '.' && !hasPoint); ++at) {
        if (*at == '.') {
            hasPoint = true;
            continue;
        }
        hasDigits = true;
        if (count == kMostDigits) {
            // A dropped digit before the point still makes the number ten times larger; one after
            // it changes nothing.
            exponent += !hasPoint;
            continue;
        }
        // Zeros after the point count although they are not stored: "0.05" becomes the digit 5
        // with exponent -2.
        exponent -= hasPoint;
        if (count || *at != '0') digits[count++] = *at;
    }
    if (!hasDigits) return {begin, std::errc::invalid_argument};
    if (at != end && (*at == 'e' || *at == 'E')) {
        const char* from = at + 1;
        const bool isSmall = from != end && *from == '-';
        if (from != end && (*from == '-' || *from == '+')) ++from;
        // An "e" without digits is left unread: "2em" gives 2 and stops at the "e".
        if (isDigit(from)) {
            // from_chars leaves this as it is when the exponent overflows an int. The cap also
            // keeps the sum below from overflowing.
            int power = 9999;
            at = std::from_chars(from, end, power).ptr;
            power = std::min(power, 9999);
            exponent += isSmall ? -power : power;
        }
    }
    // Zero stays zero whatever the exponent, as in "0e999".
    const double number = count ? valueOf(digits, count, exponent) : 0;
    if (std::isinf(number)) return {at, std::errc::result_out_of_range};
    value = isNegative ? -number : number;
    return {at, std::errc{}};
}

std::from_chars_result readNumber(const char* at, const char* end, float& value)
{
    double exact = value;
    auto result = readNumber(at, end, exact);
    // 1e39 fits a double but not a float, so it is out of range here.
    if (std::abs(exact) > FLT_MAX)
        result.ec = std::errc::result_out_of_range;
    else if (result.ec == std::errc{})
        value = float(exact);
    return result;
}
