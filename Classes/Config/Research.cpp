/*
 * Loads the research tree into one map for each type and finds researches and their levels in it,
 * then words the values of skill levels. The file counts types from 1 and the getters from 0, so
 * loading subtracts one. Lookups by type go straight to one map, while the lookup by id alone
 * tries them in turn. The skill texts do not depend on the tree.
 */
#include "Config/Research.h"

#include "Config/MarkupText.h"
#include "Config/XmlFile.h"

void ScienceConfig::loadData()
{
    const table::XmlFile xml(file);
    const auto* first = xml.child("ScienceType");
    // The first ScienceType carries the Return that every research gets; without it nothing is
    // loaded.
    if (!first || !first->Attribute("Return")) return;
    for (auto* category : table::childrenFrom(xml.root(), "ScienceType")) {
        const int type = table::number(category, "Type");
        // Keeps type - 1 within the array: with six types, 0 and 7 are skipped.
        if (type < 1 || type > int(m_types.size())) continue;
        for (auto* e : table::childrenFrom(category, "ScienceID")) {
            if (!e->Attribute("ID")) continue;
            Science_Info info;
            table::read(*e, info);
            info.Type = type;
            info.Return = table::number(first, "Return");
            for (auto* level : table::childrenFrom(e, "List"))
                if (level->Attribute("Lv"))
                    info.levels.try_emplace(
                        table::number(level, "Lv"), table::readNew<Science_Lv_Info>(*level));
            // Copies the research with its levels, which is why the levels are read first. The
            // first of a repeated ID within a type stays.
            m_types[type - 1].try_emplace(info.ID, info);
        }
    }
}

const std::map<int, Science_Info>* ScienceConfig::getScience(unsigned type) const
{
    // A negative type turns into a huge unsigned number and so gives null too.
    return type < m_types.size() ? &m_types[type] : nullptr;
}

const Science_Info* ScienceConfig::getScienceInfo(unsigned type, int id) const
{
    return type < m_types.size() ? lookUp(m_types[type], id) : nullptr;
}

const Science_Lv_Info* ScienceConfig::getScienceLvInfo(unsigned type, int id, int level) const
{
    const auto* info = getScienceInfo(type, id);
    return info ? lookUp(info->levels, level) : nullptr;
}

const Science_Info* ScienceConfig::getScienceInfoByScienceId(int id) const
{
    for (const auto& type : m_types)
        if (const auto* info = lookUp(type, id)) return info;
    return nullptr;
}

std::string SkillLvCfg::describe(const char* valueTid) const
{
    return describeValues(infoTid, valueTid, values);
}

std::string SkillLvCfg::getUpInfoText() const
{
    std::vector<TextValue> shown;
    for (size_t i = 0; i < values.size(); ++i) {
        // With values 10 and 20 and the single next value 15, the first shows as 10 with 15 and
        // the second as 20 alone.
        const bool hasNext = i < nextValues.size() && !nextValues[i].empty();
        shown.push_back(hasNext ? tr("ui_show_2", values[i], nextValues[i]) : tr("ui_show_1", values[i]));
    }
    // The values are finished texts from tr that may bring markup, so they go through fillMarkup,
    // which accepts it.
    return fillMarkup(upTid, shown).text;
}
