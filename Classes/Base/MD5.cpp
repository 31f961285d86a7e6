/*
 * Computes MD5 digests piece by piece. MD5Init sets the start state, MD5Update gathers bytes into
 * blocks of 64 and runs hashBlock on each full one, and MD5Final pads the message, copies the
 * state out and clears the context, which then needs MD5Init before it is used again. MD5Sum runs
 * the three in a row. Words and length are copied as they lie in memory, which gives the standard
 * digest on a little-endian machine.
 */
#include "Base/MD5.h"

#include <algorithm>
#include <bit>
#include <cstring>

namespace {

constexpr uint32_t kSines[64] = {
    0xd76aa478, 0xe8c7b756, 0x242070db, 0xc1bdceee, 0xf57c0faf, 0x4787c62a, 0xa8304613, 0xfd469501,
    0x698098d8, 0x8b44f7af, 0xffff5bb1, 0x895cd7be, 0x6b901122, 0xfd987193, 0xa679438e, 0x49b40821,
    0xf61e2562, 0xc040b340, 0x265e5a51, 0xe9b6c7aa, 0xd62f105d, 0x02441453, 0xd8a1e681, 0xe7d3fbc8,
    0x21e1cde6, 0xc33707d6, 0xf4d50d87, 0x455a14ed, 0xa9e3e905, 0xfcefa3f8, 0x676f02d9, 0x8d2a4c8a,
    0xfffa3942, 0x8771f681, 0x6d9d6122, 0xfde5380c, 0xa4beea44, 0x4bdecfa9, 0xf6bb4b60, 0xbebfbc70,
    0x289b7ec6, 0xeaa127fa, 0xd4ef3085, 0x04881d05, 0xd9d4d039, 0xe6db99e5, 0x1fa27cf8, 0xc4ac5665,
    0xf4292244, 0x432aff97, 0xab9423a7, 0xfc93a039, 0x655b59c3, 0x8f0ccc92, 0xffeff47d, 0x85845dd1,
    0x6fa87e4f, 0xfe2ce6e0, 0xa3014314, 0x4e0811a1, 0xf7537e82, 0xbd3af235, 0x2ad7d2bb, 0xeb86d391,
};
constexpr int kTurns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

void hashBlock(uint32_t (&state)[4], const uint8_t* block)
{
    uint32_t words[16];
    std::memcpy(words, block, sizeof words);
    auto [a, b, c, d] = state;
    for (int i = 0; i < 64; ++i) {
        const int round = i / 16;
        // Each round reads all 16 words in its own order: in the second, step 16 takes 81 % 16 = 1
        // and step 17 takes 86 % 16 = 6.
        const int word = (round == 0 ? i : round == 1 ? 5 * i + 1 : round == 2 ? 3 * i + 5 : 7 * i) % 16;
        const uint32_t mix = round == 0 ? (b & c) | (~b & d)
            : round == 1                ? (d & b) | (~d & c)
            : round == 2                ? b ^ c ^ d
                                        : c ^ (b | ~d);
        const uint32_t turned = b + std::rotl(a + mix + kSines[i] + words[word], kTurns[round][i % 4]);
        a = d, d = c, c = b, b = turned;
    }
    // Adding to the old state chains the blocks, so their order matters.
    state[0] += a, state[1] += b, state[2] += c, state[3] += d;
}

} // namespace

void base::MD5Init(MD5Context& context)
{
    context = {{0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476}, 0, {}};
}

void base::MD5Update(MD5Context& context, std::string_view bytes)
{
    // The bit count alone tells how many bytes wait in `pending`: after 70 bytes it is 560, which
    // leaves 6.
    size_t used = context.bitCount / 8 % 64;
    context.bitCount += bytes.size() * 8;
    while (!bytes.empty()) {
        const size_t count = std::min(bytes.size(), 64 - used);
        std::memcpy(context.pending + used, bytes.data(), count);
        bytes.remove_prefix(count);
        used += count;
        if (used < 64) return;
        hashBlock(context.state, context.pending);
        used = 0;
    }
}

void base::MD5Final(MD5Digest& digest, MD5Context& context)
{
    // Taken before the padding, because MD5Update counts those bytes, too.
    const uint64_t bitCount = context.bitCount;
    const size_t used = bitCount / 8 % 64;
    // Padding and the 8 bytes of length must end on a full block. With 3 bytes waiting, 53 + 8
    // reach 64; with 60 there is no room left, so 60 + 8 reach 128.
    std::string padding((used < 56 ? 56 : 120) - used, 0);
    padding[0] = char(0x80);
    padding.append(reinterpret_cast<const char*>(&bitCount), 8);
    MD5Update(context, padding);
    std::memcpy(digest.data(), context.state, digest.size());
    context = {};
}

void base::MD5Sum(const void* bytes, size_t count, MD5Digest& digest)
{
    MD5Context context;
    MD5Init(context);
    MD5Update(context, {static_cast<const char*>(bytes), count});
    MD5Final(digest, context);
}

std::string base::MD5DigestToBase16(const MD5Digest& digest)
{
    std::string text;
    for (uint8_t byte : digest) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string base::MD5String(std::string_view bytes)
{
    MD5Digest digest;
    MD5Sum(bytes.data(), bytes.size(), digest);
    return MD5DigestToBase16(digest);
}
