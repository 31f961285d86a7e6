/*
 * Checks how the client's copy of the main player follows the server, and how its values are
 * priced, timed and written as text. A test pushes messages or makes requests through the user
 * manager, calls run() so that the game handles them, then reads the player, the server's log of
 * requests or the callbacks heard. The player and the managers are singletons, so the tests that
 * switch the language or the number style switch it back at their end.
 */
#include "App/CSystemEnvironment.h"
#include "Base/DateTime.h"
#include "Config/Buff.h"
#include "Config/Global.h"
#include "Logic/CLogicStateManager.h"
#include "Logic/CUserManager.h"
#include "Logic/PlayerDisplay.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/City/CityBuffMsg.h"
#include "Protocol/Map/MapMsg.h"
#include "Tests/Logic/Road.h"

class PlayerTest : public Road, IUserListener {
protected:
    // The order matters: sent() empties the log as it returns it, which drops what the login sent,
    // and joining last keeps the login's own callbacks out of m_heard.
    PlayerTest() : player(*GetMainPlayer())
    {
        login();
        server.sent();
        join(users, this);
    }
    // Hands over the text and leaves an empty one, so each call tells just what came since the
    // call before.
    std::string heard() { return std::exchange(m_heard, {}); }
    void effect(int id, int32_t value)
    {
        server.push(CMSG_EFFECT_INFO{.effects = {{id, value}}});
        run();
    }

    PlayerUser& player;
    CUserManager& users = CUserManager::singleton();

private:
    // Together with the overload below, one change of gold leaves two entries, "1 " for the
    // attribute and "5000>4600 " for its values. The order of callbacks can thus be checked by
    // comparing one string.
    void onMainPlayerAttrChange(int attribute) override { m_heard += std::to_string(attribute) + ' '; }
    void onMainPlayerAttrChange(int, int64_t before, int64_t now, int) override
    {
        m_heard += std::to_string(before) + ">" + std::to_string(now) + ' ';
    }
    void onMainPlayerExtraAttr(int attribute) override { m_heard += 'x' + std::to_string(attribute) + ' '; }
    void onMainPlayerNameChange() override { m_heard += "name "; }
    std::string m_heard;
};

TEST_F(PlayerTest, FollowsTheServer)
{
    EXPECT_EQ(player.getValue(kAttrLordLevel), 12);
    EXPECT_EQ(player.getFoodNum(), 120'000);
    EXPECT_EQ(player.getExtraAttr(kExtraLeague), 501);
    EXPECT_EQ(player.getValue(99), 0);

    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrGold, .value = 4600});
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrGold, .value = 4700});
    // Attribute 44 leaves no trace in the expected text, neither its number nor its values.
    server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = 44, .value = 1});
    server.push(CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE{.extraAttributeNumber = 13, .value = 2});
    run();
    // The second change starts from 4600, where the first one ended, so both messages were applied
    // one after the other in a single run.
    EXPECT_EQ(heard(), "1 5000>4600 1 4600>4700 x13 ");
}

TEST_F(PlayerTest, WhoIsAskedForQuietlyOpensNoPage)
{
    int pages = 0;
    listen(users.otherDetailsCame, [&] { ++pages; });
    // Swallows the request instead of letting the server reply, so that the answers counted are
    // those pushed below.
    server.once<CMSG_GET_OTHER_EXTRA_ATTRIBUTE>([](auto&) {});
    users.requestPlayerQuietly(1004);
    users.requestPlayerQuietly(1004); // the first answer is enough
    const struct {
        uint64_t player;
        // A running total: player 1005 was not asked for quietly and opens a page (1), the first
        // answer about 1004 is the quiet one (still 1), and a second answer about 1004 opens a
        // page again (2).
        int pages;
    } answers[] = {{1005, 1}, {1004, 1}, {1004, 2}};
    for (const auto& answer : answers) {
        server.push(CMSG_SYN_OTHER_EXTRA_ATTRIBUTE{.data = {.playerId = answer.player}});
        run();
        EXPECT_EQ(pages, answer.pages) << answer.player;
    }
}

TEST_F(PlayerTest, ARefusedNameIsNotTaken)
{
    users.requestChangeName("Merry", CUserManager::WithItem, 10301);
    run();
    EXPECT_EQ(player.getName(), "Merry");
    EXPECT_EQ(server.sent(), "CMSG_CHANGE_NAME_REQUEST 2 10301 \"Merry\"");
    server.push(CMSG_CHANGE_NAME_RETURN{.name = "Taken", .result = 3});
    run();
    EXPECT_EQ(player.getName(), "Merry");
    server.push(CMSG_UPDATE_PLAYER_NAME{.name = "Merrit"});
    run();
    EXPECT_EQ(player.getName(), "Merrit");
    // Nothing has emptied the text before, so this covers the whole test: three name callbacks in
    // all.
    EXPECT_EQ(heard(), "name name name ");
}

TEST_F(PlayerTest, SendsOnlyWhatChangesSomething)
{
    users.requestChangeHeadIcon(1);
    users.requestChangeHeadIcon(-1);
    users.requestChangeChatBox(0);
    // None of the three calls above may reach the server; icon 2 below is the contrast that does
    // take effect.
    EXPECT_EQ(server.sent(), "");
    users.requestChangeHeadIcon(2);
    run();
    EXPECT_EQ(player.getValue(kAttrPortrait), 2);
}

TEST_F(PlayerTest, VigourRecoversStepByStep)
{
    const int64_t endSec = server.now() + 5;
    server.setExtra(kExtraVigourEnd, endSec);
    // Four of the five seconds pass, so the vigour stays at 80; two more go beyond the end and
    // bring the next point.
    run(4);
    EXPECT_EQ(player.getValue(kAttrVigour), 80);
    run(2);
    EXPECT_EQ(player.getValue(kAttrVigour), 81);
    const auto next = player.getTimeSpeed(115, unsigned(CGlobalConfig::singleton().VigourTime));
    // The next end is counted from the old end, not from the moment the point arrived, so the
    // second by which the run went past it is not lost.
    EXPECT_EQ(player.getExtraAttr(kExtraVigourEnd), endSec + next);
    // With this much vigour an end that is already due makes the client ask for nothing.
    player.setValue(kAttrVigour, 1000);
    server.setExtra(kExtraVigourEnd, server.now());
    server.sent();
    run(2);
    EXPECT_EQ(server.sent(), "");
}

TEST_F(PlayerTest, VigourIsAwaitedThoughItsEndIsToldFirstOrNeverAgain)
{
    const int64_t endSec = server.now() + 2;
    // With a server time of 0 the end cannot yet be compared with the clock. The client has to
    // keep it and act on it once the time is known.
    SSTimer::singleton().initServerTime(0); // not told yet
    server.setExtra(kExtraVigourEnd, endSec);
    run();
    SSTimer::singleton().initServerTime(server.now());
    server.sent();
    // The answer raises the vigour but brings no new end. The end expected below is therefore one
    // the client works out itself: the old end plus one VigourTime.
    server.once<CMSG_ENERGY_CD_END>(
        [&](auto&) { server.push(CMSG_SYN_ATTRIBUTE_CHANGE{.attributeNumber = kAttrVigour, .value = 81}); });
    run(8);
    const std::string sent = server.sent();
    EXPECT_EQ(sent.find("CMSG_ENERGY_CD_END"), sent.rfind("CMSG_ENERGY_CD_END")) << "once: " << sent;
    EXPECT_EQ(player.getExtraAttr(kExtraVigourEnd), endSec + CGlobalConfig::singleton().VigourTime);
}

TEST_F(PlayerTest, AttacksOnHolyPlacesComeBack)
{
    server.setExtra(kExtraHolyPlaceTimes, 9);
    server.setExtra(kExtraHolyPlaceEnd, server.now() + 1);
    server.once<CMSG_HOLY_PLACE_TIMES_CD_END>([](auto&) {}); // it gets lost
    run(3);
    // The first request went unanswered, so a second one follows within the three seconds; once
    // that is answered, no third is sent.
    EXPECT_EQ(server.sent(), "CMSG_HOLY_PLACE_TIMES_CD_END\nCMSG_HOLY_PLACE_TIMES_CD_END");
    server.setExtra(kExtraHolyPlaceTimes, 10); // as many as there can be
    server.setExtra(kExtraHolyPlaceEnd, server.now());
    run(2);
    EXPECT_EQ(server.sent(), "");
}

TEST_F(PlayerTest, FurtherAttacksCostMoreUntilTheyEnd)
{
    const struct {
        int bought, price;
        // The price climbs from 50 to 200 and stays there; from the fifth purchase on the flag is
        // set as well. 2000 checks that a count far beyond the steps still gets the last price.
        bool isOver;
    } cases[] = {{0, 50, false}, {1, 100, false}, {4, 200, false}, {5, 200, true}, {2000, 200, true}};
    for (const auto& c : cases) {
        // Starts as the opposite of what is expected, so a call that left the reference unwritten
        // would fail.
        bool isOver = !c.isOver;
        player.setExtraAttr(kExtraInvaderPurchases, c.bought);
        EXPECT_EQ(player.getAlienBuyAtkTimesCost(isOver), c.price) << c.bought;
        EXPECT_EQ(isOver, c.isOver) << c.bought;
    }
}

TEST_F(PlayerTest, HiddenKingdomsStayOutOfTheList)
{
    server.push(CMSG_SYNC_SERVER_INFO_LIST{
        .servers = {{.serverId = 1, .serverName = "Pennywold"}, {.serverId = 100}}});
    run();
    EXPECT_EQ(users.getServerInfo(1)->serverName, "Pennywold");
    EXPECT_FALSE(users.getServerInfo(100)); // for reviews
    server.push(CMSG_SYNC_SERVER_NAME_FLAG_SET_TIME{.nameSetTime = SSTimer::getServerTime() - 100});
    run();
    // A week has 604,800 seconds and 100 of them have passed, which leaves 604,700. Running
    // exactly that long brings it to 0.
    EXPECT_EQ(users.getCanSetNameTime(), 604'700); // a week in all
    run(604'700);
    EXPECT_EQ(users.getCanSetNameTime(), 0);
    EXPECT_EQ(users.getCanSetBannerTime(), 0);
}

TEST_F(PlayerTest, TheAnnouncementShowsOnceAWeek)
{
    const int64_t today = server.now();
    EXPECT_TRUE(users.isShowAnnouncementTip());
    users.setIsShowAnnouncementTip(false); // it was opened
    // Six days after today is still the same week, so the tip stays off; at seven full days the
    // call returns true and switches the tip on again.
    EXPECT_FALSE(users.saveLoginDate(today + 6 * kDaySec));
    EXPECT_FALSE(users.isShowAnnouncementTip());
    EXPECT_TRUE(users.saveLoginDate(today + 7 * kDaySec));
    EXPECT_TRUE(users.isShowAnnouncementTip());
}

TEST_F(PlayerTest, EffectsShortenTimes)
{
    effect(115, 0);
    EXPECT_EQ(player.getTimeSpeed(115, 600), 600u);
    // Effects count in ten-thousandths and divide the time: 600 * 10000 / (10000 + 5000) = 400,
    // and below 240 * 10000 / 12000 = 200.
    effect(115, 5000);
    EXPECT_EQ(player.getTimeSpeed(115, 600), 400u);
    effect(115, 2000);
    EXPECT_EQ(player.getTimeSpeed(115, 240), 200u);
    // Here the divisor would be 10000 - 20000, below zero; the time is then left as it was.
    effect(115, -20000);
    EXPECT_EQ(player.getTimeSpeed(115, 600), 600u);
    // Takes out what effect 111 already adds, so that the expected count rests on the value set
    // next.
    const int marches = player.getMaxMarchCount() - player.getEffectValue(111);
    effect(111, 2);
    EXPECT_EQ(player.getMaxMarchCount(), marches + 2);
}

TEST_F(PlayerTest, OnlyWhatIsMissingCostsGold)
{
    const auto gold = [](int kind, int64_t amount) {
        return CValueCountConfig::singleton().costImpl(kind, amount);
    };
    const std::vector<NumberValue> costs = {{kAttrFood, 120'000}, {kAttrIron, 70'000}, {100, 60}};
    // The player owns the 120,000 food, so it costs nothing. Of the 70,000 iron only 10,000 are
    // missing and priced, while the 60 of kind 100 are charged in full.
    EXPECT_EQ(player.getResourceAndTimeCost(costs), gold(kAttrIron, 10'000) + gold(100, 60));
    EXPECT_GT(player.getResourceAndTimeCost2(costs), player.getResourceAndTimeCost(costs));
    EXPECT_EQ(player.getItemCost({{10001, 5}, {99999, 1}}), 0);
}

TEST_F(PlayerTest, IsRememberedByTheDevice)
{
    const auto stored = [&] {
        SStoredGameSettings settings;
        CSystemEnvironment::singleton().saving(settings);
        return settings;
    };
    EXPECT_EQ(stored().loginId, 1001);
    EXPECT_EQ(stored().serverId, 1);
}

// Effects that managers grant beside the server's

TEST_F(PlayerTest, TheServersEffectsWinOverGrantedOnes)
{
    // Grants a fixed list of buff ids. The manager gets plain pointers to these locals, so they
    // are taken out again at the end of the test, before they go out of scope.
    struct State : ILogicState {
        int type;
        std::vector<int> buffs;
        State(int t, std::vector<int> b) : type(t), buffs(std::move(b)) {}
        int getType() const override { return type; }
        void calculateState() override { getClearVec() = buffs; }
    } one(101, {1, 2, 3, 4, 99}), two(102, {1}), replaced(102, {1});
    // Id 99, which the first state grants, has no row here and must simply add nothing.
    CBuffEffect::singleton().rows = {
        {1, {{.ValueShow = 50, .Type = 501, .Target = 1}}},
        {2, {{.ValueShow = 70, .Type = 502, .Target = 1}}}, // the server's
        {3, {{.ValueShow = 9, .Type = 503, .Target = 2}}},
        {4, {{.ValueShow = 9, .Type = 504, .Target = 3, .Range = 4}}},
    };
    effect(502, 10);
    auto& states = CLogicStateManager::singleton();
    // This state and the last one added share type 102; the lists below hold a single entry from
    // that type.
    states.addLogicState(&replaced);
    states.addLogicState(&one);
    states.addLogicState(&two);
    one.onChange();
    two.onChange();
    // Buff 1 is granted by both states, so its 50 counts twice. For 502 the server's 10 stands and
    // the granted 70 is not added.
    EXPECT_EQ(player.getEffectValue(501), 100);
    EXPECT_EQ(player.getEffectValue(502), 10);
    EXPECT_EQ(player.getEffectValue(503), 0);
    // Target 2 also takes in the buffs of target 1: 1 and 3 from the first state, then 1 from the
    // second. Buff 2 is missing because the server has its effect, and buff 4, with its Range, is
    // in neither list.
    EXPECT_EQ(*states.getEffectListByTargetType(2), (std::vector{1, 3, 1}));
    EXPECT_EQ(*states.getEffectListByTargetType(3), (std::vector{1, 1}));
    states.delRegLogicState(&one);
    states.delRegLogicState(&two);
}

// How it is shown

TEST(PlayerDisplay, NumbersAreCutNotRounded)
{
    // 1999 is 1.999K and is cut to 1.9K. The short form drops only a zero decimal, so 1.0K becomes
    // 1K but -1.5K stays. INT64_MIN is the edge case, as its positive counterpart does not fit
    // into an int64_t.
    const struct {
        int64_t value;
        const char *text, *shortText;
    } cases[] = {
        {0, "0", "0"},
        {999, "999", "999"},
        {1000, "1.0K", "1K"},
        {-1500, "-1.5K", "-1.5K"},
        {1999, "1.9K", "1.9K"},
        {1'999'999, "1.9M", "1.9M"},
        {5'000'000, "5.0M", "5M"},
        {1'000'000'000, "1.0B", "1B"},
        {INT64_MIN, "-9223372036.8B", "-9223372036.8B"},
    };
    for (const auto& c : cases) {
        EXPECT_EQ(FormateNumber(c.value), c.text);
        EXPECT_EQ(FormateNumber(c.value, true), c.shortText);
    }
    // A global switch that makes numbers come out in full; left on, it would change the two checks
    // below.
    setToolInChina(true);
    EXPECT_EQ(FormateNumber(-1500), "-1500");
    setToolInChina(false);
    // The attribute decides the style: power keeps all its digits with separators, food is cut to
    // 1.2M.
    EXPECT_EQ(getFormatValue(kAttrPower, 1'234'567), "1,234,567");
    EXPECT_EQ(getFormatValue(kAttrFood, 1'234'567), "1.2M");
}

TEST_F(PlayerTest, BuffsAreShownWithTheirSigns)
{
    // With Vtype 1 the value is in hundredths of a percent, so 550 reads 5.5%; without it the
    // number stands as it is.
    CBuffEffect::singleton().rows = {
        {1, {{.ValueShow = 550, .Vtype = 1, .Type = 7}}},
        {2, {{.ValueShow = 3, .Type = 8}}},
    };
    EXPECT_EQ(getBuffEffectString(1), "5.5%");
    EXPECT_EQ(getBuffEffectString(2), "3");
    EXPECT_EQ(getBuffEffectString(3), "0");
    EXPECT_EQ(getBuffEffectAttribPair(1).value, "+5.5%");
    // The second argument is subtracted first: 3 - 1 gives +2, and 3 - 5 gives -2.
    EXPECT_EQ(getBuffEffectAttribPair(2, 1).value, "+2");
    EXPECT_EQ(getBuffEffectAttribPair(2, 5).value, "-2");
    CSystemEnvironment::singleton().setCurLanguage(kArabic);
    // In Arabic the percent sign goes in front with the second argument set, and stays behind with
    // only the third.
    EXPECT_EQ(getBuffEffectString(1, true), "%5.5");
    EXPECT_EQ(getBuffEffectString(1, false, true), "5.5%");
    CSystemEnvironment::singleton().setCurLanguage(kEnglish);
}

TEST(PlayerDisplay, AnEventCountsDownTwice)
{
    const struct {
        const char* name;
        int64_t now, grace, countdown, left, graceLeft;
    } cases[] = {
        {"far", 10, 0, 0, 0, 0},
        {"near", 60, 0, 40, 0, 0},
        {"running", 150, 0, 0, 50, 0},
        {"over", 250, 0, 0, 0, 0},
        {"over, with a grace", 250, 60, 0, 0, 10},
    };
    for (const auto& c : cases) {
        // The event runs from 100 to 200 and is announced 50 ahead. At 60 the countdown is 100 -
        // 60 = 40, at 10 it is too early for one, at 150 there are 50 left, and at 250 a grace of
        // 60 leaves 200 + 60 - 250 = 10.
        const auto shown = recordShowTimeAndRestOfTime(c.now, 100, 200, 50, c.grace);
        EXPECT_EQ(shown.countdown, c.countdown) << c.name;
        EXPECT_EQ(shown.left, c.left) << c.name;
        EXPECT_EQ(shown.graceLeft, c.graceLeft) << c.name;
    }
}

TEST_F(PlayerTest, WhatAnOrderTakesIsSpentOnce)
{
    PlayerUser& player = *GetMainPlayer();
    player.setValue(kAttrFood, 10);
    // A promise lowers what getResValue() reports, 10 - 7 = 3, while getValue() keeps the server's
    // number.
    player.promise({{kAttrFood, 7}});
    EXPECT_EQ(player.getResValue(kAttrFood), 3);
    EXPECT_EQ(player.getValue(kAttrFood), 10);
    // The new value settles the promise. Were it still held, the 7 would be taken off a second
    // time.
    player.setValue(kAttrFood, 3); // the answer
    EXPECT_EQ(player.getResValue(kAttrFood), 3);
    player.promise({{kAttrFood, 2}});
    // Without an answer the promise lapses within these ten seconds and the 2 are free again.
    run(10); // none came
    EXPECT_EQ(player.getResValue(kAttrFood), 3);
}
