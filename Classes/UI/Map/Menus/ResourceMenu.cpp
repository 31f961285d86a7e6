#include "App/AudioManager.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Monster.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/MarchStart.h"

static constexpr int kIron = 5, kCrystal = 6; // types of fields

static bool isCastleHighEnough(int type) // else the player is told
{
    const auto& rules = CGlobalConfig::singleton();
    const int level = type == kIron ? rules.IronCollectionLV.LVRatio
        : type == kCrystal          ? rules.CrystalCollectionLV.LVRatio
                                    : 0;
    if (CBuildingDataManager::singleton().getHighestLvl(kCastle) >= level) return true;
    const std::string name = CClientGlobalConfig::singleton().getUICommonIconTextInfo(type)->text;
    CSystemTip::showTid("map_collect_iron_tip", level, name);
    return false;
}

static void addOccupied(
    CPopMenuInfos& buttons, const MapObject& object, const SResourceSyncInfoBase& field,
    const std::function<void()>& help)
{
    buttons.addLook(
        14, [id = field.occupierId] { CUserManager::singleton().requestPlayerInfo(uint64_t(id), 0); });
    buttons.addLook(20, help);
    if (MapFriends::isMember(field.occupierId)) return;
    buttons.add(12, [object, field] {
        callCastleSpyUI(
            object, field.castleLevel, int(field.headId),
            getNameWithLeague(field.occupierLeagueShortName, field.occupierName));
    });
    buttons.add(6, [object] { attack(kMarchGather, object); });
}

void onShowResourceMenu(const MapObject& object)
{
    const auto* field = object.as<SResourceSyncInfoBase>();
    const auto* row = field ? CResourceConfig::singleton().getResourceConfigInfo(field->resourceId) : nullptr;
    if (!row || !isCastleHighEnough(row->type)) return;
    KingdomMap& map = KingdomMap::singleton();
    const auto help = [text = row->desc] { showUniqueDialog<CHelpUI>(text); };
    CPopMenuInfos buttons;
    const auto* own = map.getResourceCollectInfo(object.tiles.x, object.tiles.y);
    const bool isHere = map.isSelfServer() || GetMainPlayer()->isSelf(uint64_t(field->occupierId));
    if (own && isHere) { // not on the same tile of another kingdom
        buttons.add(20, [id = object.id] { KingdomMap::singleton().requestMarchArmyInfo(id); });
        buttons.add(5, [queue = own->queueId] { KingdomMap::singleton().recallQueue(queue); });
        map.lookAgain(); // how much is left by now
    } else if (map.isSelfServer() && field->occupierId) {
        addOccupied(buttons, object, *field, help);
    } else {
        buttons.addLook(20, help);
        if (map.isSelfServer())
            buttons.add(row->type == ExpeditionArmy::kWorkers ? 30 : 4, [object] {
                constexpr int kHarvest = 12; // a sound
                gather(object);
                AudioManager::singleton().PlayEffect(kHarvest);
            });
        else if (field->occupierId && MapRules::isShowCrossAttack())
            buttons.add(6, [object] { attack(kMarchAttackAfar, object); });
    }
    auto info = makeInfo<MenuInfo_Resource>(
        formatText("map_object_level", {tr(row->name), row->lv}), object.tiles.x, object.tiles.y);
    if (info) info->setResource(*field, object.receivedMs);
    if (info && field->occupierId)
        info->setWorker(getNameWithLeague(field->occupierLeagueShortName, field->occupierName));
    const auto isStale = [worker = field->occupierId, speed = field->collectSpeed](const MapObject& now) {
        const auto* field = now.as<SResourceSyncInfoBase>();
        return !field || field->occupierId != worker || field->collectSpeed != speed;
    };
    KingdomMapView::singleton().openMenu(
        {.buttons = std::move(buttons.items), .info = info, .object = object.id, .isStale = isStale});
}
