#include "Tests/Edition.h"

#include <tinyxml2.h>

#include <algorithm>
#include <cctype>
#include <cstring>
#include <vector>

using Element = tinyxml2::XMLElement;

static bool isLetter(unsigned char c)
{
    return std::isalpha(c) || c >= 0x80;
}

// "Castle" becomes "Castletl"; values, marks and breaks stay.
static std::string longer(const std::string& text)
{
    constexpr float kMore = 0.4f;
    if (text.find(".png") != text.npos) return text; // a picture's name
    std::string result;
    float missing = 0;
    for (size_t i = 0; i < text.size();) {
        size_t end = i + 1;
        if (isLetter(text[i])) {
            const auto begins = [&](size_t at) { return (text[at] & 0xC0) != 0x80; }; // a letter
            while (end < text.size() && isLetter(text[end]))
                ++end;
            std::string more;
            for (size_t at = end; at > i; --at)
                if (begins(at - 1)) missing += kMore;
            for (size_t at = end; at > i && missing >= 1;)
                if (begins(--at)) --missing, more = text.substr(at, end - at);
            result.append(text, i, end - i) += more;
        } else {
            const char* closing = text[i] == '{' ? "}"
                : text[i] == '['                 ? "]"
                : text[i] == '&'                 ? ";"
                                                 : nullptr;
            if (closing) end = std::min(text.find(closing, i), text.size() - 1) + 1;
            if (text[i] == '\\') ++end;
            result.append(text, i, end - i);
        }
        i = end;
    }
    return result;
}

std::string withLongerWords(const std::string& xml)
{
    std::string result;
    size_t done = 0;
    for (size_t at = 0; (at = xml.find(" t=", done)) != xml.npos;) {
        const size_t begin = at + 4, end = xml.find(xml[at + 3], begin);
        if (end == xml.npos) break;
        result.append(xml, done, begin - done) += longer(xml.substr(begin, end - begin));
        done = end;
    }
    return result.append(xml, done);
}

// Levels 1 to 10 go on to 30, each as the last of them.
static void addLevels(Element& parent)
{
    constexpr int kLevels = 30, kAreLevels = 8; // fewer are steps of something else
    static constexpr const char* kNames[] = {"level", "Level", "LV", "Lv", "lv"};
    for (const char* name : kNames) {
        int count = 0;
        Element* last = nullptr;
        for (auto* e = parent.FirstChildElement(); e && e->IntAttribute(name) == count + 1;
             e = e->NextSiblingElement())
            ++count, last = e;
        if (count < kAreLevels || last->NextSiblingElement()) continue;
        while (count < kLevels) {
            auto* next = last->DeepClone(parent.GetDocument())->ToElement();
            next->SetAttribute(name, ++count);
            last = parent.InsertAfterChild(last, next)->ToElement();
        }
        return;
    }
}

static void leaveOutSecond(Element& parent) // of steps: their numbers have gaps
{
    Element* first = parent.FirstChildElement();
    Element* second = first ? first->NextSiblingElement() : nullptr;
    if (second && second->NextSiblingElement()) parent.DeleteChild(second);
}

static void turnRows(Element& parent) // the last comes first
{
    std::vector<Element*> rows;
    for (auto* e = parent.FirstChildElement(); e; e = e->NextSiblingElement())
        rows.push_back(e);
    for (Element* row : rows)
        parent.InsertFirstChild(row);
}

static void change(Element& e, const std::string& file)
{
    static constexpr struct {
        const char *file, *attribute, *value;
    } kFilled[] = {
        {"model", "Scale", "1.3"},
        {"model", "Offset", "0,20"},
        {"chat_face", "animation", "8122"},
        {"client_building", "offset", "6,10"},
        {"client_building", "honor_offset", "4,20"},
        {"client_building", "menu_offset", "0,30"},
        {"client_global", "effectID", "8123"},
        {"client_global", "effid", "8123"},
        {"cycle_task", "GuideID", "1"},
        {"daily_tasks", "Progress", "20000"},
        {"daily_tasks_reward", "EffectID", "8123"},
        {"heroskill", "InnerSkill", "1"},
        {"imperial_task", "GuideID", "1"},
        {"item_shop", "Increase", "50"},
        {"lord_parts", "equip", "1"},
        {"newMapModel", "modePos", "0,10"},
        {"resource", "effect_id", "8123"},
        {"world_boss_reward", "Effect", "8123"},
    };
    for (const auto& column : kFilled)
        if (file == column.file && e.Attribute(column.attribute))
            e.SetAttribute(column.attribute, column.value);
    if (file == "unlock_lv") e.SetAttribute("BuildLv", std::max(2, e.IntAttribute("BuildLv")));
    addLevels(e);
    if (file.find("reward") != file.npos && file != "question_reward") leaveOutSecond(e);
    for (auto* child = e.FirstChildElement(); child; child = child->NextSiblingElement())
        change(*child, file);
}

std::string ofLargerEdition(const std::string& name, const std::string& content)
{
    if (name.find("local/text/") != name.npos) return withLongerWords(content);
    const size_t begin = name.rfind("xml/"), end = name.rfind(".xml");
    tinyxml2::XMLDocument document;
    if (begin == name.npos || end == name.npos || document.Parse(content.c_str())) return content;
    Element& root = *document.RootElement();
    change(root, name.substr(begin + 4, end - begin - 4));
    turnRows(root);
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    return printer.CStr();
}
