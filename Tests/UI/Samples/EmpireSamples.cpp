#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/Empire/CEmpireRewardManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/PlayerUser.h"
#include "Tests/UI/Samples/LeagueSamples.h"
#include "Tests/UI/Samples/Samples.h"
#include "UI/Dominion/CDominionPlaceCell.h"
#include "UI/Dominion/DominionBuildingUI.h"
#include "UI/Dominion/DominionBuildingVewUI.h"
#include "UI/Dominion/DominionDefenceUI.h"
#include "UI/Dominion/DominionDefendBackUI.h"
#include "UI/Dominion/DominionInfoUI.h"
#include "UI/Dominion/DominionInfomationUI.h"
#include "UI/Dominion/DominionResCollectInfoUI.h"
#include "UI/Dominion/DominionResStoreUI.h"
#include "UI/Empire/CEmpireOfficialUI.h"
#include "UI/Empire/EmpireBattle.h"
#include "UI/Empire/EmpireRewardUI.h"
#include "UI/League/LeagueReinforcementsUI.h"
#include "UI/League/War/LeagueWarDeclareUI.h"
#include "UI/League/War/LeagueWarRallyJoinUI.h"

namespace {

constexpr int kFerryGate = 3, kThrone = 4001;

SLeagueBattlePlayerInfoEx defender(int64_t id, const char* name, uint16_t queue)
{
    return {
        .playerId = id,
        .playerName = name,
        .headId = 15,
        .exValue = queue,
        .armies = {
            {.heroId = 1,
             .heroQuality = 5,
             .heroLevel = 12,
             .soldierCount = 400,
             .soldierId = 2002,
             .soldierFull = 500}}};
}

void defend()
{
    liveInLeague();
    GarrisonManager::singleton();
    const auto self = int64_t(GetMainPlayer()->getQoxID());
    const std::vector<SLeagueBattlePlayerInfoEx> armies = {
        defender(1003, "Count Buttons", 1), defender(self, "Merrit of Larkstead", 2),
        defender(self, "Merrit of Larkstead", 3)};
    tell(CMSG_SYNC_DEFEND_HERO_INFO_NEW{.targetId = self, .heroCapacity = 20, .defenders = {armies[0]}});
    tell(CMSG_SYNC_DOMINION_DEFEND_INFO_NEW{.dominionConfigId = kFerryGate, .defenders = armies});
}

void fight()
{
    liveInLeague();
    tell(CMSG_SYNC_LEAGUE_BATTLE_COUNT{.battles = {{601, 1}}, .markedBattles = {{601, 1}}});
    const auto one = defender(1003, "Count Buttons", 1);
    tell(CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW{
        .buildupBattles = {
            {.battleKind = 1,
             .battleId = 601,
             .buildupType = 1,
             .gatherEndTime = uint32_t(SSTimer::getServerTime() + 900),
             .rallyValue3 = 10,
             .rallyValue4 = 10,
             .rallyValue5 = 7,
             .rallyText = "SPN;SRG;1;1;45000;70000;;;;;1",
             .attackers = {{one.playerId, one.playerName, one.headId, one.armies}}}}});
}

void rule()
{
    liveInLeague();
    CDominionMemberManager::singleton();
    tell(CMSG_SYNC_OWNER_DOMINION_ID{.dominionIds = {kFerryGate, kThrone}});
    tell(CMSG_SYNC_DOMINION_OFFICIAL_INFO{
        .dominionId = kThrone,
        .officials = {{1, int64_t(GetMainPlayer()->getQoxID())}, {2, 1003}},
        .slaves = {{.dominionPlaceId = 3, .playerId = 2001, .playerName = "Baron Grumbold", .headId = 3}}});
}

void build()
{
    liveInLeague();
    CDominionBuildingManager::singleton();
    SLeagueBuildSynInfoBase fort{
        .buildingId = 64001,
        .ownerLeagueId = 501,
        .territoryId = 9101,
        .posX = 640,
        .posY = 622,
        .buildingValue = 7000,
        .buildState = 1,
        .leagueShortName = "SPN"};
    SLeagueBuildSynInfoBase store = fort;
    store.buildingId = 64002, store.territoryId = 9401, store.buildState = 3, store.storedAmount = 20'000;
    SLeagueBuildSynInfoBase mine = store;
    mine.buildingId = 64003, mine.territoryId = 9301, mine.storedAmount = 5'000'000;
    tell(CMSG_SELF_LEAGUEBUILD_SYNC{.buildings = {fort, store, mine}});
    tell(CMSG_STOREHOUSE_INFO_RETURN{.storehouseValue = 500, .contents = {{3, 12'000}, {4, 8000}}});
}

template <class Screen, auto kPrepare, auto... kData>
Node* openAfter()
{
    kPrepare();
    return showUniqueDialog<Screen>({kData...});
}

} // namespace

static const Samples s_empire({
    {"rally", openAfter<LeagueWarRallyJoinUI, fight, 601>},
    {"rally call",
     [] {
         return showUniqueDialog<LeagueWarDeclareUI>({kFerryGate, {300, 600, 1800}});
     }},
    {"rally call against a castle",
     [] {
         return showUniqueDialog<LeagueWarDeclareUI>({0, {60, 300, 600, 1800}});
     }},
    {"reinforcements", openAfter<LeagueReinforcementsUI, defend>},
    {"dominion defence", openAfter<DominionDefenceUI, defend, kFerryGate>},
    {"league building defence",
     [] {
         defend();
         return showUniqueDialog<GuildBuldingDefenceUI>(
             {.target = 1, .territoryId = 9101, .x = 640, .y = 622, .heroMax = 10});
     }},
    {"dominion defenders back",
     [] {
         defend();
         return showUniqueDialog<DominionDefendBackUI>(
             {{GarrisonKey::Dominion, kFerryGate}, {0, {618, 640}}});
     }},
    {"dominion", openAfter<DominionInfoUI, rule, kFerryGate>, {}, true},
    {"dominion posts", openAfter<CDominionMembersUI, rule, kThrone>},
    {"dominion post", openAfter<CDominionOfficeDetailUI, rule, kThrone, 1>, {}, true},
    {"dominion news",
     [] {
         DominionInfomationManager::singleton();
         tell(CMSG_DOMINION_LATEST_RETURN{
             .entries = {
                 {.newsTime = 1'699'999'000,
                  .newsKind = 5,
                  .details = R"({"league_name":"The Crooked Spoon","level":2,"dominion_id":3})"},
                 {.newsTime = 1'699'990'000,
                  .newsKind = 4,
                  .details =
                      R"({"attacker_league_name":"The Crooked Spoon","attacker_name":"Count Buttons","dominion_id":3})"}}});
         return showUniqueDialog<DominionInfomationUI>();
     }},
    {"league buildings", openAfter<DominionBuildingUI, build>},
    {"league building", openAfter<DominionBuildingVewUI, build, 64001>, {}, true},
    {"league building needs", openAfter<DominionFortConditionUI, build, 9102>},
    {"fort bonuses", openAfter<DominionFortBuffUI, build, 9101>},
    {"league mine", openAfter<DominionResCollectInfoUI, build, 9301>},
    {"league storehouse",
     openAfter<DominionResStoreUI, build, 9401, int(DominionResStoreUI::Store)>,
     {},
     true},
    {"throne",
     [] {
         CEmpireBattleManager::singleton();
         tell(CMSG_QUERY_KING_INFO_RETURN{
             .kingLordId = 1, .leagueFlag = 0x31, .kingName = "Merrit", .leagueName = "The Crooked Spoon"});
         return showUniqueDialog<EmpireBattle>();
     }},
    {"throne of others", [] { return showUniqueDialog<OtherEmpireBattle>(); }},
    {"cannon", [] { return showUniqueDialog<CannonInfo>(); }},
    {"court", openAfter<CEmpireOfficialUI, rule>},
    {"court post", openAfter<EmpireOfficialSet, rule, 2>, {}, true},
    {"court slaves", openAfter<CEmpireSlaveUI, rule, 2001>},
    {"king rewards",
     [] {
         CEmpireRewardManager::singleton();
         tell(CMSG_SYNC_KING_INFO{.kingPlayerId = int64_t(GetMainPlayer()->getQoxID())});
         tell(CMSG_KING_REWARD_INFO_RETURN{.rewards = {{10009, 2, {{1003, "Count Buttons"}}}}});
         return showUniqueDialog<EmpireRewardUI>();
     }},
    {"king reward receivers",
     [] {
         return showUniqueDialog<EmpireRewardRecordUI>({{1003, "Count Buttons"}});
     }},
    {"king reward choice", openAfter<CEmpireMemberUI, liveInLeague, 10009>},
    {"emperor bonuses", [] { return showUniqueDialog<EmpireBuffInfoUI>(); }},
});
