#pragma once
#include "Base/LookUp.h"
#include "Config/GameConfigManager.h"
#include "Config/Groups.h"
#include "Config/Records.h"

#include <map>

ROW(SoulLockInfo, (int) HeroHole, (int) HeroLv, (string) LockText);
ROW(SoulLvRow, (int) Lv, (Commas<Items<int>>) BuffId);
struct SoulLvInfo : SoulLvRow {
    float power = 0;
};
ROW(SoulRow, (int) SoulId, (string) NameId, (Commas<Items<string>>) TextId, (string) Icon, (string) Icon2,
    (float) Power);
struct SoulCfgInfo : SoulRow {
    std::vector<SoulLvInfo> levels; // level n is entry n - 1
};

// The souls that heroes bear, and the slots for them.
class SoulConfig final : public BaseConfig<SoulConfig>, public table::Groups {
public:
    static constexpr auto file = "resource/xml/soul.xml";
    static constexpr auto evolutionFile = "resource/xml/soul_evo.xml"; // without it there are no souls
    void loadData();
    GROUP(
        SoulStrongthen, (int, 1000) LuckyLimit, (int) Parameter, (int) StrongthenItemId,
        (int) LuckyStoneItemId);
    const SoulCfgInfo* getSoulConfigInfo(int id) const { return lookUp(m_souls, id); }
    const SoulLvInfo* getSoulLvInfo(int id, int level) const;
    int getMaxLv(int id) const;
    bool isMaxLv(int id, int level) const { return getSoulConfigInfo(id) && level >= getMaxLv(id); }
    const SoulLockInfo* getSoulLockInfo(int slot) const { return lookUp(m_slots, slot); }
    std::string getSoulNameColorTid(int level) const;

private:
    std::map<int, SoulCfgInfo> m_souls;
    std::map<int, SoulLockInfo> m_slots;
    std::map<int, std::string> m_colours;
};
