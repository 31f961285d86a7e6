#pragma once
#include <string>

// A player's words are data: in a text with markup, their brackets are none.
std::string escapeMarkup(const std::string& words);
