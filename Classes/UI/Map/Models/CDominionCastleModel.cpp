#include "UI/Map/Models/CDominionCastleModel.h"

#include "Base/DateTime.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Model.h"
#include "Config/Text.h"
#include "Engine/Scene/Actions.h"
#include "Logic/Activity/EventTimes.h"
#include "Logic/CUserManager.h"
#include "Logic/Dominion/DominionTimes.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Empire/CEmpireBattleManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Map/MapRules.h"
#include "Logic/PlayerDisplay.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/IEffect.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/Map/Models/CMapBossModel.h"

using DominionTimes::kCannon, DominionTimes::kHolyPlace, DominionTimes::kKingsCity;
static constexpr int kCapturedEffect = 1087; // an effect

static const DominionInfo* dominionRow(const SDominionSynInfoBase& d)
{
    return CDominionConfig::singleton().getConfig(int(d.dominionConfigId));
}

std::string leagueOf(const SDominionSynInfoBase& d)
{
    const auto* computer = CDominionNpcConfig::singleton().findLeague(d.occupierId);
    return computer ? tr(computer->LeagueShortName) : d.leagueShortName;
}

void CDominionCastleModel::bindController()
{
    listen(CEmpireBattleManager::singleton().defendersCame, [this](const std::map<int, int64_t>& heroes) {
        if (const auto* count = lookUp(heroes, int(m_dominion.dominionConfigId))) showDefenders(int(*count));
    });
    listen("DOMINIONCASTLE_UPDATE", [this] { showKing(); });
}

void CDominionCastleModel::show(const MapObject& object)
{
    const auto* dominion = object.as<SDominionSynInfoBase>();
    if (!dominion || !dominionRow(*dominion)) return;
    m_dominion = *dominion;
    refreshDominion();
    showCapture();
}

// After the fight, and for a while: its new owner is celebrated.
void CDominionCastleModel::showCapture()
{
    const int64_t slot = CGlobalConfig::singleton().Time.time_slot;
    const int64_t age = SSTimer::getServerTime() - int64_t(m_dominion.changeTime);
    if (!m_dominion.changeTime || age >= slot || dominionRow(m_dominion)->Lv == kCannon) return;
    if (std::exchange(m_celebrated, m_dominion.changeTime) == m_dominion.changeTime) return;
    scheduleOnce(
        "captured",
        [this, slot](float) {
            Node* place = ui.find(Name<>("m_pEffAtkInfo"));
            if (!place || !IEffect::createFromID(kCapturedEffect, place)) return;
            scheduleOnce(
                "captured", [place](float) { place->removeAllChildren(); }, float(slot));
        },
        CGlobalConfig::singleton().BattleTime.dominion);
}

bool CDominionCastleModel::isOfStory() const
{
    return KingdomMap::singleton().getNoviceMapSceneID() && !m_dominion.leagueName.empty();
}

void CDominionCastleModel::showDominionName(const std::string& more)
{
    const std::string name = isOfStory()
        ? m_dominion.leagueName
        : getNameWithLeague(leagueOf(m_dominion), tr(dominionRow(m_dominion)->TID));
    showName(FilledText::plain(name + more).getIn("map_dominion_name"));
}

void CDominionCastleModel::refreshDominion()
{
    constexpr int kBurns = 2; // a state flag
    const DominionInfo& row = *dominionRow(m_dominion);
    if (const auto* model = CModelConfig::singleton().getDominionInfo(row.Model)) showModel(*model);
    ui.gray("m_pLayerModel", !row.CanAttack);
    showLevel(BattleMapVisit::getLookedAt() ? 0 : m_dominion.dominionLevel);
    showDominionName();
    ui.show("m_pEffBurn", isOfStory() && m_dominion.stateFlags & kBurns);
    if (isOfStory()) return ui.hide("m_pEffProtect", "m_pScoreLayout", "m_pPanelKing");
    const int64_t safe = int64_t(m_dominion.protectEndTime) - SSTimer::getServerTime();
    ui.show("m_pEffProtect", safe > 0);
    m_safe = nullptr;
    if (safe > 0)
        m_safe = awaitNextPhase(
            {{.changesAt = int64_t(m_dominion.protectEndTime)}}, [this] { refreshDominion(); });
    showTimes(row.Lv);
    showKing();
    if (isOneOf(row.Lv, {kKingsCity, kCannon}) && safe <= 0 && MapFriends::isOwnLeague(m_dominion.occupierId))
        CEmpireBattleManager::singleton().queryDominionDefendNum({row.ID}); // its league sees them
    constexpr int kMarker = 1086, kHoly = 14601, kGuardsBeaten = 8;
    keepEffects("m_pEffMarker", {m_dominion.stateFlags & 1 ? kMarker : 0});
    const bool isOpenHoly = !row.table && row.Lv == kHolyPlace && MapRules::OpenHolyTime(row.ID) <= 0;
    keepEffects("m_pNodeEffectBG", {isOpenHoly && !(m_dominion.stateFlags & kGuardsBeaten) ? kHoly : 0});
}

// One line below the name: until when it is safe, how long it must be held, or how strong a holy place still is
void CDominionCastleModel::showTimes(int kind)
{
    const int64_t safe = int64_t(m_dominion.protectEndTime) - SSTimer::getServerTime();
    const bool hasClock = !BattleMapVisit::getLookedAt(); // the wars have clocks of their own
    const int64_t closed = MapRules::OpenHolyTime(int(m_dominion.dominionConfigId));
    const bool isToBeTaken = hasClock && kind == kHolyPlace && (closed || m_dominion.dominionExtra);
    const RunningJob job = hasClock ? DominionTimes::toHold(m_dominion, kind) : RunningJob();
    ui.show("m_pScoreLayout", isToBeTaken || safe > 0 || job.secondsLeft() > 0);
    ui.show("m_pScoreBar1", isToBeTaken || safe <= 0);
    if (isToBeTaken)
        showHolyPlace(closed);
    else if (safe > 0)
        ui.countdown("m_pTextTime", "shield_continues_text", safe, {});
    else if (job.secondsLeft() > 0)
        showJob(ui, "m_pScoreBar1", "m_pTextTime", "domain_war_time", job, [this] { refreshDominion(); });
}

void CDominionCastleModel::showHolyPlace(int64_t closedSec)
{
    const float strength = closedSec ? 100 : float(m_dominion.dominionExtra) / 100;
    ui.percent("m_pScoreBar1", strength);
    if (closedSec) { // in place of its name
        showName(FilledText::plain(tr("sanctuary_field_cd", FormatTimeString(closedSec, 3)))
                     .getIn("map_dominion_name"));
        ui.countdown("m_pTextName", "sanctuary_field_cd", closedSec, [this] { refreshDominion(); });
        ui.text("m_pTextTime", "sanctuary_field_city_hp", 100);
    } else
        ui.text("m_pTextTime", "sanctuary_field_city_hp", getLifeText(strength, -1));
}

void CDominionCastleModel::showKing()
{
    const DominionInfo* row = dominionRow(m_dominion);
    const auto* server = CUserManager::singleton().getServerInfo(KingdomMap::singleton().getCurrentServer());
    const bool isKings = row && row->Lv == kKingsCity && server;
    ui.show("m_pPanelKing", isKings);
    if (!isKings) return;
    if (const auto* banner = BannerInfoConfig::singleton().getBannerInfoCfg(server->bannerId))
        ui.image("m_pImgFlag", banner->Icon);
    if (server->serverName.empty())
        ui.text("m_pTextCountry", "servermap_server", int(server->serverId));
    else
        ui.text("m_pTextCountry", "servermap_server_new", int(server->serverId), server->serverName);
    if (server->kingName.empty())
        ui.text("m_pTextCountryName", "servermap_noking_1");
    else
        ui.text("m_pTextCountryName", "servermap_king", server->kingName);
}

void CDominionCastleModel::showDefenders(int heroes)
{
    const DominionInfo* row = dominionRow(m_dominion);
    const int most = row ? LeagueDominionDataManager::singleton().getDominionHeroMax(row->ID, false) : 0;
    if (most <= 0 || DominionTimes::isProtected(m_dominion) ||
        !MapFriends::isOwnLeague(m_dominion.occupierId))
        return;
    showDominionName(' ' + std::to_string(heroes) + '/' + std::to_string(most));
}

// A cannon

void CDominionCastleModel::updateConnonProgress(bool isLoading, float share)
{
    ui.show("m_ImageProgress", isLoading);
    if (isLoading) ui.percent("m_pLoadingBar", share * 100);
}

void CDominionCastleModel::connonFire()
{
    const auto* model = CModelConfig::singleton().getDominionInfo(dominionRow(m_dominion)->Model);
    const float size = model ? model->Scale : 1;
    if (Node* picture = ui.find(Name<>("m_pLayerModel")))
        picture->runAction(
            act::sequence(act::scaleTo(0.06f, 1.08f * size, 0.9f * size), act::scaleTo(0.25f, size)));
}

static MapKindPart dominion([](MapKinds& kinds) {
    kinds.add(
        MapKind::Dominion,
        {.make = [](const MapObject&) -> Ref<MapBaseModel> { return makeCell<CDominionCastleModel>(); },
         .tapped = onShowDominionMenu,
         .tapOrder = MapKindInfo::Buildings});
});
