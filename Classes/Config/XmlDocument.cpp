/*
 * Turns a text into a light tree of elements and attributes. pugixml parses inside `m_text`, then
 * `elementsFrom` and `attributesOf` copy the structure, but not the strings, into nodes from
 * `m_memory`. Names and values therefore point into `m_text`, which must stay unchanged as long as
 * the tree is used, while pugixml's own document ends with the constructor.
 */
#include "Config/XmlDocument.h"

#include <pugixml.hpp>

#include <cstring>

namespace table {

const XmlAttribute* XmlElement::FindAttribute(const char* name) const
{
    const auto* attribute = m_attributes;
    while (attribute && std::strcmp(attribute->Name(), name) != 0)
        attribute = attribute->Next();
    return attribute;
}

const XmlElement* XmlElement::named(const XmlElement* element, const char* name)
{
    // A null name matches the first element at hand, so one loop serves both kinds of search.
    while (name && element && std::strcmp(element->m_name, name) != 0)
        element = element->m_next;
    return element;
}

XmlDocument::XmlDocument(std::string text) : m_text(std::move(text))
{
    // Must be looked up before the parse, which rewrites the buffer. An empty text gives the same
    // status as one of comments alone, and only this tells them apart.
    const bool hasMarks = m_text.find('<') != m_text.npos;
    pugi::xml_document document;
    const auto result = document.load_buffer_inplace(
        m_text.data(), m_text.size(), pugi::parse_cdata | pugi::parse_escapes | pugi::parse_eol,
        pugi::encoding_utf8);
    // A table of nothing but comments is sound, and has no rows.
    m_isSound = result || (result.status == pugi::status_no_document_element && hasMarks);
    m_root = elementsFrom(document.first_child());
}

const XmlElement* XmlDocument::elementsFrom(pugi::xml_node node, int depth)
{
    constexpr int kDeepest = 200; // a document may come from outside
    // One branch that is too deep spoils the whole document. The call is made for childless
    // elements as well, so 199 nested elements pass and 200 fail.
    m_isSound &= depth < kDeepest;
    if (!m_isSound) return nullptr;
    const XmlElement* first = nullptr;
    for (XmlElement* last = nullptr; node; node = node.next_sibling()) {
        if (node.type() != pugi::node_element) continue;
        auto* element = make<XmlElement>();
        element->m_name = node.name();
        const pugi::xml_node child = node.first_child();
        // Only a text in front counts: 5 followed by a child element gives "5", the child followed
        // by 5 gives null.
        if (child && child.type() != pugi::node_element) element->m_text = child.value();
        element->m_attributes = attributesOf(node);
        element->m_children = elementsFrom(child, depth + 1);
        (last ? last->m_next : first) = element;
        last = element;
    }
    return first;
}

const XmlAttribute* XmlDocument::attributesOf(const pugi::xml_node& node)
{
    const XmlAttribute* first = nullptr;
    XmlAttribute* last = nullptr;
    for (const auto& source : node.attributes()) {
        const auto* former = first;
        while (former && std::strcmp(former->Name(), source.name()) != 0)
            former = former->Next();
        if (former) continue; // the first one counts: a slip in one row costs no table
        auto* attribute = make<XmlAttribute>();
        attribute->m_name = source.name();
        attribute->m_value = source.value();
        (last ? last->m_next : first) = attribute;
        last = attribute;
    }
    return first;
}

} // namespace table
