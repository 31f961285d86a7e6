#include "UI/Map/Models/MapCastleModel.h"

#include "Config/Xml/CitySkin.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Map/Menus/MapMenus.h"

static constexpr int kProtected = 1, kBurns = 2; // state flags
static constexpr Color kOwn{164, 240, 120}, kForeign{255, 243, 218};

std::string MapCastleModel::getCityIcon(int level, int skin)
{
    constexpr int kSkins = 1000;
    const auto& cities = UserDefinedCityXml::singleton();
    const auto* row = skin > 0 ? cities.getCellByKey(kSkins + skin) : nullptr;
    if (!row) row = cities.getCellByKey(level);
    return row ? row->SkinImage : "";
}

void MapCastleModel::show(const MapObject& object)
{
    const auto* castle = object.as<SCastleSynInfoBase>();
    if (!castle) return;
    showPicture(getCityIcon(castle->castleLevel, std::atoi(castle->decorationList.c_str())));
    const bool isOwn = GetMainPlayer()->isSelf(castle->objectId);
    showName(getNameWithLeague(castle->leagueShortName, castle->playerName), isOwn ? kOwn : kForeign);
    showLevel(castle->castleLevel);
    ui.show("m_pEffProtect", castle->stateFlags & kProtected);
    ui.show("m_pEffBurn", castle->stateFlags & kBurns);
}

static MapKindPart castle([](MapKinds& kinds) {
    kinds.add(
        MapKind::Castle,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<MapCastleModel>(); },
         .tapped = onShowCastleMenu,
         .tapOrder = MapKindInfo::Buildings});
});
