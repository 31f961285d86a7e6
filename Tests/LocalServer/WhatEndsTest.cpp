// What the player holds also ends by something that he does elsewhere.
#include "Base/DateTime.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/ItemUse.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/RankMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

// Checks that what the player has under way elsewhere follows when leagues, rulers, towns or plots
// change. Troops are followed by counting swordsmen: the count is read first, drops when they are
// sent, and is back at the old number once they are home. Other tests hold the end of a work, a
// town's level, a frame or a horn against its value from before. Listeners on the shared
// MessageSubject write into locals of the test, so they are taken off again before it returns.
TEST_F(LeagueAtHome, WhoIsSentAwayIsHelpedAndDefendedNoMore)
{
    constexpr uint64_t kTansy = uint64_t(County::kTansy.id), kMarrow = uint64_t(County::kMarrow.id);
    constexpr uint64_t kBram = 2011; // he has no league yet
    std::set<uint64_t> askHelp, haveWorked;
    auto& messages = MessageSubject::singleton();
    // Each message replaces the set. Without the clear, a name from an earlier list would stay and
    // the check for kTansy could fail because of it.
    messages.registerListener<CMSG_SYNC_LEAGUE_HELP>(this, [&](const auto& m) {
        askHelp.clear();
        for (const auto& one : m.requests)
            askHelp.insert(one.playerId);
    });
    messages.registerListener<CMSG_LEAGUE_CONTRIBUTE_INFO_RETURN>(this, [&](const auto& m) {
        haveWorked.clear();
        for (const auto& one : m.members)
            haveWorked.insert(one.playerId);
    });
    const int64_t before = swordsmen();
    CMSG_START_DEFEND help{.battleType = kMarchReinforce, .targetId = kTansy};
    help.heroes.push_back({3, 100});
    send(help, 600);
    // The hundred are still away here, so it is the kick that brings them back below.
    EXPECT_EQ(swordsmen(), before - 100);
    send(CMSG_KICK_MEMBER{.playerId = kTansy}, 600);
    send(CMSG_INVITE_ENTER_LEAGUE{.playerId = kBram}, 5);
    EXPECT_EQ(swordsmen(), before);
    for (int day = 0; day < 2; ++day) {
        server.obey("/midnight"), run(1);
        send(CMSG_QUERY_LEAGUE_HELP{});
        // Marrow shows that the list has come and is not empty; on an empty set the next check
        // would pass by itself.
        EXPECT_TRUE(askHelp.contains(kMarrow));
        EXPECT_FALSE(askHelp.contains(kTansy));
    }
    send(CMSG_LEAGUE_CONTRIBUTE_INFO_REQUEST{});
    EXPECT_FALSE(haveWorked.contains(kTansy));
    EXPECT_TRUE(haveWorked.contains(kBram));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, FriendsHelpWithAWorkAlsoWhereItHasMoved)
{
    constexpr int kUpgrade = 8, kHelpSec = 60;
    constexpr int16_t kField = 71, kOther = 72;
    auto& buildings = cityOf(server).buildings;
    send(CMSG_BUILDING_OPERAT_REQUEST{.operation = kUpgrade, .position = kField});
    // Copied before the move, because buildings is a reference and its entries change with the
    // exchange.
    const int64_t end = buildings[kField].endSec;
    CMSG_EXCHANGE_BUILDING_REQUEST move;
    move.exchanges.push_back({kField, kOther});
    send(move, 60);
    // Two helps of 60 seconds are taken off at the new position: the work ends 120 seconds earlier
    // than read above.
    EXPECT_EQ(buildings[kOther].endSec, end - 2 * kHelpSec);
}

TEST_F(LeagueAtHome, AFrameIsWornAsLongAsWhatItStandsFor)
{
    constexpr int kFrame = 27, kHarvestCloth = 10906; // an attribute; it dresses the castle for a week
    int64_t worn = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYN_ATTRIBUTE_CHANGE>(this, [&](const auto& m) {
        if (m.attributeNumber == kFrame) worn = m.value;
    });
    // Used before the table runs, since its last row needs the cloth; that row stands last because
    // it lets a whole week go by.
    useSkinItem(server, kHarvestCloth);
    const struct {
        const char* name;
        int frame;
        std::function<void()> end;
    } cases[] = {
        {"king", 3, [this] { send(CMSG_EXIT_LEAGUE{}); }},
        {"emperor", 4, [this] { crownEmperor(server, County::kMarrow.id); }},
        {"skin", 5, [this] { sleep(7 * kDaySec); }}};
    for (const auto& [name, frame, end] : cases) {
        send(CMSG_CHANGE_CHAT_BOX{.chatBoxId = frame});
        send(CMSG_KEEP_LIVE_TEST{});
        EXPECT_EQ(worn, frame) << name;
        end();
        send(CMSG_KEEP_LIVE_TEST{});
        // worn changes only in the listener, so a 0 here means that the server has sent the
        // attribute anew.
        EXPECT_EQ(worn, 0) << name;
    }
    constexpr int kOwnHarvestCloth = 10901; // for ever
    useSkinItem(server, kOwnHarvestCloth);
    send(CMSG_CHANGE_CHAT_BOX{.chatBoxId = 5});
    send(CMSG_KEEP_LIVE_TEST{});
    EXPECT_EQ(worn, 5);
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, NobodyAttacksWhoseLeagueHeHasJoinedMeanwhile)
{
    const int64_t before = swordsmen();
    for (const auto kind : {kMarchAttack, kMarchRallyAttack}) {
        CMSG_START_MARCH march{
            .marchType = kind,
            .targetId = County::kGrumbold.id,
            .tileX = County::kGrumbold.x,
            .tileY = County::kGrumbold.y};
        march.heroes.push_back({3, 100});
        send(march);
    }
    send(CMSG_EXIT_LEAGUE{});
    send(CMSG_APPLY_ENTER_LEAGUE{.leagueId = uint64_t(County::kGrapes.id)}, 600);
    // Makes sure that the change of league has worked before its consequences are looked at.
    EXPECT_EQ(ownLeague(server).id, uint64_t(County::kGrapes.id));
    EXPECT_TRUE(travels.raids.empty());
    // Two marches of 100 were sent, and both must be home. The count alone would not tell a fight
    // without losses from no fight, hence the look at the raids.
    EXPECT_EQ(swordsmen(), before);
}

TEST_F(LeagueAtHome, NobodyWaitsForARallyWhoseLeaderWasSentAway)
{
    const int64_t before = swordsmen();
    CMSG_JOIN_BUILDUP join{.battleType = kMarchDominionRally, .buildupId = uint64_t(kFriendsRally)};
    join.heroes.push_back({3, 100});
    send(join);
    send(CMSG_KICK_MEMBER{.playerId = uint64_t(County::kTansy.id)});
    // Tansy does not lead the rally, so this kick leaves the hundred waiting; the next one, of the
    // leader, frees them.
    EXPECT_EQ(swordsmen(), before - 100);
    send(CMSG_KICK_MEMBER{.playerId = uint64_t(County::kButtons.id)});
    EXPECT_EQ(swordsmen(), before);
}

TEST_F(LeagueAtHome, NobodyWaitsForARallyAgainstATownThatTheLeagueHasTaken)
{
    constexpr int kMillHill = 7;
    const int64_t before = swordsmen();
    CMSG_JOIN_BUILDUP join{.battleType = kMarchDominionRally, .buildupId = uint64_t(kFriendsRally)};
    join.heroes.push_back({3, 100});
    send(join);
    takeDominion(server, kMillHill);
    EXPECT_EQ(swordsmen(), before);
}

TEST_F(LeagueAtHome, ATownKeepsItsLevelWhoeverTakesIt)
{
    for (const int town : {7, 12, 15, 4002}) {
        // Read before the town changes hands, to have the level under its former holder.
        const int level = holderOf(server, town).second;
        takeDominion(server, town);
        EXPECT_EQ(holderOf(server, town).second, level) << town;
    }
}

TEST_F(LeagueAtHome, AHornThatNobodyHearsIsKept)
{
    constexpr int kHorn = 10304;
    const int64_t before = has(kHorn);
    CMSG_START_MARCH march{.marchType = kMarchCamp, .tileX = 700, .tileY = 700};
    march.heroes.push_back({3, 100});
    send(march, 10);
    for (int call = 0; call < 2; ++call) { // the second time they are coming home already
        send(CMSG_ITEM_USE{.itemId = kHorn, .count = 1}, 1);
        // Holds on both passes: the first call takes one horn, the second none. If that took one
        // too, the count would be before - 2.
        EXPECT_EQ(has(kHorn), before - 1);
    }
}
