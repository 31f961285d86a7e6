#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/League.h"
#include "Config/Xml/Dominion.h"
#include "Config/Xml/League.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Chat/ChatFunction.h"
#include "Logic/Dominion/CDominionBuildingManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/DominionInfomationManager.h"
#include "Logic/Empire/CEmpireRewardManager.h"
#include "Logic/Empire/COtherEmpireBattleManager.h"
#include "Logic/League/GarrisonManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/PlayerUser.h"
#include "Logic/Soldier/SoldierShares.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Tests/World.h"

// What the player's league holds on the map: dominions with their posts and defenders, buildings, and the throne.

namespace {
class Empire : public World {
protected:
    Empire()
    {
        memoryFiles()[LeagueConfigManager::file] =
            "<r><league/><power><quality id='19' power='16'/><quality id='23' power='16'/></power></r>";
        memoryFiles()[CDominionPlaceConfig::file] = "<r><d ID='3'><p PlaceID='1' PlaceType='1' "
                                                    "EffectID='7,8'/><p PlaceID='2' PlaceType='1'/></d></r>";
        GetMainPlayer()->setLoginID(server.playerId, false);
        LeagueDataManager::singleton();
    }
    void beOfRank(uint32_t rank)
    {
        server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{
            .member = {.playerId = GetMainPlayer()->getQoxID(), .memberRank = rank}});
        run();
        server.sent();
    }
    uint64_t holderOf(int place)
    {
        const auto* row = CDominionPlaceConfig::singleton().getPlaceInfo(3, place);
        return row ? posts.getHolder(3, *row).playerId : 0;
    }
    CDominionMemberManager& posts = CDominionMemberManager::singleton();
    GarrisonManager& garrisons = GarrisonManager::singleton();
};
} // namespace

TEST_F(Empire, AnOfficerMovesAMemberFromPostToPost)
{
    enter();
    beOfRank(16);
    posts.requestDominionPlace(3);
    run();
    EXPECT_EQ(holderOf(1), 1004u);
    posts.grantPlayer(3, 2, 1004);
    run();
    EXPECT_EQ(holderOf(1), 0u);
    EXPECT_EQ(holderOf(2), 1004u);
    EXPECT_EQ(tips, std::vector<std::string>{"appointment_failure_prompt_1"});
    server.once<CMSG_SET_DOMINION_OFFICIAL>([this](auto& request) {
        server.push(CMSG_SET_DOMINION_OFFICIAL_RESULT{
            .dominionId = 3, .dominionPlaceId = 1, .playerId = request.playerId, .result = 4});
    });
    posts.grantPlayer(3, 1, 1005);
    run();
    EXPECT_EQ(holderOf(1), 0u) << "refused";
    EXPECT_EQ(tips.back(), "appointment_failure_prompt_5");
}

TEST_F(Empire, HisOwnPostHasEffects)
{
    enter();
    const uint64_t self = GetMainPlayer()->getQoxID();
    server.push(CMSG_SYNC_LEAGUE_MEMBER_NEW{
        .member = {.playerId = self, .memberRank = 2, .officialPlaceType = 3, .officialPlaceId = 1}});
    run();
    posts.calculateState();
    EXPECT_EQ(posts.getVec(), (std::vector<int>{7, 8}));
    GetMainPlayer()->setValue(kAttrMap, 2); // between servers he has comrades, but no other posts
    server.push(CMSG_SYNC_FORCE_POWER_INFO_RETURN{.syncMask = 63, .members = {{.playerId = self}}});
    run();
    posts.calculateState();
    EXPECT_EQ(posts.getVec(), (std::vector<int>{7, 8}));
    GetMainPlayer()->setValue(kAttrMap, 0);
    beOfRank(2); // without a post
    posts.calculateState();
    EXPECT_TRUE(posts.getVec().empty());
}

TEST_F(Empire, DefendersOfADominionAreSentHomeByWhoMay)
{
    enter();
    const GarrisonKey gate{GarrisonKey::Dominion, 3}, castle = GarrisonManager::ownCastle();
    for (const auto& place : {gate, castle})
        garrisons.request(place);
    run();
    ASSERT_TRUE(garrisons.get(gate) && garrisons.get(castle));
    EXPECT_EQ(garrisons.get(gate)->countHeroes(), 4);
    EXPECT_EQ(garrisons.get(gate)->heroMax, 20);
    const auto first = garrisons.get(gate)->armies[0];
    beOfRank(2);
    garrisons.sendHome(gate, first);
    EXPECT_EQ(server.sent(), "");
    garrisons.sendAllHome(castle); // his own needs no rank
    run();
    EXPECT_TRUE(garrisons.get(castle)->armies.empty());
    beOfRank(16);
    garrisons.sendHome(gate, first);
    run();
    EXPECT_EQ(garrisons.get(gate)->armies.size(), 1u);
}

TEST_F(Empire, SharesOfAnArmyComeToAHundred)
{
    const auto shares = [](std::initializer_list<uint32_t> soldiers) {
        std::vector<SMarchArmyInfo> armies;
        for (const uint32_t count : soldiers) // unknown heroes lead infantry
            armies.push_back({.heroId = 99, .soldierCount = count});
        return getArmyShares(armies);
    };
    EXPECT_EQ(shares({10, 990}), (std::map<int, int>{{1, 100}, {2, 0}, {4, 0}, {8, 0}}));
    EXPECT_EQ(shares({}), (std::map<int, int>{{1, 0}, {2, 0}, {4, 0}, {8, 0}}));
    EXPECT_EQ(sharesOf({{1, 1}, {2, 1}, {4, 1}}), (std::map<int, int>{{1, 33}, {2, 33}, {4, 34}, {8, 0}}));
    EXPECT_EQ(sharesOf({{1, 1}, {8, 990}}), (std::map<int, int>{{1, 1}, {2, 0}, {4, 0}, {8, 99}}));
}

TEST_F(Empire, StatesOfLeagueBuildings)
{
    using Forts = CDominionBuildingManager;
    memoryFiles()[Alliance_territoryXml::file] =
        "<r><b ID='9101' building_type='1' building_value_max='100'/><b ID='9301' building_type='2'/>"
        "<b ID='9401' building_type='4'/></r>";
    const struct {
        const char* name;
        SLeagueBuildSynInfoBase building;
        size_t collectors;
        int state;
    } cases[] = {
        {"grows", {.territoryId = 9101, .buildingValue = 50, .buildState = 1}, 0, Forts::kGrows},
        {"is whole", {.territoryId = 9101, .buildingValue = 100, .buildState = 3}, 0, Forts::kStands},
        {"taken and empty",
         {.ownerLeagueId = 5,
          .occupierLeagueId = 7,
          .territoryId = 9101,
          .buildingValue = 50,
          .buildState = 2},
         0,
         Forts::kIsRepaired},
        {"taken and held",
         {.ownerLeagueId = 5,
          .occupierLeagueId = 7,
          .territoryId = 9101,
          .strengthValue = 1,
          .buildState = 2},
         0,
         Forts::kIsOccupied},
        {"defended", {.territoryId = 9101, .strengthValue = 1, .buildState = 3}, 0, Forts::kIsDefended},
        {"a mine that is used", {.territoryId = 9301, .buildState = 3}, 1, Forts::kIsUsed},
        {"a mine that is not", {.territoryId = 9301, .buildState = 3}, 0, Forts::kStands},
        {"a store in the making", {.territoryId = 9401, .buildState = 1}, 0, Forts::kGrows},
        {"unknown", {.territoryId = 1}, 0, 0},
    };
    for (const auto& c : cases)
        EXPECT_EQ(Forts::getBuildingState(c.building, c.collectors).stateKind, c.state) << c.name;
    server.push(
        CMSG_SELF_LEAGUEBUILD_SYNC{.buildings = {{.buildingId = 1, .territoryId = 9301, .buildState = 3}}});
    Forts::singleton();
    run();
    EXPECT_EQ(Forts::singleton().getSelfBuildingState(9301).stateKind, Forts::kStands);
    server.push(CMSG_DELETE_LEAGUEBUILD{.buildingIds = {1}});
    run();
    EXPECT_TRUE(Forts::singleton().getAllSelfBuildingInfo().empty());
}

TEST_F(Empire, AGrowingBuildingStopsAtItsFullValue)
{
    memoryFiles()[Alliance_territoryXml::file] =
        "<r><b ID='9101' building_type='1' building_value_max='100'/></r>";
    SLeagueBuildSynInfoBase fort{
        .territoryId = 9101,
        .buildingValue = 50,
        .valueRate = 10'000'000,
        .stateTime = uint64_t(server.now())};
    using Forts = CDominionBuildingManager;
    EXPECT_EQ(Forts::getValueNow(fort), 50);
    run(20);
    EXPECT_EQ(Forts::getValueNow(fort), 70);
    run(100);
    EXPECT_EQ(Forts::getValueNow(fort), 100);
    fort.ownerLeagueId = 5, fort.occupierLeagueId = 7;
    EXPECT_EQ(Forts::getValueNow(fort), 0) << "others tear it down";
}

TEST_F(Empire, AStorehouseTakesMoreWithTheNewDay)
{
    enter();
    int told = 0;
    const Connection heard = forts().storageCame.connect([&] { ++told; });
    server.push(CMSG_STOREHOUSE_INFO_RETURN{.storehouseValue = 500, .contents = {{3, 12'000}}});
    run();
    EXPECT_EQ(forts().getStorage().storedToday, 500);
    server.push(CMSG_TIME_REFRESH{.refreshType = 2});
    run();
    EXPECT_EQ(forts().getStorage().storedToday, 0);
    EXPECT_EQ(forts().getStorage().total(), 12'000) << "what is there stays";
    EXPECT_EQ(told, 2) << "an open screen shows it";
}

// The throne

TEST_F(Empire, KingsAreListedWhenTheLastPageHasCome)
{
    auto& wars = CEmpireBattleManager::singleton();
    server.once<CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST>([this](auto&) {
        server.push(CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN{.entries = {{.term = 1}, {.term = 3}}});
    });
    wars.requestActionHistory();
    run();
    EXPECT_TRUE(wars.getHistory().empty());
    server.push(CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN{.lastBatch = 1, .entries = {{.term = 2}}});
    run();
    ASSERT_EQ(wars.getHistory().size(), 3u);
    EXPECT_EQ(wars.getHistory()[0].term, 3);
    EXPECT_EQ(wars.getHistory()[2].term, 1);
}

TEST_F(Empire, TheKingGivesRewardsInPeaceOnly)
{
    auto& rewards = CEmpireRewardManager::singleton();
    auto& wars = CEmpireBattleManager::singleton();
    EXPECT_TRUE(wars.isFighting());
    rewards.requestRewardToMember(10009, 1003);
    EXPECT_EQ(server.sent(), "");
    EXPECT_EQ(tips, std::vector<std::string>{"msg_empire_reward_fail_war"});
    int changes = 0;
    listen(wars.fightChanged, [&] { ++changes; });
    server.push(CMSG_UPDATE_CITY_DOMINION_DEFEND_TIME{.defendTime = int32_t(server.now() + 60)});
    rewards.requestRewardInfo();
    run();
    EXPECT_EQ(changes, 1);
    rewards.requestRewardToMember(10009, 1003);
    run();
    EXPECT_TRUE(rewards.isMemberRewarded(1003, 10009));
    EXPECT_EQ(rewards.getRewardInfoByItemID(10009)->remainingCount, 2);
}

TEST_F(Empire, ANewOwnerOfADominionIsReadFromTheBattleRecords)
{
    auto& news = DominionInfomationManager::singleton();
    server.push(CMSG_WORLD_BATTLE_DOMINION_RECORD_RETURN{
        .records = {R"({"type":12,"time":5})", R"({"type":12,"defender_league_name":"A"})", "broken"}});
    run();
    ASSERT_EQ(news.getDominionInfo().size(), 2u);
    EXPECT_EQ(news.getDominionInfo()[0].newsKind, kDominionCaptured);
    EXPECT_EQ(news.getDominionInfo()[0].newsTime, 5);
    EXPECT_EQ(news.getDominionInfo()[1].newsKind, kDominionLost);
}

TEST_F(Empire, NewsAreSharedAgainAfterAWhile)
{
    auto& news = DominionInfomationManager::singleton();
    server.push(CMSG_CHAT_SHARE_CD{.worldSeconds = 30});
    run();
    EXPECT_FALSE(news.share(eCC_World, "{}"));
    EXPECT_EQ(tips, std::vector<std::string>{"speak_interva_tips"});
    CGlobalConfig::singleton().ShareCd.share_union_cd = 60;
    EXPECT_TRUE(news.share(eCC_League, "{}"));
    EXPECT_FALSE(news.share(eCC_League, "{}")) << "its own wait has begun";
    run(60);
    EXPECT_TRUE(news.share(eCC_League, "{}"));
}
