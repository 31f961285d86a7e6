#include "UI/Map/Models/MapCastleModel.h"

#include "Config/Xml/CitySkin.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/PlayerUser.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/MapPlaceModel.h"

static constexpr int kProtected = 1, kBurns = 2; // state flags

static Color colourOf(int64_t player)
{
    constexpr Color kOwn{164, 240, 120}, kFriend{160, 216, 255}, kForeign{255, 190, 170};
    if (GetMainPlayer()->isSelf(uint64_t(player))) return kOwn;
    return MapFriends::isMember(player) ? kFriend : kForeign;
}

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
    showName(getNameWithLeague(castle->leagueShortName, castle->playerName), colourOf(castle->objectId));
    showLevel(castle->castleLevel);
    ui.show("m_pEffProtect", castle->stateFlags & kProtected);
    ui.show("m_pEffBurn", castle->stateFlags & kBurns);
}

static MapKindPart castle([](MapKinds& kinds) {
    kinds.add(
        MapKind::Castle,
        {.make = [](const MapObject& object) -> Ref<MapBaseModel> {
             if (object.as<SThirdForceSynInfoBase>()) return makeThirdCastle(object);
             return makeCell<MapCastleModel>();
         },
         .tapped = onShowCastleMenu,
         .tapOrder = MapKindInfo::Buildings});
});
