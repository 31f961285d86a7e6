#include "App/Digest.h"

#include "Base/MD5.h"
#include "Engine/Core/Files.h"
#include "Engine/Net/Downloader.h"

#include <fstream>

std::string md5(const std::string& bytes)
{
    return base::MD5String(bytes);
}

std::string MD5File(const std::string& file)
{
    std::ifstream in(Files::singleton().getFullPath(file), std::ios::binary);
    if (!in) return {};
    base::MD5Context context;
    base::MD5Init(context);
    char buffer[1 << 16];
    while (Downloader::isWanted() && (in.read(buffer, sizeof buffer) || in.gcount() > 0))
        base::MD5Update(context, {buffer, size_t(in.gcount())});
    base::MD5Digest digest;
    base::MD5Final(digest, context);
    return base::MD5DigestToBase16(digest);
}

static std::string digestOf(const std::string& bytes)
{
    base::MD5Digest digest;
    base::MD5Sum(bytes.data(), bytes.size(), digest);
    return {digest.begin(), digest.end()};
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
