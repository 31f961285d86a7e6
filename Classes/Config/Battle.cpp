/*
 * Reads how troops look and move and how their shots fly, and works out where a shot begins and
 * how high it rises. Both loaders key their maps by type, and a later entry of the same type
 * replaces the earlier one.
 */
#include "Config/Battle.h"

#include "Config/XmlFile.h"

#include <algorithm>
#include <cmath>
#include <numbers>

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

void BallisticActConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : table::children(table::child(xml.root()))) {
        SBallisticParamData shot;
        table::read(*e, shot);
        // The order in the file matters: GetSrcOffset uses the direction as an index into this
        // list.
        for (auto* source : table::children(table::child(e, "SrcOffset")))
            if (const auto place = table::numbers(table::text(source, "value"), ','); place.size() > 1)
                shot.sources.push_back({place[0], place[1]});
        m_shots[shot.type] = shot;
    }
}

int SBallisticParamData::GetJumpHeight(float distance) const
{
    // Grows evenly up to the range: with range 100 and height 60, a distance of 50 gives 30, and
    // 100 or more gives 60. A range of 0 gives 0 instead of a division by zero.
    return refenRange > 0 ? int(std::min(1.f, distance / float(refenRange)) * float(jumpHeight)) : 0;
}

// Twelve directions, clockwise; the last one begins a little beyond straight up.
IntPoint SBallisticParamData::GetSrcOffset(float radians) const
{
    constexpr float kPi = std::numbers::pi_v<float>, kFirst = kPi / 2 + 0.26279938f;
    // fmod keeps the sign, so a full turn is added and taken off again to land between 0 and 2 pi.
    const float turn = std::fmod(std::fmod(radians - kFirst, 2 * kPi) + 2 * kPi, 2 * kPi);
    // Angles grow counterclockwise and sectors clockwise, hence 11 minus. Straight up (pi / 2)
    // gives sector 0, and an angle of 0 gives sector 3. The clamp catches a turn rounded up to a
    // full circle.
    const auto sector = size_t(std::clamp(11 - int(turn / (kPi / 6)), 0, 11));
    return sector < sources.size() ? sources[sector] : IntPoint{};
}
