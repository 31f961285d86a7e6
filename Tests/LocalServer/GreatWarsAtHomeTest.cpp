// The great wars, the throne and the emperor: also for who leads no league, or comes back late.
#include "Base/SSString.h"
#include "Config/Dominion.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Marches.h"
#include "LocalServer/Wars/Battlefield.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/MapBattleMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Map/MarchKinds.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Wars/BlackKnightMsg.h"
#include "Protocol/Wars/DominionActionMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Protocol/Wars/LeagueBattlefieldMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

// Plays the wars for battlefields, dominions and the throne, with commands such as "/event 632
// now" to start them and sleep() or run() to let time pass. The fixture collects the gifts that
// come by mail and the newest view of the league's battlefield, and its helpers send the player
// away and back or ask for that view again. Results are read partly from answers and partly from
// the server's own data. Tests that use LeagueAtHome directly register what they need themselves
// and unregister it at their end.
class GreatWarsAtHome : public LeagueAtHome {
protected:
    GreatWarsAtHome()
    {
        // Keeps the ids alone, not how many came or from which letter.
        messages.registerListener<CMSG_MAILBOX_MAIL>(this, [this](const auto& m) {
            for (const auto& mail : m.mails)
                for (const auto& gift : mail.accessory)
                    gifts.insert(int(gift.id));
        });
        messages.registerListener<CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN>(
            this, [this](const auto& m) { standing = m; });
    }
    ~GreatWarsAtHome() override { messages.unregisterListener(this); }
    // Forgets the older gifts first, so that afterwards gifts holds what this return has brought.
    // With 0 days he just enters once more.
    void returnAfter(int days)
    {
        gifts.clear();
        sleep(days * 86'400);
        enter();
    }
    // Asks anew at each call and returns the member itself, which the next answer overwrites. Who
    // wants to compare two views has to copy what he needs first.
    const CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN& look()
    {
        send(CMSG_ENTER_LEAGUE_BATTLEFIELD_VIEW{});
        return standing;
    }
    MessageSubject& messages = MessageSubject::singleton();
    std::set<int> gifts; // that came by mail
    CMSG_LEAGUE_BATTLEFIELD_ACTIVITY_VIEW_RETURN standing;
};

TEST_F(GreatWarsAtHome, SigningUpForTheNextWarChangesNothingInTheOneThatRuns)
{
    constexpr uint16_t kWar = 0, kOfWeather = 1;
    // Returns what a fresh view says after signing: whether the league is matched in the present
    // war, and the flags of what it has signed up for.
    const auto sign = [&](bool on, uint16_t war) {
        send(CMSG_LEAGUE_BATTLEFIELD_SIGNUP_REQUEST{.signUp = on, .warType = war});
        return std::pair(bool(look().matched), int(look().signUpFlags));
    };
    server.obey("/event 632 now");
    sign(false, kWar);
    // The flags have one bit for each kind of war: kWar gives 1, kOfWeather gives 2, and both
    // together give the 3 at the end. Signing off here leaves the running war matched, though its
    // flag is gone.
    EXPECT_EQ(sign(false, kOfWeather), std::pair(true, 0));
    EXPECT_EQ(sign(true, kWar), std::pair(true, 1)) << "for the one after the next";
    server.obey("/event 633 now");
    // The league had signed off from this war before it began, so it stays unmatched, while the
    // new flag is kept for a later one.
    EXPECT_EQ(sign(true, kOfWeather), std::pair(false, 3)) << "too late for this one";
}

TEST_F(GreatWarsAtHome, APlaceIsPaidAlsoToWhoComesBackDuringTheNextWar)
{
    constexpr int kChest = 10009, kCity = 5002;
    // As gifts doesn't tell where a chest came from, one from the throne would let the test pass
    // without any pay for the war.
    loseDominion(server, kThrone); // it yields chests, too
    server.obey("/event 632 now");
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    takeCity(server, kCity);
    returnAfter(9);
    EXPECT_TRUE(gifts.contains(kChest));
}

TEST_F(GreatWarsAtHome, APlainMemberHasWhatHisLeaderDecides)
{
    int waves = 0;
    messages.registerListener<CMSG_KNIGHT_ACTION_RETURN>(this, [&](const auto& m) { waves = m.defendCount; });
    // Sent before his rank changes. Once he is a plain member, his own refusal must no longer keep
    // the league out of the war.
    send(CMSG_LEAGUE_BATTLEFIELD_SIGNUP_REQUEST{.signUp = false});
    ownLeague(server).ranks[uint64_t(server.playerId)] = 2;
    server.obey("/event 632 now");
    EXPECT_TRUE(look().matched);
    server.obey("/event 621 now");
    run(1'300);
    EXPECT_EQ(waves, 20);
}

TEST_F(GreatWarsAtHome, TheEmperorsWarKeepsItsPlacesUntilTheNextBattle)
{
    int64_t points = 0;
    // A list without the player leaves points as it was. The 0 expected at the end must therefore
    // come from an entry of his own.
    messages.registerListener<CMSG_WORLD_BATTLE_PLAYER_RANK_RETURN>(this, [&](const auto& m) {
        for (const auto& one : m.ranks)
            if (one.id == uint64_t(server.playerId)) points = one.score;
    });
    const auto pointsAfter = [&](int days) {
        returnAfter(days);
        send(CMSG_WORLD_BATTLE_PLAYER_RANK_REQUEST{});
        return points;
    };
    server.obey("/event 606 before");
    send(CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{});
    returnAfter(1);
    takeEmperorsCity(server, CDominionConfig::singleton().getAllConfig(2).begin()->first);
    const int64_t earned = pointsAfter(0);
    EXPECT_GT(earned, 0);
    // Nine days after signing up, 1 + 0 + 8, the points are still those he earned; another seven
    // days later they are 0.
    EXPECT_EQ(pointsAfter(8), earned);
    EXPECT_EQ(pointsAfter(7), 0);
}

TEST_F(GreatWarsAtHome, TheEmperorsNextWarIsOpenToWhoWasInTheLastOne)
{
    constexpr int kMap = 23, kOfEmperor = 2; // an attribute
    // Starts with a value that none of the checks expects, so that both the 1 and the 0 must
    // really have come in a message.
    int visits = -1;
    messages.registerListener<CMSG_WORLD_BATTLEFIELD_SYS_INFO>(
        this, [&](const auto& m) { visits = m.enterTimes; });
    server.obey("/event 606 before");
    send(CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{});
    returnAfter(1);
    send(CMSG_WORLD_BATTLE_ENTER_REQUEST{});
    EXPECT_EQ(visits, 1);
    EXPECT_EQ(server.has(kMap), kOfEmperor);
    // Two weeks later he must be out of the emperor's map, with his visits counted from 0 again,
    // or he couldn't enter the next war.
    returnAfter(14);
    EXPECT_EQ(visits, 0);
    EXPECT_EQ(server.has(kMap), 0);
}

TEST_F(GreatWarsAtHome, DominionsYieldTheirGoodsEachWeek)
{
    constexpr int kOfFerryGate = 10101;
    returnAfter(7);
    EXPECT_TRUE(gifts.contains(kOfFerryGate));
    loseDominion(server, 3);
    // returnAfter() has emptied gifts, so the goods of the first week can't be mistaken for those
    // of the second.
    returnAfter(7);
    EXPECT_FALSE(gifts.contains(kOfFerryGate));
}

TEST_F(GreatWarsAtHome, ASlaveWhoTakesTheThroneIsFree)
{
    // Makes sure that the baron is a slave at the start, as otherwise the last check would prove
    // nothing.
    EXPECT_GT(slavePostOf(server, County::kGrumbold.id), 0);
    loseDominion(server, kThrone);
    EXPECT_EQ(kingOf(server).id, County::kGrumbold.id);
    EXPECT_EQ(slavePostOf(server, County::kGrumbold.id), 0);
}

TEST_F(GreatWarsAtHome, WhoHasLeftHisLeagueTakesNoDominionForIt)
{
    March march{.target = kDominions + 1, .kind = kMarchDominionRallyAttack, .toX = 606, .toY = 606};
    march.troops.push_back({3, 600});
    // Puts the army on its way directly, without a request. The newest entry in travels.marches is
    // then this march, from which the time to its target is read.
    Marches(server).leave(march);
    const double wayThere = secondsOf(travels.marches.back());
    send(CMSG_EXIT_LEAGUE{});
    // He leaves the league while the army is still marching, and the wait ends 4 seconds after its
    // arrival, when a dominion would have been taken.
    send(CMSG_KEEP_LIVE_TEST{}, wayThere + 4);
    EXPECT_TRUE(server.data<OwnDominions>("Dominions").levels.empty());
}

TEST_F(LeagueAtHome, ArmiesOfAWarAndItsCastleAreSeenOnItsMap)
{
    constexpr uint32_t kBattlefield = 1'000'000;
    uint32_t march = 0, castle = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_NOTIFY_OWNER_MARCH>(
        this, [&](const auto& m) { march = m.ownerMarchValue; });
    messages.registerListener<CMSG_CASTLE_SYNC>(this, [&](const auto& m) {
        for (const auto& one : m.castles)
            if (one.objectId == server.playerId) castle = m.serverId;
    });
    // Sets both values to 0 before it asks, so that what it returns comes from these two requests
    // and not from an earlier look.
    const auto look = [&] {
        march = castle = 0;
        send(
            CMSG_START_MARCH{.marchType = kMarchCamp, .tileX = 630, .tileY = 640, .heroes = {{{1, 100}}}}, 1);
        send(CMSG_QUERY_MAP{.tileX = 634, .tileY = 646}, 1);
        return std::pair(march, castle);
    };
    EXPECT_EQ(look(), std::pair(uint32_t(homeServer(server)), uint32_t(homeServer(server))));
    server.obey("/event 632 now");
    run(60);
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    EXPECT_EQ(look(), std::pair(kBattlefield, kBattlefield));
    // From within the war he looks at his home kingdom, where his castle must not appear. Without
    // the reset the value from the battlefield would still stand here.
    castle = 0;
    send(CMSG_START_LOOK_OTHER_SERVER{.serverId = homeServer(server)});
    EXPECT_EQ(castle, 0); // he is away
    send(CMSG_EXIT_LEAGUE_BATTLEFIELD_REQUEST{});
    // The last march seen was that of the battlefield, so the home server can stand here only if
    // leaving the war brought a new notice.
    EXPECT_EQ(march, homeServer(server));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, AScoutOfTheKingdomIsNotSeenInAWar)
{
    uint32_t seen = 0;
    SMarchSyncInfo scout;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_NOTIFY_OWNER_MARCH>(
        this, [&](const auto& m) { seen = m.ownerMarchValue, scout = m.march; });
    server.obey("/event 632 now");
    run(60);
    send(
        CMSG_START_MARCH{
            .marchType = kMarchScout, .targetId = County::kGrumbold.id, .tileX = 652, .tileY = 612},
        1);
    // Copies the tiles where the scout set out, because the next notice overwrites scout.
    const auto [homeX, homeY] = std::pair(scout.srcTileX, scout.srcTileY);
    send(CMSG_ENTER_LEAGUE_BATTLEFIELD_REQUEST{});
    seen = 0;
    send(CMSG_QUERY_MAP{.tileX = 634, .tileY = 646}, 1);
    // The march is still under way in the kingdom, but a look at the battlefield's map must not
    // bring a notice of it.
    EXPECT_EQ(seen, 0);
    run(30);
    EXPECT_EQ(seen, homeServer(server)); // on his way back
    // On the way back the destination is the tile from which the scout came.
    EXPECT_EQ(std::pair(scout.destTileX, scout.destTileY), std::pair(homeX, homeY));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ItsListOfRalliesTellsWhomTheyGoAgainst)
{
    std::map<std::string, std::string> found; // the castle's owner, and the league's tags and kingdoms
    auto& messages = MessageSubject::singleton();
    // The count brings just the ids of the battles, so the details are asked for in a second step,
    // and the two listeners below take the answers. Ids from kFriendsRally on are left out, and
    // nothing is sent if none remains.
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_COUNT>(this, [&](const auto& m) {
        CMSG_QUERY_LEAGUE_BATTLE query;
        for (const auto& one : m.battles)
            if (one.battleId < kFriendsRally) query.battleIds.push_back(one.battleId);
        if (!query.battleIds.empty()) messages.send(query);
    });
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW>(this, [&](const auto& m) {
        for (const auto& rally : m.buildupBattles)
            if (!rally.defenders.empty())
                found[rally.defenders[0].playerName] = rally.rallyText.substr(0, rally.rallyText.find(";0;"));
    });
    messages.registerListener<CMSG_SYNC_LEAGUE_HALF_BATTLE_INFO_NEW>(this, [&](const auto& m) {
        // Both lists are read with the same index, so they must be equally long. A failure leaves
        // this listener, but the test itself goes on.
        ASSERT_EQ(m.buildupAtk.size(), m.buildupDef.size());
        for (size_t i = 0; i < m.buildupAtk.size(); ++i) { // "tag;kingdom;power;..." of each side
            std::vector<std::string> theirs, ours;
            SSString::splitTo(m.buildupDef[i].rallyText, theirs, ';');
            SSString::splitTo(m.buildupAtk[i].rallyText, ours, ';');
            // Puts the fields into the order of the other message: from tag and kingdom of each
            // side, SPN and 1 against DPE and 2, comes "SPN;DPE;1;2".
            found[m.buildupDef[i].players.at(0).playerName] =
                ours[0] + ';' + theirs[0] + ';' + ours[1] + ';' + theirs[1];
        }
    });
    for (const auto& [kind, who] :
         {std::pair(kMarchRally, &County::kGrumbold), {kMarchRallyAfar, &County::kSnore}}) {
        CMSG_START_BUILDUP rally{
            .battleType = kind, .targetId = uint64_t(who->id), .targetX = who->x, .targetY = who->y};
        rally.heroes.push_back({3, 100});
        send(rally, 1);
    }
    EXPECT_EQ(
        found,
        (std::map<std::string, std::string>{
            {"Baron Grumbold", "SPN;SRG;1;1"}, {"Sir Snore", "SPN;DPE;1;2"}}));
    messages.unregisterListener(this);
}

TEST_F(LeagueAtHome, ARallyOnADominionIsPaidByTheLeagueOrByWhoCallsIt)
{
    constexpr int kTown = 1, kGold = 1;
    int64_t paid = 0;
    // The wrapper counts gold spent as positive and gold given back as negative, and passes each
    // call on, so the account changes as usual. It refers to local variables, which is why the old
    // function has to be put back at the end.
    const auto earn = server.earn;
    server.earn = [&](int attribute, int64_t amount) {
        if (attribute == kGold) paid -= amount;
        return earn(attribute, amount);
    };
    // Returns what the league and the player have each paid for this rally. std::exchange also
    // sets paid back to 0, so the next check starts afresh.
    const auto call = [&](uint32_t withGold) {
        const uint64_t before = ownLeague(server).money;
        CMSG_START_BUILDUP rally{
            .battleType = kMarchDominionRally, .targetId = kDominions + kTown, .buildupContext = withGold};
        rally.heroes.push_back({3, 100});
        send(rally, 1);
        return std::pair(before - ownLeague(server).money, std::exchange(paid, 0));
    };
    const auto callOff = [&] {
        // Names the march that left last, so it has to follow its rally before another march sets
        // out.
        send(CMSG_EXIT_BUILDUP{.buildupId = uint64_t(server.data<Travels>("Travels").lastMarch)}, 1);
    };
    EXPECT_EQ(call(0), std::pair(uint64_t(10), int64_t(0)));
    callOff(); // it has not fought
    EXPECT_EQ(ownLeague(server).money, OwnLeague().money);
    EXPECT_EQ(call(1), std::pair(uint64_t(0), int64_t(500)));
    callOff();
    // The 500 of gold come back as a negative payment, and paid is 0 again for the next rally.
    EXPECT_EQ(std::exchange(paid, 0), -500);
    // The result isn't needed, but the call has emptied paid, so the -500 below is purely what
    // leaving the league gives back.
    call(1);
    send(CMSG_EXIT_LEAGUE{});
    EXPECT_EQ(paid, -500) << "called off at once";
    EXPECT_EQ(ownLeague(server).money, 0u) << "who is in none has none";
    server.earn = earn;
}

TEST_F(LeagueAtHome, WhoHelpsAFriendIsListedAmongHisDefenders)
{
    bool isListed = false;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_COUNT>(this, [&](const auto& m) {
        CMSG_QUERY_LEAGUE_BATTLE query;
        for (const auto& one : m.battles)
            query.battleIds.push_back(one.battleId);
        // Unlike in the test of the rallies, the query goes out even without ids: an answer with
        // no battles sets isListed to false.
        messages.send(query);
    });
    messages.registerListener<CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW>(this, [&](const auto& m) {
        isListed = false;
        for (const auto& rally : m.buildupBattles)
            isListed |=
                std::ranges::count(rally.defenders, server.playerId, &SLeagueBattlePlayerInfo::playerId) > 0;
    });
    CMSG_START_DEFEND help{.battleType = kMarchReinforce, .targetId = uint64_t(County::kMarrow.id)};
    help.heroes.push_back({3, 100});
    send(help, 60);
    EXPECT_TRUE(isListed);
    // Stops the test if the help hasn't arrived, since begin() of an empty list could not be read.
    // The key of the camp is the id by which it is called home.
    ASSERT_EQ(travels.camping.size(), 1u);
    CMSG_BACK_DEFEND home;
    home.queueIds.push_back(travels.camping.begin()->first);
    send(home, 1);
    EXPECT_FALSE(isListed);
    messages.unregisterListener(this);
}

TEST_F(GreatWarsAtHome, WhoWasKingStaysAmongTheKingsSoFar)
{
    std::vector<std::string> kings;
    messages.registerListener<CMSG_QUERY_DOMINION_ACTION_HISTORY_RETURN>(this, [&](const auto& m) {
        kings.clear();
        for (const auto& reign : m.entries)
            kings.push_back(reign.kingName);
    });
    const std::string player = playerName(server), baron = County::kGrumbold.name;
    // Waits for the beginning of the war for the throne and 1900 seconds more.
    run(double(throneWar(server).nextSec - server.now()) + 1900); // they have come for it
    send(CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST{});
    EXPECT_EQ(kings, (std::vector<std::string>{"", baron, player}));
    run(double(throneWar(server).endSec - server.now()));
    send(CMSG_QUERY_DOMINION_ACTION_HISTORY_REQUEST{});
    // New reigns are added at the end. The player's own entry stays when the baron follows him,
    // and the baron stands there twice, once for each reign.
    EXPECT_EQ(kings, (std::vector<std::string>{"", baron, player, baron}));
}

TEST_F(GreatWarsAtHome, CannonsFireAgainAndAgainWhileThePlayerSeesTheThrone)
{
    int shots = 0;
    messages.registerListener<CMSG_CANNON_BATTLE_DAMAGE>(this, [&](const auto&) { ++shots; });
    // Counts from after the look at the map, so shots that came with the answer itself aren't
    // among those of the 60 seconds.
    const auto shotsSeenAt = [&](uint16_t tile) {
        send(CMSG_QUERY_MAP{.tileX = tile, .tileY = tile});
        shots = 0;
        run(60);
        return shots;
    };
    EXPECT_EQ(shotsSeenAt(606), 0) << "in peace";
    // The time left is taken anew, as the first look has already used up a minute of the peace.
    run(double(throneWar(server).nextSec - server.now()));
    // Three shots in 60 seconds, one in 20 on average, are seen at the throne, and none from tile
    // 640, though the war goes on.
    EXPECT_EQ(shotsSeenAt(606), 3);
    EXPECT_EQ(shotsSeenAt(640), 0);
}
