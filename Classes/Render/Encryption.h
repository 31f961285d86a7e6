#pragma once
#include <array>
#include <cstddef>
#include <cstdint>
#include <span>
#include <string>

// Files may come enciphered: whoever reads one gets its plain content and never knows. Any thread may read.
//
//   0  "KWV"                       11  two marker bytes
//   3  free                        13  free, so that the 16 bytes sum up to the check value
//   7  the mode, see KeyMode       16  filler, the body, filler
// Numbers have four bytes, the lowest first.
class Encryption {
public:
    static constexpr size_t kHeadBytes = 16, kKeys = 16;
    static constexpr char kMagic[] = "KWV";
    static constexpr uint8_t kMarker[2] = {0x9d, 0x1a}, kCheckSum = 0x5c;
    using Order = std::span<const uint8_t>; // byte i was at order[i]

    // How a file is enciphered, as its mode word tells.
    struct KeyMode {
        uint32_t mode = 0;
        std::string key;
        Order headOrder, tailOrder; // of the body's first and last bytes
        size_t headPadding = 0, tailPadding = 0;
        bool headKeyFlag = false, tailKeyFlag = false; // the padding ends with bytes of the key
        void parseMode(uint32_t word);
    };

    // Once, before other threads read: takes the keys from "local/asset_keys" (a line a key, hexadecimal) and has all
    // files decoded from then on.
    static void init();
    static void setKeys(std::array<std::string, kKeys> keys);

    static bool isEncodeHead(const uint8_t* bytes, size_t length);
    // In place. False: it is not enciphered, or broken, which is logged with the name; then nothing has changed.
    static bool doDecode(uint8_t* bytes, size_t& length, const std::string& name = "a file");
    static uint32_t getModeByBit(const uint8_t* fourBytes);
};
