#pragma once
#include <string>

// The sample is small, short and tidy. A larger edition is made from it here, by a few rules, to see what the game makes of
// long words, levels up to 30, gaps, rows in another order, columns that are 0 in the sample, and functions that open late.

// A file of texts with words 40 % longer, in any language.
std::string withLongerWords(const std::string& xml);

// A file as the larger edition has it. Names are those below "resource/".
std::string ofLargerEdition(const std::string& name, const std::string& content);
