#include "Render/Encryption.h"

#include "Engine/Core/Files.h"
#include "Engine/Core/Log.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <numeric>
#include <sstream>
#include <vector>

static const char kKeyFile[] = "local/asset_keys";

static std::array<std::string, Encryption::kKeys>& keys()
{
    static std::array<std::string, Encryption::kKeys> all;
    return all;
}

namespace {

// The byte orders are part of the format: 16 for the head of a body and 16 for its tail. The first ones change nothing,
// each further one is four bytes longer.
class Orders {
public:
    constexpr Orders()
    {
        uint32_t random = 0x2f6e2b1;
        for (size_t table = 0; table < m_bytes.size(); ++table) {
            auto& order = m_bytes[table];
            for (size_t i = 0; i < order.size(); ++i)
                order[i] = uint8_t(i);
            for (size_t i = lengthOf(table); i > 1; --i) {
                random = random * 1664525 + 1013904223;
                std::swap(order[i - 1], order[(random >> 16) % i]);
            }
        }
    }
    Encryption::Order head(size_t selector) const { return {m_bytes[selector].data(), lengthOf(selector)}; }
    Encryption::Order tail(size_t selector) const
    {
        return {m_bytes[16 + selector].data(), lengthOf(16 + selector)};
    }

private:
    static constexpr size_t lengthOf(size_t table) { return table % 16 * 4; }
    std::array<std::array<uint8_t, 60>, 32> m_bytes{};
};
constexpr Orders kOrders;

} // namespace

void Encryption::KeyMode::parseMode(uint32_t word)
{
    mode = word;
    key = keys()[word & 15];
    headOrder = kOrders.head(word >> 8 & 15);
    tailOrder = kOrders.tail(word >> 12 & 15);
    headPadding = (word >> 16 & 7) * 16;
    headKeyFlag = word >> 19 & 1;
    tailPadding = (word >> 20 & 7) * 16;
    tailKeyFlag = word >> 23 & 1;
}

void Encryption::init()
{
    std::array<std::string, kKeys> read;
    std::istringstream lines(Files::singleton().readText(kKeyFile));
    size_t count = 0;
    for (std::string line; count < kKeys && std::getline(lines, line); ++count)
        for (size_t i = 0; i + 2 <= line.size(); i += 2) {
            uint8_t byte = 0;
            if (std::from_chars(&line[i], &line[i + 2], byte, 16).ec != std::errc{}) break;
            read[count] += char(byte);
        }
    setKeys(std::move(read));
    Files::singleton().setDecoder([](const std::string& name, Files::Bytes& bytes) {
        size_t length = bytes.size();
        if (doDecode(bytes.data(), length, name)) bytes.resize(length);
    });
}

void Encryption::setKeys(std::array<std::string, kKeys> all)
{
    keys() = std::move(all);
}

uint32_t Encryption::getModeByBit(const uint8_t* b)
{
    return b[0] | uint32_t(b[1]) << 8 | uint32_t(b[2]) << 16 | uint32_t(b[3]) << 24;
}

bool Encryption::isEncodeHead(const uint8_t* bytes, size_t length)
{
    return bytes && length >= kHeadBytes && !std::memcmp(bytes, kMagic, 3) &&
        !std::memcmp(bytes + 11, kMarker, 2) &&
        uint8_t(std::accumulate(bytes, bytes + kHeadBytes, 0)) == kCheckSum;
}

static void reorder(uint8_t* bytes, Encryption::Order order)
{
    const std::vector<uint8_t> before(bytes, bytes + order.size());
    for (size_t i = 0; i < order.size(); ++i)
        bytes[i] = before[order[i]];
}

bool Encryption::doDecode(uint8_t* bytes, size_t& length, const std::string& name)
{
    if (!bytes || length < 3 || std::memcmp(bytes, kMagic, 3)) return false;
    const auto refuse = [&](const char* why) {
        logLine("%s: not deciphered: %s", name.c_str(), why);
        return false;
    };
    if (!isEncodeHead(bytes, length)) return refuse("it only begins like an enciphered file");
    KeyMode mode;
    mode.parseMode(getModeByBit(bytes + 7));
    const size_t around = kHeadBytes + mode.headPadding + mode.tailPadding;
    if (length <= around) return refuse("it has no body");
    const size_t size = length - around;

    // The paddings may carry bytes of this file's own key.
    uint8_t* const body = bytes + kHeadBytes + mode.headPadding;
    const auto takeKey = [&](const uint8_t* end, size_t first, size_t second) {
        if (second >= mode.key.size()) return;
        mode.key[first] = char(end[-2]);
        mode.key[second] = char(end[-1]);
    };
    if (mode.headPadding && mode.headKeyFlag) takeKey(body, 3, 5);
    if (mode.tailPadding && mode.tailKeyFlag) takeKey(bytes + length, 2, 4);

    const bool hasHead = mode.headOrder.size() < size;
    if (hasHead) reorder(body, mode.headOrder);
    const size_t rest = size - (hasHead ? mode.headOrder.size() : 0);
    if (mode.tailOrder.size() < rest) reorder(body + size - mode.tailOrder.size(), mode.tailOrder);
    for (size_t i = 0; i < size && !mode.key.empty(); ++i)
        body[i] ^= uint8_t(mode.key[i % mode.key.size()]);
    std::memmove(bytes, body, size);
    length = size;
    return true;
}
