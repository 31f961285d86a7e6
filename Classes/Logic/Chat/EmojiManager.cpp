#include "Logic/Chat/EmojiManager.h"

#include "Logic/Store/CGiftPackManager.h"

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

bool EmojiManager::isEmojiLocked(int number)
{
    const auto* emoji = getEmojiConfig(number);
    return emoji && emoji->GiftID && !CGiftPackManager::singleton().isEmojiEnabled(number);
}

bool EmojiManager::isEmojiSendEnable(std::string_view text)
{
    const int number = getEmojiID(text);
    return number <= 0 || (getEmojiConfig(number) && !isEmojiLocked(number));
}
