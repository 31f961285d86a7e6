#pragma once
#include "Config/Text.h"

// A text whose values may bring markup of the game's own, such as a description in the style of another text. All other
// values are taken for what a player wrote, whose brackets are none.
TextInfo fillMarkup(const std::string& id, const std::vector<TextValue>& values);
