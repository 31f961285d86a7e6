#include "UI/Map/Models/CDominionCastleModel.h"

#include "Config/Dominion.h"
#include "Config/Model.h"
#include "Config/Text.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Map/Menus/MapMenus.h"

void CDominionCastleModel::show(const MapObject& object)
{
    const auto* dominion = object.as<SDominionSynInfoBase>();
    const auto* row =
        dominion ? CDominionConfig::singleton().getConfig(int(dominion->dominionConfigId)) : nullptr;
    if (!row) return;
    if (const auto* model = CModelConfig::singleton().getDominionInfo(row->Model))
        showPicture(model->ImageFile);
    showName(getNameWithLeague(dominion->leagueShortName, tr(row->TID)), {255, 214, 120, 255});
    showLevel(dominion->dominionLevel);
}

static MapKindPart dominion([](MapKinds& kinds) {
    kinds.add(
        MapKind::Dominion,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<CDominionCastleModel>(); },
         .tapped = onShowDominionMenu,
         .tapOrder = MapKindInfo::Buildings});
});
