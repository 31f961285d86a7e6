#pragma once
#include <string>
#include <string_view>

// What a reader takes for one character may be several letters: one with its marks, or an emoji with its colour and all
// that is joined to it.
bool continues(std::u32string_view text, size_t at);         // that letter belongs to the character before it
size_t characterEnd(std::u32string_view text, size_t at);    // of the one that begins there
size_t characterBegin(std::u32string_view text, size_t end); // of the one that ends there

bool isMark(char32_t letter);      // it hangs on the letter before it
bool isInvisible(char32_t letter); // controls, joiners, direction marks
bool isTypeable(char32_t letter);  // the rest, and the joiners that words and emojis need

// In UTF-8, with those of Arabic and Persian keyboards as 0 to 9.
std::string withPlainDigits(const std::string& text);
