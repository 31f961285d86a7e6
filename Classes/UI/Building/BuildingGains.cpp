#include "UI/Building/BuildingGains.h"

#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/Grants.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Building/BuildingFacts.h"

void CBuildingDescriptionCell::show(const BuildingGain& gain)
{
    ui.show("m_pImgIcon", !gain.icon.empty());
    if (!gain.icon.empty()) ui.image("m_pImgIcon", gain.icon);
    ui.text("m_pTextDescription", gain.name.get());
    ui.text("m_pTextNow", gain.now.get());
    ui.text("m_pTextNext", gain.next.get());
}

static std::string bonusBefore(int kind, int level, int buff) // that it takes the place of
{
    const auto& effects = CBuffEffect::singleton();
    const auto* next = effects.getBuffEffectData(buff);
    if (const auto* buffs = level ? buffsOf(kind, level) : nullptr; buffs && next)
        for (const int own : *buffs)
            if (const auto* now = effects.getBuffEffectData(own); now && now->Type == next->Type)
                return getBuffEffectAttribPair(own).value;
    return "";
}

std::vector<BuildingGain> gainsOf(int kind, int level)
{
    std::vector<BuildingGain> gains;
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const LevelUpInfo *now = levels.getBuildInfo(kind, level), *next = levels.getBuildInfo(kind, level + 1);
    if (!next) return gains;
    gains.push_back(
        {"icons/power.png", "build_up_ui_fun_power", FilledText::plain(getFormatPrice(now ? now->power : 0)),
         FilledText::plain(getFormatPrice(next->power))});
    for (const BuildingFact& fact : factsOf(kind)) {
        const std::string before = level ? fact.value(kind, level) : "", after = fact.value(kind, level + 1);
        if (after.empty() || after == "0" || fact.isOnlyInTable) continue;
        gains.push_back(
            {fact.getIcon(), FilledText::plain(fact.getName()), FilledText::plain(before),
             FilledText::plain(after)});
    }
    if (const auto [soldier, from] = nextSoldier(kind, level); soldier)
        gains.push_back(
            {soldier->IconHalfBody, FilledText::plain(tr(soldier->Name)), {}, {"build_info_ui_lv", from}});
    if (const auto* buffs = buffsOf(kind, level + 1))
        for (const int buff : *buffs)
            if (const SBuffText text = getBuffEffectAttribPair(buff); !text.name.empty())
                gains.push_back(
                    {"", FilledText::plain(text.name), FilledText::plain(bonusBefore(kind, level, buff)),
                     FilledText::plain(text.value)});
    return gains;
}
