#include "Config/Dominion.h"
#include "Logic/CUserManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Lord/LogicSkin.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/MarchStart.h"

static constexpr int kHasShield = 1; // a state flag

// What it is now, unless it is protected: then he is told.
static const SCastleSynInfoBase* findOpen(int64_t id)
{
    const MapObject* object = KingdomMap::singleton().getObjects().find(id);
    const auto* castle = object ? object->as<SCastleSynInfoBase>() : nullptr;
    if (castle && castle->stateFlags & kHasShield) {
        CSystemTip::showInfo({.text = "map_protect_noattack_text", .title = "map_protect_noattack_title"});
        return nullptr;
    }
    return castle;
}

static void addOwnCastle(CPopMenuInfos& buttons)
{
    buttons.add(1, [] { CUserManager::singleton().requestSelfInfo(); });
    buttons.add(8, [] {
        CCityPlusManager::singleton().requestLeagueBuff();
        ScreenClasses::openOrTell("CCityPlusUI");
    });
    buttons.add(43, "CBuildingCitySkin");
    if (GetMainPlayer()->getValue(kAttrVipLevel) < LogicSkin::getSingatureVipLevel()) return;
    buttons.add(44, [] {
        if (LogicSkin::checkCanChangeLord(GetMainPlayer()->getQoxID()))
            ScreenClasses::openOrTell("ChangeCitySignature");
    });
}

static void addFriends(CPopMenuInfos& buttons, const MapObject& object)
{
    buttons.add(10, [id = uint64_t(object.id)] { reinforceCastle(id); });
    if (CBuildingDataManager::singleton().getHighestLvl(kEmbassy))
        buttons.add(11, [id = uint64_t(object.id)] {
            if (!isSettingOff(int64_t(id)) && HeroQueueDataManager::singleton().canExpedition())
                ScreenClasses::openOrTell("CTradeUI", id);
        });
}

// who rules the king's city gives its offices
static void addAppointment(CPopMenuInfos& buttons, uint64_t player)
{
    if (!CDominionMemberManager::singleton().mayChain()) return;
    buttons.add(37, [player] { CDominionMemberManager::singleton().requestKingsCity(player); });
}

// During the expedition against it, the kingdom next door can be attacked from afar.
static void addForeign(CPopMenuInfos& buttons, const MapObject& object)
{
    if (!MapRules::isShowCrossAttack()) return;
    buttons.add(6, [object] {
        if (findOpen(object.id)) attack(kMarchAttackAfar, object);
    });
    buttons.add(
        13,
        [object] {
            if (mayRallyAgainstCastle(object.id, true) && findOpen(object.id))
                startRally(object, kMarchRallyAfar);
        },
        greyUnless(mayRallyAgainstCastle(object.id, false)));
}

static void addHostileCastle(
    CPopMenuInfos& buttons, const MapObject& object, const SCastleSynInfoBase& castle)
{
    const int64_t id = object.id;
    buttons.add(6, [object] {
        if (findOpen(object.id)) attack(kMarchAttack, object);
    });
    if (!(castle.stateFlags & kHasShield))
        buttons.add(12, [object] {
            if (const auto* now = findOpen(object.id))
                callCastleSpyUI(
                    object, now->castleLevel, int(now->headId),
                    getNameWithLeague(now->leagueShortName, now->playerName));
        });
    buttons.add(
        13,
        [object, id] {
            if (mayRallyAgainstCastle(id, true) && findOpen(id)) startRally(object);
        },
        greyUnless(mayRallyAgainstCastle(id, false)));
}

void onShowCastleMenu(const MapObject& object)
{
    const auto* castle = object.as<SCastleSynInfoBase>();
    if (!castle) return onShowThirdCastleMenu(object);
    CPopMenuInfos buttons;
    if (GetMainPlayer()->isSelf(uint64_t(castle->objectId))) {
        addOwnCastle(buttons);
    } else {
        const int server =
            KingdomMap::singleton().isSelfServer() ? 0 : KingdomMap::singleton().getCurrentServer();
        buttons.add(7, [id = object.id, server] {
            CUserManager::singleton().requestPlayerInfo(uint64_t(id), server);
        });
        if (!server) addAppointment(buttons, uint64_t(object.id));
        if (server)
            addForeign(buttons, object);
        else if (MapFriends::isMember(castle->objectId))
            addFriends(buttons, object);
        else
            addHostileCastle(buttons, object, *castle);
    }
    const std::string name = getNameWithLeague(castle->leagueShortName, castle->playerName);
    const auto [x, y] = std::pair(object.tiles.x, object.tiles.y);
    const auto info = makeInfo<MenuInfo_CoordOnly>(name, x, y);
    if (info)
        info->setShare(createFavoriteShareCastle(x, y, KingdomMap::singleton().getCurrentServer(), name));
    openMapMenu(object, buttons, info);
}
