/*
 * Shows the dialogs for city bonuses, the wall, rewards, war losses and castle skins. Where a
 * dialog depends on stored state, a helper or the sample creates the manager, tells it a message
 * and only then opens the dialog; the others open on their arguments alone. War damage also needs
 * a configuration table, which is filled from memory when it is empty.
 */
#include "Config/Xml/WarDamage.h"
#include "Engine/Core/Files.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Building/CHomeTownInfoUI.h"
#include "UI/City/CBuildingCitySkin.h"
#include "UI/City/CCityPlusDetail.h"
#include "UI/City/CCityPlusUI.h"
#include "UI/City/CUpRewardUI.h"
#include "UI/City/CWarDamageRecoupUI.h"
#include "UI/Wall/CCityDurableUI.h"

namespace {

void town()
{
    // Position 1 holds the castle, which "castle page" opens by that number.
    CBuildingDataManager::singleton();
    tell(CMSG_BUILDING_INFO{
        .buildings = {{.position = 1, .kind = 1, .level = 8}, {.position = 2, .kind = 2, .level = 7}}});
}

void bonus()
{
    CCityPlusManager::singleton();
    // Buff 6 has a little over eleven hours left. "city bonus runs" opens the detail of this id,
    // while "city bonus off" opens 2, which is not told here.
    tell(CMSG_STATUS_INFO{.buffs = {{.buffId = 6, .value = 86'400, .secondsLeft = 40'000}}});
}

Node* wall(int durability, int fireSec)
{
    town();
    CCityDurableManager::singleton();
    // The durability is an attribute of the player, while the fire comes in a message of its own.
    // A fireSec of 0 gives a damaged wall that does not burn.
    GetMainPlayer()->setExtraAttr(kExtraDurability, durability);
    tell(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = fireSec});
    return showUniqueDialog<CCityDurableUI>();
}

} // namespace

static const Samples s_services({
    {"city bonuses",
     [] {
         bonus();
         return showUniqueDialog<CCityPlusUI>();
     }},
    {"city bonus runs",
     [] {
         bonus();
         return showUniqueDialog<CCityPlusDetail>(6);
     }},
    {"city bonus off", [] { return showUniqueDialog<CCityPlusDetail>(2); }},
    {"wall burns", [] { return wall(5200, 900); }},
    {"wall damaged", [] { return wall(5200, 0); }},
    {"castle reward",
     [] {
         return showUniqueDialog<CUpRewardUI>({9, 2});
     }},
    {"lord reward",
     [] {
         return showUniqueDialog<CUpRewardUI>({12, 1});
     }},
    {"war damage",
     [] {
         auto& table = Army_lossrewardXml::singleton();
         if (table.getDataArr().empty()) { // shown without the game's files
             // The row is stored under the table's own file name, so loadData() reads it like the
             // real file. A table that already has rows is left as it is.
             memoryFiles()[Army_lossrewardXml::file] = "<r><L Lv='1' Soldier='1000' Mackup='10001,1'/></r>";
             table.loadData();
         }
         CWarDamageRecoupManager::singleton();
         CMSG_SYNC_VEC_EXTRAATTR losses;
         // The value is far beyond 32 bits, so the attribute has to stay a 64-bit number all the
         // way.
         losses.extraAttributes.push_back({51, 500'000'003'500});
         tell(losses);
         return showUniqueDialog<CWarDamageRecoupUI>();
     }},
    {"lost return", [] { return showUniqueDialog<CLostReturn>(); }},
    {"castle skins", [] { return showUniqueDialog<CBuildingCitySkin>(); }},
    {"castle skin sources",
     [] {
         return showUniqueDialog<CCitySkinSource>({1, 2});
     }},
    {"castle page",
     [] {
         town();
         return showUniqueDialog<CHomeTownInfoUI>(1);
     }},
});
