#include "UI/March/MarchStart.h"

#include "Base/DateTime.h"
#include "Config/Monster.h"
#include "Config/Xml/Invasion.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Chat/ChatManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/Departure.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Map/MapFriends.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Net/Proven.h"
#include "Protocol/Map/MarchKinds.h"
#include "UI/Foundation/MessageBox/CMessageBoxMgr.h"
#include "UI/Foundation/Tips/CSystemTip.h"
#include "UI/League/War/LeagueWarDeclareUI.h"
#include "UI/Store/CIndependentShopListUI.h"

bool showQueueUI(ExpeditionGoal goal)
{
    const bool mayMarch = map().getNoviceMapSceneID() || HeroQueueDataManager::singleton().canExpedition();
    return mayMarch && showUniqueDialog<HeroExpeditionUI>(goal);
}

int64_t findOwnMarch(int queue)
{
    for (const auto& [id, march] : map().getOwnerMarches())
        if (march.queueId == queue && !march.isGoingHome()) return id;
    return 0;
}

std::vector<QueueHeroInfo> queueOf(const std::vector<int>& heroes, const std::map<int, int64_t>& soldiers)
{
    std::vector<QueueHeroInfo> queue;
    for (const int hero : heroes)
        if (const auto led = soldiers.find(hero); led != soldiers.end() && led->second > 0)
            queue.push_back({uint32_t(hero), uint32_t(led->second)});
    return queue;
}

static float distanceTo(const MapObject& object) // to another kingdom by way of the harbours
{
    const Vec2 tile = object.tiles.centre();
    return map().isSelfServer() ? map().distanceFromMyCastle(tile)
                                : float(map().getToOtherSvrPlayerDistance(tile));
}

static int resourceOf(const MapObject& object) // 0: it is no field
{
    const auto* field = object.as<SResourceSyncInfoBase>();
    const auto* row = field ? CResourceConfig::singleton().getResourceConfigInfo(field->resourceId) : nullptr;
    return row ? row->type : 0;
}

void march(int kind, const MapObject& object, ExpeditionGoal goal)
{
    goal.marchType = kind;
    if (!goal.resourceType) goal.resourceType = resourceOf(object); // some weigh more
    goal.distance = distanceTo(object);
    goal.sendCallback = [kind, object, times = goal.vigourTimes](auto& heroes, auto& soldiers, int) {
        const auto army = queueOf(heroes, soldiers);
        if (isOneOf(kind, {kMarchReinforce, kMarchDefendDominion, kMarchDefendFort}))
            return map().startDefend(kind, object.id, army); // they stay there
        const Vec2 corner{float(object.tiles.x), float(object.tiles.y)};
        map().doMarch(kind, corner, object.id, army, std::max(1, times));
    };
    showQueueUI(std::move(goal));
}

void attack(int kind, const MapObject& object)
{
    if (isSettingOff(object.id) || !HeroQueueDataManager::singleton().canExpedition()) return;
    checkProtect([kind, object] { march(kind, object); });
}

void gather(const MapObject& object)
{
    if (const auto* field = object.as<SResourceSyncInfoBase>())
        march(kMarchGather, object, {.resourceAmount = int64_t(field->resourceAmount)});
}

void camp(Vec2 tile)
{
    showQueueUI(
        {.marchType = kMarchCamp,
         .distance = map().distanceFromMyCastle(tile),
         .sendCallback = [tile](auto& heroes, auto& soldiers, int) {
             map().doMarch(kMarchCamp, tile, 0, queueOf(heroes, soldiers));
         }});
}

// Troops that are too weak only march if he insists.
static void sendOrAsk(bool isStrong, const char* question, std::function<void()> send)
{
    if (isStrong) return send();
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = question,
            .stands = Stands::Lasts,
            .yesText = "guild_masswar_btn_ok",
            .noText = "guild_masswar_btn_cancel"},
        [send] { send(); });
}

// What fights: the heroes with their souls, and the soldiers.
static int64_t strengthOf(const ExpeditionArmy::Counts& byHero)
{
    int64_t strength = 0;
    for (const auto& [id, count] : byHero)
        if (const auto* hero = HeroDataManager::singleton().getHeroInfoByID(id)) strength += hero->power;
    for (const auto& [id, count] : ExpeditionArmy::getSelectedSoldiers(byHero))
        if (const auto* soldier = LogicNewSoldier::getSoldierConfigById(id))
            strength += int64_t(double(count) * soldier->Power);
    return strength;
}

void startMonsterMarch(const MapObject& object, const SMonsterConfigInfo& monster, int times)
{
    showQueueUI(
        {.marchType = kMarchMonster,
         .distance = map().distanceFromMyCastle(object.tiles.centre()),
         .vigourTimes = times,
         .sendCallback = [object, times, power = monster.power](auto& heroes, auto& soldiers, int) {
             const Vec2 tile{float(object.tiles.x), float(object.tiles.y)};
             const auto send = [=, army = queueOf(heroes, soldiers)] {
                 map().doMarch(kMarchMonster, tile, object.id, army, times);
             };
             const bool isStrong = map().getNoviceMapSceneID() || strengthOf(soldiers) >= power;
             sendOrAsk(isStrong, "monster_text_10", send);
         }});
}

void startHolyMarch(const MapObject& guard, int64_t soldiersNeeded, Chosen chosen)
{
    showQueueUI(
        {.marchType = kMarchHolyMonster,
         .distance = map().distanceFromMyCastle(guard.tiles.centre()),
         .sendCallback = [guard, soldiersNeeded, chosen](auto& heroes, auto& soldiers, int) {
             int64_t all = 0;
             for (const auto& [hero, count] : soldiers)
                 all += count;
             const Vec2 tile{float(guard.tiles.x), float(guard.tiles.y)};
             const auto send = [=, army = queueOf(heroes, soldiers)] {
                 map().doMarch(kMarchHolyMonster, tile, guard.id, army);
             };
             chosen();
             sendOrAsk(all >= soldiersNeeded, "sanctuary_text_1", send);
         }});
}

void checkProtect(std::function<void()> action)
{
    const auto* shield = CCityPlusManager::singleton().getDataByCityPlusType(CCityPlusManager::kShield);
    if (!shield || !shield->secondsLeft()) return action();
    CMessageBoxMgr::singleton().showConfirm(
        TwoButtonParam{
            .text = "map_city_defend_limit_note_2",
            .stands = Stands::Lasts, // without a shield he loses none
            .yesText = "mesbox_use_gold_check_btn",
            .noText = "buygold_btn_no"},
        [action] { action(); });
}

// Rallies

static void tellLeague(const MapObject& target) // whoever wants may come along
{
    const auto* invader = target.as<SAlienSyncInfoBase>();
    const auto* row = invader ? InvasionXml::singleton().getCellByKey(int(invader->invasionId)) : nullptr;
    if (!row) return;
    const int level = target.kind == MapKind::Anubis ? 0 : row->lv;
    ChatManager::singleton().sendChatFunction(eCC_League, createAlienFightTip(level, row->Name));
}

enum class Wait { Castle = 0, Dominion = 1, Monster = 6, Building = 8 }; // how long the others may have
static std::vector<int> waitsOf(Wait kind)
{
    std::vector<int> waits;
    for (int option = 0;; ++option) {
        const int seconds = LeagueDataManager::singleton().getBuildupTimeFromType(option, int(kind));
        if (seconds < 1) return waits;
        waits.push_back(seconds);
    }
}

static void startBuildup(int kind, const MapObject& target, Wait wait, const Chosen& chosen = {})
{
    if (isSettingOff(target.id)) return;
    const auto* dominion = target.as<SDominionSynInfoBase>();
    const int place = dominion ? int(dominion->dominionConfigId) : 0;
    const int64_t most =
        dominion ? LeagueDominionDataManager::singleton().getDominionHeroMax(place, true) : 0;
    const int heroLimit = most > 0 ? int(most) : -1;
    const auto chooseArmy = [kind, target, heroLimit, place, wait,
                             chosen](int option, bool onlyHeSpeedsUp, bool paysGold) {
        showQueueUI(
            {.marchType = kind,
             .distance = distanceTo(target),
             .heroLimit = heroLimit,
             .sendCallback = [=](auto& heroes, auto& soldiers, int) {
                 if (wait == Wait::Monster && !map().getObjects().find(target.id))
                     return CSystemTip::showTid("rally_target_gone"); // while he chose
                 const auto army = queueOf(heroes, soldiers);
                 const auto isCalled = risen(
                     [] { return std::ranges::count_if(map().getBuildups(), &KingdomMap::Rally::isOwn); });
                 if (place)
                     LeagueDominionDataManager::singleton().startRally(
                         {place, target.id, option, onlyHeSpeedsUp, paysGold}, army);
                 else
                     map().startBuildup(kind, target.id, option, army, onlyHeSpeedsUp);
                 whenProven(isCalled, [=] { tellLeague(target); });
                 if (chosen) chosen();
             }});
    };
    const auto declare = [=] { showUniqueDialog<LeagueWarDeclareUI>({place, waitsOf(wait), chooseArmy}); };
    wait == Wait::Monster ? declare() : checkProtect(declare);
}

void startRally(const MapObject& castle, int kind)
{
    startBuildup(kind, castle, Wait::Castle);
}

static void startLeagueRally(int kind, const MapObject& target, Wait wait, const Chosen& chosen = {})
{
    if (!MapFriends::isInLeague()) return CSystemTip::showTid("war_tips_text1");
    startBuildup(kind, target, wait, chosen);
}

void startAlienRally(const MapObject& castle, Chosen chosen)
{
    startLeagueRally(kMarchInvaderRally, castle, Wait::Monster, chosen);
}

void startAnubisRally(const MapObject& anubis, Chosen chosen)
{
    startLeagueRally(kMarchAnubisRally, anubis, Wait::Monster, chosen);
}

void startFortRally(const MapObject& fort)
{
    if (!HeroQueueDataManager::singleton().canExpedition() || !mayRallyAgainstFort(fort.id, true)) return;
    const auto isThere = [&](const KingdomMap::Rally& rally) {
        return rally.isOwn() && rally.marchKind() == kMarchFortRally &&
            fort.tiles.contains(rally.targetX, rally.targetY);
    };
    if (std::ranges::any_of(map().getBuildups(), isThere)) {
        CMessageBoxMgr::singleton().showTip("buildup_only_one_troop_tip");
        return;
    }
    startLeagueRally(kMarchFortRally, fort, Wait::Building);
}

void startDominionRally(const MapObject& object)
{
    const auto* dominion = object.as<SDominionSynInfoBase>();
    if (!dominion || !mayRallyAgainstDominion(int(dominion->dominionConfigId), true)) return;
    startBuildup(kMarchDominionRally, object, Wait::Dominion);
}

constexpr int kFort = 5;                // a kind of target
enum class Caller { Anybody, Officer }; // whom the league lets call a rally
static bool mayRally(int kind, int64_t target, Caller caller, bool tells)
{
    const auto refuse = [tells](const char* why) {
        if (tells) CSystemTip::showTid(why);
        return false;
    };
    if (!MapFriends::isInLeague()) return refuse("war_tips_text1");
    if (!CBuildingDataManager::singleton().getHighestLvl(kWarHall)) return refuse("war_tips_text5");
    const auto hasRight = [&] {
        return caller == Caller::Anybody || MapFriends::isOfficer() ||
            refuse(map().getSelfMapType() == 2 ? "war_tips_text4" : "war_tips_text3");
    };
    const auto isInLimit = [&] { return MapFriends::mayRally(kind, target, tells); };
    return kind == kFort ? isInLimit() && hasRight() : hasRight() && isInLimit();
}

bool mayRallyAgainstCastle(int64_t castle, bool tells)
{
    return mayRally(3, castle, Caller::Anybody, tells);
}

bool mayRallyAgainstDominion(int dominion, bool tells)
{
    const int battlefield = map().getSelfMapType(); // each has a limit of its own
    return mayRally(battlefield ? battlefield : 4, dominion, Caller::Officer, tells);
}

bool mayRallyAgainstFort(int64_t fort, bool tells)
{
    return mayRally(kFort, fort, Caller::Officer, tells);
}

void driveCamel(const MapObject& object, int direction)
{
    const auto* camel = object.as<SCamelSyncInfoBase>();
    if (!camel) return;
    showQueueUI(
        {.marchType = kMarchDriveCamel,
         .distance = map().distanceFromMyCastle(object.tiles.centre()),
         .sendCallback = [camel = *camel, direction](auto& heroes, auto& soldiers, int) {
             COperationActivityManager::singleton().request_DRIVE_CAMEL(
                 camel, direction, queueOf(heroes, soldiers));
         }});
}

void openItemShop(int type)
{
    CIndependentShopListUI::open({type});
}
