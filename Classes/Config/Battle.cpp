#include "Config/Battle.h"

#include "Config/XmlFile.h"

using table::childrenFrom;

void BattleTroopFacadeConfig::loadData()
{
    const table::XmlFile xml(file);
    const auto* layout = xml.child("Layout");
    readGroups(layout);
    for (auto* e : childrenFrom(layout, "Troop")) {
        if (!table::isNumber(e, "type")) continue;
        SBattleTroopFacadeMeta look;
        table::read(*e, look);
        for (auto* row : table::children(e))
            if (table::isNumber(row, "id"))
                look.rows.push_back(table::readNew<SBattleTroopLayoutRowMeta>(*row));
        m_looks[look.type] = look;
    }
    for (auto* e : childrenFrom(xml.child("BattleProperty"), "Troop"))
        if (table::isNumber(e, "type"))
            m_motions[table::number(e, "type")] = table::readNew<SBattleTroopMovingAndAttackAttribs>(*e);
}
