#pragma once
#include "Engine/Widgets/TextField.h"

#include <string>
#include <vector>

// Fields for typing, as layouts name them. Screens write `ui.input("m_pTextFieldName")`.

// The placeholder is the text of the layout's id. The style is the one that the layout's custom property names
// ("fontStyle:3"). Languages that are written from the right begin there.
void setUpInput(TextField& field);
// of the client's table; one that it lacks: nothing
void applyTextInputFontStyle(int style, TextField& field);

// What the designer wrote into a node's custom property: "a:1;fontStyle:3".
std::vector<std::string> getObjectExtensionData(const Node* node);
int getFontStyleFromExtensionData(const Node* node); // -1: it names none

// A field for a number: empty once its keyboard opens, with the old number again when nothing was typed, or with 0.
// `typed` hears the number after each letter, and when the keyboard closes; the least one that it writes is seen then.
enum class LeftEmpty { OldNumber, Zero };
void typeNumber(
    TextField& field, std::function<void(int64_t number)> typed = {}, LeftEmpty empty = LeftEmpty::OldNumber);

// More is refused.
void limitBytes(TextField& field, size_t most, std::function<void()> onChange = {});
// What a counter says of such a field: an Arabic letter takes two bytes, and nobody expects to lose two by one.
int lettersLeft(const std::string& text, size_t mostBytes);
