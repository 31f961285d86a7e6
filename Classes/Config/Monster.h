#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Records.h"

#include <map>

// The monsters of the kingdom map. All of MonsterNumbers must be there.
ROW(MonsterNumbers, (int) id, (int) area, (int) lv, (int) drop_id, (int) battle_time, (int) model,
    (int) hit_effect, (int) drop_item_first);
ROW(MonsterTexts, (string) image, (string) icon, (string) name, (string) text, (Commas<Items<int>>) drop_item,
    (int) power);
struct SMonsterConfigInfo : MonsterNumbers, MonsterTexts {};
struct CMonsterConfig : BaseConfig<CMonsterConfig> {
    static constexpr auto file = "xml/monster.xml";
    int maxMonsterLv = 0;
    std::map<unsigned, SMonsterConfigInfo> rows;
    void loadData();
    const SMonsterConfigInfo* getMonsterConfigInfo(unsigned id) const
    {
        constexpr unsigned kUnknown = 1000; // stands for monsters that only a newer edition knows
        const auto* row = lookUp(rows, id);
        return row ? row : lookUp(rows, kUnknown);
    }
};

// The fields of food, wood and the like that marches gather. All of ResourceNumbers must be there.
ROW(ResourceNumbers, (int) id, (int) type, (int) area, (int) lv, (int) volume, (float) packing_rate,
    (float) hero_exp_arg, (float) hero_exp_base);
ROW(ResourceTexts, (int) model, (int) effect_id, (string) name, (string) desc);
struct SResourceConfigInfo : ResourceNumbers, ResourceTexts {};
struct CResourceConfig : BaseConfig<CResourceConfig> {
    static constexpr auto file = "xml/resource.xml";
    std::map<unsigned, SResourceConfigInfo> rows;
    void loadData();
    const SResourceConfigInfo* getResourceConfigInfo(unsigned id) const { return lookUp(rows, id); }
    int getResourceMaxLevel(int type) const;
};
