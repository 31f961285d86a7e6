#include "Config/Dominion.h"
#include "Config/Xml/EmperorWar.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/Dominion/DominionTimes.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Empire/COtherEmpireBattleManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Competition/LeagueWar/ActivityOverlordFieldBuffInfoUI.h"
#include "UI/Dominion/DominionDefenceUI.h"
#include "UI/Dominion/DominionInfoUI.h"
#include "UI/Empire/EmpireBattle.h"
#include "UI/Foundation/Help/CHelpUI.h"
#include "UI/Foundation/Help/CNewHelpUI.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/LeagueDominionInfoUI.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/CDominionCastleModel.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/MarchStart.h"

using DominionTimes::kCannon, DominionTimes::kHolyPlace, DominionTimes::kKingsCity;

static bool isForCrown() // or a force's
{
    return BattleMapVisit::getLookedAt() == BattleMapVisit::EmperorWar;
}

static void showNews(int dominion)
{
    auto& news = DominionInfomationManager::singleton();
    isForCrown() ? news.reqWORLD_BATTLE_DOMINION_RECORD(dominion) : news.reqDominionInfomaion(dominion);
}

static void abandon(int dominion)
{
    CMessageBoxMgr::singleton().showConfirm(
        {.text = "msg_guild_buildinfo_abandonText",
         .stands = [dominion] { return LeagueDataManager::singleton().isOwnedDominion(dominion); },
         .buttonText = "ui_msg_btn_confirm"},
        [dominion] { LeagueDominionDataManager::singleton().reqAbandonDominion(uint16_t(dominion)); });
}

static void addKingsCity(CPopMenuInfos& buttons)
{
    buttons.add(36, [] { showUniqueDialog<EmpireBattle>(); });
    buttons.add(23, [] { CDominionMemberManager::singleton().requestKingsCity(); });
}

static void addOwnDominion(CPopMenuInfos& buttons, const DominionInfo& row, bool isProtected)
{
    const int id = row.ID;
    const bool isAtHome = MapRules::isAtHome();
    if (isAtHome && row.Lv != kHolyPlace && row.Lv != kKingsCity && row.Lv != kCannon)
        buttons.add(23, [id] { showUniqueDialog<LeagueDominionInfoUI>(id); });
    if (!isProtected) buttons.add(24, [id] { showUniqueDialog<DominionDefenceUI>(id); });
    if (isAtHome && row.Lv == kHolyPlace && LeagueDataManager::singleton().may(LeagueRight::AbandonDominion))
        buttons.add(35, [id] { abandon(id); });
}

static void showGuards(int dominion) // they must be beaten first
{
    CSystemTip::showTid("dominion_occupy_text");
    const auto* row = CDominionConfig::singleton().getConfig(dominion);
    constexpr int kAround = 12, kHere = 14603; // tiles; an effect
    KingdomMap::singleton().getObjects().eachIn(
        row->x - kAround, row->y - kAround, row->x + kAround, row->y + kAround, [&](const MapObject& object) {
            const auto* guard = object.as<SHolyPlaceMonsterSyncInfoBase>();
            MapBaseModel* model = KingdomMapView::singleton().findMapObj(object.id);
            if (guard && guard->dominionId == dominion && model) model->playHitEffect(kHere, 3);
        });
}

static void declareWar(const MapObject& object)
{
    const MapObject* now = KingdomMap::singleton().getObjects().find(object.id);
    const auto* dominion = now ? now->as<SDominionSynInfoBase>() : nullptr;
    if (dominion && DominionTimes::isProtected(*dominion) &&
        mayRallyAgainstDominion(int(dominion->dominionConfigId), false))
        return CSystemTip::showTid("domain_war_shield_tips");
    startDominionRally(object);
}

static void addHostileDominion(CPopMenuInfos& buttons, const DominionInfo& row, const MapObject& object)
{
    constexpr int kGuardsBeaten = 8; // a state flag of holy places
    const auto& dominion = *object.as<SDominionSynInfoBase>();
    const bool isHoly = row.Lv == kHolyPlace && MapRules::isAtHome();
    const bool isGuarded = isHoly && !(dominion.stateFlags & kGuardsBeaten);
    if (!isHoly || (!isGuarded && !dominion.dominionExtra))
        buttons.add(12, [object, cost = row.Investigation_Cost, icon = row.MapIcon, name = tr(row.TID)] {
            callSpyUI(object, cost, icon, name);
        });
    buttons.add(
        13, [object, isGuarded, id = row.ID] { isGuarded ? showGuards(id) : declareWar(object); },
        greyUnless(mayRallyAgainstDominion(row.ID, false)));
}

static void openDominionMenu(const MapObject& object, const DominionInfo& row, CPopMenuInfos buttons)
{
    const auto& dominion = *object.as<SDominionSynInfoBase>();
    const auto info =
        makeInfo<MenuInfo_CoordOnly>(getNameWithLeague(leagueOf(dominion), tr(row.TID)), row.x, row.y);
    if (info)
        info->setShare(createFavoriteShareDominion(
            row.x, row.y, KingdomMap::singleton().getCurrentServer(), leagueOf(dominion), row.TID));
    openMapMenu(object, buttons, info);
}

// Another kingdom's, or one of the war for the emperor's crown that he watches from home
static void showForeign(const MapObject& object, const DominionInfo& row)
{
    CPopMenuInfos buttons;
    const auto& dominion = *object.as<SDominionSynInfoBase>();
    if (CEmperorWarActivityManager::singleton().IsInViewStatus())
        buttons.add(31, [id = row.ID] { showNews(id); });
    else if (row.Lv == kKingsCity)
        buttons.add(38, [dominion, server = KingdomMap::singleton().getCurrentServer()] {
            auto& throne = COtherEmpireBattleManager::singleton();
            throne.setKingDefendEndTime(int64_t(dominion.protectEndTime));
            dominion.occupierId ? throne.queryKingInfo(server) : throne.justShowKingPanel(server);
        });
    if (!buttons.items.empty()) openDominionMenu(object, row, buttons);
}

static void tellScore(int dominion) // what it is worth in that war
{
    constexpr int kCities = 28;
    const auto* city = World_champion_event_cityXml::singleton().getCellByKey(dominion);
    const auto* score =
        city ? World_champion_event_scoreXml::singleton().getCellByKey(kCities, city->Lv) : nullptr;
    if (score)
        showUniqueDialog<CNewHelpUI>(
            {.title = "champion_war_event_city_detail_page_title",
             .content = "champion_war_event_city_detail_page_desc",
             .tip = {"champion_war_event_city_detail_page_score_detail", score->Mark}});
}

static void showInStory(
    const MapObject& object, const DominionInfo& row) // a tutorial points at them; they do nothing
{
    CPopMenuInfos buttons;
    for (const int operation : {12, 6, 25, 31})
        buttons.add(operation, [] {});
    openDominionMenu(object, row, buttons);
}

void onShowDominionMenu(const MapObject& object)
{
    const auto* dominion = object.as<SDominionSynInfoBase>();
    const auto* row =
        dominion ? CDominionConfig::singleton().getConfig(int(dominion->dominionConfigId)) : nullptr;
    if (!row) return;
    if (KingdomMap::singleton().getNoviceMapSceneID()) return showInStory(object, *row);
    if (!row->CanAttack) return;
    if (!KingdomMap::singleton().isSelfServer()) return showForeign(object, *row);
    const bool isClosed = MapRules::OpenHolyTime(row->ID) > 0;
    const bool isProtected = isClosed || dominion->protectEndTime >= SSTimer::getServerTime();
    CPopMenuInfos buttons;
    const auto addNews = [&buttons, id = row->ID] { buttons.add(31, [id] { showNews(id); }); };
    if (isForCrown()) addNews();
    if (row->Lv == kKingsCity) addKingsCity(buttons);
    const bool isShown = !isForCrown() && CGameLogic::singleton().isInTutorial(); // what one's own one offers
    if (isShown || MapFriends::isOwnLeague(dominion->occupierId))
        addOwnDominion(buttons, *row, isProtected);
    else if (!isProtected)
        addHostileDominion(buttons, *row, object);
    buttons.add(25, [id = row->ID, isCannon = row->Lv == kCannon] {
        if (isCannon)
            showUniqueDialog<CannonInfo>();
        else if (isForCrown())
            tellScore(id);
        else if (BattleMapVisit::isOn(BattleMapVisit::LeagueWar))
            showUniqueDialog<DominionStateUI>(id);
        else
            showUniqueDialog<DominionInfoUI>(id);
    });
    if (!isClosed && !BattleMapVisit::getLookedAt()) addNews();
    openDominionMenu(object, *row, buttons);
}
