// What begins anew with a day, a week or a round of an event.
#include "LocalServer/City/City.h"
#include "LocalServer/Social/Letters.h"
#include "Net/Taps.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/Events/AccumulationMsg.h"
#include "Protocol/Events/AnniversaryMsg.h"
#include "Protocol/Events/DailySignMsg.h"
#include "Protocol/Events/KingRoadMsg.h"
#include "Protocol/Events/LuckyWheelMsg.h"
#include "Protocol/Events/NoviceRechargeMsg.h"
#include "Protocol/Events/WeekCycleMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"
#include "Protocol/League/LeagueLatestMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Lord/LordCatchMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/PveMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Social/FriendMsg.h"
#include "Protocol/Store/CamelShopMsg.h"
#include "Protocol/Store/GiftPackMsg.h"
#include "Protocol/Store/MonthCardMsg.h"
#include "Protocol/Store/VipShopMsg.h"
#include "Protocol/Tasks/DailyTaskMsg.h"
#include "Protocol/Wars/WarKingMsg.h"
#include "Tests/Directories.h"
#include "Tests/Engine/TemporaryDirectory.h"
#include "Tests/World.h"

#include <deque>
#include <ranges>

namespace {
struct Mark {
    const char* name;
    int times; // that the player gets it when he comes on ten days
    std::function<void(LocalServer&)> take;
    bool isThere = false; // as the server told last
    int taken = 0;
};

class Days : public World {
protected:
    Days() { Files::singleton().setResourceRoots({kSampleDir, kSampleDir + "resource/"}); }

    // isThere(message): what a login tells says that it can be taken.
    template <class Told, class F>
    void add(const char* name, int times, F isThere, std::function<void(LocalServer&)> take)
    {
        const size_t index = marks.size();
        marks.push_back({name, times, std::move(take)});
        MessageSubject::singleton().registerListener<Told>(
            &marks[index], [this, index, isThere](const Told& m) { marks[index].isThere = isThere(m); });
    }
    template <class Request>
    static std::function<void(LocalServer&)> ask(Request request)
    {
        return [request](LocalServer&) { MessageSubject::singleton().send(request); };
    }
    void login(LocalServer& restarted)
    {
        Taps::singleton().forget();
        MessageSubject::singleton().setConnection(&restarted);
        restarted.enter();
        MessageSubject::singleton().send(CMSG_VIP_SHOP_ITEM_INFO_REQUEST{});
        while (const auto message = restarted.PickMsg())
            MessageSubject::singleton().onMessage(*message);
    }

    static void grow(LocalServer& own) // so far that some tasks are done
    {
        constexpr int16_t kCastle = 1, kField = 52;
        auto& buildings = cityOf(own).buildings;
        for (auto& [position, building] : buildings)
            if (building.kind == kCastle) building.level = 8;
        buildings[79] = {.kind = kField};
        own.enter();
    }

    const TemporaryDirectory directory;
    const std::string save = directory.path + "days.save";
    std::deque<Mark> marks;
};
} // namespace

TEST_F(Days, WhatEachPeriodGivesIsThereAgainAfterIt)
{
    const auto isExtraOpen = [](int number) {
        return [=](const CMSG_EXTRA_ATTRIBUTE_INFO& m) {
            const auto found = m.extraAttributes.find(number);
            return found == m.extraAttributes.end() || !found->second;
        };
    };
    const auto isSold = [](int type) {
        return [=](const CMSG_GIFTPACK_INFO& m) {
            const auto pack = std::ranges::find(m.categories, type, &GiftPackCategoryConfig::packTypeId);
            return pack != m.categories.end() && !pack->smallGifts.empty();
        };
    };
    add<CMSG_MONTH_CARD_INFO>(
        "paid month card", 10, [](auto& m) { return !m.cards.empty() && !m.cards[0].receivedToday; },
        ask(CMSG_MONTH_CARD_REWARD_REQUEST{.cardId = 311}));
    add<CMSG_GIFTPACK_FREE_INFO>(
        "free pack", 10, [](auto& m) { return !m.received; }, ask(CMSG_GIFTPACK_RECEIVE_FREE_REQUEST{}));
    add<CMSG_EXTRA_ATTRIBUTE_INFO>("VIP's box", 10, isExtraOpen(80), ask(CMSG_DAILY_VIP_REWARD_REQUEST{}));
    add<CMSG_EXTRA_ATTRIBUTE_INFO>(
        "small box", 10, isExtraOpen(87), ask(CMSG_MICROPAYMENT_DAILY_REWARD_REQUEST{}));
    add<CMSG_SYS_CAMEL_SHOP_INFO>(
        "camel's free draw", 10, [](auto& m) { return !m.refreshCount; },
        ask(CMSG_CAMEL_SHOP_REFRESH_REQUEST{}));
    add<CMSG_SYNC_PVE_CHAPTER_INFO>(
        "campaign's reward", 10, [](auto& m) { return !m.rewardStage; },
        ask(CMSG_PVE_DAILY_REWARD_REQUEST{.stage = 1}));
    add<CMSG_CPART_BUILD_DATA_INFO>(
        "question of a hold, once it is won", 9, [](auto& m) { return !m.questions.empty(); },
        ask(CMSG_CPART_BUILD_EVENT_REQUEST{.position = 100}));
    add<CMSG_SYN_DAILY_TASKS>(
        "task", 10, [](auto& m) { return !m.activityScore; }, [](LocalServer& own) { own.didToday(4, 5); });
    add<CMSG_SYNC_LEAGUE_HELP_REWARD_COUNT>(
        "honour for help", 10, [](auto& m) { return !m.count; }, ask(CMSG_HAND_LEAGUE_HELP{}));
    add<CMSG_SYS_LEAGUE_GIFT_INFO>(
        "league's gift, once he is in it", 9,
        [](auto& m) { // beside those for what he buys here himself
            return std::ranges::any_of(m.gifts, [](auto& gift) { return gift.giftKind <= 3021; });
        },
        ask(CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST{}));
    add<CMSG_SYN_LEAGUE_DONATE_REWARD_INFO>(
        "donation box", 10, [](auto& m) { return !m.rewardMask; },
        [](LocalServer& own) {
            own.earn(1, 60); // gold for the fifty points that the first one needs
            MessageSubject::singleton().send(
                CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{.donateType = 2, .donateTimes = 1});
            MessageSubject::singleton().send(CMSG_LEAGUE_DONATE_REWARD_REQUEST{.rewardMask = 1});
        });
    add<CMSG_SYNC_FRIEND>(
        "gift to a friend", 10, [](auto& m) { return m.giftedIds.empty(); },
        ask(CMSG_FRIEND_SEND_GIFT_REQUEST{.playerId = 1006}));
    add<CMSG_SYNC_ANNIVERSARY_DONATE_INFO>(
        "the picture's box", 10, [](auto& m) { return !m.rewardMask; },
        ask(CMSG_ANNIVERSARY_DONATE_REWARD_REQUEST{.boxFlag = 1}));
    add<CMSG_SYNC_WIFE_INFO>(
        "free dates", 10, [](auto& m) { return m.wives[0].dateCountFree == 3; },
        ask(CMSG_WIFE_QUICK_FINISH_DATE_REQUEST{.wifeId = 1, .count = 3}));
    add<CMSG_VIP_SHOP_ITEM_INFO_RETURN>(
        "VIP shop, from Monday", 2, [](auto& m) { return m.boughtCounts.empty(); },
        ask(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = 3901, .count = 1}));
    add<CMSG_GIFTPACK_INFO>(
        "Weekly Favours, from Wednesday", 3, isSold(333), ask(CMSG_PM_COMMAND{.command = "/paid 3331"}));
    add<CMSG_SYNC_KING_ROAD_QUEST_INFO>(
        "King's Road", 1, [this](auto& m) { return m.beginTime <= server.now() && m.claimedTaskIds.empty(); },
        ask(CMSG_KING_ROAD_REWARD_REQUEST{.taskId = 1}));
    add<CMSG_SYNC_WEEK_CYCLE_ACTION>(
        "Busy Week", 1, [](auto& m) { return m.themeId < 20 && m.claimedTaskIds.empty(); },
        ask(CMSG_WEEK_CYCLE_AWARD_REQUEST{.taskId = 1}));

    for (int day = 0; day < 10; ++day, sleep(86'400)) {
        {
            LocalServer own(save, LocalServer::Player::New);
            if (!day) own.obey("/paid 3111");
            login(own);
            if (!day) grow(own);
            if (!day) ask(CMSG_APPLY_ENTER_LEAGUE_FAST{})(own);
            if (!day) ask(CMSG_CPART_BUILD_UNLOCK_REQUEST{.position = 100})(own);
            for (Mark& mark : marks)
                if (mark.isThere) mark.take(own), ++mark.taken;
            EXPECT_EQ(own.problems(), "");
        }
        LocalServer again(save, LocalServer::Player::New); // later that day
        login(again);
        for (const Mark& mark : marks)
            EXPECT_FALSE(mark.isThere) << mark.name << " twice on day " << day;
    }
    MessageSubject::singleton().setConnection(&server);
    for (const Mark& mark : marks)
        EXPECT_EQ(mark.taken, mark.times) << mark.name;
}

TEST_F(Days, WhatWasRemovedIsNotBackAfterARestart)
{
    struct Things {
        std::map<int32_t, int32_t> map = {{1, 1}};
        std::set<int32_t> set = {1, 2};
        std::vector<int32_t> list = {1, 2, 3};
    };
    {
        LocalServer own(save);
        own.data<Things>("Things") = {{}, {2}, {}};
        login(own); // a request saves
    }
    LocalServer again(save);
    const auto& kept = again.data<Things>("Things");
    EXPECT_TRUE(kept.map.empty());
    EXPECT_EQ(kept.set, std::set<int32_t>{2});
    EXPECT_TRUE(kept.list.empty());
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, WhatNobodyAskedForOutlastsARestart)
{
    {
        LocalServer own(save);
        own.data<int>("Seldom") = 7;
        login(own);
    }
    for (int start = 0; start < 2; ++start) {
        LocalServer own(save);
        login(own);
    }
    EXPECT_EQ(LocalServer(save).data<int>("Seldom"), 7);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, WhatIsTooLargeForTheSaveTakesNothingElseWithIt)
{
    using Numbers = std::vector<int32_t>;
    for (const size_t size : {2, 20'000}) {
        LocalServer own(save);
        own.data<Numbers>("Numbers").resize(size);
        own.data<int>("Progress") = int(size);
        login(own);
    }
    LocalServer again(save);
    EXPECT_EQ(again.data<int>("Progress"), 20'000);
    EXPECT_EQ(again.data<Numbers>("Numbers").size(), 2u) << "as it was when it had room";
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, AMonthOfGreatBattlesLeavesRoomForAllElse)
{
    constexpr int kBattleReport = 22, kBattles = 70;
    const std::string text = "{}" + std::string(2'500, ' ');
    {
        LocalServer own(save);
        own.data<int>("Progress") = 7;
        for (int battle = 1; battle <= kBattles; ++battle) {
            rememberBattle(own, "battle" + std::to_string(battle), text);
            report(own, kBattleReport, text);
        }
        login(own);
    }
    LocalServer again(save);
    EXPECT_EQ(tellBattle(again, "battle" + std::to_string(kBattles)), text);
    EXPECT_EQ(again.data<int>("Progress"), 7);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, ANewDayAfterARestartKnowsWhoPlays)
{
    constexpr uint64_t kAccount = 777;
    std::set<uint64_t> askForHelp; // it begins with the league's requests
    MessageSubject::singleton().registerListener<CMSG_SYNC_LEAGUE_HELP>(this, [&](const auto& m) {
        for (const auto& one : m.requests)
            askForHelp.insert(one.playerId);
    });
    for (int day = 0; day < 5; ++day, sleep(86'400)) {
        LocalServer own(save);
        MessageSubject::singleton().setConnection(&own);
        MessageSubject::singleton().send(CMSG_ENTER_GAME_REQUEST{.playerId = kAccount});
        login(own);
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
    EXPECT_GT(askForHelp.size(), 4u);
    EXPECT_FALSE(askForHelp.contains(kAccount));
}

TEST_F(Days, WhatThePlayerDidForEventsIsKnownAfterARestart)
{
    CMSG_ACCUMULATION_INFO saved;
    CMSG_SYNC_KING_ROAD_QUEST_INFO road;
    CMSG_SYNC_WEEK_CYCLE_ACTION week;
    CMSG_SYNC_WIFE_INFO family;
    const auto keep = [this]<class M>(M& last) {
        MessageSubject::singleton().registerListener<M>(this, [&last](const M& m) { last = m; });
    };
    keep(saved), keep(road), keep(week), keep(family);
    enum { kGold = 1, kMonsters = 57, kTraining = 127 };
    constexpr int kLastLine = 11104; // of a date, before its first ending
    {
        LocalServer own(save, LocalServer::Player::New);
        login(own);
        own.obey("/event 637 now");
        own.obey("/paid 3111");
        own.earn(kGold, -30);
        own.reached(kMonsters, 2, 1);
        own.reached(kMonsters, 3, 1);
        own.reached(kTraining, 1, 40);
        own.reached(kTraining, 1, 5);
        for (int time = 0; time < 2; ++time)
            MessageSubject::singleton().send(
                CMSG_WIFE_DATE_ANSWER_REQUEST{.wifeId = 1, .appointmentId = kLastLine});
    }
    LocalServer again(save, LocalServer::Player::New);
    login(again);
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
    EXPECT_EQ(saved.consumedGold, 30);
    EXPECT_EQ(saved.rechargeGiftIds.size(), 1u);
    EXPECT_EQ(week.taskProgress[kMonsters][1], 2);
    EXPECT_EQ(week.taskProgress[8][52], 2) << "fields that he began with";
    ASSERT_FALSE(road.taskValues.empty());
    EXPECT_EQ(road.taskValues[0].progress, 45);
    ASSERT_FALSE(family.wives.empty());
    EXPECT_EQ(family.wives[0].completeDates.size(), 1u) << "an ending is known once";
}

TEST_F(Days, BusyWeeksTakeTurnsAndGrowWithTheCastle)
{
    std::vector<uint32_t> themes;
    MessageSubject::singleton().registerListener<CMSG_SYNC_WEEK_CYCLE_ACTION>(
        this, [&](auto& m) { themes.push_back(m.themeId); });
    using Player = LocalServer::Player;
    for (const Player player : {Player::Usual, Player::New}) {
        LocalServer own({}, player);
        for (const int castle : {player == Player::New ? 1 : 8, 8, 10}) {
            for (auto& [position, building] : cityOf(own).buildings)
                if (building.kind == 1) building.level = int16_t(castle);
            login(own);
            sleep(14 * 86'400);
        }
    }
    EXPECT_EQ(themes, (std::vector{0u, 11u, 21u, 13u, 21u, 12u})) << "0: his first week has not begun";
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, WhatIsOverIsNotForgotten)
{
    int64_t firstWar = 0;
    int studiedLast = 0;
    MessageSubject::singleton().registerListener<CMSG_SYNC_WAR_KING_ACTION_ID>(
        this, [&](auto& m) { firstWar = m.actions[0].startTime; });
    MessageSubject::singleton().registerListener<CMSG_SCIENCE_INFO>(
        this, [&](auto& m) { studiedLast = m.lastId; });
    LocalServer own;
    login(own);
    const int64_t first = firstWar;
    ask(CMSG_SCIENCE_GOLD_SPEED{})(own);
    for (int week = 1; week <= 3; ++week) {
        sleep(7 * 86'400);
        login(own);
        EXPECT_EQ(firstWar, first) << "after it there are winners to read of";
        EXPECT_EQ(studiedLast, 202) << "the academy opens there";
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, AWifeAsksOneQuestionAtATime)
{
    std::ptrdiff_t asked = 0;
    MessageSubject::singleton().registerListener<CMSG_SYNC_WIFE_INFO>(this, [&](auto& m) {
        const WifeInfo& wife = m.wives[0];
        asked = std::ranges::count_if(wife.dailyDialogs, [&](const WifeDialogInfo& question) {
            return question.time && !std::ranges::count(wife.answeredDialogIds, question.dialogId);
        });
    });
    LocalServer own;
    for (int day = 0; day < 3; ++day, sleep(86'400)) {
        login(own);
        EXPECT_EQ(asked, 1) << "on day " << day;
        ask(CMSG_WIFE_ANSWER_REQUEST{.wifeId = 1, .dialogId = 1, .answer = 1})(own);
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, ABoxThatANoviceHasPaidForWaitsForHim)
{
    constexpr int kPointsToday = 76;
    int64_t points = -1;
    MessageSubject::singleton().registerListener<CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE>(this, [&](auto& m) {
        if (m.extraAttributeNumber == kPointsToday) points = m.value;
    });
    const struct {
        const char* paid;
        int64_t before, after;
    } days[] = {{"/paid 3131", 0, 300}, {"/paid 3011", 0, 500}, {"/paid 3131", 500, 800}};
    LocalServer own({}, LocalServer::Player::New);
    for (const auto& day : days) {
        login(own);
        EXPECT_EQ(points, day.before) << day.paid;
        own.obey(day.paid);
        login(own);
        EXPECT_EQ(points, day.after) << day.paid;
        sleep(86'400);
    }
    login(own);
    own.obey("/paid 3131");
    ask(CMSG_RECEIVE_RECHARG_REWARD{})(own);
    login(own);
    EXPECT_EQ(points, 300) << "what is paid today counts for the next box";
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, WhoWasAwayCatchesUpWithTheGiftsOfHisFirstDays)
{
    int taken = 0;
    MessageSubject::singleton().registerListener<CMSG_RECEIVE_REWARD_RETURN>(
        this, [&](auto& m) { taken += m.success; });
    const struct {
        int daysAway, gifts;
    } visits[] = {{0, 1}, {3, 3}, {1, 1}, {9, 2}};
    LocalServer own({}, LocalServer::Player::New);
    for (const auto& visit : visits) {
        sleep(visit.daysAway * 86'400.);
        login(own);
        for (int time = 0; time < 8; ++time)
            ask(CMSG_RECEIVE_REWARD_REQUEST{})(own);
        login(own);
        EXPECT_EQ(std::exchange(taken, 0), visit.gifts) << visit.daysAway;
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, AnAccountGrowsOlder) // some frames are for those who have stayed
{
    std::set<int64_t> registered;
    MessageSubject::singleton().registerListener<CMSG_ATTRIBUTE_INFO>(
        this, [&](auto& m) { registered.insert(m.registerTime); });
    LocalServer own({}, LocalServer::Player::New);
    for (const int daysAway : {0, 6, 1, 30}) {
        sleep(daysAway * 86'400.);
        login(own);
    }
    EXPECT_EQ(registered.size(), 1u);
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, TheChatGoesOnWhereItWasLeft)
{
    std::map<int, std::vector<ChatHistory>> lines; // by channel
    MessageSubject::singleton().registerListener<CMSG_CHAT_HISTORY>(this, [&](auto& m) {
        for (auto line = m.messages.rbegin(); line != m.messages.rend(); ++line)
            lines[line->eChannel].push_back(*line);
    });
    LocalServer own({}, LocalServer::Player::New);
    login(own);
    ask(CMSG_CHAT_SEND{.channel = eCC_World, .content = "Is this my hat?"})(own);
    for (int day = 1; day < 10; ++day) {
        sleep(86'400);
        lines.clear();
        login(own);
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
    const auto& world = lines[eCC_World];
    const auto said = std::ranges::find(world, "Is this my hat?", &ChatHistory::strContent);
    ASSERT_NE(said, world.end());
    ASSERT_NE(said + 1, world.end());
    EXPECT_EQ(int64_t((said + 1)->un64SenderId), 2001) << "the Baron's answer";
    EXPECT_TRUE(std::ranges::is_sorted(world, {}, &ChatHistory::un64Id));
    EXPECT_TRUE(std::ranges::is_sorted(world, {}, &ChatHistory::tSendTime));
    EXPECT_GT(world.back().tSendTime, own.now() - 7 * 86'400) << "the others go on talking";
}

TEST_F(Days, WhatHappenedBeforeThePlayerCameKeepsItsDate)
{
    std::map<std::string, std::set<int64_t>> first; // dates of the oldest, by who tells of it
    const auto hear = [&]<class M>(const char* name, M, auto all, auto time) {
        MessageSubject::singleton().registerListener<M>(this, [=, &first](const M& m) {
            ASSERT_FALSE((m.*all).empty()) << name;
            first[name].insert(std::ranges::min((m.*all) | std::views::transform(time)));
        });
    };
    using Fights = CMSG_SYN_FIGHT_RECORD;
    using Battles = CMSG_SYNC_LEAGUE_BATTLE_RECORD;
    using News = CMSG_LEAGUE_LATEST_RETURN;
    using Changes = CMSG_DOMINION_LATEST_RETURN;
    hear("tower", Fights(), &Fights::records, [](auto& one) { return int64_t(one.time); });
    hear("league's battles", Battles(), &Battles::records, [](auto& one) { return int64_t(one.battleTime); });
    hear("league's news", News(), &News::news, [](auto& one) { return int64_t(one.newsTime); });
    hear("dominion", Changes(), &Changes::entries, [](auto& one) { return one.newsTime; });
    LocalServer own;
    for (const int daysAway : {0, 1, 8}) {
        sleep(daysAway * 86'400.);
        login(own);
        ask(CMSG_FIGHT_RECORD_REQUEST{})(own);
        ask(CMSG_QUERY_LEAGUE_BATTLE_RECORD{})(own);
        ask(CMSG_LEAGUE_LATEST_REQUEST{})(own);
        ask(CMSG_DOMINION_LATEST_REQUEST{.dominionId = 3})(own);
        login(own);
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
    EXPECT_EQ(first.size(), 4u);
    for (const auto& [name, dates] : first)
        EXPECT_EQ(dates.size(), 1u) << name;
}

TEST_F(Days, ALordWhoWasHeldIsHomeWhenThePlayerComesBackLater)
{
    enum { kFree, kHeld };
    int state = kFree;
    MessageSubject::singleton().registerListener<CMSG_LORD_CATCH_BASE_SYN>(
        this, [&](auto& m) { state = m.state; });
    LocalServer own;
    login(own);
    own.obey("/captured");
    for (const auto& [sleepsSec, expected] : {std::pair(600, kHeld), {3 * 86'400, kFree}}) {
        sleep(sleepsSec);
        login(own);
        EXPECT_EQ(state, expected) << sleepsSec;
    }
    MessageSubject::singleton().unregisterListener(this);
    MessageSubject::singleton().setConnection(&server);
}

TEST_F(Days, WhoWasAwayForLongIsWelcome)
{
    int64_t flags = 0;
    MessageSubject::singleton().registerListener<CMSG_EXTRA_ATTRIBUTE_INFO>(
        this, [&](auto& m) { flags = m.extraAttributes.at(23); });
    const struct {
        int days;
        bool first, second; // gifts that wait
    } visits[] = {
        {0, false, false}, {13, false, false}, {14, true, false}, {1, false, false}, {28, true, true}};
    for (const auto& visit : visits) {
        sleep(visit.days * 86'400);
        login(server);
        EXPECT_EQ((flags & 6) == 2, visit.first) << visit.days;
        EXPECT_EQ((flags & 48) == 16, visit.second) << visit.days;
        if (visit.first) ask(CMSG_RECEIVE_OLD_PLAYER_REWARD{})(server);
    }
    MessageSubject::singleton().unregisterListener(this);
}
