#include "Net/CMsg.h"

bool CMsg::Create(const char* frame, uint16_t length)
{
    if (!frame || length < kHeaderSize || lengthOf(frame) != length || !wordAt(frame, 2)) return false;
    m_long.reset(length > sizeof m_short ? new char[length] : nullptr);
    std::memcpy(m_long ? m_long.get() : m_short, frame, length);
    return true;
}
