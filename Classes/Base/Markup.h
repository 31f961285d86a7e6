#pragma once
#include <string>

// A player's words are data: in a text with markup, their brackets are none.
std::string escapeMarkup(const std::string& words);
// Such a text where a plain label shows it.
std::string unescapeMarkup(const std::string& text);
