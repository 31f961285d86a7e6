#include "Logic/Hero/HeroDataManager.h"
#include "Logic/Hero/HeroQueueDataManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Protocol/Map/FavoriteMsg.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Map/CFindCoordinatesUI.h"
#include "UI/Map/CMapSwitchUI.h"
#include "UI/Map/Favorite/CFavoriteUI.h"
#include "UI/Map/Province/ProvinceHelp.h"
#include "UI/Map/Province/ProvinceMap.h"
#include "UI/Map/Servers/CServerMapBanner.h"
#include "UI/Map/Servers/CServerMapMainUI.h"
#include "UI/Map/Servers/ServerMigrateUI.h"
#include "UI/March/CHeroMarchSkillUI.h"
#include "UI/March/CSpyUI.h"
#include "UI/March/HeroExpeditionUI.h"
#include "UI/March/HeroQueueShowUI.h"
#include "UI/March/MapDetailCollectUI.h"
#include "UI/March/MapSearchUI.h"
#include "UI/March/MarchItems.h"
#include "UI/March/MonsterAttackUI.h"
#include "UI/March/TargetAttackUI.h"

namespace {

constexpr int64_t kField = 30301, kMonster = 20004, kMarch = 7;

void musterTroops()
{
    HeroDataManager::singleton().OnGameReloaded(); // with this sample's tables
    HeroQueueDataManager::singleton();
    LogicNewSoldier::singleton();
    CMSG_HERO_INFO heroes;
    for (const int id : {1, 2, 3, 4, 8, 12})
        heroes.heroes.push_back({.heroId = id, .level = 5 + id, .grade = int8_t(id)});
    tell(heroes);
    CMSG_SYS_SOLDIER_INFO soldiers;
    soldiers.soldiers = {{1002, 1200}, {2002, 600}, {4003, 900}, {8001, 150}};
    tell(soldiers);
    CMSG_HERO_CANDIDATE_QUEUE_INFO teams;
    teams.queues[1].assign({12, 2, 1});
    teams.queues[2].assign({3, 4});
    tell(teams);
}

void showLand()
{
    KingdomMap& map = KingdomMap::singleton();
    map.enableSync();
    tell(CMSG_NOTIFY_OWNER_CASTLE{.tileX = 630, .tileY = 630});
    const auto server = uint32_t(map.getCurrentServer());
    tell(CMSG_MONSTER_SYNC{
        .monsters = {{.objectId = kMonster, .monsterId = 1001, .tileX = 620, .tileY = 620}},
        .serverId = server});
    tell(CMSG_RESOURCE_SYNC{
        .resources =
            {{.objectId = kField,
              .resourceId = 301,
              .tileX = 613,
              .tileY = 648,
              .resourceAmount = 18000,
              .occupierId = 1001,
              .collectSpeed = 100'000}},
        .serverId = server});
    const int64_t end = SSTimer::getServerTime() + 3600;
    tell(CMSG_BOSS_SYNC{
        .bosses =
            {{.objectId = 60001, .bossLevel = 3, .tileX = 656, .tileY = 656, .hp = 240'000, .endTime = end}},
        .serverId = server});
    tell(CMSG_ALIEN_SYNC{
        .aliens =
            {{.objectId = 62001,
              .invasionId = 2,
              .tileX = 612,
              .tileY = 634,
              .hpRemaining = 8250,
              .endTime = end}},
        .serverId = server});
    tell(CMSG_NOTIFY_COLLECT_INFO{
        .totalTime = 1800,
        .remainingTime = 1200,
        .tileX = 613,
        .tileY = 648,
        .queueId = 1,
        .resourceId = 301});
}

void march(int64_t withArmy = 0)
{
    musterTroops();
    showLand();
    CMSG_NOTIFY_OWNER_MARCH march;
    march.march.marchId = kMarch, march.march.queueId = 2, march.march.marchType = kMarchMonster;
    march.march.speed = 20, march.march.srcTileX = 630, march.march.srcTileY = 630;
    march.march.destTileX = 620, march.march.destTileY = 620;
    tell(march);
    if (!withArmy) return; // it would open a window
    CMSG_SYNC_MARCH_ARMY_INFO_NEW army{.marchId = withArmy};
    army.armies.assign(
        {{.heroId = 1, .heroLevel = 12, .soldierCount = 600, .soldierId = 2002},
         {.heroId = 3, .heroLevel = 10, .soldierCount = 1200, .soldierId = 1002}});
    tell(army);
}

Node* favourites(bool isAny)
{
    CFavoriteManager::singleton().OnGameReloaded();
    if (isAny)
        tell(CMSG_FAVORITE_INFO_RETURN{
            .favorites = {
                {.serverId = 1, .x = 652, .y = 612, .type = 2, .name = "Grumbold's den"},
                {.serverId = 1, .x = 626, .y = 634, .type = 1, .name = "Auntie Marrow"},
                {.serverId = 1, .x = 600, .y = 640, .name = "Soup"}}});
    return showUniqueDialog<CFavoriteUI>();
}

} // namespace

static const Samples s_map({
    {"march troops",
     [] {
         musterTroops();
         return showUniqueDialog<HeroExpeditionUI>(
             {.marchType = kMarchMonster, .distance = 12, .vigourTimes = 1});
     }},
    {"march gathering",
     [] {
         musterTroops();
         return showUniqueDialog<HeroExpeditionUI>(
             {.marchType = kMarchGather, .distance = 20, .resourceType = 3, .resourceAmount = 20000});
     }},
    {"march teams",
     [] {
         musterTroops();
         return showUniqueDialog<HeroQueueShowUI>();
     }},
    {"march team",
     [] {
         musterTroops();
         return showUniqueDialog<HeroQueueEditUI>(1);
     }},
    {"march skills",
     [] {
         musterTroops();
         return showUniqueDialog<CHeroMarchSkillUI>({1, 2, 12});
     }},
    {"map monster",
     [] {
         showLand();
         return showUniqueDialog<MonsterAttackUI>(kMonster);
     }},
    {"map scout",
     [] {
         return showUniqueDialog<CSpyUI>(
             {.image = "people/enemy_lord.png",
              .name = "(SRG) Baron Grumbold",
              .x = 652,
              .y = 612,
              .cost = 900,
              .seconds = 95,
              .style = SpyUIInfo::Castle});
     }},
    {"map search", [] { return showUniqueDialog<MapSearchUI>(); }},
    {"map coordinates",
     [] {
         return showUniqueDialog<CFindCoordinatesUI>({1, 630, 630});
     }},
    {"map province",
     [] {
         showLand();
         return showUniqueDialog<ProvinceMap>();
     }},
    {"map province help", [] { return showUniqueDialog<ProvinceHelp>(); }},
    {"map servers",
     [] {
         CUserManager::singleton();
         tell(CMSG_SYNC_SERVER_INFO_LIST{
             .servers = {
                 {.serverId = 1, .bannerId = 1, .serverName = "Pennywold", .kingName = "Old Pike"},
                 {.serverId = 2, .bannerId = 2}}});
         return showUniqueDialog<CServerMapMainUI>();
     }},
    {"map banner", [] { return showUniqueDialog<CServerMapBanner>(); }},
    {"map kingdom name", [] { return showUniqueDialog<CServerMapChangeCountryName>(); }},
    {"map migration", [] { return showUniqueDialog<ServerMigrateUI>({.server = 1}); }},
    {"map boss",
     [] {
         showLand();
         return showUniqueDialog<BossAttackUI>(60001);
     }},
    {"map invader",
     [] {
         showLand();
         return showUniqueDialog<AlienAttackUI>(62001);
     }},
    {"map favourites", [] { return favourites(true); }},
    {"map favourites none", [] { return favourites(false); }},
    {"map favourite",
     [] {
         return showUniqueDialog<CFavoriteRefreshUI>({.x = 652, .y = 612, .serverId = 1, .name = "Grumbold"});
     }},
    {"map gathering",
     [] {
         march(kField);
         return showUniqueDialog<MapDetailCollectUI>(kField);
     }},
    {"march army",
     [] {
         march(kMarch);
         return showUniqueDialog<MarchInfoUI>(kMarch);
     }},
    {"march faster",
     [] {
         march();
         return showUniqueDialog<MarchSpeedupShutcutUI>({kMarch, 800});
     }},
    {"march faster with packs",
     [] {
         march();
         return showUniqueDialog<CMarchSpeedUpUI>(kMarch);
     }},
    {"march recall",
     [] {
         march();
         return showUniqueDialog<CMarchBackUI>(kMarch);
     }},
});
