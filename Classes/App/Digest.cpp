#include "App/Digest.h"

#include "Engine/Core/Files.h"

#include <array>
#include <bit>
#include <cmath>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>

namespace {

class Md5 { // RFC 1321
public:
    void add(const char* bytes, size_t size)
    {
        m_size += size;
        while (size > 0) {
            const size_t taken = std::min(size, sizeof m_block - m_filled);
            std::memcpy(m_block + m_filled, bytes, taken);
            m_filled += taken, bytes += taken, size -= taken;
            if (m_filled == sizeof m_block) takeBlock();
        }
    }
    std::string finish() // 16 bytes
    {
        const uint64_t bits = m_size * 8;
        add("\x80", 1);
        while (m_filled != 56)
            add("", 1);
        char length[8];
        for (int i = 0; i < 8; ++i)
            length[i] = char(bits >> 8 * i);
        add(length, 8);
        std::string digest;
        for (const uint32_t word : m_state)
            for (int i = 0; i < 4; ++i)
                digest += char(word >> 8 * i);
        return digest;
    }

private:
    void takeBlock();
    uint32_t m_state[4] = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    uint8_t m_block[64];
    size_t m_filled = 0;
    uint64_t m_size = 0;
};

void Md5::takeBlock()
{
    static const auto kSines = [] {
        std::array<uint32_t, 64> sines;
        for (size_t i = 0; i < sines.size(); ++i)
            sines[i] = uint32_t(std::floor(std::abs(std::sin(double(i + 1))) * 4294967296.0));
        return sines;
    }();
    static constexpr int kTurns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};
    static constexpr size_t kSteps[4][2] = {{1, 0}, {5, 1}, {3, 5}, {7, 0}}; // through the block's words

    uint32_t words[16];
    for (size_t i = 0; i < 16; ++i)
        words[i] = uint32_t(m_block[4 * i]) | uint32_t(m_block[4 * i + 1]) << 8 |
            uint32_t(m_block[4 * i + 2]) << 16 | uint32_t(m_block[4 * i + 3]) << 24;
    auto [a, b, c, d] = std::to_array(m_state);
    for (size_t i = 0; i < 64; ++i) {
        const size_t round = i / 16;
        const uint32_t mixed[] = {(b & c) | (~b & d), (d & b) | (~d & c), b ^ c ^ d, c ^ (b | ~d)};
        const uint32_t word = words[(kSteps[round][0] * i + kSteps[round][1]) % 16];
        const uint32_t next = b + std::rotl(a + mixed[round] + kSines[i] + word, kTurns[round][i % 4]);
        a = d, d = c, c = b, b = next;
    }
    m_state[0] += a, m_state[1] += b, m_state[2] += c, m_state[3] += d;
    m_filled = 0;
}

std::string digestOf(const std::string& bytes)
{
    Md5 digest;
    digest.add(bytes.data(), bytes.size());
    return digest.finish();
}

std::string toHex(const std::string& bytes)
{
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int digit : {byte >> 4, byte & 15})
            text += "0123456789abcdef"[digit];
    return text;
}

} // namespace

std::string md5(const std::string& bytes)
{
    return toHex(digestOf(bytes));
}

std::string MD5File(const std::string& file)
{
    std::ifstream in(Files::singleton().getFullPath(file), std::ios::binary);
    if (!in) return {};
    Md5 digest;
    char buffer[1 << 16];
    while (in.read(buffer, sizeof buffer) || in.gcount() > 0)
        digest.add(buffer, size_t(in.gcount()));
    return toHex(digest.finish());
}

std::string hmac_md5(const std::string& key, const std::string& message)
{
    constexpr size_t kBlock = 64;
    std::string inner = key.size() > kBlock ? digestOf(key) : key;
    inner.resize(kBlock, '\0');
    std::string outer = inner;
    for (size_t i = 0; i < kBlock; ++i) {
        inner[i] ^= 0x36;
        outer[i] ^= 0x5c;
    }
    return md5(outer + digestOf(inner + message));
}
