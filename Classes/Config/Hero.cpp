/*
 * Loads heroes, their growth, skills, combinations and equipment from XML and answers lookups by
 * id and level. Each loadData turns elements into rows kept in maps, and some build a second index
 * on the way, from castle level, hero or chip. HeroConfig reads growth before heroes, because a
 * hero's highest level is the number of growth rows of its type. The getters for single growth
 * values all go through getHeroLvGrowInfo, which holds the range check.
 */
#include "Config/Hero.h"

#include "Config/Text.h"
#include "Config/XmlFile.h"

#include <algorithm>

using table::children;

void HeroConfig::loadData()
{
    // first: the heroes need their highest level
    const table::XmlFile growth(growFile, "loadLevelGrowConfigData");
    for (auto* type : children(growth.root(), "LVGrowType")) {
        auto& levels = m_growth[table::number(type, "ID")];
        for (auto* e : children(type, "List")) {
            // Appended in file order, and level n is later read as entry n - 1, so the file must
            // list the levels from 1 upwards without gaps.
            const auto& row = levels.emplace_back(table::readNew<LVGrowTypeCfg>(*e));
            // A castle level seen for the first time starts at 0. All growth types share this one
            // table.
            int& limit = m_homeLimits[row.LVUpNeedHome];
            limit = std::max(limit, row.Lv);
        }
    }
    const table::XmlFile xml(file, "loadConfigData");
    const std::string folder = table::text(xml.root(), "ImagePath");
    for (auto* e : children(xml.root(), "Hero")) {
        // Checked before anything is stored, so an element without a numeric ID adds no hero.
        if (!table::isNumber(e, "ID")) continue;
        HeroCfgInfo info;
        table::read(*e, info);
        info.IconSmall = folder + info.IconSmall;
        info.Iconhalf = folder + info.Iconhalf;
        // growType is no column of HeroRow, so it still has its default of 1 here.
        info.maxLevel = _getMaxLevel(info.growType);
        // The <Lv> rows of all <Star> elements gather in the one map of the hero.
        for (auto* star : children(e, "Star"))
            table::readRows(children(star, "Lv"), info.stars, table::Again::Updates);
        rows[info.ID] = info;
    }
}

int HeroConfig::_getMaxLevel(int growType) const
{
    const auto* levels = lookUp(m_growth, growType);
    return levels ? int(levels->size()) : 0;
}

// An unknown growType has a highest level of 0, so every level is refused before at() could throw.
const LVGrowTypeCfg* HeroConfig::getHeroLvGrowInfo(int level, int growType) const
{
    return level < 1 || level > _getMaxLevel(growType) ? nullptr : &m_growth.at(growType)[level - 1];
}

int HeroConfig::getLvGrowExp(int level, int growType) const
{
    const auto* row = getHeroLvGrowInfo(level, growType);
    return row ? row->Exp : 0;
}

int HeroConfig::getLvGrowHomeLevel(int level, int growType) const
{
    const auto* row = getHeroLvGrowInfo(level, growType);
    return row ? row->LVUpNeedHome : 0;
}

int HeroConfig::getLvGrowSoulNum(int level, int growType) const
{
    const auto* row = getHeroLvGrowInfo(level, growType);
    return row ? row->SoulNum : 0;
}

int HeroConfig::getLvGrowTroops(int level, int strong, int growType) const
{
    const auto* row = getHeroLvGrowInfo(level, growType);
    return row ? (strong > 4 ? row->TroopsFive : row->Troops) : 0;
}

int HeroConfig::getLvGrowPower(int level, int strong, int growType) const
{
    const auto* row = getHeroLvGrowInfo(level, growType);
    return row ? (strong > 4 ? row->PowerFive : row->Power) : 0;
}

// Steps back from the first castle level above homeLevel to the nearest entry at or below it, and
// answers one more than the hero level stored there. With entries 1: 10 and 5: 20, castle level 3
// gives 11 and 7 gives 21. Levels below 1 are treated as 1, and entries for castle levels below 1
// do not count.
int HeroConfig::getHeroMaxLevelByHomeLevel(int homeLevel) const
{
    auto limit = m_homeLimits.upper_bound(std::max(homeLevel, 1));
    if (limit == m_homeLimits.begin() || std::prev(limit)->first < 1) return 0;
    return std::prev(limit)->second + 1;
}

std::string HeroSkillLvInfo::getInfoText() const
{
    return describeValues(SimpleInfo, "ui_show_1", ShowVariable);
}

std::string HeroSkillLvInfo::getMinInfoText() const
{
    return describeValues(MinInfo, "ui_show_1", ShowVariable);
}

// Same text and values as getInfoText; only the "ui_show" key differs.
std::string HeroSkillLvInfo::getSimpleInfoText(bool first) const
{
    return describeValues(SimpleInfo, first ? "ui_show_simple_1" : "ui_show_simple_2", ShowVariable);
}

void HeroSkillConfig::loadData()
{
    const table::XmlFile xml(file, "_loadConfigFile");
    const std::string folder = table::text(xml.root(), "ImagePath"),
                      folder2 = table::text(xml.root(), "ImagePath2");
    for (auto* e : children(xml.root(), "Heroskill")) {
        if (!table::isNumber(e, "ID")) continue;
        auto& skill = rows[table::number(e, "ID")];
        // Assigns the row part only, so `levels` is left alone; the folders are put in front of
        // the icons afterwards, as this overwrites both.
        static_cast<HeroSkillRow&>(skill) = table::readNew<HeroSkillRow>(*e);
        skill.Icon = folder + skill.Icon;
        skill.Icon2 = folder2 + skill.Icon2;
        for (auto* level : children(e, "List"))
            skill.levels.push_back({table::readNew<HeroSkillLvRow>(*level)});
        // Makes the highest level the last entry. Rows of equal LV keep their file order, so
        // getSkillLvInfo finds the earlier one.
        std::ranges::stable_sort(skill.levels, {}, &HeroSkillLvInfo::LV);
    }
}

// Searches by LV and not by position, so gaps in the levels do no harm. Null for an unknown skill
// or level.
const HeroSkillLvInfo* HeroSkillConfig::getSkillLvInfo(int id, int level) const
{
    const auto* skill = getSkillInfo(id);
    if (!skill) return nullptr;
    const auto found = std::ranges::find(skill->levels, level, &HeroSkillLvInfo::LV);
    return found == skill->levels.end() ? nullptr : &*found;
}

void CComboConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        const auto row = table::readNew<ComboData>(*e);
        // The reverse index for getComboIDs: each hero of the combination gets its id.
        for (int hero : row.RangeHerosId)
            m_byHero[hero].push_back(row.ComboId);
        rows[row.ComboId] = row;
    }
}

void CHeroEquipConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        const auto row = table::readNew<HeroEquipData>(*e);
        rows[{row.ID, row.Quality}] = row;
    }
}

void CEquipConfig::loadData()
{
    const table::XmlFile xml(file);
    for (auto* e : children(xml.root())) {
        const auto row = table::readNew<EquipData>(*e);
        // The reverse index for getChipToItems: each chip in Forging gets the id of the piece it
        // helps to forge.
        for (const auto& chip : row.Forging)
            m_byChip[chip.id].push_back(row.Id);
        rows[row.Id] = row;
    }
}
