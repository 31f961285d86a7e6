/*
 * Reads the dominions, their buildings, offices, banners, news icons and computer-played leagues
 * from XML, and answers questions about them by id, position or level. Each config fills its own
 * maps in loadData, and the getters then hand out pointers into these maps, null where nothing
 * fits. Some answers cross from one config to another through singleton(): buildings are shown
 * only for a dominion that CDominionConfig knows, and the number of offices depends on the king's
 * seat in BannerInfoConfig. Both configs must therefore be filled before such a question is asked.
 */
#include "Config/Dominion.h"

#include "Base/Rate.h"
#include "Config/Buff.h"
#include "Config/XmlFile.h"

#include <algorithm>
#include <optional>

using table::children;
using table::childrenFrom;
using table::Element;

void CDominionConfig::loadData()
{
    const table::XmlFile dominions(file);
    for (auto* e : children(dominions.root()))
        loadCity(*e, 0);
    // Each city goes into table 1 and, as a copy, into the group named by its parent's Type.
    // Within a group the first copy of an ID stays, while table 1 is updated by a later element
    // with the same ID.
    const table::XmlFile lordWar(lordWarFile);
    for (auto* group : children(lordWar.root()))
        for (auto* e : children(group))
            if (const auto* city = loadCity(*e, 1))
                m_lordWarGroups[table::number(group, "Type")].try_emplace(city->ID, *city);
    const table::XmlFile champion(championFile);
    for (auto* e : children(champion.root()))
        loadCity(*e, 2);

    // The ID here is a dominion level and not a dominion, since getProfitInfo looks it up by Lv.
    // Elements that repeat an ID add to the same Profit list.
    const table::XmlFile profits(profitFile);
    for (auto* e : children(profits.root(), "DominionProfit")) {
        if (!e->Attribute("ID") || !e->Attribute("Profit")) continue;
        auto& info = m_profits[table::number(e, "ID")];
        // Fewer than two numbers give no pair, and numbers after the second are ignored. A Profit
        // of "3,200;5,80;7" thus yields (3,200) and (5,80), and the lone 7 is dropped.
        const auto pairOf = [](const std::string& text) {
            const auto n = table::numbers(text, ',');
            return n.size() >= 2 ? std::optional(IntPair{n[0], n[1]}) : std::nullopt;
        };
        for (const auto& part : table::split(table::text(e, "Profit"), ';'))
            if (const auto pair = pairOf(part)) info.Profit.push_back(*pair);
        // A level needs both a full pair and an LV attribute to be stored. When an LV comes twice,
        // the later pair replaces the earlier.
        for (auto* level : children(e, "List"))
            if (const auto pair = pairOf(table::text(level, "Profit")); pair && level->Attribute("LV"))
                info.levels[table::number(level, "LV")] = *pair;
    }
}

// Adds one city to the given table or updates it, and returns the stored row, or null when the
// element has no numeric ID. The row lives in a map, so the pointer stays valid while further
// cities are added.
DominionInfo* CDominionConfig::loadCity(const Element& e, int table)
{
    if (!table::isNumber(&e, "ID")) return nullptr;
    auto& [rows, byPos] = m_tables[table];
    auto& info = rows[table::number(&e, "ID")];
    // ID and table are set before the position is tested, so a city without one can still be found
    // by id.
    info.ID = table::number(&e, "ID");
    info.table = table;
    const auto pos = table::numbers(table::text(&e, "Pos"), ':');
    if (pos.size() < 2) return &info; // a place that is not on the map
    info.x = pos[0];
    info.y = pos[1];
    table::read(e, info, table::Absent::IsZero);
    // When two cities share a position, the later one answers for it, while both stay in rows.
    byPos[{info.x, info.y}] = info.ID;
    return &info;
}

const DominionInfo* CDominionConfig::getConfig(int id, int table) const
{
    // Keeps the index within the three tables; the searches below rely on it.
    if (table < 0 || table > 2) return nullptr;
    const auto* info = lookUp(m_tables[table].rows, id);
    // Only table 0 falls back on the others, first 1 and then 2. A city that is only in table 2 is
    // found by getConfig(id) and by getConfig(id, 2), but not by getConfig(id, 1).
    for (int other = 1; !info && table == 0 && other <= 2; ++other)
        info = lookUp(m_tables[other].rows, id);
    return info;
}

const DominionInfo* CDominionConfig::getConfigByPos(int x, int y, int table) const
{
    // Positions are sought in the given table alone. With table 0 an event city at (x, y) is
    // therefore not found, although its id would be.
    const int* id = table < 0 || table > 2 ? nullptr : lookUp(m_tables[table].byPos, std::pair(x, y));
    return id ? getConfig(*id, table) : nullptr;
}

const CDominionConfig::ProfitInfo* CDominionConfig::getProfitInfo(int id) const
{
    // Goes by way of the dominion's level: a dominion with Lv 3 gets the profit stored under 3,
    // and so does every other one of that level.
    const auto* info = getConfig(id, 0);
    return info ? lookUp(m_profits, info->Lv) : nullptr;
}

const std::map<int, DominionInfo>& CDominionConfig::getAllConfig(int table, int type) const
{
    // Static, because a reference to it is returned and must outlive the call. An unknown table or
    // group thus gives an empty map to loop over.
    static const std::map<int, DominionInfo> none;
    if (table == 0 || table == 2) return m_tables[table].rows;
    const auto* group = table == 1 ? lookUp(m_lordWarGroups, type) : nullptr;
    return group ? *group : none;
}

int DominionBuidlingLevelUpConfig::calcDominionMaxArmyAmount(int base) const
{
    // The effects are added up and not multiplied together: 500 and 1500 make 1 + 0.05 + 0.15 =
    // 1.2.
    double factor = 1;
    for (int id : Wealth) {
        const auto* effect = CBuffEffect::singleton().getBuffEffectData(id);
        // An id without effect data and an effect of another Type leave the factor alone. The dot
        // in 10000. forces a fractional division; in whole numbers 500 / 10000 would be 0.
        if (effect && effect->Type == 353) factor += effect->ValueShow / 10000.;
    }
    return int(atRate(base, factor));
}

// `carried`: numbers 1 to 7 that a hero lacks are those of the hero before.
static std::vector<DominionHeroInfo> readHeroes(const std::string& text, bool carried)
{
    std::vector<DominionHeroInfo> heroes;
    // Holds the numbers of the entry before, already completed, so a value is carried on through
    // any number of short entries.
    int last[12] = {};
    for (const auto& part : table::split(text, ';')) {
        const auto n = table::numbers(part, ',');
        int all[12] = {};
        // Copies numbers 1 to 7 before the entry's own are laid over them. With carrying,
        // "11,5,3;12,9" makes the second hero 12, 9, 3: the 9 is its own and the 3 comes from the
        // first. Number 0 and numbers 8 to 11 are not carried and stay 0 when absent.
        if (carried) std::copy(last + 1, last + 8, all + 1);
        // The limit of 12 keeps a longer entry from running past the array.
        std::copy_n(n.begin(), std::min<size_t>(n.size(), 12), all);
        std::ranges::copy(all, last);
        // An entry whose first number is 0 makes no hero, yet its numbers were already put in last
        // and can be carried to the next one.
        if (all[0])
            heroes.push_back(
                {all[0], all[1], all[2], all[3], all[4], all[5], all[6], all[7], all[8], all[9], all[10],
                 all[11]});
    }
    return heroes;
}

static DominionBuildingConfig eventCity(const Element& e)
{
    DominionBuildingConfig building;
    building.BuildID = table::number(&e, "ID");
    // An event city has a single text, which serves as both name and description. NoHero and
    // levels stay empty, so asking for any level of such a building gives null.
    building.Tid = building.Info = table::text(&e, "TID");
    building.Icon = table::text(&e, "Icon");
    building.Icon2 = table::text(&e, "MapIcon");
    return building;
}

void CDominionBuildingConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* dominion : childrenFrom(xml.root(), "Dominion")) {
        const auto [buildings, isNew] = m_buildings.try_emplace(table::number(dominion, "ID"));
        // The first element of a dominion wins and a repeated one is skipped whole, with all its
        // buildings. Offices, in contrast, are merged.
        if (!isNew) continue;
        for (auto* e : children(dominion)) {
            DominionBuildingConfig building;
            table::read(*e, building);
            building.NoHero = readHeroes(table::text(e, "NoHero"), true);
            for (auto* l : children(e)) {
                // Levels are numbered by their order in the file; the Lv attribute is not
                // consulted. Elements out of order would give the wrong costs for a level.
                auto& level = building.levels.emplace_back();
                table::read(*l, level);
                level.Hero = readHeroes(table::text(l, "Hero"), false);
            }
            buildings->second.try_emplace(building.BuildID, building);
        }
    }
    // An event city is a dominion of one building, which bears its id.
    const auto addCity = [&](const Element* e) {
        if (!table::isNumber(e, "ID")) return;
        const auto city = eventCity(*e);
        // Does not replace what is there: if a dominion with this id already has a building of the
        // same id, that one stays.
        m_buildings[city.BuildID].try_emplace(city.BuildID, city);
    };
    const table::XmlFile lordWar(CDominionConfig::lordWarFile), champion(CDominionConfig::championFile);
    for (auto* group : children(lordWar.root()))
        std::ranges::for_each(children(group), addCity);
    std::ranges::for_each(children(champion.root()), addCity);
}

const std::map<int, DominionBuildingConfig>* CDominionBuildingConfig::getAllBuildByDominion(
    int dominion) const
{
    // getConfig is called without a table and so accepts event cities as well. Buildings whose
    // dominion is unknown to it stay hidden even though they are stored.
    return CDominionConfig::singleton().getConfig(dominion) ? lookUp(m_buildings, dominion) : nullptr;
}

const DominionBuildingConfig* CDominionBuildingConfig::getBuildingConifig(int dominion, int building) const
{
    const auto* buildings = getAllBuildByDominion(dominion);
    return buildings ? lookUp(*buildings, building) : nullptr;
}

int CDominionBuildingConfig::getBuildingNum(int dominion) const
{
    const auto* buildings = getAllBuildByDominion(dominion);
    return buildings ? int(buildings->size()) : 0;
}

const DominionBuidlingLevelUpConfig* CDominionBuildingConfig::getBuildingLvlUpConfig(
    int dominion, int building, int level) const
{
    const auto* info = getBuildingConifig(dominion, building);
    // The test for level >= 1 comes before the conversion to size_t, which would turn -1 into a
    // huge number. With five levels, level 5 gives entry 4, and levels 0 and 6 give null.
    return info && level >= 1 && size_t(level) <= info->levels.size() ? &info->levels[level - 1] : nullptr;
}

void BannerInfoConfig::loadData()
{
    const table::XmlFile xml(file);
    // Without a root the starting values of CostName and King stay in force.
    if (!xml.root()) return;
    table::read(*xml.root(), static_cast<BannerRoot&>(*this));
    for (auto* e : children(xml.root())) {
        auto& banner = m_banners[table::number(e, "Id")];
        table::read(*e, banner);
        // Stores a copy, so an Id written twice has one row in the map but two in this list.
        m_inFileOrder.push_back(banner);
    }
}

void DominionInfomationConfig::loadData()
{
    const table::XmlFile xml(file);
    // The two sections use the same element name, List. Choosing the section first keeps icons and
    // shared texts from mixing.
    table::readRows(
        childrenFrom(xml.child("dominion_infomation_icon"), "List"), m_icons, table::Again::Updates);
    table::readRows(
        childrenFrom(xml.child("dominion_infomation_id_share"), "List"), m_shares, table::Again::Updates);
}

const std::string* DominionInfomationConfig::getIconFile(unsigned type) const
{
    const auto* info = lookUp(m_icons, int(type));
    return info ? &info->Icon : nullptr;
}

void CDominionPlaceConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* dominion : children(xml.root())) {
        auto& places = rows[table::number(dominion, "ID")];
        for (auto* e : children(dominion)) {
            auto& place = places[table::number(e, "PlaceID")];
            place.EffectID.clear(); // all else stays when a place is written again
            table::read(*e, place);
        }
    }
}

const DominionPlace* CDominionPlaceConfig::getPlaceInfo(int dominion, int place) const
{
    const auto* places = getPlaceInfoMap(dominion);
    return places ? lookUp(*places, place) : nullptr;
}

int CDominionPlaceConfig::getPlaceNum(int dominion) const
{
    const auto* places = getPlaceInfoMap(dominion);
    if (!places) return 0;
    // In the king's dominion only places of PlaceType 1 count, elsewhere all do. Eight places of
    // which five have type 1 make 5 there and 8 in any other dominion.
    if (dominion != BannerInfoConfig::singleton().King.id) return int(places->size());
    return int(std::ranges::count_if(*places, [](const auto& place) { return place.second.PlaceType == 1; }));
}

void CDominionNpcConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : childrenFrom(xml.root(), "NpcLeague")) {
        auto& league = rows[table::number(e, "ID")];
        table::read(*e, league);
        // Comes after the read because position and ID are taken from the filled record. Of two
        // leagues at one position the later is found here.
        m_byPos[{league.Pos.first, league.Pos.second}] = league.ID;
    }
}

const DominionNpcConfigData* CDominionNpcConfig::getInfoByPos(int x, int y) const
{
    const auto* id = lookUp(m_byPos, std::pair(x, y));
    return id ? lookUp(rows, *id) : nullptr;
}
