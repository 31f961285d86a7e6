#pragma once
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8; letters are Unicode's code points. A broken byte becomes U+FFFD, never an error.
std::u32string toLetters(std::string_view utf8);
std::string toUtf8(std::u32string_view letters);
size_t countLetters(std::string_view utf8);
std::string firstLetters(std::string_view utf8, size_t count);
std::string cutToBytes(std::string utf8, size_t most); // whole letters only

// A run of Latin letters, a run of digits, or any other single character is one token.
std::vector<std::string> tokenize(std::string_view utf8);
