// Where tables, chance or strength decide, the local server asks them.
#include "Base/DateTime.h"
#include "Config/Item.h"
#include "Config/Monster.h"
#include "Config/Xml/Lucky.h"
#include "Config/Xml/Wife.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/Bonuses.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Lord/Prison.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Raids.h"
#include "Logic/Battle/CBattleReport.h"
#include "Logic/CMarqueeManager.h"
#include "Logic/Child/ChildDataManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/Dominion/CDominionMemberManager.h"
#include "Logic/Dominion/LeagueDominionDataManager.h"
#include "Logic/Mail/CMailManager.h"
#include "Logic/Map/CWatchTowerManager.h"
#include "Logic/Map/ExpeditionArmy.h"
#include "Logic/Map/KingdomMap.h"
#include "Logic/Soldier/LogicNewSoldier.h"
#include "Logic/Wife/WifeDataManager.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/LuckyLineMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Wars/EmperorWarMsg.h"
#include "Tests/Logic/AtHome.h"

#include <numeric>

// Each choice goes to the wife of the same number, so no answer meets an impression raised by
// another. Choice 2 asks wife 2 and must add the row's Reward2_EXP, which is points[1].
TEST_F(AtHome, AnAnswerPleasesAsMuchAsItsTableSays)
{
    constexpr int kQuestion = 1;
    auto& wives = WifeDataManager::singleton();
    for (const int choice : {1, 2, 3}) {
        const int wife = choice; // each is asked once
        const auto& row = *Wife_dialogueXml::singleton().getCellByKey(wife, kQuestion);
        const int points[] = {row.Reward1_EXP, row.Reward2_EXP, row.Reward3_EXP};
        const int before = wives.getWifeInfoByID(wife)->todayImpression;
        wives.requestAnswer(wife, kQuestion, choice);
        run();
        EXPECT_EQ(wives.getWifeInfoByID(wife)->todayImpression - before, points[choice - 1]);
    }
}

// Listens to the raw replies and counts the prizes that stand in the drop tables, so chance may
// choose freely among the entries without failing the test.
TEST_F(AtHome, CardsAndBoxesHoldWhatTheirTablesSay)
{
    constexpr int kCards = 4, kFirstBox = 1001; // too few for a line; what may be in it
    // Id and amount must match within one entry: the right item in a wrong number does not count.
    const auto isFrom = [](int drop, const NumberValue& prize) {
        return std::ranges::any_of(
            CClientDropConfig::singleton().getDropBoxInfo(drop)->items,
            [&](const auto& item) { return item.ID == prize.id && item.Num == prize.value; });
    };
    int cards = 0, boxes = 0;
    auto& messages = MessageSubject::singleton();
    // openedCards and rewards run side by side: reward i belongs to card i, and that card's own
    // row names the drop it must come from.
    messages.registerListener<CMSG_LUCKY_LINE_OPEN_RETURN>(this, [&](auto& m) {
        for (size_t i = 0; i < m.openedCards.size(); ++i)
            cards += isFrom(Lucky_lineXml::singleton().getCellByKey(1, m.openedCards[i])->drop, m.rewards[i]);
    });
    // A result other than zero is a refusal and is not counted. Of the two boxes sent at once one
    // is refused, hence the 1 expected below.
    messages.registerListener<CMSG_OPEN_VIP_BOX_RETURN>(this, [&](auto& m) {
        if (!m.result) boxes += isFrom(kFirstBox, {m.rewards[0].id, m.rewards[0].value});
    });
    messages.send(CMSG_LUCKY_LINE_OPEN_REQUEST{.openCount = kCards});
    for (const int box : {1, 2}) // there is a pause between them
        messages.send(CMSG_OPEN_VIP_BOX{.boxMask = box});
    run();
    EXPECT_EQ(cards, kCards);
    EXPECT_EQ(boxes, 1);
    // The listeners hold references to this function's locals, so they must be gone before it
    // returns.
    messages.unregisterListener(this);
}

// Two sources tell of the same protection: the league's data as a yes or no, the map's message as
// an end time. They agree if the shield is up exactly while that end lies ahead of the server's
// clock.
TEST_F(AtHome, TheLeaguesListAndTheMapAgreeOnWhatProtectsADominion)
{
    const auto& own = LeagueDominionDataManager::singleton();
    ASSERT_GT(own.getDominionBaseInfo().size(), 1u);
    size_t compared = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_DOMINION_SYNC>(this, [&](auto& m) {
        for (const auto& onMap : m.dominions) {
            const uint32_t id = onMap.dominionConfigId;
            // The map also speaks of dominions that the league's list may not hold, and for those
            // there is nothing to compare.
            if (!own.getDominionBaseInfo(id)) continue;
            EXPECT_EQ(own.isDominionShield(id), onMap.protectEndTime > server.now()) << "dominion " << id;
            ++compared;
        }
    });
    tellDominions(server); // as soon as he looks at the map
    run();
    // Without this count the test would also pass if no message came or no id matched.
    EXPECT_EQ(compared, own.getDominionBaseInfo().size());
    messages.unregisterListener(this);
}

// Looks twice, half an hour apart, and collects both answers in a set. Two members mean that one
// look found the shield up and the other found it down, whichever came first.
TEST_F(AtHome, ADominionHasTimesForPostsAndTimesForDefenders)
{
    constexpr uint32_t kFerryGate = 3;
    auto& own = LeagueDominionDataManager::singleton();
    std::set<bool> states;
    for (int half = 0; half < 2; ++half) {
        states.insert(own.isDominionShield(kFerryGate));
        // Time alone does not renew what the player knows, so the dominions are asked for again
        // before the next look.
        sleep(kHourSec / 2);
        own.reqDominionInfo();
        run();
    }
    EXPECT_EQ(states.size(), 2u);
}

// Weak and strong armies go against two castles, one by each kind of march. The report, the
// server's own counts and the downloaded detail must then tell the same story.
TEST_F(AtHome, TheStrongerSideWinsACastleAndTheReportCountsTheFallen)
{
    auto& soldiers = server.data<Soldiers>("Soldier");
    // Adds up the numbers of a map from kind to count. The int64_t start makes the whole sum 64
    // bits wide.
    const auto sum = [](const auto& counts) {
        return std::accumulate(
            counts.begin(), counts.end(), int64_t(0), [](auto all, auto& each) { return all + each.second; });
    };
    constexpr auto &kBaron = County::kGrumbold, &kNextDoor = County::kSnore;
    const struct {
        int kind;
        const County::Resident& whose;
        std::vector<QueueHeroInfo> troops;
        bool isWon;
    } attacks[] = {
        {kMarchAttack, kBaron, {{1, 200}}, false},
        {kMarchAttackAfar, kNextDoor, {{1, 200}}, false},
        {kMarchAttack, kBaron, {{1, 300}, {3, 1000}}, true},
        {kMarchAttackAfar, kNextDoor, {{1, 300}, {3, 1000}}, true}};
    const auto all = soldiers.own;
    for (const auto& [kind, whose, troops, isWon] : attacks) {
        // Every attack starts with the full army, or the fallen of one would weaken the next. The
        // injured are not reset, so they are compared by their growth.
        soldiers.own = all;
        const int64_t before = sum(soldiers.own), wounded = sum(soldiers.injured),
                      food = server.has(kAttrFood), beaten = server.has(kAttrKills);
        KingdomMap::singleton().doMarch(kind, {float(whose.x), float(whose.y)}, whose.id, troops);
        run(200);
        // The newest letter is expected in front; the report is this battle's only if the march
        // has ended within the run above.
        const BattleReport* report =
            CMailManager::singleton().getMailGroup(kMailBattle).front()->getBattleReport();
        ASSERT_TRUE(report);
        EXPECT_EQ(report->victory, isWon);
        EXPECT_EQ(report->defend_side.name, whose.name);
        EXPECT_GT(report->attack_side.injured, 0u);
        EXPECT_EQ(sum(soldiers.injured) - wounded, report->attack_side.injured);
        // The injured leave the army for the hospital and the lost leave it for good, so the army
        // shrinks by both together, while the injured grow only by the first.
        EXPECT_EQ(before - sum(soldiers.own), report->attack_side.injured + report->attack_side.loss);
        EXPECT_EQ(server.has(kAttrFood) > food, isWon);
        EXPECT_EQ(report->attack_side.power > report->defend_side.power, isWon);
        EXPECT_EQ(server.has(kAttrKills) - beaten, report->attack_side.kill);

        // The letter carries only a key to the detail, which has to be fetched before it can be
        // found.
        CBattleReport::singleton().requestDownload(report->detail);
        run();
        const BattleDetailReport* detail = CBattleReport::singleton().findReport(report->detail);
        ASSERT_TRUE(detail);
        const auto& armies = detail->summary.attackers.at(0).armys;
        ASSERT_EQ(armies.size(), troops.size());
        uint32_t kills = 0;
        // The armies stand in the order in which the troops were sent. Nobody may vanish: of the
        // 1000 under hero 3, survivors, injured and lost must make 1000 again.
        for (size_t i = 0; i < armies.size(); ++i) {
            kills += armies[i].kill;
            EXPECT_EQ(armies[i].survival + armies[i].injured + armies[i].loss, troops[i].heroTroops);
        }
        EXPECT_EQ(kills, report->attack_side.kill);
    }
}

// A won attack takes the whole store. Right after it less than a tenth is left, and a day later
// the store is as full as at first.
TEST_F(AtHome, WhoWasRobbedHasLessForADay)
{
    constexpr auto& kBaron = County::kGrumbold;
    const int64_t full = storesOf(server, kBaron), before = server.has(kAttrFood);
    KingdomMap::singleton().doMarch(kMarchAttack, {kBaron.x, kBaron.y}, kBaron.id, {{1, 300}, {3, 1000}});
    run(200);
    EXPECT_EQ(server.has(kAttrFood) - before, full);
    EXPECT_LT(storesOf(server, kBaron), full / 10);
    sleep(kDaySec);
    EXPECT_EQ(storesOf(server, kBaron), full);
}

// Goes from no losses to few and then to more than the beds can hold, since only the last case is
// sure to leave dead to make up for.
TEST_F(AtHome, HospitalsSaveSomeAndTheCountyMakesUpForTheDead)
{
    constexpr int kFootmen = 1;
    auto& losses = CWarDamageRecoupManager::singleton();
    losses.sendMsgToRecoup();
    run();
    EXPECT_TRUE(losses.getItems().empty());
    // Of 1,000 fallen 300 are saved. By the same share 100,000 would give 30,000 wounded, and the
    // beds set the limit there.
    EXPECT_EQ(bringFallen(server, kFootmen, 1'000), 300);
    bringFallen(server, kFootmen, 100'000);
    run();
    EXPECT_EQ(LogicNewSoldier::singleton().getAllInjureNum(), LogicNewSoldier::beds()); // there are no more
    EXPECT_FALSE(losses.getItems().empty());
}

// Finds the smallest army whose power reaches the advised one. With it the monster must be beaten,
// with one soldier less it must not.
TEST_F(AtHome, AMonsterFleesFromThePowerItWasSaidToHave)
{
    constexpr int kLevel = 5, kChest = 10001; // whoever beats one first wins a hero
    const int advised = CMonsterConfig::singleton().getMonsterConfigInfo(1000 + kLevel)->power;
    const auto& mails = CMailManager::singleton();
    const auto powerOf = [](int soldiers) { return ExpeditionArmy::getTroopPower({{3, soldiers}}); };
    int enough = 1;
    while (powerOf(enough) < advised)
        ++enough;
    // The losing army has enough - 1 soldiers, so with enough at 1 it would march empty.
    ASSERT_GT(enough, 1);
    // The victory comes first, so it is also the first kill. The defeat that follows must bring
    // neither a first kill nor a chest.
    for (const bool isWon : {true, false}) {
        const int before = server.data<Bag>("Item").counts[kChest];
        // enough - !isWon is enough for the victory and enough - 1 for the defeat, as the bool
        // counts as 0 or 1.
        KingdomMap::singleton().doMarch(
            kMarchMonster, {636, 620}, kMonsters + kLevel, {{3, uint32_t(enough - !isWon)}});
        run(120);
        const auto* report = mails.getMailGroup(kMailMonster).front()->get<MonsterBattleReport>();
        ASSERT_TRUE(report);
        EXPECT_EQ(report->bWin, isWon);
        EXPECT_EQ(report->bFirstKill, isWon);
        EXPECT_EQ(report->first_kill_drop.size(), size_t(isWon));
        EXPECT_EQ(report->battle, powerOf(enough - !isWon));
        // The winner loses nobody: survival falls below army only in the defeat.
        EXPECT_EQ(report->survival < report->army, !isWon);
        EXPECT_EQ(server.data<Bag>("Item").counts[kChest] - before, isWon);
    }
}

// Adds up what the scouts report of each hero and seeks the smallest army that reaches this sum.
// That army must win and one soldier less must lose, although the prison is open.
TEST_F(AtHome, ACastleFallsToMorePowerThanScoutsHaveSeenThere)
{
    constexpr auto& kBaron = County::kGrumbold;
    const auto& mails = CMailManager::singleton();
    KingdomMap::singleton().doMarch(kMarchScout, {kBaron.x, kBaron.y}, kBaron.id, {});
    run(60);
    const auto* seen = mails.getMailGroup(kMailSpy).front()->get<SpyReport>();
    ASSERT_TRUE(seen && seen->defence);
    int64_t theirs = 0;
    for (const auto& hero : seen->defence->heros)
        theirs += hero.battle_value;
    int enough = 1; // the player counts as his screen does
    while (ExpeditionArmy::getTroopPower({{3, enough}}) < theirs)
        ++enough;
    // Had the player fewer soldiers than that, the attack would be decided by what he owns and not
    // by the number he sends.
    ASSERT_GT(server.data<Soldiers>("Soldier").own[1002], enough);
    openPrison(server); // who sits there makes attacks stronger
    // Here the defeat comes first, since a victory might change what the castle has to defend
    // itself with.
    for (const bool isWon : {false, true}) {
        // Puts back what the attack before has cost, so that both rounds draw on the same number
        // of soldiers.
        server.data<Soldiers>("Soldier").own[1002] = enough;
        KingdomMap::singleton().doMarch(
            kMarchAttack, {kBaron.x, kBaron.y}, kBaron.id, {{3, uint32_t(enough - !isWon)}});
        run(200);
        EXPECT_EQ(mails.getMailGroup(kMailBattle).front()->getBattleReport()->victory, isWon);
        sleep(kHourSec); // all are well again
    }
}

// Twenty soldiers fail and nine hundred succeed, half of them under each hero. Both reports must
// name as many defenders as the scouts saw, so the failed attempt may not thin them out.
TEST_F(AtHome, ADominionIsTakenFromThoseWhomTheScoutsHaveSeen)
{
    server.obey("/peace");
    constexpr int kMillHill = 7;
    const auto& mails = CMailManager::singleton();
    KingdomMap::singleton().doMarch(kMarchScout, {644, 642}, kDominions + kMillHill, {});
    run(60);
    const auto* seen = mails.getMailGroup(kMailSpy).front()->get<SpyReport>();
    ASSERT_TRUE(seen && seen->defence);
    // A reference into the server's own data, so it shows the conquest as soon as the march has
    // ended.
    const auto& levels = server.data<OwnDominions>("Dominions").levels;
    for (const uint32_t soldiers : {20, 900}) {
        KingdomMap::singleton().startBuildup(
            kMarchDominionRally, kDominions + kMillHill, 0, {{1, soldiers / 2}, {3, soldiers / 2}});
        run(900);
        const BattleReport* report = mails.getMailGroup(kMailBattle).front()->getBattleReport();
        ASSERT_TRUE(report);
        EXPECT_EQ(report->defend_side.amount, seen->defence->amount);
        EXPECT_EQ(report->victory, soldiers == 900);
        EXPECT_EQ(levels.contains(kMillHill), soldiers == 900);
        // The comparison gives 0 or 1, so the tip must not appear after the defeat and must appear
        // exactly once after the victory.
        EXPECT_EQ(std::ranges::count(tips, "world_march_fight_text_4"), soldiers == 900); // it is theirs now
    }
}

TEST_F(AtHome, WhoDefendsADominionIsCountedThere)
{
    constexpr int kMillHill = 7;
    const auto& posts = CDominionMemberManager::singleton();
    // The answer arrives only while the game runs, so each count asks, runs and then reads.
    // Reading at once would give the number from before.
    const auto count = [&] {
        posts.requestDominionSimple(kMillHill);
        run();
        return int(posts.getDominionSimpleInfo().heroCount);
    };
    const int before = count();
    KingdomMap::singleton().startDefend(kMarchDefendDominion, kMillHill, {{1, 100}});
    run();
    EXPECT_EQ(count(), before + 1);
}

// Both taps send all the soldiers there are. If the second were let through, the same men would be
// on the road twice and come home as more than had left.
TEST_F(AtHome, NobodyMarchesTwice)
{
    const auto& soldiers = LogicNewSoldier::singleton();
    const int64_t before = soldiers.getSoldierNumByType(1);
    for (int tap = 0; tap < 2; ++tap)
        KingdomMap::singleton().doMarch(kMarchCamp, {633, 634}, 0, {{3, uint32_t(before)}});
    run(60);
    EXPECT_EQ(soldiers.getSoldierNumByType(1), 0);
    // Both queues are called back, though one should be empty: a second march would show itself in
    // the sum here.
    for (const int queue : {1, 2})
        KingdomMap::singleton().recallQueue(queue);
    run(60);
    EXPECT_EQ(soldiers.getSoldierNumByType(1), before);
}

// Each call begins a new shield, so a march that broke the last one does not spoil the next
// question. Camps, monsters and invaders leave it up; a rally or an attack against a castle ends
// it.
TEST_F(AtHome, AShieldHoldsUntilThePlayerBreaksThePeace)
{
    const auto holds = [&](int march, int64_t target) {
        constexpr int kShield = 2;
        beginBonus(server, kShield);
        // Rallies are started by another call than plain marches, with the target alone and no
        // place on the map.
        if (isBuildUpJoinMarch(march))
            KingdomMap::singleton().startBuildup(march, target, 0, {{3, 10}});
        else
            KingdomMap::singleton().doMarch(march, {633, 634}, target, {{3, 10}});
        run();
        const auto* shield = CCityPlusManager::singleton().getDataByCityPlusType(CCityPlusManager::kShield);
        // A broken shield may be missing altogether or be there with no time left, and both count
        // as down.
        return shield && shield->secondsLeft() > 0;
    };
    EXPECT_TRUE(holds(kMarchCamp, 0));
    EXPECT_TRUE(holds(kMarchMonster, kMonsters + 1));
    EXPECT_TRUE(holds(kMarchInvaderRally, kInvader));
    EXPECT_FALSE(holds(kMarchRally, County::kGrumbold.id));
    EXPECT_FALSE(holds(kMarchAttack, County::kGrumbold.id));
}

// Two guests with four heroes become one with two when Pike is sent away, and the end of the day
// brings him back. The message and the embassy's own count are read side by side.
TEST_F(AtHome, GuestsWhoWereSentHomeComeBackTheNextDay)
{
    size_t guests = 0;
    auto& messages = MessageSubject::singleton();
    messages.registerListener<CMSG_SYNC_DEFEND_HERO_INFO_NEW>(
        this, [&](auto& m) { guests = m.defenders.size(); });
    // guests keeps the number from the latest message, so it is asked for anew each time.
    const auto count = [&] {
        messages.send(CMSG_QUERY_DEFEND_ARMY_INFO{.targetId = uint64_t(server.playerId)});
        run(1); // a new day has much to tell, more than one frame takes in
        return guests;
    };
    const auto& embassy = CWatchTowerManager::singleton(); // counts their heroes
    EXPECT_EQ(count(), 2u);
    EXPECT_EQ(embassy.getDefendHeroNum(), 4);
    messages.send(CMSG_KICK_DEFEND_ARMY{.playerId = County::kPike.id});
    EXPECT_EQ(count(), 1u);
    EXPECT_EQ(embassy.getDefendHeroNum(), 2);
    server.endDay();
    EXPECT_EQ(count(), 2u);
    messages.unregisterListener(this);
}

// The score is paid when the week ends: the player comes in again, finds it back at zero and has a
// letter with the prize.
TEST_F(AtHome, TheHuntsOfAWeekArePaidByTheirPlace)
{
    constexpr int kScore = 900, kChest = 10009;
    CMSG_WIFE_HUNTING_RESULT_REQUEST hunt{.wifeId = 1, .score = kScore};
    MessageSubject::singleton().send(hunt);
    run();
    EXPECT_EQ(GetMainPlayer()->getValue(kAttrHuntScore), kScore);
    sleep(kWeekSec);
    enter();
    run(10);
    EXPECT_EQ(GetMainPlayer()->getValue(kAttrHuntScore), 0);
    const auto& letters = CMailManager::singleton().getMailGroup(kMailNotice);
    EXPECT_TRUE(std::ranges::any_of(letters, [](const MailPtr& mail) {
        const auto& gifts = mail->info.accessory;
        // At least five, not exactly five, because other gifts may have been added to the same
        // entry.
        return std::ranges::any_of( // the best one's, with what else the week has brought
            gifts, [](const auto& gift) { return gift.id == kChest && gift.count >= 5; });
    }));
}

// Two searches bring three candidates each, six names in all. More than three different ones prove
// that the second search did not just repeat the first.
TEST_F(AtHome, TheMatchmakerKnowsOthersEachTime)
{
    constexpr uint64_t kGrownUp = 9002;
    std::vector<std::string> names;
    // Listening lasts as long as this object. It is declared after names and so ends before them.
    const Connection heard = ChildDataManager::singleton().candidatesFound.connect([&](const auto& found) {
        for (const auto& one : found.candidates)
            names.push_back(one.playerName);
    });
    for (int i = 0; i < 2; ++i) {
        ChildDataManager::singleton().requestRandomMarry(kGrownUp, true);
        run(700);
    }
    EXPECT_EQ(names.size(), 6u);
    EXPECT_GT(std::set(names.begin(), names.end()).size(), 3u);
}

// Plays far more games than children are wanted, so the number must stop at the limit and not
// merely reach it.
TEST_F(AtHome, TheStorkComesUntilSheHasAllTheChildrenSheWants)
{
    constexpr int kWife = 2;
    const auto& children = ChildDataManager::singleton();
    const int wanted = children.getChildNumLimitedByMontherId(kWife);
    EXPECT_LT(children.getChildNumByMontherId(kWife), wanted);
    // The run stands in the loop's last part, so each game is dealt with before the next is asked
    // for.
    for (int game = 0; game < 20; ++game, run())
        MessageSubject::singleton().send(CMSG_WIFE_START_GAME_REQUEST{.wifeId = kWife, .scheduleType = 1});
    run(10);
    EXPECT_EQ(children.getChildNumByMontherId(kWife), wanted);
}

// The player signs up first and then joins the group, and both must have reached the server before
// the war is declared over, or he would have no place to be paid for.
TEST_F(AtHome, TheWarForTheCrownPaysThePlaceOfTheGroup)
{
    constexpr uint64_t kPolishers = 902; // the best ones
    constexpr int kChest = 10009, kChests = 10;
    MessageSubject::singleton().send(CMSG_WORLD_BATTLE_NEW_SIGN_UP_REQUEST{});
    MessageSubject::singleton().send(CMSG_WORLD_BATTLE_JOIN_GROUP_REQUEST{.groupId = kPolishers});
    run();
    server.obey("/event 606 after");
    run(10);
    const auto& letters = CMailManager::singleton().getMailGroup(kMailNotice);
    EXPECT_TRUE(std::ranges::any_of(letters, [](const MailPtr& mail) {
        return std::ranges::any_of(mail->info.accessory, [](const MailAccessory& gift) {
            return gift.id == kChest && gift.count >= kChests;
        });
    }));
}

// Here the player has not signed up, so another wins. Comparing the whole list also makes sure
// that the news is told once and not repeated.
TEST_F(AtHome, EverybodyHearsWhoHasWonTheCrown)
{
    Texts news;
    listen(CMarqueeManager::singleton().saidToWorld, [&](const std::string& text) { news.push_back(text); });
    server.obey("/event 606 after");
    run(10);
    EXPECT_EQ(news, Texts{"Baron Grumbold of Kingdom 1 wears the emperor's crown."});
}
