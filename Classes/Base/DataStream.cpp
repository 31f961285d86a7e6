/*
 * Keeps values one behind the other in a buffer that grows as they are written. Reading and
 * writing share m_position, so what was just written can be read only after a Seek back. A write
 * also ends the readable part at its own end, so writing after a Seek back drops what lay behind.
 */
#include "Base/DataStream.h"

#include <algorithm>
#include <cstring>

static constexpr uint32_t kGrowth = 1024, kLeastStep = 4;

Core::DataStream::DataStream(const void* bytes, uint32_t count)
    : m_bytes(std::max(count, kGrowth)),
      m_position(count),
      m_length(count)
{
    if (count) std::memcpy(m_bytes.data(), bytes, count);
}

bool Core::DataStream::Seek(uint32_t offset)
{
    if (offset > m_bytes.size()) return false;
    m_position = offset;
    return true;
}

void Core::DataStream::WriteRawBuffer(const void* bytes, uint32_t count)
{
    // A single byte still takes 4, and ReadRawBuffer skips the same 4.
    const uint32_t step = std::max(count, kLeastStep);
    while (m_position + size_t(step) > m_bytes.size())
        Grow(kGrowth);
    if (count) std::memcpy(m_bytes.data() + m_position, bytes, count);
    m_length = m_position += step;
}

bool Core::DataStream::ReadRawBuffer(void* bytes, uint32_t count)
{
    // Added as size_t, since a huge count would wrap in 32 bits and pass.
    if (m_position + size_t(count) > m_length) return false;
    if (count) std::memcpy(bytes, m_bytes.data() + m_position, count);
    m_position += std::max(count, kLeastStep);
    return true;
}

void Core::DataStream::Write(const std::string& text)
{
    // "abcde" takes 13 bytes: 4 for the count, 5 for the text and 4 for the closing zero. An empty
    // text takes 12.
    const uint32_t count = text.size();
    WriteRawBuffer(&count, sizeof count);
    WriteRawBuffer(text.data(), count);
    WriteRawBuffer("", 1);
}

bool Core::DataStream::Read(std::string& text)
{
    const uint32_t begin = m_position;
    uint32_t count = 0;
    if (ReadRawBuffer(&count, sizeof count) && m_position + size_t(count) <= m_length) {
        text.assign(m_bytes.data() + m_position, count);
        m_position += std::max(count, kLeastStep) + kLeastStep; // the closing zero, too
        return true;
    }
    // The count may have been read already, so the position goes back in front of it.
    m_position = begin;
    return false;
}

void Core::DataStream::Reset()
{
    std::ranges::fill(m_bytes, 0);
    m_position = m_length = 0;
}
