/*
 * Orders given to the map are played against a local server, and what the map then knows of
 * marches, camps, rallies and objects is compared with what should have become of them. Time moves
 * only when a test lets it, and that is also when messages are exchanged, so checks before and
 * after a run can tell what the client does alone from what the server told it. Objects are known
 * only after syncing is enabled, the view is moved and an answer has come. Some tests script the
 * server's answers or push messages themselves, to get cases the local server wouldn't produce.
 * The last ones play stories, which use the same map but take their places from tables.
 */
#include "Config/Client.h"
#include "Config/Dominion.h"
#include "Config/Global.h"
#include "Config/Monster.h"
#include "Config/Xml/Item.h"
#include "Config/Xml/Novice.h"
#include "Config/Xml/Retrieve.h"
#include "Config/Xml/Soldier.h"
#include "LocalServer/Lord/Bag.h"
#include "Logic/Activity/COperationActivityManager.h"
#include "Logic/CGameLogic.h"
#include "Logic/CUserManager.h"
#include "Logic/Map/CFavoriteManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Map/MapRules.h"
#include "Logic/Map/NoviceMap.h"
#include "Logic/Question.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Tests/World.h"

namespace {
// Tests start with a player who is logged in and whose soldiers come from a tiny table, so times
// and loads can be written down as plain numbers.
class MapMarch : public World {
protected:
    MapMarch()
    {
        // The table has to be in place before the login below. With a load of 12, the 500 soldiers
        // whom march sends carry 6,000, and that fills them in 60 seconds at 100 a second.
        memoryFiles()[SoldiersXml::file] = // 500 of them carry what grows in a minute
            "<r><Kind ID='1'><Level ArmID='1002' March_Speed='1500' Load='12'/></Kind></r>";
        enter();
    }
    // Heroes 1 and 3 lead 500 soldiers together, which the times in the tables below rely on. The
    // run at the end lets the order be answered, so the march is listed when this returns.
    void march(int kind, Vec2 tile, int64_t target)
    {
        map.doMarch(kind, tile, target, {{1, 300}, {3, 200}});
        run();
    }
    // Marches come first, then gatherings, camps and rallies, so the text depends on the state
    // alone and not on what happened first. Each entry ends with a blank, as the expected texts
    // do. An empty text means that everybody is at home. A hunt reads "march 2 " on its way out
    // and "march 102 " on its way back.
    std::string doing() // what the player's troops do
    {
        std::string all;
        for (const auto& [id, march] : map.getOwnerMarches())
            all += "march " + std::to_string(march.marchType) + ' ';
        for (size_t i = 0; i < map.getGatherings().size(); ++i)
            all += "gathers ";
        for (const auto& camp : map.getCamps())
            all += "stays " + std::to_string(camp.kind) + ' ';
        for (const auto& rally : map.getBuildups())
            all += "rally " + std::to_string(rally.marchKind()) + ' ';
        return all;
    }
    KingdomMap& map = KingdomMap::singleton();
};
} // namespace

TEST_F(MapMarch, SoldiersAreSharedOutAmongHeroes)
{
    using Counts = ExpeditionArmy::Counts;
    const struct {
        const char* name;
        int64_t owned;
        Counts capacities, shares;
    } cases[] = {
        {"enough for all", 500, {{1, 100}, {2, 200}}, {{1, 100}, {2, 200}}},
        {"too few: the rest goes to the first", 10, {{1, 100}, {2, 100}, {3, 100}}, {{1, 4}, {2, 3}, {3, 3}}},
        {"everybody leads one while there are any",
         2,
         {{1, 100}, {2, 100}, {3, 100}},
         {{1, 1}, {2, 1}, {3, 0}}},
        {"none", 0, {{1, 100}}, {{1, 0}}},
    };
    // Ten soldiers among three heroes make three for each, and the one left over goes to the
    // first: 4, 3, 3. Two soldiers give 1, 1, 0, so a hero who gets nobody is still listed, with a
    // zero.
    for (const auto& c : cases)
        EXPECT_EQ(ExpeditionArmy::share(c.owned, c.capacities), c.shares) << c.name;
}

TEST_F(MapMarch, TroopsAlwaysComeHome)
{
    const struct {
        const char* name;
        int kind;
        Vec2 tile;
        int64_t target;
        std::vector<std::pair<double, std::string>> road; // after so many seconds
    } cases[] = {
        {"monster",
         kMarchMonster,
         {620, 620},
         20004,
         {{0, "march 2 "}, {10, "march 2 "}, {4, "march 102 "}, {11, ""}}},
        {"field", kMarchGather, {613, 648}, 30301, {{17, "gathers "}, {60, "march 101 "}, {18, ""}}},
        {"camp", kMarchCamp, {633, 634}, 0, {{5, "stays 11 "}, {600, "stays 11 "}}},
    };
    // The seconds in a road add up, since each run goes on from the last. The hunters are looked
    // at after 0, 10, 14 and 25 seconds, the gatherers after 17, 77 and 95. The camp has to be the
    // last case, because it never ends by itself and would show up in the texts of the others.
    for (const auto& c : cases) {
        march(c.kind, c.tile, c.target);
        for (const auto& [seconds, state] : c.road) {
            run(seconds);
            EXPECT_EQ(doing(), state) << c.name << " after " << seconds;
        }
    }
    map.recallQueue(1);
    run(20);
    EXPECT_EQ(doing(), "") << "the camp was called home";
}

TEST_F(MapMarch, EverythingGoesOnAfterALostConnection)
{
    const struct {
        const char* name;
        int kind;
        Vec2 tile;
        int64_t target;
        double away;
        std::string then;
    } cases[] = {
        {"on the way", kMarchMonster, {620, 620}, 20004, 3, "march 2 "},
        {"fighting", kMarchMonster, {620, 620}, 20004, 11, "march 2 "},
        {"gathering", kMarchGather, {613, 648}, 30301, 30, "gathers "},
    };
    for (const auto& c : cases) {
        march(c.kind, c.tile, c.target);
        run(c.away);
        // A reload empties what the map knows of the player's troops, while the server lets them
        // go on. The login that follows must bring the same state back, and the 200 seconds end
        // the case with everybody at home, so the next one starts from nothing.
        map.OnGameReloaded();
        EXPECT_EQ(doing(), "") << c.name;
        enter();
        EXPECT_EQ(doing(), c.then) << c.name;
        run(200);
        EXPECT_EQ(doing(), "") << c.name << ": home";
    }
}

TEST_F(MapMarch, ItemsShortenAMarchAndCallItBack)
{
    march(kMarchMonster, {620, 620}, 20004);
    const int64_t id = map.getOwnerMarches().begin()->first;
    // The march is looked up by its id each time, as the server's answers may replace what is
    // known of it.
    const int64_t before = map.getMarch(id)->job().secondsLeft();
    map.useMarchItem(id, KingdomMap::Payment::OwnItem, 10312);
    run();
    // The first item halves the time that is left, not the whole time: 10 seconds to go become 5.
    // The second turns the march round, which shows as 102.
    EXPECT_NEAR(double(map.getMarch(id)->job().secondsLeft()), double(before) / 2, 1);
    map.useMarchItem(id, KingdomMap::Payment::OwnItem, 10304);
    run();
    EXPECT_EQ(doing(), "march 102 ");
}

TEST_F(MapMarch, ACamelIsDrivenHomeAndItsDriverHearsOfIt)
{
    memoryFiles()[CDominionConfig::file] =
        "<r><dominion ID='7' Pos='644:642' Lv='3' Grid='2' TID='Mill Hill'/></r>";
    memoryFiles()[CClientGlobalConfig::messageFile] = "<r><List id='48' type='3' content='camel'/></r>";
    // The dominion near the camel is given by the table above, so it has to be loaded before the
    // drives begin. Its name is expected in the message at the end.
    CDominionConfig::singleton().loadData();
    constexpr int kUp = 3; // an arrow
    auto& camels = COperationActivityManager::singleton();
    // Naming the manager makes sure that it exists before the login, which is when the player's
    // name is told.
    CUserManager::singleton();
    enter(); // his name is known
    CamelPosInfo camel;
    // The second camel in the list is the one driven below as object 65,002. The listener
    // overwrites the copy whenever news arrives.
    listen(camels.camelsCame, [&](const std::vector<CamelPosInfo>& all) { camel = all.at(1); });
    int drives = 0;
    // The camel moves with each drive, so its place is asked for again before the next one. The
    // count goes up after a pass that opened the question, so 4 means that the fourth drive
    // brought it home. The limit of nine ends the loop if it never gets there.
    for (; drives < 9 && Questions::singleton().getOpen().empty(); ++drives) {
        camels.requestCamels();
        run();
        camels.request_DRIVE_CAMEL(
            {.objectId = 65'002, .tileX = camel.posX, .tileY = camel.posY, .camelValue = 2}, kUp, {{1, 300}});
        run(300);
    }
    EXPECT_EQ(drives, 4);
    ASSERT_FALSE(Questions::singleton().getOpen().empty());
    const SQuestion& told = Questions::singleton().getOpen().begin()->second;
    EXPECT_EQ(told.textId, "retrieve_complete_tips");
    EXPECT_EQ(told.values, (std::vector<std::string>{"Mill Hill", "1,000"}));
}

TEST_F(MapMarch, ACamelIsDrivenOneWayAtATime)
{
    constexpr int kLeft = 1, kRight = 6; // arrows
    constexpr int64_t kCamel = 65'001;
    memoryFiles()[Retrieve_baseXml::file] = "<r><Event ID='1' MoveDistance='25'/></r>";
    GetMainPlayer()->setServerId(1);
    map.enableSync();
    map.viewMoved({616, 636});
    run();
    // The record is copied at each call, so it shows the camel as it is then. It must be in view,
    // since the lookup is dereferenced unchecked.
    const auto camel = [&] { return *map.getObjects().find(kCamel)->as<SCamelSyncInfoBase>(); };
    // The second order comes while the camel is still driven to the left. It must neither start
    // another march nor change the way.
    for (const int arrow : {kLeft, kRight}) {
        COperationActivityManager::singleton().request_DRIVE_CAMEL(camel(), arrow, {{1, 100}});
        run();
        EXPECT_TRUE(camel().camelState);
    }
    EXPECT_EQ(map.getOwnerMarches().size(), 1u);
    run(300);
    EXPECT_FALSE(camel().camelState);
    // The camel stood at 616 and has gone left by as many tiles as 100 soldiers can drive it. Had
    // the second order counted too, the sum would differ.
    EXPECT_EQ(616 - camel().tileX, ExpeditionArmy::getMoveGrid(100));
}

TEST_F(MapMarch, WhatIsTakenDownIsPaidOnceAndStaysAway)
{
    memoryFiles()[PlacementXml::file] = "<r><Kind ID='1' DelCost='50'/></r>";
    constexpr int64_t kPost = 7'240'638;
    const Vec2 tile{624, 638};
    GetMainPlayer()->setServerId(1);
    map.enableSync();
    map.viewMoved(tile);
    run();
    ASSERT_TRUE(map.getObject(624, 638));
    const int64_t gold = server.has(kAttrGold);
    // Both orders leave before the first is answered, so the price of 50 must be taken once and
    // not twice.
    for (int times = 0; times < 2; ++times)
        map.doMarch(kMarchTakeDown, tile, kPost, {});
    run(60);
    EXPECT_EQ(gold - server.has(kAttrGold), 50);
    EXPECT_FALSE(map.getObject(624, 638));
    // Looking elsewhere and back makes the map ask for this land again. The post must be missing
    // from the server's answer too, not only from what the client remembers.
    map.viewMoved({660, 638});
    run();
    map.viewMoved(tile);
    run();
    EXPECT_FALSE(map.getObject(624, 638)) << "it comes back";
}

TEST_F(MapMarch, WhatIsPutUpStaysAsLongAsItIsSaidTo)
{
    constexpr int kStaysSec = 4 * 3600, kItem = 10903;
    // A single item is in the bag, so only the first of the two orders below can be carried out.
    server.data<Bag>("Item").counts[kItem] = 1;
    memoryFiles()[PlacementXml::file] = "<r><Kind ID='1' DelTime='" + std::to_string(kStaysSec) + "'/></r>";
    const Vec2 tile{632, 634};
    GetMainPlayer()->setServerId(1);
    map.enableSync();
    map.viewMoved(tile);
    run();
    map.doMarch(kMarchPutUp, tile, 1, {});
    map.doMarch(kMarchPutUp, {636, 634}, 1, {}); // he has only one
    run(30);
    EXPECT_FALSE(map.getObject(636, 634));
    // The object is looked up at each call, because it may have been replaced or have gone. An
    // empty tile or something of another kind gives null.
    const auto find = [&] {
        const MapObject* object = map.getObject(632, 634);
        return object ? object->as<SPlacementSynInfo>() : nullptr;
    };
    ASSERT_TRUE(find());
    EXPECT_NEAR(double(find()->endTime - server.now()), kStaysSec, 30);
    // With the 30 seconds above, some 14,370 have passed since the order, and the object lasts
    // 14,400 from the moment it stands. Sixty more seconds take it past its end.
    sleep(kStaysSec - 60);
    run();
    EXPECT_TRUE(find());
    sleep(60);
    run();
    EXPECT_FALSE(find());
}

TEST_F(MapMarch, ASearchOffersTheNextOneEachTime)
{
    map.enableSync();
    map.viewMoved({620, 624}); // only what lies around there is surely known
    run();
    // This name hides the server of the fixture, which is why that one is reached through this
    // below.
    const auto server = uint32_t(map.getCurrentServer());
    // Monster 1 gets a row with level 4, so that a search for level 4 can match the two pushed
    // here.
    CMonsterConfig::singleton().rows[1] = {};
    CMonsterConfig::singleton().rows[1].lv = 4;
    this->server.push(CMSG_MONSTER_SYNC{
        .monsters =
            {{.objectId = 1, .monsterId = 1, .tileX = 615, .tileY = 620},
             {.objectId = 2, .monsterId = 1, .tileX = 628, .tileY = 628}},
        .serverId = server});
    run();
    const auto found = [&] {
        const MapObject* object = map.findMonsterNearby(4);
        return object ? object->id : 0;
    };
    // Seen from the middle of the view, object 1 would be nearer: it is 5 and 4 tiles away, object
    // 2 is 8 and 4. So the search isn't measured from there. What was offered is remembered and
    // left out, until nothing remains and 0 comes back.
    EXPECT_EQ(found(), 2) << "the nearest";
    EXPECT_EQ(found(), 1);
    EXPECT_EQ(found(), 0) << "the server may know more";
    run(31);
    EXPECT_EQ(found(), 2) << "some time later it begins anew";
}

TEST_F(MapMarch, WhereTheViewRestsIsAskedForInTheEnd)
{
    std::vector<int> asked;
    // Three questions are awaited, and each is answered with a bare result. Without that the map
    // would still be waiting and hold back its next question.
    for (int i = 0; i < 3; ++i)
        server.once<CMSG_QUERY_MAP>([&](auto& query) {
            asked.push_back(query.tileX);
            server.push(CMSG_QUERY_MAP_RESULT{});
        });
    map.enableSync();
    for (const float x : {620.f, 660.f, 700.f}) // faster than the answers
        map.viewMoved({x, 624});
    run();
    // The question for 620 is on its way when 660 and 700 come. Only the last of them is asked for
    // once the answer is there, so 660 never is. The new connection asks for 700 again, though the
    // view hasn't moved.
    EXPECT_EQ(asked, (std::vector{620, 700}));
    CGameLogic::singleton().userInfoComplete(); // a new connection
    run();
    EXPECT_EQ(asked, (std::vector{620, 700, 700}));
}

TEST_F(MapMarch, WhatWasSeenBeforeStandsUntilTheServerTellsHowItIs)
{
    const struct {
        const char* name;
        std::function<void()> interrupt;
    } cases[] = {
        {"a break", [] { CGameLogic::singleton().userInfoComplete(); }},
        {"a visit to the city",
         [this] {
             map.disableSync();
             // While syncing is off the monster isn't shown, but it isn't forgotten: after the
             // return it must be there before any answer has come.
             EXPECT_FALSE(map.getObject(645, 624)) << "nobody tells how it goes on";
             map.enableSync();
             map.viewMoved({620, 624});
         }},
    };
    map.enableSync();
    map.viewMoved({620, 624});
    run();
    for (const auto& c : cases) {
        // The monster is known only from this message, so the server's next answer doesn't name
        // it. That answer, and not the interruption, is what has to remove it.
        server.push(CMSG_MONSTER_SYNC{
            .monsters = {{.objectId = 1, .monsterId = 1, .tileX = 645, .tileY = 624}}, // far from the middle
            .serverId = uint32_t(map.getCurrentServer())});
        run();
        c.interrupt();
        EXPECT_TRUE(map.getObject(645, 624)) << c.name;
        run();
        EXPECT_FALSE(map.getObject(645, 624)) << c.name << ": it was beaten meanwhile";
    }
}

TEST_F(MapMarch, NearTheThroneTwoAnswersTellWhatStandsThere)
{
    // This scripts one answer, which may name the monster before the result closes it. A view near
    // the throne takes two of them, so they are prepared in pairs before the view moves.
    const auto answer = [this](bool namesIt) {
        server.once<CMSG_QUERY_MAP>([this, namesIt](auto&) {
            const auto at = uint32_t(map.getCurrentServer());
            if (namesIt)
                server.push(CMSG_MONSTER_SYNC{
                    .monsters = {{.objectId = 1, .monsterId = 1, .tileX = 601, .tileY = 602}},
                    .serverId = at});
            server.push(CMSG_QUERY_MAP_RESULT{});
        });
    };
    int gone = 0;
    // The comparison adds 1 only for the monster, so other objects that leave the view don't
    // count.
    listen(map.objectGone, [&](const MapObject& object, KingdomMap::Gone) { gone += object.id == 1; });
    map.enableSync();
    answer(true), answer(true);
    map.viewMoved({604, 604});
    run();
    ASSERT_TRUE(map.getObject(601, 602));
    // One answer without the monster is not enough to remove it, as the other still names it. Only
    // when both are silent, in the last step, may it go, and then exactly once.
    answer(false), answer(true); // only the throne's land names it
    map.viewMoved({604, 598});
    run();
    EXPECT_EQ(gone, 0);
    EXPECT_FALSE(map.isQuerying());
    answer(false), answer(false);
    map.viewMoved({604, 604});
    run();
    EXPECT_EQ(gone, 1);
}

TEST_F(MapMarch, AnOwnMarchKeepsTheBannerThatItsOwnerIsNotToldOf)
{
    map.enableSync();
    map.viewMoved({630, 630});
    run();
    SMarchSyncInfo march;
    march.marchId = 905, march.ownerId = int64_t(GetMainPlayer()->getQoxID()), march.speed = 100;
    march.srcTileX = march.srcTileY = 626, march.destTileX = march.destTileY = 634;
    march.championBannerId = 3;
    server.push(CMSG_SYNC_MARCH_NEW{.marches = {march}, .marchArmies = {{}}, .rallyArmies = {{}}});
    // Swapping the ends makes the second message recognisable: the start is now 634 instead of
    // 626, so the first check proves that it was taken over before the banner is looked at.
    std::swap(march.srcTileX, march.destTileX);
    server.push(CMSG_NOTIFY_OWNER_MARCH{.march = march});
    run();
    EXPECT_EQ(map.getMarch(905)->srcTileX, 634);
    EXPECT_EQ(map.getMarch(905)->championBannerId, 3u);
}

TEST_F(MapMarch, MarchesStayInTheirKingdom)
{
    GetMainPlayer()->setServerId(1);
    map.enableSync();
    map.viewMoved({630, 630});
    run();
    int marches = 0;
    // Listening begins after the first answer, so the marches it brought are not counted.
    listen(map.marchChanged, [&](const ModelMarchInfo&) { ++marches; });
    map.enableSync();
    map.viewMoved({630, 630});
    // The view leaves for kingdom 2 while the question about kingdom 1 is still open. Its late
    // answer must not put marches on the other map, nor leave the map waiting for ever.
    map.enableSync(2); // before the answer
    map.viewMoved({630, 630});
    run();
    EXPECT_EQ(marches, 0);
    EXPECT_FALSE(map.isQuerying());
    map.enableSync();
    map.viewMoved({630, 630});
    run();
    // This shows that the counter works at all; the zero above would otherwise prove little.
    EXPECT_GT(marches, 0) << "a cart is always on its way at home";
}

TEST_F(MapMarch, AnotherKingdomIsAskedOnceForTheSameLand)
{
    GetMainPlayer()->setServerId(1);
    map.enableSync();
    run();
    const auto asks = [this](Vec2 tile) {
        // The record is emptied by reading it, so the later reading holds only what this move has
        // caused.
        server.sent();
        map.viewMoved(tile);
        run();
        return server.sent().find("CMSG_QUERY_MAP") != std::string::npos;
    };
    // Entering with a place already asks for the land around it. Moving to the same tile must then
    // send nothing, while ten tiles further on is a new question.
    map.enableSync(2, {630, 630});
    run();
    EXPECT_GT(map.getObjects().size(), 0u);
    EXPECT_FALSE(map.isQuerying());
    EXPECT_FALSE(asks({630, 630}));
    EXPECT_TRUE(asks({640, 630}));
}

TEST_F(MapMarch, ALostAnswerDoesNotLeaveTheMapEmpty)
{
    int asked = 0;
    // These handlers count the questions and never answer them. A view of another kingdom is asked
    // for with a different message, so both add to the same number.
    server.on<CMSG_QUERY_MAP>([&](auto&) { ++asked; });
    server.on<CMSG_START_LOOK_OTHER_SERVER>([&](auto&) { ++asked; });
    map.enableSync();
    map.viewMoved({620, 624});
    run(1);
    EXPECT_EQ(asked, 1);
    // Nine seconds without an answer are enough for the map to ask again. A new connection asks at
    // once, the third time, and going to the other kingdom the fourth, without waiting for the old
    // question to time out.
    run(8);
    EXPECT_EQ(asked, 2);
    bool isCleared = false;
    listen(map.cleared, [&] { isCleared = true; });
    CGameLogic::singleton().userInfoComplete(); // a new connection owes no answer
    run();
    EXPECT_EQ(asked, 3);
    EXPECT_FALSE(isCleared) << "what is seen stays meanwhile";
    map.enableSync(2);
    map.viewMoved({620, 624}); // the other kingdom is not kept waiting
    run();
    EXPECT_EQ(asked, 4);
    // Only the change of kingdom throws away what was seen; the new connection had to leave it
    // standing.
    EXPECT_TRUE(isCleared);
}

TEST_F(MapMarch, ABurningCastleStandsUntilItIsGone)
{
    // The castle burns for 3 seconds. The notice of the delay has to come before the one that it
    // leaves, which is then held back: after 2 seconds the castle still stands, after 4 it is
    // gone.
    CGlobalConfig::singleton().BattleTime.castle = 3;
    map.enableSync();
    map.viewMoved({652, 612});
    run();
    const auto kingdom = uint32_t(map.getCurrentServer());
    server.push(
        CMSG_CASTLE_SYNC{.castles = {{.objectId = 7, .tileX = 652, .tileY = 612}}, .serverId = kingdom});
    server.push(CMSG_OBJECT_DELAY_LEAVE{.objectId = 7, .serverId = kingdom, .tileX = 652, .tileY = 612});
    server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = 7, .serverId = kingdom});
    run(2);
    EXPECT_TRUE(map.getObject(652, 612));
    run(2);
    EXPECT_FALSE(map.getObject(652, 612));
}

TEST_F(MapMarch, WhoWaitsForARallyIsNotAtHome)
{
    // The manager is named before the login is repeated, so it exists when the numbers of soldiers
    // arrive.
    const auto& soldiers = LogicNewSoldier::singleton();
    enter();
    const int64_t before = soldiers.getSoldierNumByType(1);
    map.startBuildup(kMarchRally, 2001, 0, {{1, 300}});
    run();
    ASSERT_EQ(map.getBuildups().size(), 1u);
    // The soldiers count as away while the rally still waits at its start, and leaving it gives
    // them back.
    EXPECT_EQ(soldiers.getSoldierNumByType(1), before - 300);
    map.leaveBuildup(map.getBuildups()[0].buildupId);
    run();
    EXPECT_EQ(soldiers.getSoldierNumByType(1), before);
}

TEST_F(MapMarch, ARallyGathersAsLongAsItsKindOfTargetAllows)
{
    auto& rules = CGlobalConfig::singleton();
    rules.CastleBuildupTime.Time1 = 60;
    rules.DominionBuildupTime.Time1 = 300;
    // Types 0 and 8 wait as long as castles allow, 1, 10 and 13 as long as dominions do. Only 10
    // seconds are left in each message, so the whole time must come from the rules. The same id is
    // used again, so a rally replaces the one before it and the list stays at one.
    for (const auto& [battle, whole] : std::map<int, int>{{0, 60}, {1, 300}, {8, 60}, {10, 300}, {13, 300}}) {
        server.push(CMSG_SYNC_OWNER_BUILDUP{
            .buildups = {
                {.buildupId = 1,
                 .battleType = uint8_t(battle),
                 .buildupEndTime = uint32_t(server.now() + 10)}}});
        run();
        ASSERT_EQ(map.getBuildups().size(), 1u);
        EXPECT_EQ(map.getBuildups()[0].job().totalSec, whole) << battle;
    }
    run(11);
    EXPECT_TRUE(map.getBuildups().empty()) << "it has set off, without a word from the server";
}

TEST_F(MapMarch, SomeArrivalsEndInAFight)
{
    const int64_t now = SSTimer::getServerTime();
    // The protection is given relative to now: -1 is just over, 60 still lasts a minute. The cast
    // fits the sum to the type of the field, which the braces wouldn't narrow by themselves.
    const auto dominion = [&](int64_t holder, int64_t protectedSec) {
        return MapObject{
            .kind = MapKind::Dominion,
            .record = SDominionSynInfoBase{
                .occupierId = holder,
                .protectEndTime = decltype(SDominionSynInfoBase::protectEndTime)(now + protectedSec)}};
    };
    const struct {
        const char* name;
        MapObject target;
        int march;
        bool isFought;
    } cases[] = {
        {"hunters", {.kind = MapKind::Monster, .record = SMonsterSyncInfoBase{}}, kMarchMonster, true},
        {"scouts", {.kind = MapKind::Monster, .record = SMonsterSyncInfoBase{}}, 6, false},
        {"a boss who is dead", {.kind = MapKind::Boss, .record = SBossSyncInfoBase{.hp = 0}}, 32, false},
        {"attack on a castle", {.kind = MapKind::Castle, .record = SCastleSynInfoBase{}}, kMarchAttack, true},
        {"goods for a castle", {.kind = MapKind::Castle, .record = SCastleSynInfoBase{}}, kMarchTrade, false},
        {"a stranger's dominion", dominion(8, -1), 10, true},
        {"the league's own", dominion(7, -1), 10, false},
        {"under protection", dominion(8, 60), 10, false},
        {"a camp", {}, kMarchCamp, false},
    };
    for (const auto& c : cases) {
        ModelMarchInfo march;
        // The march belongs to league 7, so a dominion held by 7 is its own and one held by 8 a
        // stranger's.
        march.marchType = uint8_t(c.march), march.marchRefId = 7;
        EXPECT_EQ(MapRules::isFoughtOver(c.target, march), c.isFought) << c.name;
    }
}

TEST_F(MapMarch, AFavouriteIsKeptOncePerPlace)
{
    auto& favourites = CFavoriteManager::singleton();
    // The list has to be fetched first, or the number before would be that of an empty one.
    favourites.sendMsgToRequestFavoriteInfo();
    run();
    const size_t before = favourites.getFavoriteInfo().size();
    for (const char* name : {"Soup", "Better soup"}) {
        favourites.sendMsgToRequestUpdateFavoriteInfo({1, 600, 640, kFavoriteSign, name});
        run();
    }
    // Both entries name the same kingdom and tile, so the second replaces the first: the number
    // grows by one, and the later name is kept.
    EXPECT_EQ(favourites.getFavoriteInfo().size(), before + 1);
    EXPECT_EQ(favourites.find(1, 600, 640)->name, "Better soup");
    favourites.sendMsgToDelFavoriteInfo(1, 600, 640);
    run();
    EXPECT_EQ(favourites.getFavoriteInfo().size(), before);
}

TEST_F(MapMarch, AStoryKeepsItsOwnPlaceWhateverTheServerTells)
{
    NoviceMap::enter(1);
    const Vec2 there = map.getSelfPos();
    server.push(CMSG_NOTIFY_OWNER_CASTLE{.tileX = 700, .tileY = 710}); // after a new login, too
    run();
    EXPECT_EQ(map.getSelfPos(), there);
    map.enableSync();
    // The place that the server told during the story was remembered. It shows as soon as the
    // story is left, without another message.
    EXPECT_EQ(map.getSelfPos(), Vec2(700, 710));
}

TEST_F(MapMarch, AStoryIsPlayedAtHomeAndOrdersNothing)
{
    // The parameter is a plain function pointer, so the lambdas passed in can't capture anything
    // and fetch the map themselves. What entering has sent is cleared before the orders are given.
    const auto sentTo = [this](void (*enter)()) {
        enter();
        server.sent();
        EXPECT_TRUE(map.isSelfServer());
        map.doMarch(kMarchMonster, {630, 630}, 1, {{1, 100}});
        map.moveCastle(630, 630, KingdomMap::Payment::OwnItem, 1);
        run();
        return server.sent();
    };
    // The orders at home serve as a control: they must appear there, or their absence from the
    // story would prove nothing.
    const std::string home = sentTo([] { KingdomMap::singleton().enableSync(); });
    const std::string story = sentTo([] { NoviceMap::enter(1); });
    for (const char* order : {"CMSG_START_MARCH", "CMSG_MOVE_CASTLE"}) {
        EXPECT_NE(home.find(order), std::string::npos);
        EXPECT_EQ(story.find(order), std::string::npos);
    }
}

TEST_F(MapMarch, AStoryPutsUpWhatItsTablesSay)
{
    // A relative place is added to that of the player's own castle: 4,0 from 630,630 is 634,630.
    // The rows with an action are not put up on entering but by the calls with their ids below,
    // and there type 3 becomes a tent instead of a castle.
    memoryFiles()[Novice_map_buildingsXml::file] =
        "<r><B ID='1' BuildType='3' Pos='630,630' Mine='true' SceneID='1'/>"
        "<B ID='2' ObjectID='12' BuildType='3' Pos='4,0' SceneID='1' Relative='true'/>"
        "<B ID='3' ObjectID='13' BuildType='4' Pos='8,0' SceneID='1' Relative='true'/>"
        "<B ID='4' ObjectID='14' BuildType='3' Pos='644,630' Action='1' SceneID='1'/>"
        "<B ID='5' ObjectID='15' BuildType='4' Pos='648,630' Action='1' SceneID='1'/></r>";
    memoryFiles()[Novice_map_marchXml::file] =
        "<r><M ID='21' ObjectID='21' Source='1' Target='2' Speed='400' Status='1' SceneID='1'/></r>";
    NoviceMap::enter(1);
    NoviceMap::addConfigBuildings(4);
    NoviceMap::addConfigBuildings(5); // a step knows no camps of invaders
    const auto kindAt = [&](int x) {
        const MapObject* object = map.getObject(x, 630);
        return object ? object->kind : MapKind();
    };
    EXPECT_EQ(kindAt(630), MapKind::Castle);
    EXPECT_EQ(kindAt(634), MapKind::Castle);
    EXPECT_EQ(kindAt(638), MapKind::AlienCastle);
    EXPECT_EQ(kindAt(644), MapKind::Tent);
    // Type 4 makes a camp of invaders at 638 on entering, but nothing when a step asks for it.
    EXPECT_FALSE(map.getObject(648, 630));
    ASSERT_TRUE(map.getMarch(21));
    EXPECT_TRUE(NoviceMap::isWayHidden(*map.getMarch(21))) << "it stands until a step lets it go";
    NoviceMap::setConfigMarchStatus(21, false);
    EXPECT_FALSE(NoviceMap::isWayHidden(*map.getMarch(21)));
}

TEST_F(MapMarch, AStoryHasMusicOfItsOwn)
{
    memoryFiles()[Novice_map_sceneXml::file] = "<r><Scene ID='1' BGM='0'/><Scene ID='2' BGM='3'/></r>";
    constexpr int kOfTheMap = 2, kOfStories = 61;
    EXPECT_EQ(NoviceMap::getMusic(), kOfTheMap);
    // A scene with music 0 gets that of stories, 61. One with a number of its own keeps it, and
    // scene 3, which the table doesn't have, falls back to the music of the map.
    for (const auto& [scene, music] : {std::pair(1, kOfStories), {2, 3}, {3, kOfTheMap}}) {
        NoviceMap::enter(scene);
        EXPECT_EQ(NoviceMap::getMusic(), music) << scene;
    }
}

TEST_F(MapMarch, WhoLeavesTheMapOfAnotherKingdomIsAtHome)
{
    GetMainPlayer()->setServerId(1);
    map.enableSync(2);
    EXPECT_FALSE(map.isSelfServer());
    // Turning syncing off has to end the visit as well, or the client would still take kingdom 2
    // for the place it is in.
    map.disableSync();
    EXPECT_TRUE(map.isSelfServer());
}
