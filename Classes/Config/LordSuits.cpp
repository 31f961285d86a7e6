/*
 * Reads the suits under LordForgeSuit into a list in file order and finds one by its id, or null
 * without a match.
 */
#include "Config/LordSuits.h"

#include "Config/XmlFile.h"

void CLordSuitConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : table::children(xml.child("LordForgeSuit")))
        suits.push_back(table::readNew<LordSuit>(*e));
}

const LordSuit* CLordSuitConfig::getSuit(int id) const
{
    const auto found = std::ranges::find(suits, id, &LordSuit::id);
    return found == suits.end() ? nullptr : &*found;
}
