/*
 * Declares the tables for heroes, hero skills, combinations and equipment, each as a row type and
 * a config that keeps its rows in a map. loadData fills the map, and the getters return pointers
 * into it, null when the key is unknown. HeroConfig, CComboConfig and CEquipConfig also keep
 * private indexes that are built in the same pass and so match the rows read. Pointers stay valid
 * while the config keeps its rows.
 */
#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

ROW(HeroStar, (int) LV, (int) Exp, (int) Power, (int) Troops);
// One level of one growth type. Troops and Power have a second column for heroes with `strong`
// above 4.
ROW(LVGrowTypeCfg, (int) Lv, (int) Exp, (int) LVUpNeedHome, (int) Troops, (int) TroopsFive, (int) Power,
    (int) PowerFive, (int) SoulNum);
ROW(HeroRow, (int) ID, (int) Hero_sound, (int) Hero_sound_t, (int) PieceID, (int) ArmyBegin, (int) CallNeed,
    (int) Sort, (int) IconBody, (int) Strong, (string) Name, (string) Desc, (string) IconSmall,
    (string) Iconhalf, (string) Source, (string) Info, (Commas<Items<int>>) arms, (Items<int>) Source_type);
struct HeroCfgInfo : HeroRow {
    // Neither is read from the hero element: maxLevel is the number of growth rows for growType.
    int growType = 1, maxLevel = 0;
    std::map<int, HeroStar> stars; // by star level
};

// All heroes, and how they grow. `strong` is a hero's grade: above 4 the columns "Five" count.
struct HeroConfig : BaseConfig<HeroConfig> {
    static constexpr auto file = "resource/xml/hero.xml";
    static constexpr auto growFile = "resource/xml/hero_level_grow.xml";
    std::map<int, HeroCfgInfo> rows;
    void loadData();
    const HeroCfgInfo* getHeroCfgInfoByID(int id) const { return lookUp(rows, id); }
    const std::map<int, HeroCfgInfo>& getAllHeroCfg() const { return rows; }
    // The number of rows loaded for the type, 0 if there are none.
    int _getMaxLevel(int growType) const;
    // Null for a level below 1 or above _getMaxLevel; the getLvGrow functions below turn that into
    // 0.
    const LVGrowTypeCfg* getHeroLvGrowInfo(int level, int growType = 1) const;
    int getLvGrowExp(int level, int growType = 1) const;
    int getLvGrowHomeLevel(int level, int growType = 1) const;
    int getLvGrowSoulNum(int level, int growType = 1) const;
    int getLvGrowTroops(int level, int strong, int growType = 1) const;
    int getLvGrowPower(int level, int strong, int growType = 1) const;
    // One more than the highest level listed for the nearest castle level at or below this one. 0
    // when no entry fits.
    int getHeroMaxLevelByHomeLevel(int homeLevel) const; // that a castle of this level allows

private:
    // Entry n - 1 is level n only while the file lists the levels in order.
    std::map<int, std::vector<LVGrowTypeCfg>> m_growth; // by type; level n is entry n - 1
    // Taken over all growth types, so the type with the highest level sets the limit.
    std::map<int, int> m_homeLimits;                    // castle level: the highest level that needs just it
};

ROW(HeroSkillLvRow, (int) LV, (int) Power, (string) Info, (string) SimpleInfo, (string) MinInfo,
    (Items<int>) CulEffect, (Items<int>) SkillEffect, (Commas<Items<string>>) ShowVariable);
struct HeroSkillLvInfo : HeroSkillLvRow {
    std::string getInfoText() const;
    std::string getMinInfoText() const;
    std::string getSimpleInfoText(bool first) const;
    // Empty for every level.
    std::string getUpInfoText() const { return ""; }
};
ROW(HeroSkillRow, (int) ID, (string) Name, (string) Icon, (string) Icon2, (int) InnerSkill);
struct HeroSkillCfgInfo : HeroSkillRow {
    // Sorted by LV on loading. A level's position need not be LV - 1, so look it up with
    // getSkillLvInfo.
    std::vector<HeroSkillLvInfo> levels; // the highest comes last
};
struct HeroSkillConfig : BaseConfig<HeroSkillConfig> {
    static constexpr auto file = "resource/xml/heroskill.xml";
    std::map<int, HeroSkillCfgInfo> rows;
    void loadData();
    const HeroSkillCfgInfo* getSkillInfo(int id) const { return lookUp(rows, id); }
    // Null if either the skill or the level is unknown.
    const HeroSkillLvInfo* getSkillLvInfo(int id, int level) const;
};

// Heroes that belong together.
ROW(ComboData, (int) ComboId, (string) ComboNameId, (string) ComboTextId, (Items<int>) RangeHerosId);
struct CComboConfig : BaseConfig<CComboConfig> {
    static constexpr auto file = "resource/xml/combo.xml";
    std::map<int, ComboData> rows;
    void loadData();
    const ComboData* getComboData(int id) const { return lookUp(rows, id); }
    // Null for a hero who is in no combination, so the list, when there is one, is not empty.
    const std::vector<int>* getComboIDs(int hero) const { return lookUp(m_byHero, hero); }

private:
    std::map<int, std::vector<int>> m_byHero;
};

ROW(HeroEquipData, (int) ID, (int) Quality, (int) Effects, (Items<int>) Equip, (string) ComboNameId,
    (string) ComboTextId);
struct CHeroEquipConfig : BaseConfig<CHeroEquipConfig> {
    static constexpr auto file = "resource/xml/hero_equip.xml";
    // The same id may stand here once for each quality; a repeated pair replaces the earlier row.
    std::map<std::pair<int, int>, HeroEquipData> rows; // by id and quality
    void loadData();
    const HeroEquipData* getHeroEquipData(int id, int quality) const
    {
        return lookUp(rows, std::pair(id, quality));
    }
};

// Pieces of equipment, which are forged from chips.
ROW(EquipData, (int) Id, (int) HeroLv, (int) Power, (Items<int>) effects, (NumberValues) Forging,
    (NumberValues) Costs);
struct CEquipConfig : BaseConfig<CEquipConfig> {
    static constexpr auto file = "resource/xml/equip.xml";
    std::map<int, EquipData> rows;
    void loadData();
    const EquipData* getEquipData(int id) const { return lookUp(rows, id); }
    // The ids of the pieces whose Forging names this chip, in file order. Null for a chip that no
    // piece uses.
    const std::vector<int>* getChipToItems(int chip) const { return lookUp(m_byChip, chip); }

private:
    // Holds ids and not pointers; getEquipData leads from an id to its row.
    std::map<int, std::vector<int>> m_byChip;
};
