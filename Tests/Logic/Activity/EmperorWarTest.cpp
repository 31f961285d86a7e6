/*
 * Feeds made-up war schedules and lists from a test server into CEmperorWarActivityManager and
 * checks what the client makes of them: stages, viewing, notifications, groups and past emperors.
 * The fixture supplies the war's XML row, and tellCycle turns a number of seconds since the first
 * round into a schedule message. Tests push first, let the world run, and only then read the
 * manager, whose singleton they share through the fixture. Expected times are worked out from both
 * the XML row and the pushed schedule, so changing either moves the numbers in the tables below.
 */
#include "Config/Xml/EmperorWar.h"

#include "Base/DateTime.h"
#include "Logic/Activity/CActivityManager.h"
#include "Logic/Empire/CEmperorWarActivityManager.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Tests/World.h"

using Stage = SEmperorWarActivityStage;

namespace {
class EmperorWar : public World {
protected:
    EmperorWar()
    {
        // Sign-up lasts 86400 seconds, a day, and notices are due 30 and 5 minutes before the
        // battle. The expected values in the tests rest on these numbers.
        memoryFiles()[World_champion_eventXml::file] =
            "<r><E ActivityId='606' TegistrationTime='86400' "
            "WarZonePrepareTime='3600' EndWarZoneTime='300' NoticeTimeStart='30;5'/></r>";
        server.once<CMSG_WORLD_BATTLE_ACTION_REQUEST>([](auto&) {});
    }
    // A negative passedSec puts the first round in the future: -kDaySec means that it begins
    // tomorrow. A cycle is 3 + 4 = 7 days long, and the battle's two days are counted from the
    // round's start, not from the end of matching.
    void tellCycle(int64_t passedSec, uint32_t shifts = 0) // since the first one began
    {
        server.push(CMSG_SYNC_WORLD_BATTLE_ACTION_CONFIG{
            .firstRoundTime = uint64_t(server.now() - passedSec),
            .endTime = uint64_t(server.now() + 100 * kDaySec),
            .cyclePartA = int32_t(3 * kDaySec),
            .cyclePartB = int32_t(4 * kDaySec),
            .signupLead = uint32_t(kHourSec),
            .rotationRounds = shifts,
            .rotationStep = 600,
            .battleLength = uint32_t(2 * kDaySec)});
        run();
    }
    CEmperorWarActivityManager& war = CEmperorWarActivityManager::singleton();
};
} // namespace

// With the round's start as zero, sign-up runs from -25 h to -1 h, matching from -1 h to +1 h, and
// the battle from there to +48 h. A day before the start, 23 hours of sign-up are thus left. At
// +48 h the next sign-up is at 7 days - 25 h, which leaves 4 days - 1 h of cooling.
TEST_F(EmperorWar, GoesFromSignUpToTheBattleCycleByCycle)
{
    const struct {
        const char* name;
        int64_t passedSec;
        // Later rounds start 600 seconds later each, and the delay returns to none after this many
        // rounds. With 3, the second round is 600 seconds late, so it is still matching at +1 h,
        // while the fourth is on time again because 3 % 3 is 0.
        uint32_t shifts;
        Stage::Stage stage;
        int64_t left;
    } cases[] = {
        {"long before", -3 * kDaySec, 0, Stage::Cooling, 2 * kDaySec - kHourSec},
        {"the players sign up", -kDaySec, 0, Stage::Apply, kDaySec - kHourSec},
        {"they are matched", -kHourSec, 0, Stage::Matching, 2 * kHourSec},
        {"the first second of the battle", kHourSec, 0, Stage::Battle, 2 * kDaySec - kHourSec},
        {"it is over", 2 * kDaySec, 0, Stage::Cooling, 4 * kDaySec - kHourSec},
        {"the second one begins later", 7 * kDaySec + kHourSec, 3, Stage::Matching, 600},
        {"the fourth one as the first", 21 * kDaySec + kHourSec, 3, Stage::Battle, 2 * kDaySec - kHourSec},
    };
    // Before a schedule has come there is no stage to be in, not even a cooling one.
    EXPECT_EQ(war.GetActivityStage().stage, Stage::Closed);
    for (const auto& c : cases) {
        server.once<CMSG_WORLD_BATTLE_ACTION_REQUEST>([](auto&) {});
        tellCycle(c.passedSec, c.shifts);
        EXPECT_EQ(war.GetActivityStage().stage, c.stage) << c.name;
        EXPECT_EQ(war.GetActivityStage().end - server.now(), c.left) << c.name;
    }
}

TEST_F(EmperorWar, AStageThatLastsForDaysBeginsOnce)
{
    // Two hours in, the battle is already on. The listener is attached after that, so it would
    // hear only a second beginning.
    tellCycle(2 * kHourSec);
    int begun = 0;
    listen(war.stageBegan, [&] { ++begun; });
    // This ends 27 hours after the start, past a change of day but well within the 48 hours of the
    // battle.
    run(double(kDaySec + kHourSec));
    EXPECT_EQ(war.GetActivityStage().stage, Stage::Battle);
    EXPECT_EQ(begun, 0);
}

TEST_F(EmperorWar, IsLookedAtFromTheCityUntilOneLooksElsewhere)
{
    tellCycle(kHourSec);
    server.push(CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN{});
    run();
    auto& map = KingdomMap::singleton();
    map.enableSync(); // it opens on the own kingdom
    map.enableSync(CEmperorWarActivityManager::kBattleMap);
    EXPECT_TRUE(war.IsInViewStatus());
    // Going back to the own kingdom must also take away the leave to look on, not merely the view.
    map.enableSync();
    EXPECT_FALSE(war.mayLookOn());
}

// The server may move the schedule while someone is watching. The end has to be noticed from the
// new message, since by the first one the battle would have gone on for 47 hours.
TEST_F(EmperorWar, WhoLooksOnIsLedHomeWhenItEndsBeforeItsTime)
{
    tellCycle(kHourSec);
    server.push(CMSG_WORLD_BATTLE_ENTER_VIEW_RETURN{});
    run();
    KingdomMap::singleton().enableSync(CEmperorWarActivityManager::kBattleMap);
    int ended = 0;
    listen(war.viewEnded, [&] { ++ended; });
    server.once<CMSG_WORLD_BATTLE_ACTION_REQUEST>([](auto&) {});
    // A new schedule alone is no reason to send anyone home: at +2 h it is still the same stage.
    tellCycle(2 * kHourSec);
    EXPECT_EQ(ended, 0) << "it goes on";
    server.once<CMSG_WORLD_BATTLE_ACTION_REQUEST>([](auto&) {});
    tellCycle(2 * kDaySec);
    EXPECT_EQ(ended, 1);
}

// Notices are counted back from the battle, an hour after the round's start. For a round that
// starts tomorrow that is 25 h less 1800 and 300 seconds. With 600 seconds to go the first notice
// is already past, and the second is due after 600 - 300 = 300.
TEST_F(EmperorWar, IsToldMinutesBeforeWhileTheGameIsClosed)
{
    const struct {
        const char* name;
        int64_t passedSec;
        std::vector<int64_t> told; // after so many seconds
    } cases[] = {
        {"in four days", -4 * kDaySec, {}},
        {"tomorrow", -kDaySec, {kDaySec + kHourSec - 1800, kDaySec + kHourSec - 300}},
        {"in ten minutes", kHourSec - 600, {300}},
        {"now", kHourSec, {}},
    };
    for (const auto& c : cases) {
        server.once<CMSG_WORLD_BATTLE_ACTION_REQUEST>([](auto&) {});
        tellCycle(c.passedSec);
        // Comparing the whole list also shows that notices from the previous schedule do not pile
        // up from case to case.
        std::vector<int64_t> told;
        for (const auto& notification : CActivityManager::singleton().getNotifications())
            told.push_back(notification.afterSec);
        EXPECT_EQ(told, c.told) << c.name;
    }
}

// Authority 32 marks the leader. Naming another one has to take it from the old leader in the same
// step, as the reply names only the new one.
TEST_F(EmperorWar, AGroupHasOneLeader)
{
    constexpr uint64_t kGroup = 901;
    tellCycle(-kDaySec);
    server.push(CMSG_WORLD_BATTLE_ACTION_RETURN{.signedUp = true, .ownGroup = {.groupId = kGroup}});
    server.push(CMSG_WORLD_BATTLE_GROUP_MEMBER_RETURN{
        .groupId = kGroup,
        .members = {
            {.playerId = 1, .power = 90, .playerName = "Wren"},
            {.playerId = 2, .power = 50, .authority = 16},
            {.playerId = 3, .authority = 32}}});
    run();
    const auto order = [&] {
        std::string ids;
        for (const auto& member : war.GetGroupAllMemmbers(kGroup))
            ids += std::to_string(member.playerId) + ':' + std::to_string(member.authority) + ' ';
        return ids;
    };
    // Authority decides before power: player 1 has the most power, 90, and still stands last.
    EXPECT_EQ(order(), "3:32 2:16 1:0 ");
    server.push(
        CMSG_WORLD_BATTLE_SET_POWER_RETURN{.result = 0, .playerId = 1, .authority = 32, .groupId = kGroup});
    run();
    EXPECT_EQ(order(), "1:32 2:16 3:0 ");
    // The group's summary is a second copy of what the member list tells, so its leader and member
    // count must follow each change to the list.
    EXPECT_EQ(war.GetSelfWorldBattleGroupSimpInfo().leaderName, "Wren");
    EXPECT_TRUE(war.IsR5(1));
    EXPECT_EQ(war.GetSelfWorldBattleGroupSimpInfo().memberCount, 3u);
    server.push(CMSG_WORLD_BATTLE_KICK_MEMBER_RETURN{.result = 0, .playerId = 2, .groupId = kGroup});
    server.push(CMSG_WORLD_BATTLE_KICK_MEMBER_RETURN{.result = 0, .playerId = 3, .groupId = kGroup});
    run();
    EXPECT_EQ(war.GetSelfWorldBattleGroupSimpInfo().memberCount, 1u) << "alone, he may leave";
}

TEST_F(EmperorWar, APartialListChangesOnlyThoseWhoAreKnown)
{
    server.once<CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST>([](auto&) {});
    // The first list brings in both players. The second may only update them: player 2's power
    // goes from 5 to 9, and player 7, who was not in the first, is not added.
    server.push(CMSG_SYNC_FORCE_POWER_INFO_RETURN{
        .syncMask = 63,
        .nextUpdateTime = 100,
        .members = {{.playerId = 1, .authority = 32}, {.playerId = 2, .power = 5}}});
    run();
    // The client keeps a time two seconds later than the server's 100.
    EXPECT_EQ(war.GetLastForcePowerNextUpdateTime(), 102);
    server.once<CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST>([](auto&) {});
    server.push(CMSG_SYNC_FORCE_POWER_INFO_RETURN{
        .syncMask = 1, .members = {{.playerId = 2, .power = 9}, {.playerId = 7}}});
    run();
    const auto members = war.GetForceMembers();
    ASSERT_EQ(members.size(), 2u);
    EXPECT_EQ(members[0].power, 9u);
    EXPECT_EQ(members[1].playerId, 1u) << "no longer the leader";
    EXPECT_EQ(members[1].authority, 2u) << "nobody has named him";
}

// Two requests are sent before any answer arrives, and both terms are then answered twice. Four
// replies must leave two records, so a record is told apart by its term and not by when it came.
TEST_F(EmperorWar, APastEmperorStandsInTheListOnce)
{
    for (int times = 0; times < 2; ++times) {
        server.once<CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST>([](auto&) {});
        war.requestWorldBattleHistoryEmperorRecord();
    }
    for (int late = 0; late < 2; ++late)
        for (const uint32_t term : {1, 2})
            server.push(CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN{.records = {{.term = term}}});
    run();
    EXPECT_EQ(war.GetHistoryEmperorRecord().size(), 2u);
}
