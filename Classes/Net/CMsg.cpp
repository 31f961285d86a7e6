#include "Net/CMsg.h"

bool CMsg::Create(const char* frame, uint16_t length)
{
    if (!frame || length < kHeaderSize || lengthOf(frame) != length || !wordAt(frame, 2)) return false;
    m_frame.reset(new char[length]);
    std::memcpy(m_frame.get(), frame, length);
    return true;
}
