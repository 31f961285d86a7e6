/*
 * Covers both ends of an Anubis fight: summoning the boss on an empty tile with an item, and
 * starting a league rally against one that stands on the map. ChoiceAnubisUI opens as a map menu
 * with one cell for each item, and a tap on a cell sends the request and removes the menu.
 * CrusadeAnubisUI fills the attack screen from the map object and its configuration row, and
 * offers either the attack or joining a league.
 */
#include "UI/March/CrusadeAnubisUI.h"

#include "Config/Xml/Invasion.h"
#include "Engine/Widgets/FittingList.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/LogicAnubis.h"
#include "Logic/Map/MapFriends.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Items/ItemCellUI.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Map/KingdomMapView.h"
#include "UI/March/MarchStart.h"
#include "UI/March/MonsterAttackUI.h"

// Summoning

void ChoiceAnubisItemCell::show(const SAnubisItemMeta& item, int x, int y)
{
    constexpr int kCalls = 60101; // an effect
    if (auto* cell = ItemCellUI::createItemCell(ui.find(Name<>("m_pIconRoot")))) {
        cell->setItemID(item.itemId);
        cell->setItemCount(item.ownedCount);
        // The cell itself takes no taps; m_pClickMask over it handles them.
        cell->setClickEnabled(false);
    }
    ui.localise("m_pBtmTitleLab");
    // The id is copied because the item is only a reference, which need not outlive this call.
    ui.click("m_pClickMask", [this, id = item.itemId, x, y] {
        ui.effect("m_pIconRoot", kCalls);
        LogicAnubis::singleton().requestUseAnubisItem(id, x, y);
        KingdomMapView::singleton().removeMenu();
    });
}

void ChoiceAnubisUI::openAt(int x, int y)
{
    const auto items = LogicAnubis::getAlreadyItems();
    // Checked before the panel is made, so no empty menu opens.
    if (items.empty()) return CSystemTip::showTid("Anubis_no_tips");
    const auto panel = makeCell<ChoiceAnubisUI>();
    if (!panel) return;
    panel->ui.localise("Text_8");
    for (const SAnubisItemMeta& item : items)
        panel->m_items.add<ChoiceAnubisItemCell>(item, x, y);
    KingdomMapView::singleton().openMenu({.info = panel, .tile = {float(x), float(y)}});
}

// The attack

void CrusadeAnubisUI::bindController()
{
    // The base class binds its own controls first; only the league button is added here.
    TargetAttackUI::bindController();
    ui.localise("m_pJoinGuildBtn", "Text_2");
    ui.click("m_pJoinGuildBtn", [] { ScreenClasses::openOrTell("LeagueJoinSearchUI"); });
    soundHorn(ui, "m_pJoinGuildBtn");
}

// Returns false when the object carries no alien data or its invasion has no row, before anything
// on the screen is touched.
bool CrusadeAnubisUI::showTarget(const MapObject& object)
{
    const auto* anubis = object.as<SAlienSyncInfoBase>();
    const auto* row = anubis ? InvasionXml::singleton().getCellByKey(int(anubis->invasionId)) : nullptr;
    if (!row) return false;
    if (!anubis->hpRemaining) closeUI(); // somebody else has beaten it
    ui.text("m_pTextTitle", row->Name);
    const std::string name = tr(row->ShortName);
    ui.text("Text_1", own, name);
    ui.click("m_pHepBtn", [name] { CHelpUI::open({"anubis_battle_rule_n", name, name}); });
    ui.image("m_pImgHero", row->icon);
    // The remaining life is a percentage and the bar takes a fraction: 45 becomes 0.45.
    showLife(float(anubis->hpRemaining) / 100);
    showDrops(row->ClientDropItem);
    showEnd(anubis->endTime);
    const int type = LogicAnubis::getAnubisTypeByAnubisId(anubis->invasionId);
    const int left = LogicAnubis::getLeftAtkNum(type);
    // At 0 attacks left the text turns red, and the attack button below is disabled by the same
    // count.
    ui.text(
        "m_pTextLeftAtkNum", left < 1 ? Tid("warfare_info_attack_num_red") : own, left,
        LogicAnubis::getMaxAtkNum(type));
    offerToShare(0, ChatFunction::Anubis, row->Name);
    const bool isInLeague = MapFriends::isInLeague();
    constexpr float kLeagueHeight = 46;
    if (Node* league = ui.find(Name<>("Panel_Text2"))) // who has none doesn't read what it does
        growInWindow(*league, (isInLeague ? kLeagueHeight : 0) - league->getContentSize().h);
    ui.show("Panel_Text2", isInLeague);
    ui.show("m_pAtkBtn", isInLeague);
    ui.show("m_pJoinGuildBtn", !isInLeague);
    ui.allow("m_pAtkBtn", left > 0);
    return true;
}

void CrusadeAnubisUI::attack(const MapObject& object)
{
    // The conditions are checked again at the tap, since they may have changed after the screen
    // was drawn.
    if (!mayRallyAgainstCastle(0, true) || !HeroQueueDataManager::singleton().canExpedition()) return;
    startAnubisRally(object, closeOpen);
}
