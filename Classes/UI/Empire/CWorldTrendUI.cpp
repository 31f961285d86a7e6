#include "UI/Empire/CWorldTrendUI.h"

#include "Config/Dominion.h"
#include "Config/Xml/LordWar.h"
#include "Config/Xml/Novice.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Empire/CWorldTrendManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Tutorial/CTutorialManager.h"
#include "UI/Foundation/AskServer.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Layouts/FitPlate.h"
#include "UI/Foundation/Layouts/Placeholder.h"
#include "UI/Foundation/UIManager.h"
#include "UI/League/LeagueFlagCell.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/MapWays.h"

static CWorldTrendManager& trend()
{
    return CWorldTrendManager::singleton();
}

static std::function<void()> leads(std::function<void()> way) // but in a tutorial, which has its own
{
    return [way = std::move(way)] {
        if (!CTutorialManager::singleton().isInTutorial()) return way();
        UIManager::singleton().closeAllAutoCloseDialog();
    };
}

static std::function<void()> leadsTo(const DominionInfo& place)
{
    return leads([at = placeOf(place)] { goToPlace(at); });
}

static void showPlace(Controls& ui, const DominionInfo* place)
{
    ui.show("m_pImgBg", place);
    if (!place) return;
    ui.image("m_pImgBg", place->Icon);
    const bool isOnEventMap = KingdomMap::isEventMap(placeOf(*place).server);
    ui.text(
        "m_pTextTargetCoord", isOnEventMap ? "tid_chat_share_place_battle" : "war_info_coordinate", place->x,
        place->y);
    for (const char* name : {"m_pImgBg", "m_pTextTargetCoord"})
        ui.click(name, leadsTo(*place));
}

// A battle

void CWorldTrendDetailUI::show(const SDominionBattleInfoBase& battle)
{
    const auto* place = CDominionConfig::singleton().getConfig(battle.dominionId);
    showPlace(ui, place);
    if (!place) return;
    ui.text("m_pTextDef", own, tr(place->TID));
    if (battle.attackerName.empty()) // a story names the league alone
        ui.text("m_pTextAtk", "war_info_attacker", battle.attackerLeagueShortName);
    else
        ui.text("m_pTextAtk", "war_info_text_3", battle.attackerLeagueShortName, battle.attackerName);
    if (battle.defenderLeagueShortName.empty())
        ui.text("m_pTextName", "war_info_npc", tr(place->TID));
    else
        ui.text("m_pTextName", "war_info_name", battle.defenderLeagueShortName);
    ui.showLong("m_pTextAtk", true);
    ui.showLong("m_pTextName", true);
    for (const char* name : {"m_pTextDef", "m_pTextName"})
        ui.click(name, leadsTo(*place));
    const MapPlace castle( // of the attacker, on the same map
        placeOf(*place).server, uint16_t(battle.spareShort), uint16_t(battle.spareShort2));
    const bool isKnown = castle.tile.x > 0 || castle.tile.y > 0;
    ui.click("m_pTextAtk", isKnown ? leads([castle] { goToPlace(castle); }) : leadsTo(*place));
    showTime(battle);
}

void CWorldTrendDetailUI::showTime(const SDominionBattleInfoBase& battle)
{
    constexpr int kAnswerSec = 3;
    const int64_t least = battle.isBuildup && battle.battleTime; // it leaves when the server says so
    const int64_t left = std::max(least, int64_t(battle.battleTime) - SSTimer::getServerTime());
    ui.show("m_pTextTime", left > 0);
    if (left <= 0) return ui.text("m_pTextTiming", "war_info_fight");
    ui.text("m_pTextTiming", battle.isBuildup ? "war_info_time_go" : "war_info_time_to");
    ui.countdown("m_pTextTime", "war_info_time", left, [this, isRally = battle.isBuildup] {
        if (!isRally) {
            ui.hide("m_pTextTime");
            return ui.text("m_pTextTiming", "war_info_fight");
        }
        scheduleOnce( // it has left, and becomes a battle: the server knows when
            "refresh",
            [](float) {
                if (auto* screen = CWorldTrendUI::_getDialog()) screen->worldTrendRefreshData();
            },
            kAnswerSec);
    });
}

// A holy place

void CWorldTrendHolyCell::show(const SHolyPlaceMonsterNum& place)
{
    ui.localise("Text_Tip", "Text_Attack", "Text_Tip2");
    const bool isHeld = !place.ownerLeagueName.empty();
    ui.show("m_pPanelOwn", isHeld);
    ui.show("m_pPanelIdle", !isHeld && place.hpRate.empty());
    ui.show("m_pPanelDefend", !isHeld && !place.hpRate.empty());
    isHeld ? updateOwnPanel(place) : updateDefendPanel(place);
    const auto* row = CDominionConfig::singleton().getConfig(place.holyPlaceId);
    showPlace(ui, row);
    if (!row) return;
    ui.text("m_pTextAtk", row->TID);
    for (const char* name : {"m_pTextAtk", "Button_Attack"})
        ui.click(name, leadsTo(*row));
}

void CWorldTrendHolyCell::updateOwnPanel(const SHolyPlaceMonsterNum& place)
{
    ui.text("m_pTextLeague", own, place.ownerLeagueName);
    LeagueFlagCell::create(place.ownerLeagueFlag, ui.find(Name<>("m_pNodeFlag")));
    ui.show("m_pTextTimer", place.remainingSeconds > 0);
    if (place.remainingSeconds > 0) ui.countdown("m_pTextTimer", own, place.remainingSeconds, {});
}

void CWorldTrendHolyCell::updateDefendPanel(const SHolyPlaceMonsterNum& place)
{
    constexpr int kSlots = 4;
    ui.text("m_pTextDefendNum", own, int(place.hpRate.size()));
    for (int i = 0; i < kSlots; ++i) {
        const bool isThere = size_t(i) < place.hpRate.size();
        const int percent = isThere ? std::max(1, place.hpRate[size_t(i)] / 100) : 0;
        const char* slot = numbered("Panel_Cell_%d", i + 1);
        ui.gray(slot, !isThere);
        Node* panel = ui.find(Name<>(slot));
        if (!panel) continue;
        if (auto* bar = dynamic_cast<LoadingBar*>(panel->findByName("m_pLoadingBar")))
            bar->setPercent(float(percent));
        if (auto* text = dynamic_cast<Text*>(panel->findByName("m_pTextPercent"))) {
            text->setText(tr("build_ui_info_num_per", percent));
            text->setVisible(isThere);
        }
    }
}

// A force

void CBattleMapForceCell::show(const LeagueForceBattleMap& force)
{
    ui.show("m_pTextLeagueName", force.leagueId);
    ui.show("m_pImgLeagueFlag", force.leagueId);
    if (force.leagueId) {
        LeagueFlagCell::create(int(force.bannerId), ui.find(Name<>("m_pImgLeagueFlag")));
        ui.text("m_pTextLeagueName", "alliance_name_text", force.shortName, force.leagueName);
    }
    constexpr int kBattlefield = 1, kScoreOfCities = 26;
    const auto* city = Lord_war_event_cityXml::singleton().getCellByKey(
        OverlordBuffWarManager::getTypeOnMap(), int(force.dominionId));
    const auto* place = CDominionConfig::singleton().getConfig(int(force.dominionId), kBattlefield);
    if (!city || !place) return;
    ui.image("m_pImgDomain", place->MapIcon);
    ui.text("m_pTextDomainName", "leader_name", tr(place->TID));
    const auto* scores = Lord_war_event_scoreXml::singleton().getHeadByKey(kScoreOfCities);
    if (const auto* score = scores ? scores->getCellByKey(city->Lv) : nullptr)
        ui.text("m_pTextDomainScore", "lord_war_event_sate_text1", score->Mark);
    const auto [first, second] = city->EffectId;
    ui.text(
        "m_pTextDomainEffect", "lord_war_event_sate_text2",
        getBuffEffectDes(first) + "  " + getBuffEffectDes(second));
}

// The screen

void CWorldTrendUI::bindController()
{
    const int map = KingdomMap::singleton().getSelfMapType();
    ui.text("m_pTextinfo", map ? Tid("lord_war_event_title_text1") : own);
    ui.localise("m_pTextWorld_ForBattle", "m_pTextBattleMapForce");
    ui.show("Panel_LeagueBattle", map == 1);
    listen(trend().trendCame, [this] {
        if (m_tabs.current() == World && !CTutorialManager::singleton().isInTutorial()) showTrend();
    });
    listen(trend().forcesCame, [this](const CWorldTrendManager::Forces& forces) {
        if (m_tabs.current() == Forces) m_rows.fill<CBattleMapForceCell>(forces);
    });
}

void CWorldTrendUI::initControls()
{
    constexpr float kTabs = 70; // their height
    for (const char* name : {"m_pImgBg", "m_pLayerWorld", "m_pListView"})
        if (KingdomMap::singleton().getSelfMapType() != 1) heighten(ui.find(Name<Widget>(name)), kTabs);
    m_tabs.choose(World);
}

void CWorldTrendUI::showTab(int tab)
{
    m_rows.clear();
    ui.hide("m_pTextTips");
    if (tab == World && CTutorialManager::singleton().isInTutorial()) return showTutorialData();
    if (tab == World) {
        showTrend();
        ui.hide("m_pTextTips"); // only the answer knows
    }
    askServer(*this, [this, tab] {
        if (tab == World) return worldTrendRefreshData();
        trend().requestForces();
        ui.await<CMSG_LEAGUE_BATTLEFIELD_FORCE_RETURN>("m_pLayerWorld");
    });
}

void CWorldTrendUI::worldTrendRefreshData()
{
    if (CTutorialManager::singleton().isInTutorial()) return; // it has its own
    trend().sendMsgToRequstWorldTrendInfo();
    ui.await<CMSG_SYNC_ALL_DOMINION_BATTLE>("m_pLayerWorld");
}

void CWorldTrendUI::showTrend()
{
    Refill rows(m_rows); // he may be reading further down
    for (const auto& battle : trend().getBattles())
        rows.add<CWorldTrendDetailUI>(battle);
    for (const auto& place : trend().getHolyPlaces())
        rows.add<CWorldTrendHolyCell>(place);
    ui.show("m_pTextTips", trend().getBattles().empty() && trend().getHolyPlaces().empty());
    ui.text("m_pTextTips", "war_info_unfight_text");
}

void CWorldTrendUI::showTutorialData() // in the tutorial the news come from a table
{
    for (const auto* row : Novice_world_trendXml::singleton().getDataArr())
        m_rows.add<CWorldTrendDetailUI>(SDominionBattleInfoBase{
            .battleId = row->ID,
            .dominionId = row->Dominion,
            .defenderThirdForceType = int8_t(row->DefThirdForceTypeID),
            .defenderLeagueShortName = row->DefLeagueShort,
            .battleTime = int32_t(SSTimer::getServerTime() + row->RemainingTime),
            .isBuildup = int8_t(row->Buildup),
            .attackerLeagueId = row->AtkLeagueID,
            .attackerLeagueShortName = row->AtkLeagueShort});
}

void CWorldTrendUI::getWidgetAsync(const std::string& name, const std::function<void(Widget*)>& found)
{
    if (name != "_Cell_1") return IUniqueDialog::getWidgetAsync(name, found);
    if (!m_rows.size()) return;
    if (auto* first = dynamic_cast<CWorldTrendDetailUI*>(m_rows.view()->getItems()[0]))
        found(first->ui.find(Name<Widget>("m_pImgBg")));
}

static const HudButton s_trend(
    "m_pLayerworld", [] { return true; }, [] { showUniqueDialog<CWorldTrendUI>(); });
static const HudBadge s_battles("m_pTextworld1", [] { return trend().getCount(); });
