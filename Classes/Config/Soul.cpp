#include "Config/Soul.h"

#include "Config/XmlFile.h"

using table::children;

void SoulConfig::loadData()
{
    const table::XmlFile evolution(evolutionFile, "_loadConfig");
    if (!evolution.root()) return;
    table::readRows(children(evolution.child("SoulLock"), "list"), m_slots);
    std::map<int, float> additions; // by level
    for (auto* e : children(evolution.child("SoulEvo"), "list")) {
        m_colours[table::number(e, "Lv")] = table::text(e, "Colour");
        additions[table::number(e, "Lv")] = table::real(e, "PowerAddition");
    }
    readGroups(evolution.root());
    if (SoulStrongthen.LuckyLimit < 1) SoulStrongthen.LuckyLimit = 1000;

    const table::XmlFile xml(file, "_loadConfig");
    for (auto* e : children(xml.root(), "SoulType")) {
        auto& soul = m_souls[table::number(e, "SoulId")];
        static_cast<SoulRow&>(soul) = table::readNew<SoulRow>(*e);
        for (auto* l : children(e, "List")) {
            auto& level = soul.levels.emplace_back();
            table::read(*l, level);
            level.power = additions[level.Lv] * soul.Power;
        }
    }
}

const SoulLvInfo* SoulConfig::getSoulLvInfo(int id, int level) const
{
    return level < 1 || level > getMaxLv(id) ? nullptr : &getSoulConfigInfo(id)->levels[level - 1];
}

int SoulConfig::getMaxLv(int id) const
{
    const auto* soul = getSoulConfigInfo(id);
    return soul ? int(soul->levels.size()) : 0;
}

std::string SoulConfig::getSoulNameColorTid(int level) const
{
    return lookUp(m_colours, level, "");
}
