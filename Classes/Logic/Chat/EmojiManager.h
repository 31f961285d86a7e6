#pragma once
#include "Config/Mail.h"

#include <string_view>

// A chat line that is a single face: "[chat_face]_" and its number.
namespace EmojiManager {
int getEmojiID(std::string_view text); // 0: it is a text
inline const EmojiConfigInfo* getEmojiConfig(int number)
{
    return lookUp(CEmojiConfig::singleton().rows, number);
}
bool isEmojiLocked(int number);                // it comes with a gift pack that the player does not have
bool isEmojiSendEnable(std::string_view text); // any text that is no face, too
} // namespace EmojiManager
