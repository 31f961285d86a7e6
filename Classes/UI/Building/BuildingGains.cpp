#include "UI/Building/BuildingGains.h"

#include "Config/Building.h"
#include "Logic/PlayerDisplay.h"

void CBuildingDescriptionCell::show(const BuildingGain& gain)
{
    ui.image("m_pImgIcon", gain.icon);
    ui.text("m_pTextDescription", gain.name.get());
    ui.text("m_pTextNow", gain.now.get());
    ui.text("m_pTextNext", gain.next.get());
}

std::vector<BuildingGain> gainsOf(int kind, int level)
{
    std::vector<BuildingGain> gains;
    const auto add = [&](const char* icon, const char* name, auto now, auto next) {
        gains.push_back(
            {icon, FilledText(name), FilledText::plain(getFormatPrice(int64_t(now))),
             FilledText::plain(getFormatPrice(int64_t(next)))});
    };
    const auto& levels = CBuildingLevelUpConfig::singleton();
    const LevelUpInfo *now = levels.getBuildInfo(kind, level), *next = levels.getBuildInfo(kind, level + 1);
    if (next) add("icons/power.png", "build_up_ui_fun_power", now ? now->power : 0, next->power);
    const auto& functions = CBuildingFunctionConfig::singleton();
    const ResourceFunction *field = functions.getResourctFunction(kind, level),
                           *better = functions.getResourctFunction(kind, level + 1);
    if (better) {
        static const ResourceFunction nothing;
        if (!field) field = &nothing;
        add("icons/time.png", "build_up_ui_fun_harvest", field->harvest_num * 3600,
            better->harvest_num * 3600);
        add("icons/chest.png", "build_up_ui_fun_capacity", field->max_capacity, better->max_capacity);
    }
    return gains;
}
