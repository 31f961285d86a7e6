#include "Config/Dominion.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Placement/PlaceInfoUI.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/CrusadeAnubisUI.h"
#include "UI/March/MarchStart.h"
#include "UI/March/MonsterAttackUI.h"
#include "UI/March/TargetAttackUI.h"

// Menus and pop-ups of tents, invaders, bosses and what players and leagues put up.

const KingdomMap::Camp* ownCampAt(const MapObject& object)
{
    const auto& camps = KingdomMap::singleton().getCamps();
    const auto found = std::ranges::find_if(camps, [&](const KingdomMap::Camp& camp) {
        return object.tiles.contains(int(camp.tile.x), int(camp.tile.y));
    });
    return found == camps.end() ? nullptr : &*found;
}

void onShowTentMenu(const MapObject& object)
{
    const auto* tent = object.as<SStationSynInfoBase>();
    if (!tent) return;
    const std::string name = getNameWithLeague(tent->leagueShortName, tent->playerName);
    CPopMenuInfos buttons;
    if (!KingdomMap::singleton().isSelfServer()) {
        if (MapRules::isShowCrossAttack()) buttons.add(6, [object] { attack(kMarchAttackAfar, object); });
        if (buttons.items.empty()) return;
    } else if (GetMainPlayer()->isSelf(uint64_t(tent->ownerId))) {
        const auto* camp = ownCampAt(object);
        if (!camp) return;
        buttons.add(16, [id = object.id] { KingdomMap::singleton().requestMarchArmyInfo(id); });
        buttons.add(5, [queue = camp->queue] { KingdomMap::singleton().recallQueue(queue); });
    } else {
        buttons.addLook(
            14, [id = tent->ownerId] { CUserManager::singleton().requestPlayerInfo(uint64_t(id), 0); });
        if (!MapFriends::isMember(tent->ownerId)) {
            buttons.add(12, [object, name, level = int(tent->castleLevel), head = int(tent->headId)] {
                callCastleSpyUI(object, level, head, name);
            });
            buttons.add(6, [object] { attack(kMarchCamp, object); });
        }
    }
    openMapMenu(object, buttons, makeInfo<MenuInfo_CoordOnly>(name, object.tiles.x, object.tiles.y));
}

void onShowThirdCastleMenu(const MapObject& object)
{
    const auto* castle = object.as<SThirdForceSynInfoBase>();
    const auto* row = castle ? CDominionNpcConfig::singleton().getinfo(castle->npcId) : nullptr;
    if (!row) return;
    CPopMenuInfos buttons;
    buttons.addLook(20, [story = row->CastleStory] { showUniqueDialog<CHelpUI>(story); });
    openMapMenu(
        object, buttons,
        makeInfo<MenuInfo_CoordOnly>(tr(row->AllianceCradle), object.tiles.x, object.tiles.y));
}

template <class Screen> // instead of a menu, at home only
static void openScreen(const MapObject& object)
{
    if (KingdomMap::singleton().isSelfServer()) showUniqueDialog<Screen>(object.id);
}

void onShowMonsterMenu(const MapObject& object)
{
    openScreen<MonsterAttackUI>(object);
}

void onShowAlienCastleMenu(const MapObject& object)
{
    openScreen<AlienAttackUI>(object);
}

void onShowAnusibCastleMenu(const MapObject& object)
{
    openScreen<CrusadeAnubisUI>(object);
}

void onShowBossMenu(const MapObject& object)
{
    openScreen<BossAttackUI>(object);
}

void onShowHolyMonsterMenu(const MapObject& object)
{
    const auto* monster = object.as<SHolyPlaceMonsterSyncInfoBase>();
    if (monster && !MapRules::OpenHolyTime(monster->dominionId)) openScreen<HolyMonsterAttackUI>(object);
}

void onShowPlacementMenu(const MapObject& object)
{
    const auto* placed = object.as<SPlacementSynInfo>();
    if (!placed || !KingdomMap::singleton().isSelfServer()) return;
    if (!placed->placementId) return CSystemTip::showTid("place_item_ui_text16");
    CPopMenuInfos buttons;
    buttons.add(20, [placed = *placed] { showUniqueDialog<PlaceInfoUI>(placed); });
    buttons.add(46, [placed = *placed] { showUniqueDialog<PlaceDestroyUI>(placed); });
    openMapMenu(object, buttons, {});
}
