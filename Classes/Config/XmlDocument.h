#pragma once
#include <memory_resource>
#include <string>

namespace pugi {
class xml_node;
}

namespace table {

class XmlAttribute {
public:
    const char* Name() const { return m_name; }
    const char* Value() const { return m_value; }
    const XmlAttribute* Next() const { return m_next; }

private:
    friend class XmlDocument;
    const char *m_name = "", *m_value = "";
    const XmlAttribute* m_next = nullptr;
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
    const XmlAttribute* m_attributes = nullptr;
    const XmlElement *m_children = nullptr, *m_next = nullptr;
};

// What the game's tables need of XML: elements, their attributes and texts. pugixml reads the document, at least twice as
// fast as tinyxml2, which reads and writes all that is small; what stays are names and values where they stand in the text,
// and rows as pointers that a table can keep in a list.
class XmlDocument {
public:
    explicit XmlDocument(std::string text);
    XmlDocument(const XmlDocument&) = delete;
    explicit operator bool() const { return m_isSound; } // false: empty, or wrong somewhere
    const XmlElement* root() const { return m_isSound ? m_root : nullptr; }

private:
    const XmlElement* elementsFrom(pugi::xml_node first, int depth = 0); // null: there are none
    const XmlAttribute* attributesOf(const pugi::xml_node& node);
    template <class T>
    T* make()
    {
        return new (m_memory.allocate(sizeof(T), alignof(T))) T;
    }
    std::string m_text;
    std::pmr::monotonic_buffer_resource m_memory;
    const XmlElement* m_root = nullptr;
    bool m_isSound = true;
};

} // namespace table
