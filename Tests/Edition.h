#pragma once
#include <string>

// The sample is small, short and tidy. What a larger edition looks like is made from it here.

// A file of texts with words 40 % longer, in any language.
std::string withLongerWords(const std::string& xml);
