#pragma once
#include <climits>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

// What the game's texts need beyond std::string. They are UTF-8: here positions and counts are characters, and a
// text ends where it stops being UTF-8. `format` stands in Base/Format.h.
namespace SSString {

int length(std::string_view text);
int at(std::string_view text, int position); // the character's lowest 16 bits; 0 when there is none
std::string substr(std::string_view text, int position, int count = INT_MAX);
int find(std::string_view text, std::string_view piece, int start = 0); // -1: not from there on, or empty
int rfind(std::string_view text, std::string_view piece, int start = 0);
void erase(std::string& text, int position, int count = INT_MAX);
void insert(std::string& text, int position, std::string_view piece);
void push_back(std::string& text, uint32_t codePoint);
std::u16string c_wstr(std::string_view text, int mostCount = INT_MAX); // each character's lowest 16 bits

// Only the letters A to Z.
std::string getLower(std::string text);
std::string getUpper(std::string text);
bool beginsWith(std::string_view text, std::string_view piece); // in any case; std::string has the exact form
bool endsWith(std::string_view text, std::string_view piece);

std::string repeat(std::string_view text, int times);
std::string strip(std::string_view text, std::string_view bytes = "\t\n\r ");
std::string replace(std::string text, std::string_view from, std::string_view to); // all of them
uint32_t getHashCode(std::string_view text);

// As far as there are digits; 0 when there are none. What is too large stops at the limit of the type.
int toInteger(std::string_view text);
int64_t toInteger64(std::string_view text);
uint64_t toUInteger64(std::string_view text);
unsigned long toLongFormRadix(const std::string& text, int radix); // 16 takes "0xFF", too
float toFloat(const std::string& text);
double toDouble(const std::string& text);

// "a;;b" has three parts, "" none. Behind the last of `mostCuts` separators the rest stays whole.
void splitTo(
    std::string_view text, const std::function<void(std::string_view)>& part, char separator,
    int mostCuts = INT_MAX);
void splitTo(std::string_view text, std::vector<std::string>& parts, char separator, int mostCuts = INT_MAX);
void splitTo(std::string_view text, std::vector<int>& parts, char separator, int mostCuts = INT_MAX);
void splitTo(std::string_view text, std::vector<int64_t>& parts, char separator, int mostCuts = INT_MAX);

} // namespace SSString
