#include "UI/Dominion/LeagueBuildingTexts.h"

#include "Config/Client.h"
#include "Logic/PlayerDisplay.h"

using Forts = CDominionBuildingManager;

const char* getStateColorTid(int buildingType, int stateKind)
{
    switch (stateKind) {
    case Forts::kIsRepaired:
    case Forts::kIsOccupied: return "guild_building_view_building_state_red";
    case Forts::kIsDefended:
    case Forts::kGrowsDefended:
    case Forts::kRepairedDefended:
    case Forts::kIsUsed: return "guild_building_view_building_state_green";
    default: break;
    }
    const bool isStore = buildingType == Forts::kStorehouse && stateKind == Forts::kStands;
    return isStore ? "guild_building_view_building_state_green" : "guild_building_view_building_state_normal";
}

void showBuildingValue(
    Controls& ui, Name<Text> name, const SLeagueBuildSynInfoBase& building,
    const Forts::SGuildBuildingState& state)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(building.territoryId);
    const int64_t most = row ? row->building_value_max : 0;
    const auto show = [&ui, name, building, state, most] {
        const auto stored = getFormatCount(int64_t(building.storedAmount));
        if (state.isCanBuild() || state.buildingType == Forts::kFort || state.buildingType == Forts::kTower)
            ui.text(
                name, "guild_building_build_val_2", getFormatCount(Forts::getValueNow(building)),
                getFormatCount(most));
        else if (state.buildingType == Forts::kStorehouse)
            ui.text(name, "guild_building_build_val_1", stored);
        else
            ui.text(name, "guild_building_build_val_3", getFormatCount(Forts::getStockNow(building)));
    };
    show();
    if (Text* label = ui.find(name))
        label->schedule(
            "building value", [show](float) { show(); }, 1);
}
