#pragma once
#include <cstdint>
#include <string>
#include <vector>

namespace Core {

// Values as bytes, for what is stored or passed on in that form. Each takes at least 4; the readers know the order.
class DataStream {
public:
    explicit DataStream(uint32_t capacity) : m_bytes(capacity) {}
    DataStream(const void* bytes, uint32_t count); // to go on behind them

    bool Seek(uint32_t offset); // false: beyond the capacity
    void WriteRawBuffer(const void* bytes, uint32_t count);
    // false: there is less, and nothing happened
    [[nodiscard]] bool ReadRawBuffer(void* bytes, uint32_t count);
    void Write(const std::string& text);
    [[nodiscard]] bool Read(std::string& text); // the same
    void Grow(uint32_t count) { m_bytes.resize(m_bytes.size() + count); }
    void Reset();

    const char* getData() const { return m_bytes.data(); }
    uint32_t getPosition() const { return m_position; }
    uint32_t getLength() const { return m_length; }

private:
    std::vector<char> m_bytes;
    uint32_t m_position = 0, m_length = 0;
};

} // namespace Core
