/*
 * Builds the list with its opening bracket included, so that no values leave the bare id.
 */
#include "Config/MissingText.h"

std::string showIdAndValues(const std::string& id, const std::vector<TextValue>& values)
{
    std::string text;
    for (const auto& value : values)
        text += (text.empty() ? "(" : ", ") + value.text;
    return text.empty() ? id : id + text + ')';
}
