#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

ROW(BuffEffectRow, (int) EffectID, (int) ValueShow, (int) Vtype, (int) Type, (int) Target, (int) Range,
    (IntMap) Limit, (string) Icon, (Commas<Items<int>>) Value);

// One bonus of one kind on one target. Type 110 is a time in seconds, Vtype 1 hundredths of a percent.
struct Buff_Effect_Data : BuffEffectRow {
    std::string getNameTid() const; // Effect_<Type>_<Target>_<Range>, then _<key>_<value> for each limit
    std::string getValueString(bool percentFirst = false) const; // whole percents: 7% of 7.5
    std::string getExactValueString() const;
    std::string getNameAndValueString(bool percentFirst = false) const;
};

struct CBuffEffect : BaseConfig<CBuffEffect> {
    static constexpr auto file = "resource/xml/buff_effect.xml";
    std::map<int, Buff_Effect_Data> rows;
    void loadData();
    const Buff_Effect_Data* getBuffEffectData(int id) const { return lookUp(rows, id); }
    // Whether two effects set the same condition to different values.
    static bool bEffectLimit(const IntMap& one, const IntMap& other);
};

// Timed bundles of effects, which items, events and city improvements grant.
ROW(BuffData, (int) ID, (int) Time, (Commas<Items<int>>) EffectID, (int) Class, (int) Priority,
    (int) TimeRule);
struct CBuffConfig : BaseConfig<CBuffConfig> {
    static constexpr auto file = "resource/xml/buff.xml";
    std::map<int, BuffData> rows;
    std::map<int, std::vector<const BuffData*>> classes; // in file order
    void loadData();
    const BuffData* getBuff(int id) const { return lookUp(rows, id); }
    const std::vector<const BuffData*>* getBuffByClass(int cls) const { return lookUp(classes, cls); }
};

// What hero skills do in battle. "Target" and "target" are two things: whom it helps, and on which side.
ROW(SkillEffectConfigInfo, (unsigned) ID, (unsigned) Type, (unsigned) Vtype, (unsigned) Target,
    (IntMap) Limit, (int) LimitNumber, (unsigned) Range, (Commas<Items<int>>) Value, (IntPair, 1) time,
    (IntPair) trigger, (unsigned) initiator, (unsigned) target);
struct CSkillEffectConfig : BaseConfig<CSkillEffectConfig> {
    static constexpr auto file = "resource/xml/skillbuff.xml";
    std::map<int, SkillEffectConfigInfo> rows;
    void loadData();
    const SkillEffectConfigInfo* getConfigInfo(unsigned id) const { return lookUp(rows, id); }
};
