/*
 * Reads effects, buffs and skill effects from XML and turns the values of effects into text for
 * display. An effect's name is looked up by an id built from its fields, and its value is written
 * according to its kind; getNameAndValueString joins the two.
 */
#include "Config/Buff.h"

#include "Config/Text.h"
#include "Config/XmlFile.h"

std::string Buff_Effect_Data::getNameTid() const
{
    std::string id = "Effect";
    for (int part : {Type, Target, Range})
        id += '_' + std::to_string(part);
    // With Type 3, Target 1, Range 2 and a limit of 4 to 5 the id is "Effect_3_1_2_4_5".
    for (const auto& [key, value] : Limit)
        id += '_' + std::to_string(key) + '_' + std::to_string(value);
    return id;
}

std::string Buff_Effect_Data::getValueString(bool percentFirst) const
{
    // Comes before the test for 0, so a time always gets a text. Parts of a minute are dropped: 90
    // seconds give 1.
    if (Type == 110) return tr("buff_value_minute", ValueShow / 60);
    if (ValueShow <= 0) return "";
    if (Vtype != 1) return std::to_string(ValueShow);
    // Whole division drops the fraction: 750 becomes 7. The formatter takes hundredths, so 700 is
    // passed to it below.
    const int percent = ValueShow / 100;
    return percentFirst
        ? '%' + std::to_string(percent)
        : TextConfigManager::singleton().getValueString(float(percent * 100), 1, false, false);
}

std::string Buff_Effect_Data::getExactValueString() const
{
    // The same conditions under which getValueString writes a percentage; here 750 goes to the
    // formatter unrounded.
    const bool isPercent = Type != 110 && ValueShow > 0 && Vtype == 1;
    return isPercent ? TextConfigManager::singleton().getValueString(float(ValueShow), 1, false, false)
                     : getValueString();
}

std::string Buff_Effect_Data::getNameAndValueString(bool percentFirst) const
{
    return tr(getNameTid()) +
        tr(Type == 110 ? "buff_value_text" : "buff_value_text_add", getValueString(percentFirst));
}

void CBuffEffect::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : table::childrenFrom(xml.root(), "List")) {
        if (!table::isNumber(e, "EffectID")) continue;
        auto& row = rows[table::number(e, "EffectID")];
        IntMap limits = row.Limit; // an effect that is written again adds to them
        // Value and ValueShow start afresh for a repeated effect, while its limits are merged
        // below, where the later value of a key wins.
        row.ValueShow = 0;
        row.Value.clear();
        table::read(*e, row);
        for (const auto& [key, value] : row.Limit)
            limits.set(key, value);
        row.Limit = limits;
    }
}

bool CBuffEffect::bEffectLimit(const IntMap& one, const IntMap& other)
{
    for (const auto& [key, value] : one) {
        const int* second = lookUp(other, key);
        // A value of 0 sets no condition: 2 against 3 for the same key conflicts, 0 against 3 does
        // not.
        if (second && value && *second && value != *second) return true;
    }
    return false;
}

void CBuffConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : table::children(xml.root())) {
        BuffData& row = rows[table::number(e, "ID")] = table::readNew<BuffData>(*e);
        // Elements of a std::map stay in place as it grows, so these pointers remain good until
        // rows loses them.
        classes[row.Class].push_back(&row);
    }
}

void CSkillEffectConfig::loadData()
{
    const table::XmlFile xml(file);
    if (xml.root() && xml.root()->Name() == std::string("BUFF"))
        table::readRows(table::children(xml.root(), "buff"), rows);
}
