#include "Config/XmlDocument.h"

#include "Engine/Text/Utf8.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

namespace table {

static constexpr char kBlanks[] = " \t\r\n";
static constexpr std::string_view kPlainText = "![CDATA[";

const XmlAttribute* XmlElement::FindAttribute(const char* name) const
{
    for (const auto* attribute = m_attributes; attribute; attribute = attribute->m_next)
        if (attribute->m_name[0] == name[0] && !std::strcmp(attribute->m_name, name)) return attribute;
    return nullptr;
}

const XmlElement* XmlElement::named(const XmlElement* element, const char* name)
{
    while (name && element && std::strcmp(element->m_name, name) != 0)
        element = element->m_next;
    return element;
}

XmlDocument::XmlDocument(std::string text) : m_text(std::move(text)), m_at(m_text.data())
{
    m_hasEscapes = std::strpbrk(m_text.c_str(), "&\r");
    m_isSound = readAll();
}

static bool beginsWith(const char* text, std::string_view word)
{
    return !std::strncmp(text, word.data(), word.size());
}

bool XmlDocument::readAll()
{
    bool isEmpty = true;
    for (char* before = m_at; (m_at = std::strchr(m_at, '<')); before = m_at) {
        isEmpty = false;
        setText(before, m_at++);
        const bool isSound = *m_at == '/'  ? readEnd()
            : *m_at == '?'                 ? skipTo("?>")
            : beginsWith(m_at, "!--")      ? skipTo("-->")
            : beginsWith(m_at, kPlainText) ? readPlainText()
            : *m_at == '!'                 ? skipTo(">")
                                           : readElement();
        if (!isSound) return false;
    }
    return !isEmpty && m_open == &m_document;
}

bool XmlDocument::skipTo(const char* end)
{
    m_at = std::strstr(m_at, end);
    if (m_at) m_at += std::strlen(end);
    return m_at;
}

void XmlDocument::skipBlanks()
{
    m_at += std::strspn(m_at, kBlanks);
}

// Replaces escaped letters and brings the ends of lines into one form.
static void unescape(char* text)
{
    static constexpr std::pair<std::string_view, char> kLetters[] = {
        {"quot;", '"'}, {"amp;", '&'}, {"apos;", '\''}, {"lt;", '<'}, {"gt;", '>'}};
    char* out = text;
    while (*text) {
        const char letter = *text++;
        *out++ = letter == '\r' ? '\n' : letter;
        if (letter == '\r' && *text == '\n') ++text;
        if (letter != '&') continue;
        const auto known = std::find_if(std::begin(kLetters), std::end(kLetters), [&](const auto& entry) {
            return beginsWith(text, entry.first);
        });
        if (known != std::end(kLetters)) {
            out[-1] = known->second;
            text += known->first.size();
        } else if (*text == '#') {
            const bool isHexadecimal = text[1] == 'x';
            char* end = nullptr;
            const auto code = std::strtoul(text + 1 + isHexadecimal, &end, isHexadecimal ? 16 : 10);
            if (*end != ';' || code == 0 || code > 0x10FFFF) continue;
            const std::string utf8 =
                toUtf8(std::u32string(1, char32_t(code))); // shorter than what it replaces
            out = std::copy(utf8.begin(), utf8.end(), out - 1);
            text = end + 1;
        }
    }
    *out = 0;
}

void XmlDocument::setText(char* begin, char* end)
{
    if (m_open->m_text || m_open->m_children || begin + std::strspn(begin, kBlanks) >= end) return;
    *end = 0; // the "<" that follows is not looked at again
    if (m_hasEscapes) unescape(begin);
    m_open->m_text = begin;
}

bool XmlDocument::readPlainText()
{
    char* const begin = m_at + kPlainText.size();
    if (!skipTo("]]>")) return false;
    m_at[-3] = 0;
    if (!m_open->m_text && !m_open->m_children) m_open->m_text = begin;
    return true;
}

template <class T>
static T* makeIn(std::pmr::memory_resource& memory)
{
    return new (memory.allocate(sizeof(T), alignof(T))) T;
}

bool XmlDocument::readElement()
{
    auto* element = makeIn<XmlElement>(m_memory);
    (m_open->m_children ? m_open->m_lastChild->m_next : m_open->m_children) = element;
    m_open->m_lastChild = element;
    element->m_parent = m_open;
    element->m_name = m_at;
    char* const nameEnd = m_at += std::strcspn(m_at, " \t\r\n/>");
    if (nameEnd == element->m_name) return false;
    skipBlanks();
    for (XmlAttribute* last = nullptr; *m_at != '>' && *m_at != '/'; skipBlanks())
        if (!readAttribute(*element, last)) return false;
    const bool hasEnded = *m_at == '/';
    if (hasEnded && *++m_at != '>') return false;
    if (!hasEnded) m_open = element;
    ++m_at;
    *nameEnd = 0;
    return true;
}

bool XmlDocument::readAttribute(XmlElement& element, XmlAttribute*& last)
{
    char* const name = m_at;
    char* const nameEnd = m_at += std::strcspn(m_at, " \t\r\n=/><\"'");
    skipBlanks();
    if (nameEnd == name || *m_at++ != '=') return false;
    skipBlanks();
    const char quote = *m_at;
    char* const value = m_at + 1;
    if ((quote != '"' && quote != '\'') || !(m_at = std::strchr(value, quote))) return false;
    *nameEnd = *m_at++ = 0;
    if (element.FindAttribute(name)) return false;
    if (m_hasEscapes) unescape(value);
    auto* attribute = makeIn<XmlAttribute>(m_memory);
    attribute->m_name = name;
    attribute->m_value = value;
    (last ? last->m_next : element.m_attributes) = attribute;
    last = attribute;
    return true;
}

bool XmlDocument::readEnd()
{
    const char* name = ++m_at;
    const size_t length = std::strcspn(name, " \t\r\n>");
    const bool fits = m_open != &m_document && std::string_view(name, length) == m_open->m_name;
    if (fits) m_open = m_open->m_parent;
    return fits && skipTo(">");
}

} // namespace table
