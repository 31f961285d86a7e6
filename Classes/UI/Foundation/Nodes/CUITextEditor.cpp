#include "UI/Foundation/Nodes/CUITextEditor.h"

#include "Engine/Text/Utf8.h"

void CUITextEditor::setText(const std::string& text)
{
    m_before = std::exchange(m_now, text);
    TextField::setText(text);
}

void CUITextEditor::tell(Event event)
{
    const bool isTooLong = m_mostBytes >= 0 && m_now.size() > size_t(m_mostBytes);
    // A text that was too long already keeps its end, and takes nothing more.
    if (event == Event::Inserted && isTooLong)
        setText(m_before.size() > size_t(m_mostBytes) ? m_before : cutToBytes(m_now, size_t(m_mostBytes)));
    TextField::tell(event);
}
