#pragma once
#include "Config/Text.h"

// For `showMissingText`: a text without a row in the tables shows as its id and its values, "guild_help_helper(3, 6)".
std::string showIdAndValues(const std::string& id, const std::vector<TextValue>& values);
