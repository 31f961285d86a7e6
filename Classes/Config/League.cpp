/*
 * Loads the league's rules, rights, colours and members, then its technologies and donations, and
 * answers lookups in them. Flags, rights, colours and members without a numeric id are skipped,
 * while technologies and levels inherit values that they leave out. Once all levels are read, each
 * is linked to the next higher one, so that code can walk upwards without searching.
 */
#include "Config/League.h"

#include "Config/Global.h"
#include "Config/XmlFile.h"

#include <bit>

using table::children;
using table::Element;

namespace {

std::vector<const Element*> withId(const Element* section, const char* name)
{
    auto rows = children(section, name);
    std::erase_if(rows, [](const Element* e) { return !table::isNumber(e, "id"); });
    return rows;
}

void readMembers(const Element* section, std::map<int, LeagueMemberConfig>& members)
{
    LeagueMemberConfig working; // absent texts are those of the item before
    for (auto* e : withId(section, "item")) {
        table::read(*e, working);
        members[working.id] = working;
    }
}

} // namespace

void LeagueConfigManager::loadData()
{
    const table::XmlFile xml(file);
    if (!xml.child("league")) return;
    table::read(*xml.child("league"), static_cast<LeagueRules&>(*this));
    // Overwrites what the file may have given, so it must come after the read above.
    invite_announce_cost.value = CGlobalConfig::singleton().LeagueInviteBroadcastCost.Cost;
    table::readRows(withId(xml.child("flags"), "flag"), m_flags);
    table::readRows(withId(xml.child("power"), "quality"), m_powers);
    // The map sorts by id, so the file order is kept apart.
    for (auto* e : withId(xml.child("power"), "quality"))
        powerIds.push_back(table::number(e, "id"));
    for (auto* e : withId(xml.child("color"), "list"))
        if (e->Attribute("code")) m_colors[table::number(e, "id")] = table::readNew<ColorInfo>(*e);
    for (auto* e : children(xml.child("msg"), "item"))
        if (e->Attribute("tid") && e->Attribute("background"))
            m_backgrounds[table::text(e, "tid")] = table::text(e, "background");
    readMembers(xml.child("adviser"), m_advisers);
    readMembers(xml.child("member"), m_members);
}

bool LeagueConfigManager::checkPower(int right, int rank) const
{
    const auto* power = getPowerInfo(right);
    // Both sides are bit sets: a power of 6 admits ranks 2 and 4, but not 1.
    return power && (power->power & rank);
}

std::string LeagueConfigManager::getLeaguePower2OfficeTid(int rank)
{
    // Ranks are single bits, and the text is numbered by the bit: 8 gives type_3. A number that is
    // no rank, such as 6, gives type_0, as rank 1 does.
    const bool isRank = rank >= 1 && rank <= 32 && std::has_single_bit(unsigned(rank));
    return "guild_leaguer_type_" + std::to_string(isRank ? std::countr_zero(unsigned(rank)) : 0);
}

std::string LeagueConfigManager::getMsgBackground(const std::string& tid) const
{
    return lookUp(m_backgrounds, tid, "");
}

void CLeagueTechConfig::loadData()
{
    const table::XmlFile xml(file);
    if (!xml.root()) return;
    loadDonataCD();
    m_typeLimits = table::numbers(table::text(xml.root(), "Type_open"), ',');
    TechRow tech; // absent values are those of the technology, or the level, before
    TechLevelRow level;
    for (auto* e : children(xml.root())) {
        table::read(*e, tech);
        for (auto* l : children(e)) {
            table::read(*l, level);
            // The effect row is read anew, so a level without costs does not take those of the
            // level before.
            m_techs[tech.ID][level.Lv] = {tech, level, table::readNew<TechEffectRow>(*l)};
        }
    }
    for (auto& [id, levels] : m_techs) {
        const TechInfo* above = nullptr;
        // Goes from the highest level down. The comma stores the level above in next, then makes
        // this level the one above for the following turn. Of levels 0, 1 and 2, 2 gets null, 1
        // gets 2 and 0 gets 1.
        for (auto info = levels.rbegin(); info != levels.rend(); ++info)
            above = &(info->second.next = above, info->second);
    }
}

void CLeagueTechConfig::loadDonataCD()
{
    const table::XmlFile xml(donationFile);
    if (!xml.root()) return;
    table::read(*xml.root(), m_rules);
    const auto read = [&](const char* name, auto& row) {
        if (auto* e = xml.child(name)) table::read(*e, row);
    };
    read("NormalDonate", m_normalDonate);
    read("CritDonate", m_critDonate);
    read("NormalAccelerate", m_normalAccelerate);
    read("CritAccelerate", m_critAccelerate);
    read("Contribute1", m_donations[0]);
    read("Contribute2", m_donations[1]);
    read("Contribute3", m_donations[2]);
    // The same element as for m_donations[0], read this time for its texts.
    read("Contribute1", m_donateInfo);
}

const TechInfo* CLeagueTechConfig::getTechInfo(int id, int level) const
{
    const auto* levels = lookUp(m_techs, id);
    return levels ? lookUp(*levels, level) : nullptr;
}

int CLeagueTechConfig::getTechMaxLevel(int id) const
{
    const auto* levels = lookUp(m_techs, id);
    // Levels 0 to 10 are 11 entries, so the highest is 10.
    return levels ? int(levels->size()) - 1 : 1;
}

int CLeagueTechConfig::getLimitByType(int type) const
{
    // Types count from 1, the list from 0. A type outside 1 to 3, or past the end of a shorter
    // list, gets 0.
    return type >= 1 && type <= 3 && size_t(type) <= m_typeLimits.size() ? m_typeLimits[type - 1] : 0;
}

const DonateData* CLeagueTechConfig::getLeagueDonateData(int type) const
{
    return type >= 0 && type < 3 ? &m_donations[type] : nullptr;
}
