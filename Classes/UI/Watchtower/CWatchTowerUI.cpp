#include "UI/Watchtower/CWatchTowerUI.h"

#include "Base/DateTime.h"
#include "Config/Client.h"
#include "Config/Hero.h"
#include "Config/Lord.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerDisplay.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Tutorial/CTaskGuideManager.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Social/ChatElements.h"
#include "UI/City/NewCityMapUI.h"
#include "UI/Foundation/Follow.h"
#include "UI/Foundation/Growth/JobView.h"
#include "UI/Foundation/ScreenOpeners.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/Hero/HeroHeadIcon.h"
#include "UI/Hero/HeroIntroductionUI.h"
#include "UI/Hero/HeroStorageUI.h"
#include "UI/League/LeagueJoinSearchUI.h"
#include "UI/Mail/CMailUI.h"
#include "UI/MainUI/HudButtons.h"
#include "UI/Map/MapWays.h"
#include "UI/Map/Menus/MapMenus.h"
#include "UI/March/HeroMarchCell.h"

enum {
    kShowsOrigin = 2,
    kShowsTime,
    kShowsSoldiers,
    kShowsDetails,
    kCountsForHeroes
}; // what a tower may tell

static CWatchTowerManager& tower()
{
    return CWatchTowerManager::singleton();
}

static const HudButton s_alarm(
    "Image_4", [] { return !tower().getWatchTowerInfo().empty(); },
    [] { showUniqueDialog<CWatchTowerUI>(); });
static const HudBadge s_marches("m_pTextBtnwar", [] { return int(tower().getWatchTowerInfo().size()); });

// CWatchTowerQueue

static int serverOfTarget(const MarchOnMeInfo& march) // the player's own, or where they fight together
{
    return KingdomMap::isEventMap(march.serverId) ? int(march.serverId)
                                                  : KingdomMap::singleton().getSelfServerID();
}

void CWatchTowerQueue::bindController()
{
    ui.click("m_pLayerDian", [this] { onClickQueueDetail(); });
    ui.click("m_pButtonRecall", [this] { askAndRecall(getOwnQueue()); });
}

int CWatchTowerQueue::getOwnQueue() const
{
    const auto& [x, y] = m_shown.march.coord_target;
    const auto& map = KingdomMap::singleton();
    if (const auto* gathering = map.getResourceCollectInfo(x, y)) return gathering->queueId;
    for (const auto& camp : map.getCamps())
        if (camp.tile == Vec2{float(x), float(y)}) return camp.queue;
    return 0;
}

void CWatchTowerQueue::show(const MarchOnMe& shown)
{
    m_shown = shown;
    const MarchOnMeInfo& march = shown.march;
    const int kind = march.march_type;
    ui.text("m_pTextName", own, getNameWithLeague(march.sponsor.league, march.sponsor.name));
    ui.text("m_pTextLevel", own, march.sponsor.level);
    for (const char* name : {"m_pTextLevel", "m_pImageLvBg"})
        ui.show(name, march.sponsor.level); // knights have none
    const auto* knight =
        kind == kMarchKnights ? CClientGlobalConfig::singleton().getNPCIconData(march.sponsor.head) : nullptr;
    if (knight)
        ui.image("m_pImageHero", knight->SmallIcon);
    else if (const auto* head = CLordHeadConfig::singleton().getHeadInfo(march.sponsor.head))
        ui.image("m_pImageHero", head->MiddleIcon);
    if (const char* text = CWatchTowerManager::getMarchTypeTid(kind)) ui.text("m_pTextAttack", text);
    const bool isFriendly = isOneOf(kind, {kMarchTrade, kMarchReinforce, kMarchCamp, kMarchCampAfar});
    ui.show("m_pImageBgDef", isFriendly);
    ui.show("m_pImageBgAtk", !isFriendly);
    ui.show("m_pButtonRecall", (kind == kMarchGather || kind == kMarchCamp) && getOwnQueue());
    setJumpEnable(kind != kMarchScout && kind != kMarchTrade);
    showArrival();

    const bool hasOrigin = march.coord.x || march.coord.y;
    ui.show("m_pPanelPos", hasOrigin && CWatchTowerManager::isEffectEnabled(kShowsOrigin));
    CMailUI::SetPositionLabel(
        ui, "m_pTextCoordinate", "watchtower_from", int(march.serverId), march.coord.x, march.coord.y);
    CMailUI::SetPositionLabel(
        ui, "m_pTextDestination", "watchtower_to", serverOfTarget(march), march.coord_target.x,
        march.coord_target.y);
    int64_t soldiers = 0;
    for (const auto& attacker : march.attackers)
        for (const auto& hero : attacker.heros)
            soldiers += hero.army_amount;
    ui.show("m_pPanelSoldier", CWatchTowerManager::isEffectEnabled(kShowsSoldiers));
    ui.text("m_pTextPower", own, getFormatCount(soldiers));
}

void CWatchTowerQueue::showArrival()
{
    const int64_t left = std::max<int64_t>(0, m_shown.march.arrive_time - SSTimer::getServerTime());
    const char* kind = CWatchTowerManager::getMarchTypeTid(m_shown.march.march_type);
    if (left && CWatchTowerManager::isEffectEnabled(kShowsTime)) {
        const RunningJob job{SSTimer::getTimeCountSEC() + left, left};
        return showJob(ui, "m_pLoadingBar_One", "m_pTextProgress_Two", "build_ui_warn_time", job, [this] {
            showArrival();
        });
    }
    ui.percent("m_pLoadingBar_One", 0);
    ui.text("m_pTextProgress_Two", "build_ui_warn_time_not", kind ? tr(kind) : "");
}

void CWatchTowerQueue::onClickQueueDetail()
{
    if (!CWatchTowerManager::isEffectEnabled(kShowsDetails))
        return CSystemTip::showTid("build_ui_soldier_info_not");
    showUniqueDialog<CWatchTowerQueueDetailUI>(m_shown.key);
}

// CWatchTowerDefBuff

static void askLeagueForHelp()
{
    if (!LeagueDataManager::singleton().isSelfInLeague()) {
        showUniqueDialog<LeagueJoinSearchUI>();
        return;
    }
    const auto [server, tile] = placeOfCastle();
    const std::string help = createNeedHelp(int(tile.x), int(tile.y), server);
    if (DominionInfomationManager::singleton().share(ChatManager::singleton().getLeagueChannel(), help))
        CSystemTip::showTid("chat_share_text_2");
}

void CWatchTowerDefBuff::bindController()
{
    ui.localise("m_pTextMode", "m_pTextProtection", "m_pTextDisband", "m_pTextSupport");
    ui.click(
        "m_pLayerOne", [] { ScreenClasses::openOrTell("CCityPlusDetail", int(CCityPlusManager::kShield)); });
    ui.click("m_pLayerTwo", [] {
        if (auto* screen = CWatchTowerUI::_getDialog()) screen->closeUI();
        goToBuilding(CBuildingDataManager::singleton().getHighestLvlBuidingIndex(kWall));
        constexpr int kToWall = 55;
        CTaskGuideManager::singleton().RunGuide(kToWall);
    });
    ui.click("m_pLayerThree", askLeagueForHelp);
}

// CWatchTowerUI

// The alarm also comes to who has no tower. It is silenced here, as the screen covers the city.
static void bindAlarm(IUniqueDialog& screen)
{
    const int level = CBuildingDataManager::singleton().getHighestLvl(kWatchTower);
    if (level)
        screen.ui.text("m_pTextBuilding_info", "watchtower_title", level);
    else
        screen.ui.text("m_pTextBuilding_info", "watchtower_none");
    screen.ui.localise("m_pTextIgnore");
    screen.ui.click("m_pBtnIgnore", [] { tower().setCloseWatchTowerEffect(true); });
    follow(screen, [&screen] { screen.ui.allow("m_pBtnIgnore", !tower().isCloseWatchtowerEffect()); });
}

void CWatchTowerUI::bindController()
{
    bindAlarm(*this);
    listen(tower().changed, [this] { updateWatchTowerInfo(); });
}

void CWatchTowerUI::updateWatchTowerInfo()
{
    m_marches.clear();
    const auto& marches = tower().getWatchTowerInfo();
    ui.show("Panel_Buttons", !marches.empty());
    if (marches.empty()) {
        m_marches.add<CNoneCellText>("build_ui_warn_text");
        m_marches.add<CWatchTowerView>();
        return;
    }
    for (const auto& [key, march] : marches)
        m_marches.add<CWatchTowerQueue>(MarchOnMe{key, march});
    if (tower().getHostileCount()) m_marches.add<CWatchTowerDefBuff>();
}

// CWatchTowerQueueDetailUI

void HeroCellTeamInfo::show(const MarchOnMeInfo::MarchHeroInfo& hero)
{
    if (!HeroConfig::singleton().getHeroCfgInfoByID(hero.id)) return;
    const int quality = getHeroQualityLv(hero.skill_level);
    setHeroNameWithQuality(ui, "m_pTextName", "hero_card_name", hero.id, quality);
    if (auto* head =
            HeroHeadIcon::create(ui.find(Name<>("m_pHero")), hero.id, quality, hero.level, hero.skill_level))
        head->setAutoUpdateHero(false); // another player's
    if (const auto* soldier =
            LogicNewSoldier::getSoldierConfigById(HeroDataManager::getSoldierID(hero.id, hero.army_level)))
        ui.image("m_pArmyIcon", soldier->IconSmall);
    ui.text("m_pTextHeroPower", own, getFormatCount(hero.battle_value));
    ui.text("m_pTextSoiderNum", own, getFormatCount(hero.army_amount), getFormatCount(hero.max_army_amount));
    ui.click("m_pLayerOne", [id = hero.id] { HeroIntroductionUI::open(id); });
    ui.show("m_pTextSoiderNum", CWatchTowerManager::isEffectEnabled(kCountsForHeroes));
}

void CWatchTowerQueueDetailUI::bindController()
{
    bindAlarm(*this);
}

std::vector<MarchOnMeInfo::MarchAttacker> CWatchTowerQueueDetailUI::getShowInfo(const MarchOnMeInfo& march)
{
    auto attackers = march.attackers;
    std::ranges::stable_sort(attackers, {}, [](const MarchOnMeInfo::MarchAttacker& attacker) {
        return !attacker.nPlayerID ? 0 : GetMainPlayer()->isSelf(uint64_t(attacker.nPlayerID)) ? 1 : 2;
    });
    return attackers;
}

void CWatchTowerQueueDetailUI::initData(const CWatchTowerManager::MarchInfoKey& key)
{
    const MarchOnMeInfo* march = tower().getWatchTowerInfo(key);
    if (!march) return closeUI(); // it has arrived
    m_heroes.clear();
    if (auto* row = m_heroes.add<CWatchTowerQueue>(MarchOnMe{key, *march})) row->setJumpEnable(false);
    const auto attackers = getShowInfo(*march);
    const bool attacks = march->march_type != kMarchReinforce, isRally = isBuildUpMarch(march->march_type);
    if (isRally) {
        size_t heroes = 0;
        for (const auto& attacker : attackers)
            heroes += attacker.heros.size();
        if (auto* rally = m_heroes.add<CNoneCellText>(nullptr))
            rally->ui.text(
                "m_pTextInformation", "watchtower_rally", attackers.size(), heroes, march->nHeroMaxNum);
    }
    for (const auto& attacker : attackers) {
        if (auto* name = isRally ? m_heroes.add<CNoneCellText>(nullptr) : nullptr) // else it stands above
            name->ui.plain("m_pTextInformation", getNameWithLeague(attacker.league, attacker.name));
        std::vector<SMarchArmyInfo> armies;
        for (const auto& hero : attacker.heros)
            armies.push_back({.heroId = uint32_t(hero.id), .soldierCount = uint32_t(hero.army_amount)});
        m_heroes.add<CBattleDetailHeroList>(armies, attacks);
        for (const auto& hero : attacker.heros)
            m_heroes.add<HeroCellTeamInfo>(hero);
    }
}

// The alarm: the last march decides, a friendly one brings none

static const HudSign s_alarmGlow("m_pLayerBtn", [] {
    constexpr int kGreenEdges = 1122, kRedGlow = 1027;
    if (tower().getWatchTowerInfo().empty() || tower().isCloseWatchtowerEffect()) return 0;
    const bool isFriendly = CWatchTowerManager::isFriendMarch(tower().getLastMarchInfo().march_type);
    return isFriendly || !tower().getHostileCount() ? kGreenEdges : kRedGlow;
});

static const Opener s_warEffect([](ScreenOpeners& open) {
    open.listen(tower().changed, [] {
        const bool isFriendly = CWatchTowerManager::isFriendMarch(tower().getLastMarchInfo().march_type);
        if (tower().getHostileCount() && !isFriendly && !tower().isCloseWatchtowerEffect())
            showUniqueDialog<WarEffectUI>();
        else if (auto* effect = WarEffectUI::_getDialog())
            effect->closeDirectly();
    });
});
