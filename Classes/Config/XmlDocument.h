#pragma once
#include <memory_resource>
#include <string>

namespace table {

class XmlAttribute {
public:
    const char* Name() const { return m_name; }
    const char* Value() const { return m_value; }
    const XmlAttribute* Next() const { return m_next; }

private:
    friend class XmlDocument;
    friend class XmlElement;
    const char *m_name = nullptr, *m_value = nullptr;
    XmlAttribute* m_next = nullptr;
};

class XmlElement {
public:
    const char* Name() const { return m_name; }
    const char* GetText() const { return m_text; } // before the first child; null: none but blanks
    const XmlAttribute* FirstAttribute() const { return m_attributes; }
    const XmlAttribute* FindAttribute(const char* name) const;
    const char* Attribute(const char* name) const // its value; null: there is none
    {
        const auto* attribute = FindAttribute(name);
        return attribute ? attribute->Value() : nullptr;
    }
    // Null: there is none, or none of that name.
    const XmlElement* FirstChildElement(const char* name = nullptr) const { return named(m_children, name); }
    const XmlElement* NextSiblingElement(const char* name = nullptr) const { return named(m_next, name); }

private:
    friend class XmlDocument;
    static const XmlElement* named(const XmlElement* first, const char* name);
    const char *m_name = "", *m_text = nullptr;
    XmlAttribute* m_attributes = nullptr;
    XmlElement *m_children = nullptr, *m_lastChild = nullptr, *m_next = nullptr, *m_parent = nullptr;
};

// What the game's tables need of XML: elements, their attributes and texts. Some tables have ten thousands of rows, and
// all are read at the start: names and values stay in the text, which makes this several times as fast as the library
// that can write, too.
class XmlDocument {
public:
    explicit XmlDocument(std::string text);
    XmlDocument(const XmlDocument&) = delete;
    explicit operator bool() const { return m_isSound; } // false: empty, or wrong somewhere
    const XmlElement* root() const { return m_isSound ? m_document.m_children : nullptr; }

private:
    // Each moves `m_at` behind what it has read. False: it is wrong.
    bool readAll();
    bool readElement();
    bool readAttribute(XmlElement& element, XmlAttribute*& last);
    bool readEnd();
    bool readPlainText();
    bool skipTo(const char* end);
    void skipBlanks();
    void setText(char* begin, char* end);

    std::string m_text; // names and values end in it where they stand
    char* m_at = nullptr;
    std::pmr::monotonic_buffer_resource m_memory;
    XmlElement m_document, *m_open = &m_document; // the innermost one that has not ended
    bool m_hasEscapes = false, m_isSound = false;
};

} // namespace table
