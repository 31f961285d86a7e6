#pragma once
#include <cstdint>
#include <cstring>
#include <memory>

// One received frame: its length and id, then the fields of its record.
class CMsg {
public:
    static constexpr int kHeaderSize = 4;
    static uint16_t lengthOf(const void* frame) { return wordAt(frame, 0); }

    bool Create(const char* frame, uint16_t length); // false: not a whole frame
    const char* GetBuf() const { return m_frame ? m_frame.get() : kEmpty; }
    uint16_t length() const { return lengthOf(GetBuf()); }
    uint16_t id() const { return wordAt(GetBuf(), 2); }
    bool IsValid() const { return length() > kHeaderSize && id(); } // it holds fields

private:
    static uint16_t wordAt(const void* frame, int offset)
    {
        uint16_t word;
        std::memcpy(&word, static_cast<const char*>(frame) + offset, sizeof word);
        return word;
    }
    static constexpr char kEmpty[kHeaderSize] = {};
    std::unique_ptr<char[]> m_frame;
};
