// The wars of the leagues and the black knights: their stages, their rewards, the way to the battle map and back.
#include "Base/DateTime.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Activity/Wars/CBlackKnightActivityManager.h"
#include "Logic/Activity/Wars/COverlordActivityManager.h"
#include "Logic/Activity/Wars/OverlordBuffWarManager.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Logic/Map/BattleMapVisit.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/World.h"

using WarStage = SOverlordActivityStage;

namespace {
// Plays the server for the two league wars and the black knights: a test pushes messages, lets the
// world run and asks the managers what they made of them. The plain war and the buff war share the
// dates sent by tellTimes, with the buff war half a cycle behind. The tables of cases shift those
// dates around the present second instead of waiting for the clock.
class LeagueWars : public World {
protected:
    // The references war and buffWar are bound before this body runs, so a manager that read its
    // table while being built would find nothing here. LeagueDataManager is named before the push
    // so that it exists when the league's message arrives.
    LeagueWars()
    {
        memoryFiles()["xml/lord_war_event.xml"] =
            R"(<e><War ActivityId="632" JoinTimes="3" EndWarZoneTime="300" CdTime="60" ActivityIdNew="633"/></e>)";
        // Two rows are for the plain war at ActivityLeague 16, with Id 2 listed before Id 1; the
        // others must be filtered out.
        memoryFiles()["xml/lord_war_event_reward.xml"] = R"(<e>
            <War Type="0"><Reward Id="2" ActivityLeague="16" Score="500" ItemReward="5,1"/>
                          <Reward Id="1" ActivityLeague="16" Score="100" ItemReward="1,5;2,1;3,1;4,1"/>
                          <Reward Id="3" ActivityLeague="8" Score="900" ItemReward="6,1"/></War>
            <War Type="4"><Reward Id="1" ActivityLeague="16" Score="100" ItemReward="9,9"/></War></e>)";
        memoryFiles()["xml/lord_war_event_score.xml"] =
            R"(<e><Kind TypeID="25" ScoreType="1"/><Kind TypeID="26" ScoreType="3"><Step ID="1" Mark="50"/></Kind></e>)";
        LeagueDataManager::singleton();
        server.push(CMSG_NOTIFY_OWNER_LEAGUE_INFO_NEW{
            .league = {.leagueId = 501},
            .members = {{.playerId = uint64_t(GetMainPlayer()->getQoxID()), .memberRank = 32}}});
    }
    // With these numbers a war matches for 600 seconds, fights until 3000 and pays until 7200,
    // counted from its own matching. Plain wars come 21,600 seconds apart, and the buff war starts
    // 10,800 after the plain one. The closing run delivers the message, so callers can ask at
    // once.
    void tellTimes(int64_t begin) // of the first matching
    {
        server.push(CMSG_SYNC_LEAGUE_BATTLEFIELD_ACTION{
            .beginTime = uint64_t(begin),
            .endTime = uint64_t(begin + 1'000'000),
            .battlePhaseTime = 3600,
            .claimTime = 7200,
            .matchTime = 600,
            .roundCount = 1,
            .roundTime = 3000});
        run();
    }
    COverlordActivityManager& war = COverlordActivityManager::singleton();
    OverlordBuffWarManager& buffWar = OverlordBuffWarManager::singleton();
};
} // namespace

TEST_F(LeagueWars, TakeTurns)
{
    EXPECT_EQ(war.GetOverlordActivityStage().stage, WarStage::Closed);
    // The stage follows from the passed seconds modulo 21,600. At 11,400 the plain war waits
    // 21,600 - 11,400 = 10,200 seconds more, while the buff war is 600 into its own turn and
    // fights. At 997,000 the plain war is 3400 into a cycle, so its sign-up would last 18,200
    // more, beyond the end of the whole action; at 1,000,000 both are closed.
    const struct {
        const char* name;
        int64_t passed; // since the first matching began
        WarStage::Stage plain, withBuff;
        int64_t left; // of the plain one's stage
    } cases[] = {
        {"before the first", -100, WarStage::SignUp, WarStage::SignUp, 100},
        {"matching", 0, WarStage::Matching, WarStage::SignUp, 600},
        {"the battle's first second", 600, WarStage::Battle, WarStage::SignUp, 2400},
        {"its last", 2999, WarStage::Battle, WarStage::SignUp, 1},
        {"over", 3000, WarStage::SignUp, WarStage::SignUp, 18'600},
        {"half a cycle later", 10'800 + 600, WarStage::SignUp, WarStage::Battle, 10'200},
        {"the next cycle", 21'600, WarStage::Matching, WarStage::SignUp, 600},
        {"the last war's rewards", 997'000, WarStage::SignUp, WarStage::SignUp, 18'200},
        {"after the last one", 1'000'000, WarStage::Closed, WarStage::Closed, 0},
    };
    for (const auto& c : cases) {
        tellTimes(server.now() - c.passed);
        const WarStage stage = war.GetOverlordActivityStage();
        EXPECT_EQ(stage.stage, c.plain) << c.name;
        EXPECT_EQ(buffWar.GetOverlordActivityStage().stage, c.withBuff) << c.name;
        if (c.left) {
            EXPECT_EQ(stage.end - server.now(), c.left) << c.name;
        }
    }
}

TEST_F(LeagueWars, GoOnWithoutATap)
{
    int stages = 0;
    listen(war.stageBegan, [&] { ++stages; });
    tellTimes(server.now() + 10);
    // One second into the matching; the 600 seconds below then end one second into the battle.
    run(11);
    EXPECT_EQ(war.GetOverlordActivityStage().stage, WarStage::Matching);
    run(600);
    EXPECT_EQ(war.GetOverlordActivityStage().stage, WarStage::Battle);
    EXPECT_EQ(stages, 2);
    // The clock stands still here, so the third signal is due to the new dates, which turn the
    // battle back into a sign-up.
    tellTimes(server.now() + 100);
    EXPECT_EQ(stages, 3) << "the dates are others";
}

TEST_F(LeagueWars, AreAskedForAtALoginInTheBattle)
{
    run();
    // Takes out what was sent so far, so that the search below sees what the dates caused. At 700
    // seconds the battle is 100 seconds old.
    server.sent();
    tellTimes(server.now() - 700);
    EXPECT_NE(server.sent().find("CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW"), std::string::npos);
}

TEST_F(LeagueWars, TheBuffChangesEachTime)
{
    // Each round is taken at the first second of the buff war's turn. Four types rotate: rounds 0
    // to 3 give 1 to 4, and round 4 gives 1 again.
    for (const int round : {0, 1, 2, 3, 4}) {
        tellTimes(server.now() - round * 21'600 - 10'800);
        EXPECT_EQ(buffWar.getBuffWarType(), round % 4 + 1) << round;
    }
    // At 13,801 seconds the buff war's battle is one second over. Its type already names the next
    // fight, while the rewards still belong to the one before.
    tellTimes(server.now() - 10'800 - 3001); // the first one was just fought
    EXPECT_EQ(buffWar.getBuffWarType(), 2);
    EXPECT_EQ(buffWar.getRewardedType(), 1);
}

TEST_F(LeagueWars, RewardsAreForWhoFought)
{
    using Claim = LeagueWar::Claim;
    // The claim's state and the right to take it can differ. It stays Open without own points,
    // with a league score below the lowest row's 100, or from 7200 seconds on, yet nothing can be
    // taken. Two zero scores give None even when rewardClaimable is set.
    const struct {
        const char* name;
        int64_t passed, league, own;
        bool waits;
        Claim claim;
        bool can;
    } cases[] = {
        {"ready", 3001, 600, 50, true, Claim::Open, true},
        {"taken", 3001, 600, 50, false, Claim::Taken, false},
        {"he stayed home", 3001, 600, 0, true, Claim::Open, false},
        {"too few points", 3001, 99, 50, true, Claim::Open, false},
        {"no war at all", 3001, 0, 0, true, Claim::None, false},
        {"during the battle", 700, 600, 50, true, Claim::None, false},
        {"too late", 7200, 600, 50, true, Claim::Open, false},
    };
    for (const auto& c : cases) {
        tellTimes(server.now() - c.passed);
        server.push(CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN{
            .leagueScore = c.league, .personalScore = c.own, .rewardClaimable = c.waits});
        run();
        EXPECT_EQ(war.getClaim(), c.claim) << c.name;
        EXPECT_EQ(war.canClaimReward(), c.can) << c.name;
    }
}

TEST_F(LeagueWars, TheChosenRewardsAreShownOnceTheyAreThere)
{
    std::vector<int> shown;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) {
        for (const auto& gain : gains.rewards)
            shown.push_back(gain.id);
    });
    tellTimes(server.now() - 3001);
    // A league score of 600 reaches both rows, 100 and 500, so a choice is due for each.
    server.push(CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN{
        .leagueScore = 600, .personalScore = 5, .rewardClaimable = true});
    run();
    ASSERT_EQ(war.GetOverlordGuildRewardList().size(), 2u);          // the others are for smaller wars
    // Row 0 is Id 1, although the table lists it second, and its fourth item is cut off.
    EXPECT_EQ(war.GetOverlordGuildRewardList()[0].items.size(), 3u); // as many as can be chosen from
    const auto answer = [&](uint8_t result, uint32_t kind) {
        server.once<CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_REQUEST>([=, this](auto&) {
            server.push(CMSG_LEAGUE_BATTLEFIELD_GET_REWARD_RETURN{.result = result, .warType = kind});
        });
        // The choices are positions, one per row: 2 picks the third item of the first row, which
        // is 3, and 0 picks the first of the second row, which is 5.
        war.requestClaimGuildReward({2, 0});
        run();
    };
    // A refusal gives a tip and must leave the claim open for another try.
    answer(1, 0);
    EXPECT_EQ(tips, std::vector<std::string>{"msg_event_league_failure"});
    EXPECT_TRUE(war.canClaimReward());
    answer(0, 1); // of the other war
    EXPECT_TRUE(shown.empty());
    answer(0, 0);
    EXPECT_EQ(shown, (std::vector{3, 5}));
    EXPECT_FALSE(war.canClaimReward());
}

TEST_F(LeagueWars, ASignUpCountsForItsWar)
{
    tellTimes(server.now() + 100);
    for (const uint16_t kind : {0, 1}) {
        server.push(CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN{.signUp = 1, .warType = kind});
        run();
        EXPECT_TRUE(OverlordBuffWarManager::getInstance(kind).isSignUp());
    }
    // Neither 0 nor 2 counts as signed up. The plain war is not addressed and keeps its sign-up,
    // so the two wars must not share the flag.
    for (const uint8_t refusal : {0, 2}) {
        server.push(CMSG_LEAGUE_BATTLEFIELD_SIGNUP_RETURN{.signUp = refusal, .warType = 1});
        run();
        EXPECT_TRUE(war.isSignUp());
        EXPECT_FALSE(buffWar.isSignUp());
    }
}

TEST_F(LeagueWars, WhoIsThrownOutIsToldAndWhoLeavesIsNot)
{
    int moves = 0, thrownOut = 0;
    auto& visit = BattleMapVisit::singleton();
    listen(visit.castleMoved, [&] { ++moves; });
    listen(visit.thrownOut, [&] { ++thrownOut; });
    // The map changes first, then the castle's place is told twice. castleMoved must fire once per
    // change of map, not for a step within it, so four calls give four signals.
    const auto move = [&](int64_t map) {
        server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrMap, .value = map});
        server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = 9, .tileY = 9});
        server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = 9, .tileY = 8}); // he moves it himself
        run();
    };
    move(1);
    EXPECT_TRUE(BattleMapVisit::isOn(BattleMapVisit::LeagueWar));
    // Tells that the player goes by his own will, so the return to map 0 is no expulsion. It
    // covers one return: the second trip ends without it, and thrownOut fires.
    visit.leaves();
    move(0);
    EXPECT_EQ(thrownOut, 0);
    move(2);
    move(0);
    EXPECT_EQ(thrownOut, 1);
    EXPECT_EQ(moves, 4);
}

TEST_F(LeagueWars, KnightsComeWhenTheLeagueHasChosen)
{
    using Knights = CBlackKnightActivityManager;
    memoryFiles()["xml/activity_knight.xml"] =
        R"(<e><Event ActivityId="621" Buffer_Time="300" Set_Min_Time="600"/></e>)";
    memoryFiles()["xml/activity_knight_number_reward.xml"] = R"(<e><Reward ID="1" Rank="1,6"/></e>)";
    // A start counts when it lies in the current round, so -500 reads as not chosen. Settlement
    // fills the last 300 seconds of the round, as Buffer_Time says: it begins at 7200 - 300 = 6900
    // and outranks the five beaten waves.
    const struct {
        const char* name;
        int64_t passed, start; // since the round began; of the attack, 0: not chosen
        int waves;
        Knights::Stage stage;
    } cases[] = {
        {"announced", -100, 0, 0, Knights::Waiting},
        {"nobody has chosen", 10, 0, 0, Knights::NoStartChosen},
        {"a start of the last round", 10, -500, 0, Knights::NoStartChosen},
        {"chosen", 10, 100, 0, Knights::StartChosen},
        {"they are there", 100, 100, 4, Knights::Waves},
        {"all are beaten", 200, 100, 5, Knights::AllDefended},
        {"between two rounds", 7200, 100, 5, Knights::Waiting},
        {"rewards are counted", 6900, 100, 5, Knights::Settlement},
    };
    const auto& knights = Knights::singleton();
    EXPECT_EQ(knights.GetStage(), Knights::Hidden);
    for (const auto& c : cases) {
        const int64_t begin = server.now() - c.passed;
        server.push(CMSG_SYNC_KNIGHT_ACTION_CONFIG{
            .firstRoundTime = begin,
            .endTime = begin + 1'000'000,
            .roundDuration = 7200,
            .roundInterval = 5000});
        // An unchosen start must go out as a plain 0, since begin + 0 would name the round's first
        // second.
        server.push(CMSG_KNIGHT_ACTION_RETURN{
            .battleOpenTime = c.start ? begin + c.start : 0, .defendCount = c.waves});
        run();
        EXPECT_EQ(knights.GetStage(), c.stage) << c.name;
    }
    server.push(CMSG_KNIGHT_ACTION_DETAIL_RETURN{.leagueScore = 12'300});
    run();
    EXPECT_EQ(knights.getScore(Knights::League), 12'300);
    leagues().left();
    EXPECT_EQ(knights.getScore(Knights::League), 0) << "he has left";
}

TEST_F(LeagueWars, KnightsLeaveAYoungServerAlone)
{
    memoryFiles()["xml/activity_knight.xml"] = R"(<e><Event ActivityId="621"/></e>)";
    constexpr int64_t kRound = 7200;
    // Rounds begin a week apart, and the one running when the server opens is skipped. The last
    // fifth starts at 5760 seconds: opening at 1000 makes the next round the first, while opening
    // at 6000, or at 8000 between rounds, skips that one too.
    const struct {
        const char* name;
        int64_t opened, firstRound; // since a round began
    } cases[] = {
        {"opened early in a round", 1000, kWeekSec},
        {"in its last fifth", 6000, 2 * kWeekSec},
        {"between two rounds", 8000, 2 * kWeekSec},
    };
    GetMainPlayer()->setServerId(1);
    const auto& knights = CBlackKnightActivityManager::singleton();
    for (const auto& c : cases) {
        // Puts the server's opening ten seconds into the past in each case.
        const int64_t begin = server.now() - c.opened - 10;
        server.push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = 1, .openTime = begin + c.opened}}});
        server.push(CMSG_SYNC_KNIGHT_ACTION_CONFIG{
            .firstRoundTime = begin,
            .endTime = begin + 100 * kWeekSec,
            .roundDuration = kRound,
            .roundInterval = int32_t(kWeekSec - kRound)});
        run();
        EXPECT_EQ(knights.GetStage(), CBlackKnightActivityManager::Hidden) << c.name;
        EXPECT_EQ(knights.getRound().changesAt, begin + c.firstRound) << c.name;
        // Asked about the moment of opening, the manager must name the first round that counts,
        // not the one that was running then.
        EXPECT_EQ(knights.getRoundAt(begin + c.opened).begin, begin + c.firstRound) << c.name;
    }
}
