/*
 * Handles UTF-8 text by characters. sizeOfFirst checks and measures one character, byteOf walks
 * with it from the begin to turn a position into a byte offset, and the functions that take
 * positions then work on the bytes there; a loop over positions therefore walks the text again
 * each time. Found offsets are turned back into positions with length. Whole numbers are read by
 * toNumber, and the splitTo overloads for lists pass through the one with a callback.
 */
#include "Base/SSString.h"

#include "Engine/Core/Number.h"

#include <algorithm>
#include <charconv>
#include <cstdlib>
#include <limits>

namespace {

// Bytes of the character at the begin of a text; 0 when it ends there, or is no UTF-8.
size_t sizeOfFirst(std::string_view text)
{
    if (text.empty()) return 0;
    const uint8_t lead = text[0];
    size_t size = 1;
    // 128 to 193 can't begin a character: they are continuation bytes or overlong forms of ASCII.
    // Up to 253, the old forms of five and six bytes are accepted.
    if (lead == 0 || (lead >= 128 && lead < 194) || lead > 253) return 0;
    // Counts the one bits behind the highest: 0xE2 is 11100010, so two more are added and the size
    // is 3.
    for (uint8_t bit = 0x80 >> 1; lead >= 194 && lead & bit; bit >>= 1)
        ++size;
    if (size > text.size()) return 0;
    for (size_t i = 1; i < size; ++i)
        if ((text[i] & 0xC0) != 0x80) return 0;
    return size;
}

size_t byteOf(std::string_view text, int position)
{
    size_t byte = 0;
    // A position beyond the last character gives the offset where the valid text ends, a negative
    // one gives 0.
    for (size_t size; position > 0 && (size = sizeOfFirst(text.substr(byte))); --position)
        byte += size;
    return byte;
}

char lowerCase(char c)
{
    return c >= 'A' && c <= 'Z' ? char(c + 32) : c;
}
char upperCase(char c)
{
    return c >= 'a' && c <= 'z' ? char(c - 32) : c;
}
bool sameLetters(std::string_view a, std::string_view b)
{
    return std::ranges::equal(a, b, {}, lowerCase, lowerCase);
}

template <class T>
T toNumber(std::string_view text)
{
    // For a text of blanks alone the search answers npos, and the minimum keeps the removal within
    // the text.
    text.remove_prefix(std::min(text.find_first_not_of(" \t\n\v\f\r"), text.size()));
    // from_chars takes a minus for signed types, but no plus. When the number is out of range it
    // leaves `number` alone, so the sign must choose the limit. For unsigned types "-5" has no
    // digits and gives 0.
    const bool negative = text.starts_with('-');
    if (text.starts_with('+')) text.remove_prefix(1);
    T number = 0;
    if (std::from_chars(text.data(), text.data() + text.size(), number).ec == std::errc::result_out_of_range)
        return negative ? std::numeric_limits<T>::min() : std::numeric_limits<T>::max();
    return number;
}

} // namespace

int SSString::length(std::string_view text)
{
    int count = 0;
    for (size_t size; (size = sizeOfFirst(text)); text.remove_prefix(size))
        ++count;
    return count;
}

int SSString::at(std::string_view text, int position)
{
    text.remove_prefix(byteOf(text, position));
    const size_t size = sizeOfFirst(text);
    if (size < 2) return size ? text[0] : 0;
    // The mask removes the size bits of the first byte. For 0xE2 0x82 0xAC it is 0x0F, and the
    // code grows from 2 over 0x82 to 0x20AC.
    uint32_t code = uint8_t(text[0]) & (0x7F >> size);
    for (size_t i = 1; i < size; ++i)
        code = code << 6 | (text[i] & 0x3F);
    return uint16_t(code);
}

std::string SSString::substr(std::string_view text, int position, int count)
{
    text.remove_prefix(byteOf(text, position));
    // Without a count the rest is taken as bytes, even behind broken UTF-8; with one it ends
    // there.
    return std::string(text.substr(0, count == INT_MAX ? text.npos : byteOf(text, count)));
}

int SSString::find(std::string_view text, std::string_view piece, int start)
{
    const size_t found = piece.empty() ? text.npos : text.find(piece, byteOf(text, start));
    return found == text.npos ? -1 : length(text.substr(0, found));
}

int SSString::rfind(std::string_view text, std::string_view piece, int start)
{
    const size_t found = piece.empty() ? text.npos : text.rfind(piece);
    // Unlike in std::string, `start` is the lowest position allowed: the last occurrence counts if
    // it begins there or later.
    return found == text.npos || found < byteOf(text, start) ? -1 : length(text.substr(0, found));
}

void SSString::erase(std::string& text, int position, int count)
{
    const size_t begin = byteOf(text, position);
    text.erase(begin, count == INT_MAX ? text.npos : byteOf(std::string_view(text).substr(begin), count));
}

void SSString::insert(std::string& text, int position, std::string_view piece)
{
    text.insert(byteOf(text, position), piece);
}

void SSString::push_back(std::string& text, uint32_t codePoint)
{
    if (codePoint < 0x80) {
        text += char(codePoint);
        return;
    }
    int more = 1; // bytes behind the first
    // With `more` bytes behind the first there is room for 5 * more + 6 bits: 11, 16, 21, 26, 31.
    // 0x20AC needs 14, so two follow.
    while (more < 5 && codePoint >> (5 * more + 6))
        ++more;
    // Six bytes hold 31 bits; a larger value adds nothing.
    if (codePoint >> 31) return;
    // The shifted 0xFF00 supplies the size bits in its low byte: for 0x20AC that is 0xE0, and the
    // top bits 2 make it 0xE2.
    text += char(0xFF00 >> (more + 1) | codePoint >> 6 * more);
    while (more--)
        text += char(0x80 | (codePoint >> 6 * more & 0x3F));
}

std::u16string SSString::c_wstr(std::string_view text, int mostCount)
{
    std::u16string wide;
    for (size_t size; mostCount-- > 0 && (size = sizeOfFirst(text)); text.remove_prefix(size))
        wide += char16_t(at(text, 0));
    return wide;
}

std::string SSString::getLower(std::string text)
{
    std::ranges::transform(text, text.begin(), lowerCase);
    return text;
}

std::string SSString::getUpper(std::string text)
{
    std::ranges::transform(text, text.begin(), upperCase);
    return text;
}

bool SSString::beginsWith(std::string_view text, std::string_view piece)
{
    return text.size() >= piece.size() && sameLetters(text.substr(0, piece.size()), piece);
}

bool SSString::endsWith(std::string_view text, std::string_view piece)
{
    return text.size() >= piece.size() && sameLetters(text.substr(text.size() - piece.size()), piece);
}

std::string SSString::repeat(std::string_view text, int times)
{
    std::string all;
    while (times-- > 0)
        all += text;
    return all;
}

std::string SSString::strip(std::string_view text, std::string_view bytes)
{
    text.remove_prefix(std::min(text.find_first_not_of(bytes), text.size()));
    // If nothing is left, the search answers npos, and npos + 1 wraps to 0, an empty text.
    return std::string(text.substr(0, text.find_last_not_of(bytes) + 1));
}

std::string SSString::replace(std::string text, std::string_view from, std::string_view to)
{
    if (from.empty()) return text;
    // Goes on behind what was put in, so a `to` that contains `from` isn't replaced again.
    for (size_t at = 0; (at = text.find(from, at)) != text.npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

uint32_t SSString::getHashCode(std::string_view text)
{
    uint32_t hash = 0;
    // Unsigned bytes keep the hash alike whether char has a sign or not. It wraps at 32 bits; "ab"
    // gives 97 * 19938 + 98 = 1934084.
    for (uint8_t byte : text)
        hash = hash * 19'938 + byte;
    return hash;
}

int SSString::toInteger(std::string_view text)
{
    return toNumber<int>(text);
}

int64_t SSString::toInteger64(std::string_view text)
{
    return toNumber<int64_t>(text);
}

uint64_t SSString::toUInteger64(std::string_view text)
{
    return toNumber<uint64_t>(text);
}

unsigned long SSString::toLongFormRadix(const std::string& text, int radix)
{
    return std::strtoul(text.c_str(), nullptr, radix);
}

float SSString::toFloat(const std::string& text)
{
    return float(toDouble(text));
}

double SSString::toDouble(const std::string& text)
{
    const size_t blanks = text.find_first_not_of(" \t\r\n");
    double number = 0;
    if (blanks != text.npos)
        readNumber(text.data() + blanks + (text[blanks] == '+'), text.data() + text.size(), number);
    return number;
}

void SSString::splitTo(
    std::string_view text, const std::function<void(std::string_view)>& part, char separator, int mostCuts)
{
    if (text.empty()) return;
    mostCuts = std::max(mostCuts, 1);
    // One cut makes "a" and "b;c" of "a;b;c". The rest is handed over behind the loop even when
    // empty, so "a;" has two parts.
    for (size_t end; mostCuts-- && (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        part(text.substr(0, end));
    part(text);
}

void SSString::splitTo(std::string_view text, std::vector<std::string>& parts, char separator, int mostCuts)
{
    // Parts are added behind those already in the list; callers that want only the new ones clear
    // it first.
    splitTo(
        text, [&](std::string_view part) { parts.emplace_back(part); }, separator, mostCuts);
}

void SSString::splitTo(std::string_view text, std::vector<int>& parts, char separator, int mostCuts)
{
    splitTo(
        text, [&](std::string_view part) { parts.push_back(toInteger(part)); }, separator, mostCuts);
}

void SSString::splitTo(std::string_view text, std::vector<int64_t>& parts, char separator, int mostCuts)
{
    splitTo(
        text, [&](std::string_view part) { parts.push_back(toInteger64(part)); }, separator, mostCuts);
}
