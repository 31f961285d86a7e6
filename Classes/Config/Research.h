#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <array>
#include <map>

// One level of a research. Previous: the research levels that come first.
ROW(Science_Lv_Info, (int) Lv, (int) BuildingLv, (int) EffectID, (string) Resource, (int) Time,
    (string) Position, (int) Power, (int) LordExp, (NumberValues) Previous,
    (Commas<Items<int>>) PreviousLine);

ROW(TreePosition, (int) row, (int) column, (int) columns);
ROW(ScienceRow, (int) ID, (string) Tid, (string) Info, (string) icon, (int) LordSkil,
    (Exact<TreePosition>) Position);
struct Science_Info : ScienceRow {
    int Type = 1;   // 1 to 6, as in the file
    int Return = 0; // of the whole file
    std::map<int, Science_Lv_Info> levels;
};

// The research tree. A ScienceType counts from 0: it is the file's Type less one.
struct ScienceConfig : BaseConfig<ScienceConfig> {
    static constexpr auto file = "resource/xml/science.xml";
    void loadData();
    const std::map<int, Science_Info>* getScience(unsigned type) const;
    const Science_Info* getScienceInfo(unsigned type, int id) const;
    const Science_Lv_Info* getScienceLvInfo(unsigned type, int id, int level) const;
    const Science_Info* getScienceInfoByScienceId(int id) const; // of the first type that has it

private:
    std::array<std::map<int, Science_Info>, 6> m_types;
};

// A skill's level as the skill screens describe it: a text with one argument for each value.
struct SkillLvCfg {
    std::string infoTid, upTid;
    std::vector<std::string> values, nextValues; // of this level and the next
    std::string getInfoText() const { return describe("ui_show_1"); }
    std::string getSimpleInfoText() const { return describe("ui_show_simple_1"); }
    std::string getLightColorInfoText() const { return describe("ui_show_light_color"); }
    std::string getUpInfoText() const; // each value with the next level's

private:
    std::string describe(const char* valueTid) const;
};
