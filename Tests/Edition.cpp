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

// Levels, steps and places that are known by their number in the file: their order is the table's promise.
static constexpr const char* kInOrder[] = {
    "building_function",
    "building_levelup_info",
    "castle_fund",
    "championship_lv",
    "client_building",
    "dominion_build",
    "groupon",
    "hero_level_grow",
    "invite_reward",
    "lucky_line",
    "pve_shop",
    "quest",
    "soldiers",
    "solomon_position",
    "soul",
    "strategy",
    "task_guide",
    "tutorial",
    "wheel_of_gift_cycle"};

static void turnRows(Element& parent) // the last comes first
{
    std::vector<Element*> rows;
    for (auto* e = parent.FirstChildElement(); e; e = e->NextSiblingElement())
        rows.push_back(e);
    for (Element* row : rows)
        parent.InsertFirstChild(row);
}

// What the sample leaves at 0, or out: there an attribute tells which elements it belongs to.
struct Filled {
    const char *file, *attribute, *value, *beside = attribute;
};
static constexpr Filled kFilled[] = {
    {"battle_animation", "effect2", "8131", "effect1"},
    {"chat_face", "animation", "8122"},
    {"championship_task", "GuideID", "1"},
    {"championship_task", "TidLimit", "pve_stage_text_4", "GuideID"},
    {"client_building", "honor_offset", "4,20"},
    {"client_building", "menu_offset", "0,30"},
    {"client_building", "offset", "6,10"},
    {"client_global", "bg_effect", "8131,0,0,50;8131,0,0,50;8123,0,0,50;8131,0,0,50"},
    {"client_global", "effectID", "8123"},
    {"client_global", "effid", "8123"},
    {"cycle_task", "GuideID", "1"},
    {"daily_guild_reward", "EffectID", "8131"},
    {"daily_tasks", "Progress", "20000"},
    {"daily_tasks_reward", "EffectID", "8131"},
    {"fans_reward", "PowerUpIconRu", "icons/gold.png", "PowerUpIcon"},
    {"hero_source_type", "GuideID", "1"},
    {"heroskill", "InnerSkill", "1"},
    {"imperial_task", "GuideID", "1"},
    {"item_shop", "Increase", "50"},
    {"lord_head", "AtlasFile", "figures/wilkin.atlas", "BigIcon"},
    {"lord_head", "DataFile", "figures/wilkin.json", "BigIcon"},
    {"lord_parts", "equip", "1"},
    {"lord_skill", "Subscript", "1"},
    {"lord_war_event_buff", "Background_Effect", "8131"},
    {"model", "Offset", "0,20"},
    {"model", "Scale", "1.3"},
    {"newMapModel", "modePos", "0,10"},
    {"novice_map_scene", "BGM", "2"},
    {"posterity_task", "GuideID", "1"},
    {"resource", "effect_id", "8123"},
    {"strategy", "strategy_item", "10001"},
    {"userDefinedCity", "SuperCityBackEffectID", "8131", "SkinImage"},
    {"wife", "Music_common", "61", "Head_Icon"},
    {"wife", "Music_other", "61", "Head_Icon"},
    {"wife_game", "Location", "10,20;-10,20;10,-20;20,10;-20,10;20,-10"},
    {"wife_touch_dialogue", "Sound", "61", "Dialogue"},
    {"wife_touch_dialogue", "Sound_Arabic", "61", "Dialogue"},
    {"world_boss_reward", "Effect", "8123"},
};

// What a castle has at each of its levels isn't told for all of them.
static void leaveOutLevel(Element& parent, const char* level)
{
    for (auto* e = parent.FirstChildElement(); e; e = e->NextSiblingElement())
        if (e->Attribute("level", level) || e->Attribute("Lv", level) || e->Attribute("lv", level))
            return parent.DeleteChild(e);
}

static void openLate(Element& e, const std::string& file) // nothing for who has just begun
{
    constexpr int kFirst = 2;
    if (file == "plot_quest_new") return; // except the story, with which the tutorial begins
    for (const char* level : {"BuildLv", "Unlock_Level", "UnlockLV", "unlock_level", "unlocklv"})
        if (e.Attribute(level)) e.SetAttribute(level, std::max(kFirst, e.IntAttribute(level)));
    if (file == "client_global" && e.Attribute("lv")) e.SetAttribute("lv", kFirst);
}

static void change(Element& e, const std::string& file)
{
    for (const Filled& column : kFilled)
        if (file == column.file && e.Attribute(column.beside)) e.SetAttribute(column.attribute, column.value);
    openLate(e, file);
    addLevels(e);
    if (file.find("reward") != file.npos && file != "question_reward") leaveOutSecond(e);
    if (file == "map_client" || file == "market" || file == "alliance_warehouse" || file == "army_lossreward")
        leaveOutLevel(e, "10");
    for (auto* child = e.FirstChildElement(); child; child = child->NextSiblingElement())
        change(*child, file);
    if (e.Parent() == e.GetDocument() || !std::ranges::count(kInOrder, file)) turnRows(e);
}

std::string ofLargerEdition(const std::string& name, const std::string& content)
{
    if (name.find("local/text/") != name.npos) return withLongerWords(content);
    const size_t begin = name.rfind("xml/"), end = name.rfind(".xml");
    tinyxml2::XMLDocument document;
    if (begin == name.npos || end == name.npos || document.Parse(content.c_str())) return content;
    Element& root = *document.RootElement();
    change(root, name.substr(begin + 4, end - begin - 4));
    tinyxml2::XMLPrinter printer;
    document.Print(&printer);
    return printer.CStr();
}
