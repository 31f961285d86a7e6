#include "Logic/Chat/EmojiManager.h"

#include <charconv>

int EmojiManager::getEmojiID(std::string_view text)
{
    static constexpr std::string_view kBegin = "[chat_face]_";
    if (!text.starts_with(kBegin)) return 0;
    text.remove_prefix(kBegin.size());
    int number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return number;
}
