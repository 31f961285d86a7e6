#pragma once
#include <string>

// A player's words are data: in a text with markup, their brackets are none. `formatText` sees to that for all values;
// it is needed only where words enter markup in another way. They show alike in every text, and twice does no harm.
std::string escapeMarkup(const std::string& words);
// Such a text where a plain label shows it.
std::string unescapeMarkup(const std::string& text);
