// The events of the hub: what they offer when, and what the server's answers change.
#include "Base/DateTime.h"
#include "Config/City.h"
#include "Config/Global.h"
#include "Engine/Core/Files.h"
#include "Logic/Activity/EventOperationsManager.h"
#include "Logic/Activity/Games/CFlipCardManager.h"
#include "Logic/Activity/Games/LogicLuckyBox.h"
#include "Logic/Activity/Games/LuckyLineManager.h"
#include "Logic/Activity/Games/LuckyWheelManager.h"
#include "Logic/Activity/Games/SolomonManager.h"
#include "Logic/Activity/Games/SweetyActivityManager.h"
#include "Logic/Activity/Gifts/AccumulationManager.h"
#include "Logic/Activity/Gifts/CBeginnerSignManager.h"
#include "Logic/Activity/Gifts/CCastleRewardManager.h"
#include "Logic/Activity/Gifts/CDailySignManager.h"
#include "Logic/Activity/Gifts/LogicSevenDayGift.h"
#include "Logic/Bag/ItemManager.h"
#include "Logic/CUserManager.h"
#include "Logic/City/CBuildingDataManager.h"
#include "Logic/PlayerUser.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Tests/World.h"

namespace {
// Gives the tests tables from memory and server messages that have taken effect by the time push
// returns. Tests write their tables before they first fetch the manager that uses them; keep to
// that order when adding one.
class HubEvents : public World {
protected:
    void table(const char* name, const char* text)
    {
        memoryFiles()[std::string("xml/") + name + ".xml"] = text;
    }
    template <class M>
    void push(const M& message)
    {
        server.push(message);
        run();
    }
};
} // namespace

// Page 40 has no callbacks and is still shown, so these are optional. Page 42 is switched off in
// the table and page 43 has an empty round, and neither appears although both report 9 tips.
TEST_F(HubEvents, PagesWithSomethingToTakeStandFirst)
{
    table("activity_switch", R"(<pages>
        <Page ID="40" NumberID="1" IsShow="1"/><Page ID="41" NumberID="2" name="usual" IsShow="1"/>
        <Page ID="42" NumberID="3" IsShow="0"/><Page ID="43" NumberID="4" IsShow="1"/></pages>)");
    auto& hub = EventOperationsManager::singleton();
    int ready = 0;
    hub.add(40, {});
    hub.add(41, {.tips = [&] { return ready; }, .title = [&] { return std::string(ready ? "own" : ""); }});
    hub.add(42, {.tips = [] { return 9; }});
    hub.add(
        43, {.round = [] { return EventTimes::Round{}; }, .tips = [] { return 9; }}); // its time has not come
    EXPECT_EQ(hub.getPages(), (std::vector{40, 41}));
    // An empty title from the callback falls back to the name in the table.
    EXPECT_EQ(hub.getTitle(41), "usual");
    ready = 2;
    EXPECT_EQ(hub.getPages(), (std::vector{41, 40}));
    EXPECT_EQ(hub.getTitle(41), "own");
    // Only the tips of pages that are shown are added up; the two nines would make it 20.
    EXPECT_EQ(hub.getTipNum(), 2);
}

// A signed day is noticed by comparing signIndex with the one before. The first message after
// login has nothing to compare with, so it sets the state and announces no signed day.
TEST_F(HubEvents, ASignedDayIsToldOnceAndAnotherMonthReplacesTheOld)
{
    auto& signs = CDailySignManager::singleton();
    int due = 0;
    std::vector<int> signedDays;
    listen(signs.signDue, [&] { ++due; });
    listen(signs.daySigned, [&](const SignConfigInfo& day) { signedDays.push_back(day.itemId); });
    push(CMSG_SYN_SIGN_CONFIG{.days = {{.day = 1, .itemId = 5}, {.day = 2, .appendCost = 20, .itemId = 6}}});
    push(CMSG_SYN_SIGN_INFO{.signIndex = 1, .appendTimes = 1});
    EXPECT_EQ(due, 1);
    EXPECT_TRUE(signs.isCanSign());
    // With one day signed the next is day 2, whose appendCost is 20.
    EXPECT_EQ(signs.getCostByIndex(), 20);
    EXPECT_TRUE(signedDays.empty()); // that was before the login
    push(CMSG_SYN_SIGN_INFO{.todaySigned = 1, .signIndex = 2});
    // The index went from 1 to 2, so day 2 is the one told, with its item 6.
    EXPECT_EQ(signedDays, std::vector{6});
    EXPECT_FALSE(signs.isCanSign());
    EXPECT_EQ(due, 1);
    push(CMSG_SYN_SIGN_INFO{.needRequestConfig = 1});
    push(CMSG_SYN_SIGN_CONFIG{.days = {{.day = 1, .itemId = 7}}});
    // The new month has one day and the old had two. A count of 1 shows that the old days are
    // dropped and not merged.
    EXPECT_EQ(signs.getAllSignNum(), 1);
    EXPECT_EQ(signs.getSignInfo(1)->itemId, 7);
}

TEST_F(HubEvents, ABoxForStayingOpensInItsTimeAndIsAskedForOnce)
{
    table("online", R"(<boxes><Box ID="3" Time="60"/></boxes>)");
    auto& signs = CDailySignManager::singleton();
    int changes = 0;
    push(CMSG_NEW_SYN_ONLINE_INFO{.onlineRewardIndex = 3, .remainSeconds = 60});
    listen(signs.onlineChanged, [&] { ++changes; });
    run(59);
    // A second too early, this must send nothing. The list of sent messages is read only further
    // down, so a request made here would show up there too.
    signs.sendOnlineRewardRequestWithNotice();
    EXPECT_FALSE(signs.isOnlineRewardDue());
    run(2);
    EXPECT_EQ(changes, 1);
    server.once<CMSG_NEW_ONLINE_REWARD_REQUEST>([](auto&) {});
    signs.sendOnlineRewardRequestWithNotice();
    // The first request is still unanswered, so the second is held back. Otherwise a double tap
    // would ask twice for the same box.
    signs.sendOnlineRewardRequestWithNotice();
    run(3);
    EXPECT_EQ(server.sent(), "CMSG_NEW_ONLINE_REWARD_REQUEST");
    // An index of -1 means that there is no further box, so none may fall due.
    push(CMSG_NEW_SYN_ONLINE_INFO{.onlineRewardIndex = -1});
    EXPECT_FALSE(signs.isOnlineRewardDue());
}

// The due day is the number of signed days plus the days begun since the time in attribute 33,
// rounded up. With none signed, exactly one day gives 1 and one second more gives 2. Signing is
// possible if the due day is beyond the signed ones and the table still has a day: 3 + 9 = 12 is
// due in the last case, but there are only three.
TEST_F(HubEvents, ADayThatHasBegunMayBeSigned)
{
    table("novice_reward", R"(<days><Day ID="1" noviceReward="5,1"/><Day ID="2" noviceReward="6,1"/>
        <Day ID="3" noviceReward="7,1"/></days>)");
    auto& signs = CBeginnerSignManager::singleton();
    const struct {
        const char* name;
        int64_t since;
        int signedDays, due;
        bool canSign;
    } cases[] = {
        {"not yet", 0, 1, 1, false},
        {"since a second", 1, 1, 2, true},
        {"since a day", kDaySec, 0, 1, true},
        {"and a second", kDaySec + 1, 0, 2, true},
        {"all of them", 9 * kDaySec, 3, 12, false},
    };
    for (const auto& c : cases) {
        // Attribute 33 holds the time from which the next day may be signed, and 34 how many days
        // are signed.
        GetMainPlayer()->setExtraAttr(33, SSTimer::getServerTime() - c.since);
        GetMainPlayer()->setExtraAttr(34, c.signedDays);
        EXPECT_EQ(signs.getDueDay(), c.due) << c.name;
        EXPECT_EQ(signs.isCanSign(), c.canSign) << c.name;
    }
}

// The gift is shown when the mask in attribute 48 gains a bit, not when the request goes out. A
// refused request thus shows nothing.
TEST_F(HubEvents, ACastleGiftIsShownWhenTheServerHasGivenIt)
{
    table("castle_up_reward", R"(<steps><Step ID="3" Level="1" Reward="5,2" Vip="3"/>
        <Step ID="4" Level="9" Reward="6,1" Vip="3"/></steps>)");
    memoryFiles()[CClientBuildingConfigManager::file] =
        "<r><item build_Type='1'><info level='1'/></item></r>";
    auto& castle = CCastleRewardManager::singleton();
    std::vector<int64_t> shown;
    listen(
        ItemManager::singleton().rewardsCame, [&](auto& gains) { shown.push_back(gains.rewards[0].count); });
    // Level 8 reaches the step for level 1 but not the one for level 9, so one gift is ready.
    push(CMSG_BUILDING_INFO{.buildings = {{.position = 1, .kind = 1, .level = 8}}});
    GetMainPlayer()->setValue(kAttrVipLevel, 3);
    ASSERT_EQ(castle.getSteps(CCastleRewardManager::Gifts).countReady(), 1);
    server.once<CMSG_RECEIVE_CITY_LV_REWARD>(
        [](auto& request) { EXPECT_EQ(request.rewardIndex, 3); }); // refused
    castle.requestReward(CCastleRewardManager::Gifts, 3);
    castle.requestReward(CCastleRewardManager::Gifts, 4); // out of reach
    run();
    EXPECT_TRUE(shown.empty());
    // The value 4 is bit 2, which stands for step 3. The table gives two of the item, and the VIP
    // level doubles that.
    push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 48, .value = 4});
    ASSERT_EQ(shown.size(), 1u);
    EXPECT_EQ(shown[0], 4); // twice, from VIP 3 on
    // The same mask again has no new bit, so the gift must not be shown a second time.
    push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 48, .value = 4});
    EXPECT_EQ(shown.size(), 1u);
}

// Two things can open the page on their own: a pack of type 353 on sale, or attribute 49, which
// says that the fund was bought. A buyer must keep the page after the pack has left the shop, as
// there are steps still to collect.
TEST_F(HubEvents, TheFundHasAPageForWhoCanBuyItOrHasBoughtIt)
{
    table("activity_switch", R"(<pages><Page ID="7" NumberID="1" IsShow="1"/></pages>)");
    table("castle_fund", R"(<funds><Fund Gold="9"><Step ID="1" Level="1" Reward="1,9"/></Fund></funds>)");
    memoryFiles()[CGlobalConfig::file] = "<global><CastleFund castle='353'/></global>";
    CCastleRewardManager::singleton();
    const auto& hub = EventOperationsManager::singleton();
    EXPECT_FALSE(hub.isShown(7));
    push(CMSG_GIFTPACK_INFO{.categories = {{.packTypeId = 353}}});
    EXPECT_TRUE(hub.isShown(7));
    // An info without categories replaces the earlier one, so the pack is gone.
    push(CMSG_GIFTPACK_INFO{});
    EXPECT_FALSE(hub.isShown(7));
    push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 49, .value = 1});
    EXPECT_TRUE(hub.isShown(7));
}

// Multipliers add up until an item is drawn, which uses them all. In the first case 4 + 9 = 13
// multiply the item, and the 2 + 3 + 5 = 10 drawn after it are kept for the next turn. With none
// collected the factor is 1, and the first new multiplier replaces that 1 rather than adding to
// it.
TEST_F(HubEvents, MultipliersCountForWhatIsDrawnNext)
{
    auto& boxes = LogicLuckyBox::singleton();
    using Reward = LuckyTurnTableReward;
    // For a multiplier the third number of a reward is its factor, for an item the count.
    constexpr uint8_t kTimes = LogicLuckyBox::kTimes, kItem = 2;
    const struct {
        const char* name;
        int before;
        std::vector<Reward> rewards;
        std::vector<int> gained;
        int after;
    } cases[] = {
        {"the last three",
         4,
         {{kTimes, 0, 9}, {kItem, 5, 1}, {kTimes, 0, 2}, {kTimes, 0, 3}, {kTimes, 0, 5}},
         {13},
         10},
        {"nothing else was drawn", 3, {{kTimes, 0, 2}}, {}, 5},
        {"used up", 3, {{kTimes, 0, 2}, {kItem, 5, 1}, {kItem, 5, 4}}, {5, 4}, 1},
    };
    std::vector<int> gained;
    // The listener sees the goods after multiplying and without the multipliers themselves, which
    // is why the second case expects an empty list.
    listen(boxes.turned, [&](int, int, auto& goods, bool&) {
        gained.clear();
        for (const Reward& good : goods)
            gained.push_back(good.rewardCount);
    });
    for (const auto& c : cases) {
        push(CMSG_SYNC_LUCKY_TURNTABLE_INFO{.nextTimes = c.before});
        push(CMSG_LUCKY_TURNTABLE_TURN_RETURN{.turns = int32_t(c.rewards.size()), .rewards = c.rewards});
        EXPECT_EQ(boxes.getNextTimes(LogicLuckyBox::Usual), c.after) << c.name;
        EXPECT_EQ(gained, c.gained) << c.name;
    }
}

// A game offers its winnings to its own page first. If no listener sets the bool, they go to
// ItemManager, so that nothing won is passed over in silence after the page was closed.
TEST_F(HubEvents, WhoHasLeftAGameHearsWhatItBrought)
{
    auto& line = LuckyLineManager::singleton();
    // These two are fetched only so that they exist and can receive the messages below.
    LuckyWheelManager::singleton();
    LogicLuckyBox::singleton();
    std::vector<int> told;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { told.push_back(gains.rewards[0].id); });
    const CMSG_LUCKY_LINE_OPEN_RETURN opened{
        .result = 1, .openCount = 1, .openedCards = {1}, .rewards = {{5, 1}}};
    push(opened);
    push(CMSG_WHEEL_TURN_RETURN{.turns = 1, .wheelType = 1, .rewards = {{6, 1}}});
    push(CMSG_LUCKY_TURNTABLE_TURN_RETURN{.turns = 1, .rewards = {{2, 7, 1}}});
    EXPECT_EQ(told, (std::vector{5, 6, 7}));
    // With a page that says it has shown the cards, the same message must not be told again by
    // ItemManager. The count therefore stays at three.
    listen(line.opened, [](auto&, bool& isShown) { isShown = true; });
    push(opened);
    EXPECT_EQ(told.size(), 3u);
}

// The server may send the next, empty board right after the last card. The full one is kept until
// resetAllLuckyLineData is called, so the player can still look at it.
TEST_F(HubEvents, AFullBoardLiesOpenUntilItWasSeen)
{
    auto& line = LuckyLineManager::singleton();
    CMSG_SYNC_LUCKY_LINE_INFO info;
    // Cards are counted from 1 on a board of five by five. Card 25 is the last of row 4 and of
    // column 4, so those two stay open while row 0 is full.
    for (int card = 1; card <= 24; ++card)
        info.cards[card] = 1;
    push(info);
    EXPECT_TRUE(line.isRowFull(0));
    EXPECT_FALSE(line.isRowFull(4));
    EXPECT_FALSE(line.isColumnFull(4));
    bool isAll = false;
    listen(line.opened, [&](const LuckyLineManager::Opened& opened, bool&) { isAll = opened.isAll; });
    push(CMSG_LUCKY_LINE_OPEN_RETURN{.result = 1, .openCount = 1, .openedCards = {25}});
    EXPECT_TRUE(isAll);
    push(CMSG_SYNC_LUCKY_LINE_INFO{}); // the next board
    EXPECT_TRUE(line.getCards().all());
    line.resetAllLuckyLineData();
    EXPECT_TRUE(line.getCards().none());
}

// Follows one game through a roll, questions, the choice of a reward and the wait for the next
// free roll. The order matters, as each part starts from the state that the last one left.
TEST_F(HubEvents, AFieldWithAQuestionWaitsForItsAnswer)
{
    table(
        "solomon",
        R"(<games><Game Id="1" CastleNeed="0" CD="600" Value="3" Reward="5,2" Item="70"/></games>)");
    // Tiles 2 and 3 both ask a question, so that an answer can lead from one question straight to
    // the next.
    table(
        "solomon_position",
        R"(<lines><Line LineID="1">
            <Tile ID="1" Type="1"/><Tile ID="2" Type="2"/><Tile ID="3" Type="2"/></Line></lines>)");
    auto& game = SolomonManager::singleton();
    const CMSG_SYNC_SOLOMON_INFO before{.mapId = 1, .circleCount = 3};
    push(before);
    server.once<CMSG_SOLOMON_ROLL_DICE_REQUEST>([&](auto& request) {
        EXPECT_EQ(request.useCoin, 0);
        // This state is older than the roll. It must not give the free roll back, which is checked
        // after the run.
        server.push(before); // he had asked for it
        server.push(CMSG_SOLOMON_ROLL_DICE_RETURN{.dice = 2});
    });
    EXPECT_TRUE(game.requestRollDice());
    // The free roll counts as used as soon as it is asked for, before the answer has come.
    EXPECT_FALSE(game.requestRollDice()); // the next free one comes later, and there is no coin
    run();
    EXPECT_FALSE(game.hasFreeTime());
    EXPECT_TRUE(game.isAnswerDue());
    push(CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN{.outcome = 1, .outcomeValue = 1});
    EXPECT_TRUE(game.isAnswerDue()) << "he went on to another question";
    std::vector<SolomonManager::Outcome> outcomes;
    size_t shown = 0, told = 0;
    bool isOpen = true;
    // The page takes the winnings with takeRewards while it is told of the answer. What it leaves
    // goes to rewardsCame afterwards, and is then no longer there to take.
    listen(game.answered, [&](auto& answer) {
        outcomes.push_back(answer.outcome);
        if (isOpen) shown += game.takeRewards().size();
    });
    const Connection left =
        ItemManager::singleton().rewardsCame.connect([&](auto& gains) { told += gains.rewards.size(); });
    // An outcome that the client does not know is treated as a reward and what it brings is still
    // handed over. It does not end the question.
    push(CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN{.outcome = 9, .outcomeValue = 2, .rewards = {{5, 1}}});
    EXPECT_EQ(outcomes, std::vector{SolomonManager::Outcome::Reward}) << "a newer server's: he stays";
    EXPECT_EQ(shown, 1u);
    isOpen = false;
    push(CMSG_SOLOMON_ANWSER_QUESTIONS_RETURN{.outcome = 0, .rewards = {{5, 1}}});
    EXPECT_FALSE(game.isAnswerDue());
    EXPECT_EQ(shown, 1u);
    // One in all: the reward that the open page took was not told a second time.
    EXPECT_EQ(told, 1u) << "he has left";
    EXPECT_TRUE(game.takeRewards().empty());
    // Reading the list empties it, so the next check sees only what follows.
    server.sent();
    game.requestChooseReward({}); // nothing is chosen
    EXPECT_EQ(server.sent(), "");
    server.once<CMSG_SOLOMON_CHOOSE_REWARD_REQUEST>([&](auto& request) {
        server.push(CMSG_SOLOMON_CHOOSE_REWARD_RETURN{.result = 1, .itemId = request.itemId, .count = 1});
    });
    std::vector<SRewards::Reward> won;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { won = gains.rewards; });
    game.requestChooseReward({5, 2});
    run();
    ASSERT_EQ(won.size(), 1u);
    // The reply counts 1, but the chosen reward is two of item 5, and that is what the player is
    // told.
    EXPECT_EQ(won[0].count, 2);
    EXPECT_FALSE(game.canTakeReward());
    // The table sets 600 seconds between free rolls; one more leaves no doubt about the edge.
    run(601);
    EXPECT_TRUE(game.hasFreeTime());
}

// Prices come from tables by count, and past the last row the last price holds. Two new boards are
// free, so a refreshCount of 2 costs the first price, 20, a count of 3 costs 50, and so does 9.
TEST_F(HubEvents, EachFurtherCardAndBoardCostsMore)
{
    table(
        "treasure_card_drop", R"(<drops><Drop DropId="1"><Card ID="1" Type="2" ItemID="2"/></Drop></drops>)");
    table("treasure_card", R"(<events><Event Id="1" Refresh_free="2"/></events>)");
    table("treasure_card_refresh", R"(<costs><Cost Refresh_times="1" Cost_gold="20"/>
        <Cost Refresh_times="2" Cost_gold="50"/></costs>)");
    // The price list is chosen by SkinType, which has to match the activityType of 19 in the
    // messages below.
    table("treasure_card_Shuffle", R"(<costs><Skin SkinType="19"><Cost Shuffle_times="1" Cost_item="70,1"/>
        <Cost Shuffle_times="2" Cost_item="70,3"/></Skin></costs>)");
    auto& cards = CFlipCardManager::singleton();
    const struct {
        int refreshes, gold;
    } cases[] = {{0, 0}, {1, 0}, {2, 20}, {3, 50}, {9, 50}};
    for (const auto& c : cases) {
        push(CMSG_SYNC_TREASURE_CARD_QUEST_INFO{
            .beginTime = server.now() - 1,
            .endTime = server.now() + 100,
            .refreshCount = c.refreshes,
            .activityType = 19});
        EXPECT_EQ(cards.getReflashGoldNum(), c.gold) << c.refreshes;
    }
    EXPECT_EQ(cards.getUseItemAndNum().value, 1);
    // One turned card raises the price of the next from one item to three. This card is also a
    // multiplier by the drop table, so the next one counts twice.
    push(CMSG_TREASURE_CARD_GET_REWARD_RETURN{.position = 4, .reward = {1, 1}});
    EXPECT_EQ(cards.getUseItemAndNum().value, 3);
    EXPECT_EQ(cards.getNextTimes(), 2);
    server.once<CMSG_TREASURE_CARD_REFRESH_REQUEST>([](auto&) {}); // it is lost
    cards.requestNewBoard();
    run(9);
    // The old board stays in force while no answer comes, with its raised price. Starting over
    // here would show a price that the server does not ask.
    EXPECT_EQ(cards.getUseItemAndNum().value, 3);
    // The count is 10, one more than the 9 in the last case, which tells the client that a new
    // board has been dealt even though it had stopped waiting.
    push(CMSG_TREASURE_CARD_REWARD_INFO_RETURN{.refreshCount = 10}); // it was only late
    EXPECT_EQ(cards.getUseItemAndNum().value, 1);
    push(CMSG_TREASURE_CARD_GET_REWARD_RETURN{.position = 4, .reward = {1, 1}});
    cards.requestNewBoard();
    run();
    // This time nothing swallows the request. A new board puts both the price and the multiplier
    // back to 1.
    EXPECT_EQ(cards.getUseItemAndNum().value, 1);
    EXPECT_EQ(cards.getNextTimes(), 1);
    run(100); // it is over
    server.sent();
    cards.requestNewBoard();
    EXPECT_EQ(server.sent(), "") << "none that he could not turn a card of";
}

// A round is three days open and one closed. The turns that count towards the boxes last for a
// round, so they are still there on day 2 and gone on day 4, when the second round begins.
TEST_F(HubEvents, AWheelCountsItsTurnsFromRoundToRound)
{
    table("wheel_of_gift", R"(<w><W Id="2" DailyDiscountTimes="1,5000" Rounds="1,1"/></w>)");
    table(
        "wheel_of_gift_cycle", R"(<r><R Rounds="1" DailyLimit="9" CostItem1="70,3" CostItem5="71,15"/></r>)");
    auto& wheels = LuckyWheelManager::singleton();
    constexpr int kCycling = 2;
    const int64_t begin = server.now();
    push(CMSG_SYNC_WHEEL_INFO{
        .wheels = {
            {.beginTime = begin,
             .endTime = begin + 30 * kDaySec,
             .openDuration = 3 * kDaySec,
             .closedDuration = kDaySec,
             .wheelType = kCycling}}});
    // The discount of 5000 stands for half. Half of 3 is 1.5, which is rounded down.
    EXPECT_EQ(wheels.getCost(kCycling, 1).value, 1); // of three, at half price
    EXPECT_EQ(wheels.getCost(kCycling, 5).id, 70);   // whatever the table says beside their number
    push(CMSG_WHEEL_TURN_RETURN{.turns = 1, .wheelType = kCycling, .turnType = 2});
    // The one discounted turn of the day is used, so the full price returns.
    EXPECT_EQ(wheels.getCost(kCycling, 1).value, 3);
    run(2 * kDaySec);
    EXPECT_EQ(wheels.getBoxes(kCycling).reached(), 1);
    run(2 * kDaySec);
    EXPECT_EQ(wheels.getBoxes(kCycling).reached(), 0);
}

// The wheel's state can arrive before the client knows the time. When the clock is then set, the
// second round is found to be running; that must not be taken for a change of round, which would
// wipe the turns just received.
TEST_F(HubEvents, AWheelKeepsItsTurnsWhenTheTimeComesAfterIt)
{
    table("wheel_of_gift", R"(<w><W Id="2" DailyDiscountTimes="1,5000" Rounds="1,1"/></w>)");
    table("wheel_of_gift_cycle", R"(<r><R Rounds="1" DailyLimit="9" CostItem1="70,3"/></r>)");
    auto& wheels = LuckyWheelManager::singleton();
    constexpr int kCycling = 2;
    const int64_t begin = server.now() - 5 * kDaySec; // its second round
    // Zero stands for a server time that is not yet known.
    SSTimer::singleton().initServerTime(0);
    push(CMSG_SYNC_WHEEL_INFO{
        .wheels =
            {{.beginTime = begin,
              .endTime = begin + 30 * kDaySec,
              .openDuration = 3 * kDaySec,
              .closedDuration = kDaySec,
              .wheelType = kCycling}},
        .turnInfo = {{kCycling, {.discountTurnsUsed = 1, .turnedCount = 1}}}});
    SSTimer::singleton().initServerTime(server.now());
    run(3);
    EXPECT_EQ(wheels.getCost(kCycling, 1).value, 3); // not at half price again
    EXPECT_EQ(wheels.getBoxes(kCycling).reached(), 1);
}

// After waiting in vain the game gives up, tells its page so once, and asks for the true state.
// The server still has the question open, so it becomes due again and can be answered anew.
TEST_F(HubEvents, AnAnswerThatIsLostIsNotWaitedForForEver)
{
    auto& game = SolomonManager::singleton();
    const CMSG_SYNC_SOLOMON_INFO waits{.mapId = 1, .answerTag = 1};
    push(waits);
    int ends = 0;
    // Counts only calls made at a moment when no answer is due, which is how the page learns that
    // the waiting has ended.
    listen(game.answered, [&](auto&) { ends += !game.isAnswerDue(); });
    server.once<CMSG_SOLOMON_ANWSER_QUESTIONS_REQUEST>([](auto&) {}); // the connection was cut
    server.on<CMSG_SOLOMON_INFO_REQUEST>([&](auto&) { server.push(waits); });
    game.requestAnswerQuestion(true);
    run(20);
    EXPECT_EQ(ends, 1);
    EXPECT_TRUE(game.isAnswerDue()) << "the server never heard it";
}

// The old edition's sale depends on when the server opened, the new one's on a configured cycle.
// While the new one has its cycle the old is not sold, but whoever has bought either keeps its
// page until all seven days are taken.
TEST_F(HubEvents, OneEditionOfTheSevenGiftsIsSoldAtATime)
{
    auto& old = LogicSevenDayGift::singleton();
    auto& edition = LogicSevenDayGiftNew::singleton();
    CUserManager::singleton();
    GetMainPlayer()->setServerId(1);
    push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = 1, .openTime = server.now() - kDaySec}}});
    // Looks at the round alone, so a page can be absent here while its edition is on sale
    // elsewhere.
    const auto isInHub = [](const auto& gift) { return hub().getRound(gift.kPage).isSeen(); };
    EXPECT_TRUE(old.getSale().isRunning());
    EXPECT_FALSE(isInHub(old)) << "the gift shop sells it";
    EXPECT_FALSE(isInHub(edition));
    push(CMSG_LUXURY_NEW_CONFIG_INFO{
        .beginTime = server.now() - 60, .openDuration = kDaySec, .closedDuration = kDaySec});
    EXPECT_FALSE(old.getSale().isRunning());
    EXPECT_TRUE(isInHub(edition));
    push(CMSG_LUXURY_REWARD_INFO{.takenDays = 1, .buyTime = server.now()});
    EXPECT_TRUE(isInHub(old)) << "it has six days to pay";
    // 0x7F has seven bits set, one for each day, so nothing is left to keep the page for.
    push(CMSG_LUXURY_REWARD_INFO{.takenDays = 0x7F, .buyTime = server.now()});
    EXPECT_FALSE(isInHub(old));
    push(
        CMSG_LUXURY_NEW_REWARD_INFO{.takenDays = 1, .buyTime = server.now() - 1}); // bought, today's is taken
    // Having bought the new edition ends its sale for this player, and does not bring the old one
    // back.
    EXPECT_FALSE(edition.getSale().isRunning());
    EXPECT_FALSE(old.getSale().isRunning());
    push(CMSG_LUXURY_NEW_REWARD_INFO{.takenDays = 0x7F, .buyTime = server.now() - 1});
    // A day open and a day closed make a cycle of two days. The finished purchase belongs to the
    // last sale and must not block the new one.
    run(2 * kDaySec); // the next sale begins, whatever is open
    EXPECT_TRUE(edition.getSale().isRunning());
    EXPECT_FALSE(edition.isBought());
    // Days 1 and 2 are taken, 3 to 7 are not. Though the purchase was made before the present sale
    // began, it still counts as bought.
    push(CMSG_LUXURY_NEW_REWARD_INFO{.takenDays = 0b11, .buyTime = server.now() - 2 * kDaySec + 60});
    EXPECT_TRUE(edition.isBought()) << "five days that were paid for are still to come";
}

// The next day falls due by the clock alone, without any message. The page and the hub both have
// to hear of it.
TEST_F(HubEvents, ThePageHearsWhenTheNextOfTheSevenGiftsIsDue)
{
    table("luxury_reward", R"(<d><Day ID="1" Rewards="70,1"/><Day ID="2" Rewards="70,2"/></d>)");
    auto& gift = LogicSevenDayGift::singleton();
    push(CMSG_LUXURY_REWARD_INFO{.takenDays = 1, .buyTime = server.now()});
    int told = 0;
    // Adds the number of ready days rather than 1, so a change that is told too early, with
    // nothing ready, leaves the sum as it is.
    listen(gift.changed, [&] { told += gift.getDays().countReady(); });
    listen(hub().pageChanged, [&](int page) { told += page == LogicSevenDayGift::kPage; });
    run(kDaySec - 5);
    EXPECT_EQ(told, 0);
    run(10);
    // One ready day from the gift's own signal and one from the hub's. Telling either twice would
    // give more.
    EXPECT_EQ(told, 2);
}

// The rows stand as 3, 1, 2, so a manager that used the position in the file instead of the ID
// would mix up the days. The same rows serve two tables that differ only in the name of the
// attribute.
TEST_F(HubEvents, DaysAreThoseOfTheirRowsInAnyOrder)
{
    constexpr char kRows[] =
        R"(<d><Day ID="3" {0}="73,1"/><Day ID="1" {0}="71,1"/><Day ID="2" {0}="72,1"/></d>)";
    const auto rows = [&](const std::string& rewards) {
        std::string text = kRows;
        // Replaces every mark, one at a time. The new text must not contain the mark itself, or
        // the loop would not end.
        for (size_t at; (at = text.find("{0}")) != text.npos;)
            text.replace(at, 3, rewards);
        return text;
    };
    table("luxury_reward", rows("Rewards").c_str());
    table("novice_reward", rows("noviceReward").c_str());
    enum { kNextTime = 33, kSigned = 34 };
    auto& gift = LogicSevenDayGift::singleton();
    auto& signs = CBeginnerSignManager::singleton();
    // Bought a day ago with day 1 taken, so day 2 has just begun. The signs are brought to the
    // same point through the two attributes, and one loop can check both.
    push(CMSG_LUXURY_REWARD_INFO{.takenDays = 0b1, .buyTime = server.now() - kDaySec});
    GetMainPlayer()->setExtraAttr(kSigned, 1);
    GetMainPlayer()->setExtraAttr(kNextTime, server.now() - 1);
    for (const RewardSteps& days : {gift.getDays(), signs.getDays()}) {
        EXPECT_EQ(days.all()[0].state, RewardStep::Taken);
        EXPECT_EQ(days.all()[1].state, RewardStep::Ready);
        EXPECT_EQ(days.all()[2].state, RewardStep::Locked);
    }
    std::vector<int> asked;
    server.on<CMSG_RECEIVE_LUXURY_REWARD>([&](auto& request) { asked.push_back(request.day); });
    for (const int day : {1, 2, 3})
        gift.requestReward(day);
    run();
    // Day 1 is taken and day 3 still locked, so of three requests only the second reaches the
    // server.
    EXPECT_EQ(asked, std::vector{2});
}

// The rows stand as 3, 1, 2 here too, so level and position differ. The level has to be used when
// asking, when the reply is matched to its reward, and when the box is marked as taken.
TEST_F(HubEvents, ABoxIsAskedForAndGivenByItsLevel)
{
    table("fixed_accumulation_reward", R"(<e><Event Id="2" TypeID="2">
        <Step Level="3" Reward="73,1" ClientTargetNum="900"/><Step Level="1" Reward="71,1" ClientTargetNum="50;50"/>
        <Step Level="2" Reward="72,1" ClientTargetNum="500"/></Event></e>)");
    auto& savings = AccumulationManager::singleton();
    constexpr int kSpent = AccumulationManager::Consumption;
    // 600 gold reaches the targets 50 and 500 but not 900. Bit 0 says that level 1 is taken, which
    // leaves level 2 ready.
    push(CMSG_ACCUMULATION_INFO{
        .consumedGold = 600,
        .consumptionRewardMask = 0b1,
        .consumptionBeginTime = server.now() - 1,
        .consumptionEndTime = server.now() + 100});
    ASSERT_EQ(savings.getBoxes(kSpent).countReady(), 1);
    const int level = savings.getBoxes(kSpent).next()->id;
    std::vector<int> gained;
    listen(ItemManager::singleton().rewardsCame, [&](auto& gains) { gained.push_back(gains.rewards[0].id); });
    server.on<CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST>([&](auto& request) {
        server.push(CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN{
            .activityType = request.activityType, .boxIndex = request.boxIndex});
    });
    savings.requestReward(kSpent, level);
    run();
    // Item 72 belongs to level 2. Taking the second row instead would have given 71.
    EXPECT_EQ(gained, std::vector{72});
    EXPECT_EQ(savings.getBoxes(kSpent).next()->id, 3);
}

// Guards against telling the hub at each tick. The listener comes after the setup, so the changes
// made by those messages are not counted.
TEST_F(HubEvents, NothingStirsWhileNothingChanges)
{
    GetMainPlayer()->setServerId(1);
    push(CMSG_SYNC_SERVER_INFO_LIST{.servers = {{.serverId = 1, .openTime = server.now() - kDaySec}}});
    push(CMSG_LUXURY_NEW_CONFIG_INFO{}); // it is never sold here
    int told = 0;
    listen(hub().pageChanged, [&](int) { ++told; });
    run(30);
    EXPECT_EQ(told, 0);
}

// The stage follows from the desserts: one not yet eaten means Eat, and when all are eaten the
// kitchen rests for the 600 seconds of the table.
TEST_F(HubEvents, TheKitchenRestsAfterTheLastBite)
{
    table("dessert_make", R"(<events><Event Id="1" Refresh_Dessert="600"/></events>)");
    auto& kitchen = SweetyActivityManager::singleton();
    using Stage = SweetyActivityManager::Stage;
    // The third number tells whether a dessert was eaten. Only the one on plate 4 is left, so a
    // single bite ends the meal.
    push(CMSG_DESSERT_ACTION_REWARD_INFO_RETURN{.desserts = {{1, 1, 1}, {4, 2, 0}}});
    EXPECT_EQ(kitchen.getStage(), Stage::Eat);
    push(CMSG_DESSERT_ACTION_GET_REWARD_RETURN{.plateId = 4, .rewardId = 2});
    EXPECT_EQ(kitchen.getStage(), Stage::Rest);
    run(603);
    EXPECT_EQ(kitchen.getStage(), Stage::Choose);
    // The eaten desserts are cleared with the new stage; otherwise they would still stand there
    // while the next are chosen.
    EXPECT_TRUE(kitchen.getDesserts().empty());
    kitchen.requestSetReward(4, {1, 2}); // more than the plate holds
    EXPECT_EQ(server.sent(), "");
}

// A price of 0 in the table is a real price and must not be replaced by the 9 that the server
// sends as useItemCount.
TEST_F(HubEvents, ABiteCostsWhatTheTableSaysWhateverTheRedDotCountsWith)
{
    table("dessert_make", R"(<events><Event Id="1"/></events>)");
    table("dessert_make_taste", R"(<prices><Price taste_times="1" Cost_item="10001,0"/></prices>)");
    auto& kitchen = SweetyActivityManager::singleton();
    push(CMSG_SYNC_DESSERT_ACTION_QUEST_INFO{
        .beginTime = server.now() - 1, .endTime = server.now() + 100, .useItemCount = 9});
    EXPECT_EQ(kitchen.getUseItemAndNum().value, 0);
    // No dot yet, although a bite would cost nothing: the desserts' state has not arrived. The
    // reply below brings it, even if empty.
    EXPECT_FALSE(kitchen.isHaveRedTip());
    push(CMSG_DESSERT_ACTION_REWARD_INFO_RETURN{});
    EXPECT_TRUE(kitchen.isHaveRedTip());
}

// The reply may leave out the plate, so the client has to remember which one it asked for. Plate 3
// is there to show that the others keep their dishes.
TEST_F(HubEvents, ThePlateThatWasAskedForIsCleared)
{
    auto& kitchen = SweetyActivityManager::singleton();
    push(CMSG_DESSERT_ACTION_REWARD_INFO_RETURN{.plates = {{3, 1, 0}, {4, 2, 0}}});
    server.once<CMSG_DESSERT_ACTION_RESET_REWARD_REQUEST>(
        [&](auto&) { server.push(CMSG_DESSERT_ACTION_RESET_REWARD_RETURN{}); }); // it need not name it
    kitchen.requestResetReward(4);
    run();
    EXPECT_EQ(kitchen.getDishes(3).size(), 1u);
    EXPECT_TRUE(kitchen.getDishes(4).empty());
}

// Both free ones are used with a refreshCount of 2, so the next costs the first price. The daily
// refresh message has to set the count back by itself, as no new count comes with it.
TEST_F(HubEvents, TheFirstNewBeginningsOfADayAreFree)
{
    table("dessert_make", R"(<events><Event Id="1" Refresh_free="2" Refresh_everyday="1"/></events>)");
    table("dessert_make_refresh", R"(<prices><Price Refresh_times="1" Cost_gold="20"/></prices>)");
    auto& kitchen = SweetyActivityManager::singleton();
    push(CMSG_DESSERT_ACTION_RESET_ALL_REWARD_RETURN{.refreshCount = 2});
    EXPECT_EQ(kitchen.getReflashGoldNum(), 20);
    push(CMSG_TIME_REFRESH{.refreshType = 2});
    EXPECT_EQ(kitchen.getReflashGoldNum(), 0);
}
