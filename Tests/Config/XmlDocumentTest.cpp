#include "Config/XmlDocument.h"

#include <gtest/gtest.h>

// An element as "name[attribute=value,...]text{children}".
static std::string show(const table::XmlElement* element)
{
    std::string all;
    for (; element; element = element->NextSiblingElement()) {
        all += element->Name() + std::string("[");
        for (const auto* a = element->FirstAttribute(); a; a = a->Next())
            all += a->Name() + std::string("=") + a->Value() + ',';
        all += ']';
        if (element->GetText()) all += element->GetText();
        if (element->FirstChildElement()) all += '{' + show(element->FirstChildElement()) + '}';
    }
    return all;
}

TEST(XmlDocument, ReadsElementsAttributesAndTexts)
{
    const struct {
        const char *text, *shown;
    } cases[] = {
        {"<a/>", "a[]"},
        {"\xEF\xBB\xBF<?xml version='1.0'?>\n<!DOCTYPE a>\n<!-- <b> -->\n<a x='1' y = \"it's\" ></a >",
         "a[x=1,y=it's,]"},
        {"<a><b/> <b z=''/>late<c>\n one </c></a>", "a[]{b[]b[z=,]c[]\n one }"},
        {"<a>first<b/>second</a>", "a[]first{b[]}"},
        {"<a><![CDATA[1 < 2 &amp; 3]]></a>", "a[]1 < 2 &amp; 3"},
        {"<a x='&lt;&gt;&quot;&apos;&amp;lt;'>&#65;&#xe9;&nbsp;&#;&</a>",
         "a[x=<>\"'&lt;,]A\xC3\xA9&nbsp;&#;&"},
        {"<a x='1\r\n2\r3'>\r\n4</a>", "a[x=1\n2\n3,]\n4"},
        {"<a x='1' x='2'/>", "a[x=1,]"},
        // Wrong ones have no root.
        {"", ""},
        {" text ", ""},
        {"<a>", ""},
        {"<a></b>", ""},
        {"</a>", ""},
        {"<a x=1/>", ""},
        {"<a x/>", ""},
        {"<a x='1/>", ""},
        {"<a/ >", ""},
        {"< a/>", ""},
        {"<a><!-- </a>", ""},
    };
    for (const auto& c : cases) {
        const table::XmlDocument document(c.text);
        EXPECT_EQ(show(document.root()), c.shown) << c.text;
        EXPECT_EQ(bool(document), *c.shown != 0) << c.text;
    }
    const table::XmlDocument document("<a><b x='1'/><c/><b x='2'/></a>");
    const auto* b = document.root()->FirstChildElement("b");
    EXPECT_STREQ(b->NextSiblingElement("b")->Attribute("x"), "2");
    EXPECT_FALSE(b->Attribute("y"));
    EXPECT_FALSE(document.root()->FirstChildElement("d"));
}

TEST(XmlDocument, SurvivesAnyDamage)
{
    std::string deep, ends;
    for (int i = 0; i < 500'000; ++i) {
        deep += "<a>";
        ends += "</a>";
    }
    deep += ends;
    EXPECT_FALSE(table::XmlDocument(deep).root());
    const std::string whole =
        "<?x?><a x='1&amp;&#65;'><!-- - --><b>t&lt;\r\n</b><![CDATA[ ]]]><c y=\"2\"/></a>";
    for (size_t at = 0; at < whole.size(); ++at) {
        show(table::XmlDocument(whole.substr(0, at)).root());
        for (const char letter : {'<', '>', '/', '&', '\'', '"', '\0', ' ', '!', ';'}) {
            std::string damaged = whole;
            damaged[at] = letter;
            show(table::XmlDocument(damaged).root());
        }
    }
}
