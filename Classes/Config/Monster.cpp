/*
 * Reads the monsters and the resource fields, each row in two halves: the numbers decide whether
 * it is kept, and the texts are read only then.
 */
#include "Config/Monster.h"

#include "Config/XmlFile.h"

#include <algorithm>

static std::vector<const table::Element*> rowsOf(const table::XmlFile& xml, const char* name)
{
    // A root of another name counts as no root at all, and null is passed on in its place.
    const bool isRoot = xml.root() && xml.root()->Name() == std::string("root");
    return table::children(isRoot ? xml.root() : nullptr, name);
}

void CMonsterConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : rowsOf(xml, "monster")) {
        SMonsterConfigInfo info;
        const bool isComplete = table::read(*e, static_cast<MonsterNumbers&>(info));
        // Comes before the check, so a row that is then left out still counts towards the highest
        // level.
        maxMonsterLv = std::max(maxMonsterLv, info.lv);
        if (!isComplete) continue;
        table::read(*e, static_cast<MonsterTexts&>(info));
        // Keeps the first row of a repeated id.
        rows.try_emplace(info.id, info);
    }
}

void CResourceConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : rowsOf(xml, "resource")) {
        SResourceConfigInfo info;
        if (!table::read(*e, static_cast<ResourceNumbers&>(info))) continue;
        table::read(*e, static_cast<ResourceTexts&>(info));
        rows.try_emplace(info.id, info);
    }
}

// Goes through all rows on each call; 0 if none has the type.
int CResourceConfig::getResourceMaxLevel(int type) const
{
    int highest = 0;
    for (const auto& [id, info] : rows)
        if (info.type == type) highest = std::max(highest, info.lv);
    return highest;
}
