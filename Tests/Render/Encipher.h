/*
 * Turns a plain body into an enciphered file for the tests: the body is xored with the key, its
 * ends are reordered, and a head with size, mode and check sum goes before it. Key, orders and
 * paddings are read from the mode by Encryption::KeyMode.
 */
#pragma once
#include "Render/Encryption.h"

// The counterpart of the game's decoder, as the tool that packs its files has it.
inline std::string encipher(std::string body, uint32_t mode)
{
    using Mode = Encryption::KeyMode;
    Mode how;
    how.parseMode(mode);
    const size_t size = body.size();
    for (size_t i = 0; i < size && !how.key.empty(); ++i)
        body[i] = char(body[i] ^ how.key[i % how.key.size()]);
    // Byte i of the stretch moves to place order[i].
    const auto reorder = [&](size_t begin, Encryption::Order order) {
        const std::string before = body;
        for (size_t i = 0; i < order.size(); ++i)
            body[begin + order[i]] = before[begin + i];
    };
    const bool hasHead = how.headOrder.size() < size;
    const size_t rest = size - (hasHead ? how.headOrder.size() : 0);
    // The tail is reordered only where it cannot reach into the head.
    if (how.tailOrder.size() < rest) reorder(size - how.tailOrder.size(), how.tailOrder);
    if (hasHead) reorder(0, how.headOrder);

    std::string head = Encryption::kMagic;
    for (const uint32_t word : {uint32_t(size), mode})
        for (int byte = 0; byte < 4; ++byte)
            head += char(word >> 8 * byte);
    head += {char(Encryption::kMarker[0]), char(Encryption::kMarker[1]), 0, 0, 0};
    uint8_t sum = 0;
    for (const char byte : head)
        sum = uint8_t(sum + uint8_t(byte));
    // Makes all bytes of the head add up to kCheckSum, modulo 256.
    head.back() = char(Encryption::kCheckSum - sum);

    // The last two filler bytes carry two letters of the key, if it is long enough.
    const auto padding = [&](size_t length, bool hasKey, size_t first, size_t second) {
        std::string filler(length, '#');
        if (!hasKey || !length || second >= how.key.size()) return filler;
        filler[length - 2] = how.key[first];
        filler[length - 1] = how.key[second];
        return filler;
    };
    return head + padding(how.headPadding, how.headKeyFlag, 3, 5) + body +
        padding(how.tailPadding, how.tailKeyFlag, 2, 4);
}
