#include "UI/Building/BuildingGains.h"

#include "Config/Buff.h"
#include "Config/Building.h"
#include "Config/Grants.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Building/BuildingFacts.h"
#include "UI/Foundation/Layouts/GrowWith.h"

void CBuildingDescriptionCell::show(const BuildingGain& gain)
{
    ui.show("m_pImgIcon", !gain.isWords || gain.name); // words without a name begin in its place
    ui.image("m_pImgIcon", gain.icon.empty() ? "theme/arrow_green.png" : gain.icon);
    ui.text("m_pTextDescription", gain.name.get());
    ui.show("m_pPanelValue", !gain.isWords);
    if (gain.isWords) return growWithText(*this, gain.name ? "m_pTextDes" : "m_pTextInfo", gain.next.get());
    const bool changes = gain.now.get().text != gain.next.get().text;
    ui.text("m_pTextNow", gain.now.get());
    ui.text("m_pTextNext", gain.next.get());
    if (gain.icon.empty()) ui.show("m_pImgIcon", changes);
    ui.show("m_pImgArrow", changes);
    ui.show("m_pTextNext", changes);
}

static std::string bonusBefore(const std::vector<int>& gone, int buff) // that it takes the place of
{
    const auto& effects = CBuffEffect::singleton();
    const auto* next = effects.getBuffEffectData(buff);
    for (const int own : gone)
        if (const auto* now = effects.getBuffEffectData(own); next && now && now->Type == next->Type)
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
    if (const auto* look = CClientBuildingConfigManager::singleton().getInfo(kind, 1); look && !level)
        gains.push_back({.next = look->descrip_tid, .isWords = true}); // he has none yet
    const bool isNewField = !level && CBuildingFunctionConfig::singleton().getResource(kind);
    for (const BuildingFact& fact : factsOf(kind)) {
        const std::string before = level ? fact.value(kind, level) : "", after = fact.value(kind, level + 1);
        const bool isNothing =
            after.empty() || (after == "0" && kind != kStorehouse); // it tells of all goods
        if (isNothing || fact.gain == BuildingFact::Never) continue;
        if (fact.gain != BuildingFact::Always && before == after) continue;
        const FilledText more = isNewField && fact.more ? fact.more(kind, 1) : FilledText();
        gains.push_back(
            {fact.getIcon(), FilledText::plain(fact.getName()), FilledText::plain(before),
             FilledText::plain(more ? tr("build_value_with_more", after, more.get().text) : after),
             more || fact.gain == BuildingFact::Words});
    }
    if (const auto [soldier, from] = nextSoldier(kind, level); soldier)
        gains.push_back(
            {soldier->IconHalfBody, FilledText::plain(tr(soldier->Name)), {}, {"build_info_ui_lv", from}});
    const auto buffsAt = [kind](int of) {
        const auto* buffs = of ? buffsOf(kind, of) : nullptr;
        return buffs ? *buffs : std::vector<int>();
    };
    const std::vector<int> before = buffsAt(level), after = buffsAt(level + 1);
    const auto without = [](std::vector<int> buffs, const std::vector<int>& others) { // what stays is no gain
        for (const int other : others)
            if (const auto same = std::ranges::find(buffs, other); same != buffs.end()) buffs.erase(same);
        return buffs;
    };
    const std::vector<int> gone = without(before, after);
    for (const int buff : without(after, before))
        if (const SBuffText text = getBuffEffectAttribPair(buff); !text.name.empty())
            gains.push_back(
                {"", FilledText::plain(text.name), FilledText::plain(bonusBefore(gone, buff)),
                 FilledText::plain(text.value)});
    return gains;
}
