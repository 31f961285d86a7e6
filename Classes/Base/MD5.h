#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

// MD5 digests, as RFC 1321 describes them. They tell whether a file arrived whole, not who sent it.
namespace base {

struct MD5Context {
    uint32_t state[4];
    uint64_t bitCount;
    uint8_t pending[64];
};
using MD5Digest = std::array<uint8_t, 16>;

void MD5Init(MD5Context& context);
void MD5Update(MD5Context& context, std::string_view bytes);
void MD5Final(MD5Digest& digest, MD5Context& context); // clears the context
void MD5Sum(const void* bytes, size_t count, MD5Digest& digest);
std::string MD5DigestToBase16(const MD5Digest& digest);
std::string MD5String(std::string_view bytes); // 32 hexadecimal digits

} // namespace base
