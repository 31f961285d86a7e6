#pragma once
#include <cstdint>
#include <cstring>
#include <memory>

// One received frame: its length and id, then the fields of its record.
class CMsg {
public:
    static constexpr int kHeaderSize = 4;
    static uint16_t lengthOf(const void* frame) { return wordAt(frame, 0); }
    static uint16_t idOf(const void* frame) { return wordAt(frame, 2); }

    CMsg() { std::memset(m_short, 0, kHeaderSize); }
    bool Create(const char* frame, uint16_t length); // false: not a whole frame
    const char* GetBuf() const { return m_long ? m_long.get() : m_short; }
    uint16_t length() const { return lengthOf(GetBuf()); }
    uint16_t id() const { return idOf(GetBuf()); }
    bool IsValid() const { return length() > kHeaderSize && id(); } // it holds fields

private:
    static uint16_t wordAt(const void* frame, int offset)
    {
        uint16_t word;
        std::memcpy(&word, static_cast<const char*>(frame) + offset, sizeof word);
        return word;
    }
    std::unique_ptr<char[]> m_long; // a frame that does not fit behind it
    char m_short[2048];
};
