/*
 * Feeds the city managers in-memory XML and server messages, then checks their state, the tips
 * they show and the requests they send. The fixture fills in the configuration in its constructor,
 * before a test body touches a manager. A message takes effect in two steps: server.push queues it
 * and run delivers it, while run with a number also lets that many seconds pass. Managers are
 * reached through singleton(), and several tests fetch one before run so that it exists when the
 * message arrives.
 */
#include "Config/Buff.h"
#include "Config/City.h"
#include "Config/Client.h"
#include "Config/Global.h"
#include "Config/Item.h"
#include "Config/Xml/Npc.h"
#include "Config/Xml/Village.h"
#include "Config/Xml/WarDamage.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/City/CBuildingFortressManager.h"
#include "Logic/City/CCityDurableManager.h"
#include "Logic/City/CCityPlusManager.h"
#include "Logic/City/COpenAreaManager.h"
#include "Logic/City/CWarDamageRecoupManager.h"
#include "Logic/City/CWishPoolManager.h"
#include "Logic/City/CWorkerManger.h"
#include "Logic/City/NpcDialogManager.h"
#include "Logic/League/LeagueDataManager.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/League/LeagueStatusMsg.h"
#include "Tests/World.h"

namespace {
// Base of the tests below. Its config tables refer to each other by number, so an id changed in
// one has to be changed in the others and in the expectations.
class CityServices : public World {
protected:
    CityServices()
    {
        std::string kinds;
        // Kinds 51 and 52 are the ones areas 71 and 72 accept, while 100 to 102 recur as village
        // ids. Four level entries exist for each kind, yet one test sends level 9, which has none.
        for (const int kind : {51, 52, 100, 101, 102})
            kinds += "<item build_Type='" + std::to_string(kind) +
                "'><info level='1'/><info level='2'/><info level='3'/><info level='4'/></item>";
        auto& files = memoryFiles();
        files[CClientBuildingConfigManager::file] = "<r>" + kinds + "</r>";
        // Both areas accept both kinds and may be moved; the edit test relies on this to swap 71
        // with 72.
        files[CBuildingAreaConfig::file] =
            "<r><empty_area><area index='71' allow_build='51,52' if_move='1'/><area index='72' "
            "allow_build='51,52' if_move='1'/></empty_area><open_area><area areaIndex='1' "
            "area_id='71,72'/></open_area></r>";
        files[CGlobalConfig::file] = "<r><Village Taxtime='3600' maxitem='10' transportpoint='2'/></r>";
        // 600 seconds make one cycle, the base of the timings in the hold tests. Villages 100 and
        // 101 have a reward below, 100 of resource 3 and 100 of resource 4; 102 has none.
        files[VillageXml::file] =
            "<r><V village_id='100' village_income_time='600'/><V village_id='101' "
            "village_income_time='600'/><V village_id='102' village_income_time='600'/></r>";
        files[Village_rewardXml::file] =
            "<r><V village_type='100'><L village_lv='1' village_reward_1='3,100'/></V><V village_type='101'>"
            "<L village_lv='1' village_reward_1='4,100'/></V></r>";
        // Ordinary and special soldiers have separate unit sizes, 1000 and 500, and item 10001 is
        // earned by both, so its counts add up.
        files[Army_lossrewardXml::file] = "<r><L Lv='1' Soldier='1000' Mackup='10001,1' SpecialSoldier='500' "
                                          "SpecialMackup='10001,1;10105,1'/></r>";
        files[CCityPlusConfig::file] = "<r><b PlusType='6' ItemId='10202' ShopId='7'/>"
                                       "<b PlusType='21' ItemId='10203' ShopId='7'/></r>";
        // The values 6 and 7 equal the buff ids below. Bonus type 6 thus leads through item 10202
        // to buff 6, and type 21 through 10203 to buff 7.
        files[ItemConfig::file] = "<r><List Id='10202' Value='6'/><List Id='10203' Value='7'/></r>";
        files[CBuffConfig::file] = "<r><buff ID='6' Class='6'/><buff ID='7' Class='7'/></r>";
    }
    void tellWorkers(std::vector<MSG_WORKER_INFO> workers)
    {
        server.push(CMSG_WORKER_INFO{.workers = std::move(workers)});
        run();
    }
    std::string sentAfter(std::function<void()> what)
    {
        // The result is dropped on purpose: this empties the record, so the second call returns
        // just what the action caused.
        server.sent();
        what();
        return server.sent();
    }
};
} // namespace

TEST_F(CityServices, ABuilderIsFreeForAWorkOfThisLength)
{
    const struct {
        const char* name;
        // In each entry the second number is nonzero for a builder at work and the third is the
        // hire time left. A list with the first builder alone yields nobody free, even if he is
        // idle.
        std::vector<MSG_WORKER_INFO> workers;
        bool isFree;
        // Nonzero just where the second builder is idle and hired but leaves too soon: 600 seconds
        // of work less 400 of hire leaves 200 missing.
        int64_t missingSec;
    } cases[] = {
        {"nobody knows them", {}, false, 0},
        {"the first one alone", {{0, 0, 0}}, false, 0},
        {"both idle", {{0, 0, 0}, {1, 0, 400}}, true, 0},
        {"the hired one stays long enough", {{0, 5, 0}, {1, 0, 700}}, true, 0},
        {"the hired one leaves before the end", {{0, 5, 0}, {1, 0, 400}}, false, 200},
        {"the hired one works, the first is idle", {{0, 0, 0}, {1, 5, 400}}, true, 0},
        {"nobody is hired, the first works", {{0, 5, 0}, {1, 0, 0}}, false, 0},
    };
    auto& workers = CWorkerManger::singleton();
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        tellWorkers(c.workers);
        int64_t remain = 0, missing = 0;
        EXPECT_EQ(workers.isHaveWorkerFree(600, remain, missing), c.isFree);
        EXPECT_EQ(missing, c.missingSec);
    }
}

TEST_F(CityServices, WhoeverNeedsTheSecondBuilderMayHireHim)
{
    const struct {
        const char* name;
        MSG_WORKER_INFO first, second;
        bool isFree;
        // The two differ when nobody is hired: askForWorker offers a hire for the whole 600
        // seconds, askForRemover offers none.
        int64_t missingSec, missingToRemove;
    } cases[] = {
        {"the first is idle", {0, 0, 0}, {1, 0, 0}, true, 0, 0},
        {"the hired one is idle", {0, 5, 0}, {1, 0, 700}, true, 0, 0},
        {"he leaves too early", {0, 5, 0}, {1, 0, 400}, false, 200, 200},
        {"nobody is hired", {0, 5, 0}, {1, 0, 0}, false, 600, 0},
        {"both work", {0, 5, 0}, {1, 6, 400}, false, 0, 0},
    };
    auto& workers = CWorkerManger::singleton();
    int64_t missing = 0;
    // The signal arrives during the call itself, as the value is checked without a run in between.
    listen(workers.hireWanted, [&](const BuyWorkerTimeParam& hire) { missing = hire.missingSec; });
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        tellWorkers({c.first, c.second});
        tips.clear();
        missing = 0;
        EXPECT_EQ(workers.askForWorker(600, ""), c.isFree);
        EXPECT_EQ(missing, c.missingSec);
        // A tip is due only if the request is refused and no hire is offered. That is the case
        // "both work", where more hire time would not help.
        EXPECT_EQ(tips.size(), size_t(!c.isFree && !c.missingSec));
        // Needed because askForWorker may have set it: with nobody hired, its 600 would otherwise
        // remain and fail the check for the remover.
        missing = 0;
        EXPECT_EQ(workers.askForRemover(600, ""), c.isFree);
        EXPECT_EQ(missing, c.missingToRemove);
    }
}

TEST_F(CityServices, AnOrderTakesItsBuilderBeforeItIsAnswered)
{
    auto& workers = CWorkerManger::singleton();
    tellWorkers({{0, 0, 0}, {1, 0, 700}});
    int position = 71;
    // Both builders suit 600 seconds of work, the hired one having 700 left. Two unanswered orders
    // use them up, so the third question is refused.
    for (const bool isFree : {true, true, false}) {
        EXPECT_EQ(workers.askForWorker(600, ""), isFree);
        // The empty handler takes the request without replying, so the builder can only be counted
        // as busy from the order itself. It is set anew in each round because it serves one
        // request.
        server.once<CMSG_BUILDING_OPERAT_REQUEST>([](auto&) {});
        buildings().request(BuildingOperation::Build, position++, 52);
    }
}

TEST_F(CityServices, AHireEndsByItselfUnlessItIsForGood)
{
    auto& workers = CWorkerManger::singleton();
    int changes = 0;
    listen(workers.workersChanged, [&] { ++changes; });
    tellWorkers({{0, 0, 0}, {1, 0, 60}});
    run(61);
    EXPECT_EQ(workers.getWorkerInfo(1)->getTime(), 0);
    // One change for the message and one for the hire running out.
    EXPECT_EQ(changes, 2);
    tellWorkers({{0, 0, 0}, {1, 0, ClientWorkerInfo::kForGood}});
    run(61);
    EXPECT_TRUE(workers.isBuyWorkerPackage());
    EXPECT_TRUE(workers.isHaveWorkerFree());
    // Only the new message adds a change; 61 more seconds add none, since a hire for good doesn't
    // run out.
    EXPECT_EQ(changes, 3);
}

TEST_F(CityServices, NoAreaIsOpenBeforeTheServerSaysSo)
{
    auto& areas = COpenAreaManager::singleton();
    EXPECT_FALSE(areas.isAreaOpened(1));
    // The number works as the highest open area: 2 opens area 2 but not 3. Area 2 has no entry in
    // the fixture's open_area table, so the answer doesn't depend on one.
    server.push(CMSG_BUILDING_BASE_INF{.openAreas = 2});
    run();
    EXPECT_TRUE(areas.isAreaOpened(2));
    EXPECT_FALSE(areas.isAreaOpened(3));
}

TEST_F(CityServices, PuttingTheFireOutShowsAtOnce)
{
    auto& wall = CCityDurableManager::singleton();
    server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = 100});
    run();
    EXPECT_EQ(wall.getFireLeftTime(), 100);
    // No run follows before the check, so the time must drop to 0 without waiting for a reply.
    wall.sendMsgToPutOutFire();
    EXPECT_EQ(wall.getFireLeftTime(), 0);
    server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = 3});
    run();
    int changes = 0;
    // Attached after the message was delivered, so the one change counted is the fire going out by
    // itself.
    listen(wall.changed, [&] { ++changes; });
    run(4);
    EXPECT_EQ(changes, 1);
}

TEST_F(CityServices, TheFireEndsAlthoughTheSecondsWereSetRight)
{
    auto& wall = CCityDurableManager::singleton();
    SSTimer::singleton().initServerTime(1'800'000'000);
    run(0.5);
    server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = 3});
    run(0.4);
    // After 0.9 seconds of running, the same time is set again. The second boundaries no longer
    // match those from when the fire was reported, and its end must still be announced.
    SSTimer::singleton().initServerTime(1'800'000'000); // a second begins here
    // Starts at -1 so that a missing signal can't be mistaken for a fire that has ended.
    int64_t left = -1;
    listen(wall.changed, [&] { left = wall.getFireLeftTime(); });
    run(5);
    EXPECT_EQ(left, 0);
}

TEST_F(CityServices, ABonusItemThatMustWaitIsNotSent)
{
    auto& bonuses = CCityPlusManager::singleton();
    constexpr int item = 10202;
    EXPECT_NE(sentAfter([&] { bonuses.sendNormalUse(6, item, 1); }), "");
    // Type 6 now has to wait 90 seconds. The use before this message goes out, the one after it
    // gives only a tip, and 91 seconds later it goes out again.
    server.push(CMSG_STATUS_EXTRA_INFO{.coolDowns = {{6, 90}}});
    run();
    EXPECT_EQ(sentAfter([&] { bonuses.sendNormalUse(6, item, 1); }), "");
    EXPECT_EQ(tips.back(), "city_plus_item_use_cd_note");
    run(91);
    EXPECT_NE(sentAfter([&] { bonuses.sendNormalUse(6, item, 1); }), "");
    EXPECT_EQ(sentAfter([&] { bonuses.sendGoldUse(21, 10203); }), "") << "he is in no league";
    EXPECT_EQ(tips.back(), "daily_tasks_limit_no_guild");
}

TEST_F(CityServices, RunningBonusesEndWithTheirTime)
{
    auto& bonuses = CCityPlusManager::singleton();
    server.push(CMSG_STATUS_INFO{.buffs = {{.buffId = 6, .value = 600, .secondsLeft = 200}}});
    run();
    ASSERT_NE(bonuses.getDataByCityPlusType(6), nullptr);
    EXPECT_EQ(bonuses.getDataByCityPlusType(6)->secondsLeft(), 200);
    EXPECT_EQ(bonuses.getDataByCityPlusType(2), nullptr);
    run(201);
    // The entry outlives its time and reads 0 rather than going negative; it is dereferenced here
    // without a null check.
    EXPECT_EQ(bonuses.getDataByCityPlusType(6)->secondsLeft(), 0);
}

TEST_F(CityServices, BonusesOfALeagueStayWithIt)
{
    auto& bonuses = CCityPlusManager::singleton();
    server.push(CMSG_STATUS_INFO{.buffs = {{.buffId = 6, .value = 600, .secondsLeft = 200}}});
    // League buffs carry an absolute end time, unlike the player's own, which carry the seconds
    // left.
    server.push(
        CMSG_LEAGUE_STATUS_RETURN{.buffs = {{.buffId = 7, .value = 1, .endTime = server.now() + 200}}});
    run();
    EXPECT_TRUE(bonuses.getDataByBuffId(7));
    // Leaving drops buff 7, which came with the league, and keeps buff 6, which belongs to the
    // player.
    LeagueDataManager::singleton().left();
    EXPECT_FALSE(bonuses.getDataByBuffId(7));
    EXPECT_TRUE(bonuses.getDataByBuffId(6));

    memoryFiles()[CCityPlusConfig::file] = "<r><b PlusType='22' ItemId='10202'/></r>"; // an update
    // The table is reloaded while the manager already exists, so its lookup must follow the new
    // contents and not an earlier copy.
    CCityPlusConfig::singleton().loadData();
    EXPECT_EQ(bonuses.getLeagueType(6), 22);
}

TEST_F(CityServices, LossesEarnItemsForFullUnitsOnly)
{
    auto& losses = CWarDamageRecoupManager::singleton();
    CMSG_SYNC_VEC_EXTRAATTR m; // level 1: an item for 1000 soldiers, two for 500 special ones
    // One number packs two counts: special soldiers times 100,000,000, plus ordinary ones. The
    // 2999 ordinary make two full units, giving two of item 10001; the 500 special make one,
    // giving one more of 10001 and one of 10105.
    m.extraAttributes.push_back({51, 500 * 100'000'000LL + 2999});
    server.push(m);
    run();
    EXPECT_EQ(losses.getItems(), (CWarDamageRecoupManager::Items{{10001, 2 + 1}, {10105, 1}}));

    server.push(CMSG_EXTRA_ATTRIBUTE_INFO{.extraAttributes = {{15, 1}}}); // says nothing of them
    run();
    EXPECT_EQ(losses.getItems().size(), 2u);
    // The new value replaces the old one instead of adding to it: 1000 soldiers make one unit and
    // no special ones remain. The 5000 under attribute 1 earn nothing.
    server.push(CMSG_EXTRA_ATTRIBUTE_INFO{.extraAttributes = {{1, 5000}, {51, 1000}}});
    run();
    EXPECT_EQ(losses.getItems(), (CWarDamageRecoupManager::Items{{10001, 1}}));
}

TEST_F(CityServices, WhoeverKnowsNoQuestionForHimSaysALine)
{
    auto& files = memoryFiles();
    files[CGlobalConfig::file] = "<r><NPC_Reward Count='3'/></r>";
    files[CClientGlobalConfig::file] =
        "<r><NpcDialog trigger_time='1' dialog_show_time='6' trigger_probability='1,10000'/></r>";
    files[Npc_diaXml::file] = "<r><L ID='1' TipsTID='hello'/></r>";
    using Talk = NpcDialogManager::Talk;
    for (const auto& [question, talk] :
         {std::pair("", Talk::Speaks), {"<Q ID='1' question='why'/>", Talk::Asks}}) {
        files[Npc_askXml::file] = std::string("<r><T castlelv='1'>") + question + "</T></r>";
        // The file's text changes with each round, so it has to be loaded again before the dialog
        // is started.
        Npc_askXml::singleton().loadData();
        auto& people = NpcDialogManager::singleton();
        people.OnGameReloaded();
        people.enterMainCityUI();
        // Calls the timer's handler directly instead of letting time pass.
        people.onTimeUp(0);
        EXPECT_EQ(people.getTalk(), talk) << question;
    }
    NpcDialogManager::singleton().getNpcReward(true);
    EXPECT_EQ(NpcDialogManager::singleton().getTalk(), Talk::Waits) << "he can't be answered twice";
}

TEST_F(CityServices, ABonusMakesFieldsFasterFromNowOn)
{
    memoryFiles()[CBuildingFunctionConfig::file] =
        "<r><resource><item build_Type='51'><info max_capacity='1000' harvest_num='3600' harvest_type='3'/>"
        "</item></resource></r>";
    // Created for its side effect, so that it exists before the effect messages come.
    CUserManager::singleton();
    const auto& buildings = CBuildingDataManager::singleton();
    const auto stored = [&] { return buildings.getBuilding(71)->getStorage(); };
    server.push(CMSG_BUILDING_INFO{.buildings = {{.position = 71, .kind = 51, .level = 1}}});
    run(100);
    EXPECT_EQ(stored(), 100);
    // 3600 an hour is one a second, hence 100 after 100 seconds. An effect of 10,000 doubles this,
    // so the next 10 seconds bring 20.
    server.push(CMSG_EFFECT_INFO{.effects = {{151, 10'000}}});
    run(10);
    EXPECT_EQ(stored(), 120);
    server.push(CMSG_EFFECT_INFO{.effects = {{151, 0}}});
    run();
    // What was gathered at the faster rate stays. Working out all 110 seconds at the plain rate
    // would give 110.
    EXPECT_EQ(stored(), 120);
}

TEST_F(CityServices, FullFieldsAreEmptiedTogetherWhateverIsBuiltThere)
{
    memoryFiles()[CBuildingFunctionConfig::file] =
        "<r><resource><item build_Type='51'><info max_capacity='1000' harvest_num='3600' harvest_type='3'/>"
        "</item></resource></r>";
    CBuildingDataManager::singleton();
    const auto field = [](int16_t position, int32_t stored, int8_t state) {
        return MSG_BUILDING_INFO{
            .position = position,
            .kind = 51,
            .level = 1,
            .storedAmount = stored,
            .secondsLeft = state ? 500 : 0,
            .state = state};
    };
    // Fields 71 and 72 are full and 72 is being upgraded as well; 73 holds 10 of 1000. Requests
    // are expected for the first two, so an upgrade doesn't prevent collecting.
    server.push(CMSG_BUILDING_INFO{
        .buildings = {field(71, 1000, kIdle), field(72, 1000, kUpgrading), field(73, 10, kIdle)}});
    run();
    EXPECT_EQ(
        sentAfter([this] {
            CBuildingDataManager::singleton().collectSameTypeRes(51);
            // Inside the lambda, so that requests leaving during this second are recorded too.
            run(1);
        }),
        "CMSG_BUILDING_OPERAT_REQUEST 12 71 0 0 0 [ ]\nCMSG_BUILDING_OPERAT_REQUEST 12 72 0 0 0 [ ]");
}

TEST_F(CityServices, HoldsShareWhatTheCartStillTakes)
{
    CMSG_BUILDING_INFO city;
    // The number serves as both position and kind. Hold 101 starts one second earlier than the
    // others, which decides who is served first.
    for (int16_t hold = 100; hold < 103; ++hold) // two cycles of ten minutes each
        city.buildings.push_back(
            {.position = hold,
             .kind = hold,
             .level = 1,
             .outputStartTime = server.now() - 1200 - (hold == 101),
             .areaState = 2});
    auto& holds = CBuildingFortressManager::singleton();
    CBuildingDataManager::singleton();
    server.push(city);
    // Only 10 of the capacity is free, too little for all finished cycles. Hold 101 still gets
    // both of its own, 200 of resource 4, while hold 100 gets one, 100 of resource 3.
    server.push(CMSG_CPART_BUILD_DATA_INFO{.usedCapacity = 90, .capacity = 100});
    run();
    const HoldIncome income = holds.getCapAndReward();
    EXPECT_TRUE(income.isFull);
    EXPECT_EQ(income.used, 100);
    EXPECT_EQ(income.resources.at(4), 2 * 100); // the one that began first gets the rest
    EXPECT_EQ(income.resources.at(3), 100);
}

TEST_F(CityServices, HoldsTellWhenTheyHaveBroughtSomething)
{
    auto& holds = CBuildingFortressManager::singleton();
    server.push(CMSG_CPART_BUILD_DATA_INFO{.capacity = 100});
    server.push(CMSG_BUILDING_INFO{
        .buildings = {
            {.position = 100,
             .kind = 100,
             .level = 1,
             .outputStartTime = server.now() - 100,
             .areaState = 2}}});
    run();
    int changes = 0;
    listen(holds.changed, [&] { ++changes; });
    // Output began 100 seconds ago, so 490 more make 590, just short of the 600-second cycle. The
    // next 20 pass it, and a further 600 complete the second cycle, each with one signal.
    run(490);
    EXPECT_FALSE(holds.isHaveAwardGet());
    EXPECT_EQ(changes, 0);
    run(20);
    EXPECT_TRUE(holds.isHaveAwardGet());
    EXPECT_EQ(changes, 1);
    run(600);
    EXPECT_EQ(changes, 2);
}

TEST_F(CityServices, HoldsWithoutAnyThatBringsSomething)
{
    // More is used than fits, and there are no holds. This must read as full with no resources,
    // not as a negative remainder.
    server.push(CMSG_CPART_BUILD_DATA_INFO{.usedCapacity = 120, .capacity = 100});
    auto& holds = CBuildingFortressManager::singleton();
    run();
    EXPECT_TRUE(holds.getCapAndReward().isFull);
    EXPECT_TRUE(holds.getCapAndReward().resources.empty());
}

TEST_F(CityServices, MovedBuildingsKeepTheirWork)
{
    auto& buildings = CBuildingDataManager::singleton();
    COpenAreaManager::singleton();
    server.push(CMSG_BUILDING_BASE_INF{.openAreas = 1});
    server.push(CMSG_BUILDING_INFO{
        .buildings = {
            {.position = 71, .kind = 51, .level = 3, .secondsLeft = 50, .state = 2},
            {.position = 72, .kind = 52, .level = 4}}});
    run();
    buildings.startEdit();
    buildings.putEditIndex(71);
    // The second index completes the swap: the building of kind 51 from 71 now shows at 72, though
    // only locally.
    buildings.putEditIndex(72);
    EXPECT_EQ(buildings.getBuilding(72)->getBuildTpye(), 51);
    // The game knows nothing of that building yet.
    server.push(CMSG_UPDATE_BUILDING{.building = {.position = 71, .kind = 51, .level = 9}});
    run();
    // The server still names position 71, so the update has to follow the building to where the
    // edit put it.
    EXPECT_EQ(buildings.getBuilding(72)->getLevel(), 9);
    // A full list during editing must neither end the edit nor undo the swap.
    server.push(CMSG_BUILDING_INFO{
        .buildings = {{.position = 71, .kind = 51, .level = 9}, {.position = 72, .kind = 52, .level = 4}}});
    run();
    EXPECT_TRUE(buildings.isInEditStatus()) << "midnight disturbs nobody";
    EXPECT_EQ(buildings.getBuilding(72)->getBuildTpye(), 51);
    // Restores the server's positions but keeps level 9, so the old layout can't simply be copied
    // back with its old levels.
    buildings.errorEdit();
    EXPECT_EQ(buildings.getBuilding(71)->getBuildTpye(), 51);
    EXPECT_EQ(buildings.getBuilding(71)->getLevel(), 9) << "it was finished meanwhile";
    EXPECT_EQ(sentAfter([&] { buildings.startEdit(), buildings.endEdit(); }), ""); // nothing was moved
}
