#pragma once
#include "Engine/Widgets/RichText.h"

class Text;

// A rich text filled from the game's own markup.
class BBRichText : public RichText {
public:
    void takePlaceOf(const Text& label); // with its name, place, size, style and layout text
};
