#include "Config/Dominion.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/MarchStart.h"

void onShowDominionMenu(const MapObject& object)
{
    constexpr int kSanctuary = 1, kKingsCity = 4, kCannon = 5; // kinds of dominions
    const auto* dominion = object.as<SDominionSynInfoBase>();
    const auto* row =
        dominion ? CDominionConfig::singleton().getConfig(int(dominion->dominionConfigId)) : nullptr;
    if (!row || !row->CanAttack || !KingdomMap::singleton().isSelfServer()) return;
    const bool isOwn = MapFriends::isOwnLeague(dominion->occupierId);
    const bool isProtected = dominion->protectEndTime >= SSTimer::getServerTime();
    CPopMenuInfos buttons;
    if (row->Lv == kKingsCity) buttons.add(36, "EmpireBattle");
    if (isOwn && row->Lv != kSanctuary && row->Lv != kKingsCity && row->Lv != kCannon)
        buttons.add(23, "LeagueDominionInfoUI");
    if (isOwn && !isProtected) buttons.add(24, "DominionDefenceUI");
    if (!isOwn && !isProtected) {
        buttons.add(12, [object, cost = row->Investigation_Cost, icon = row->MapIcon, name = tr(row->TID)] {
            callSpyUI(object, cost, icon, name);
        });
        buttons.add(
            13, [object] { startDominionRally(object); },
            greyUnless(mayRallyAgainstDominion(row->ID, false)));
    }
    buttons.add(25, "DominionInfoUI");
    const std::string name = getNameWithLeague(dominion->leagueShortName, tr(row->TID));
    openMapMenu(object, buttons, makeInfo<MenuInfo_CoordOnly>(name, row->x, row->y));
}
