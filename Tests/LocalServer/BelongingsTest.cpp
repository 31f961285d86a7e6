// What a player has earned, paid or sent out stays his, whatever begins or ends meanwhile.
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/City/BuildingMsg.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/City/SoldierMsg.h"
#include "Protocol/City/TrapMsg.h"
#include "Protocol/Events/AnniversaryMsg.h"
#include "Protocol/Events/NoviceRechargeMsg.h"
#include "Protocol/Family/WifeMsg.h"
#include "Protocol/League/LeagueGiftMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Lord/LordEquipMsg.h"
#include "Protocol/Social/MailMsg.h"
#include "Protocol/Social/RedEnvelopesMsg.h"
#include "Protocol/Tasks/QuestMsg.h"
#include "Tests/LocalServer/LeagueAtHome.h"

namespace {
constexpr int kGold = 1;

class Belongings : public LeagueAtHome {
protected:
    Belongings()
    {
        MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(this, [this](const auto& m) {
            for (const MailInfo& mail : m.mails)
                if (!mail.accessory.empty()) letters.push_back(mail.id);
        });
    }
    ~Belongings() override { MessageSubject::singleton().unregisterListener(this); }
    std::vector<int64_t> letters; // with gifts
};
} // namespace

TEST_F(Belongings, BoxesThatADayHasFilledComeByMail)
{
    constexpr int kCake = 10502;
    const std::pair<const char*, std::function<void()>> cases[] = {
        {"nothing", [] {}},
        {"tasks", [this] { server.didToday(4, 100), server.didToday(3, 100); }},
        {"a donation",
         [this] { send(CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST{.donateType = 2, .donateTimes = 5}); }},
        {"cakes for the picture",
         [this] { addItems(server, kCake, 5), send(CMSG_ANNIVERSARY_DONATE_REQUEST{.donateCount = 5}); }},
        {"a wife's favour", [this] { send(CMSG_WIFE_DINING_ROOM_NUM_REQUEST{.wifeId = 1, .count = 5}); }},
    };
    enter();
    for (const auto& [name, work] : cases) {
        work();
        letters.clear();
        server.obey("/midnight");
        run(1);
        EXPECT_EQ(letters.size(), size_t(name != cases[0].first)) << name;
    }
}

TEST_F(Belongings, WhatNobodyTakesOutOfARedEnvelopeComesBack)
{
    constexpr int kTake = 5;
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"its time is over", [this] { sleep(86'400); }},
        {"he leaves the league", [this] { send(CMSG_EXIT_LEAGUE{}); }}};
    for (const auto& [name, end] : ends) {
        const int64_t before = server.has(kGold);
        send(CMSG_SEND_LUCKY_GIFT_REQUEST{.channel = 2, .totalCount = 5, .totalGold = 100}, 60);
        letters.clear();
        end();
        send(CMSG_LUCKY_GIFT_END_TIME_REQUEST{}, 1);
        for (const int64_t letter : std::vector(letters))
            send(CMSG_MAILBOX_MAIL_OPERATION{.mailIds = {{letter}}, .operation = kTake});
        EXPECT_EQ(server.has(kGold), before - 2 * 20) << name << ": two have taken their shares";
    }
}

TEST_F(Belongings, GiftsOfALeagueWaitForWhoLeavesItButDoNotComeAgain)
{
    size_t gifts = 0;
    MessageSubject::singleton().registerListener<CMSG_SYS_LEAGUE_GIFT_INFO>(
        this, [&](const auto& m) { gifts = m.gifts.size(); });
    const auto goTo = [&](uint64_t league) {
        send(CMSG_EXIT_LEAGUE{});
        if (league) send(CMSG_HANDLE_INVITE_ENTER_LEAGUE{.leagueId = league, .accept = 1});
        send(CMSG_RECEIVE_LEAGUE_GIFT_REQUEST{}, 1); // there is no such
        return gifts;
    };
    EXPECT_EQ(goTo(0), 0u);
    EXPECT_EQ(goTo(503), 3u);
    send(CMSG_RECEIVE_ALL_LEAGUE_GIFT_REQUEST{});
    EXPECT_EQ(goTo(501), 0u);
}

TEST_F(Belongings, WhoLeavesALeagueGetsWhatItHadReachedWithHim)
{
    server.obey("/event 638 now");   // the holy places
    server.obey("/event 630 after"); // the common tasks: rewards are given
    run(1);
    letters.clear();
    send(CMSG_EXIT_LEAGUE{}, 1);
    send(CMSG_KEEP_LIVE_TEST{}, 1);
    EXPECT_EQ(letters.size(), 1u) << "with what both events bring";
}

TEST_F(Belongings, EachDayThatANoviceHasPaidForBringsItsReward)
{
    constexpr int kTakenDays = 75;
    int64_t taken = 0;
    MessageSubject::singleton().registerListener<CMSG_SYN_EXTRA_ATTRIBUTE_CHANGE>(this, [&](const auto& m) {
        if (m.extraAttributeNumber == kTakenDays) taken = m.value;
    });
    LocalServer own({}, LocalServer::Player::New);
    auto& messages = MessageSubject::singleton();
    messages.setConnection(&own);
    for (int day = 0; day < 3; ++day, sleep(86'400)) {
        own.enter();
        own.obey("/paid 3011");
    }
    for (int time = 0; time < 4; ++time)
        messages.send(CMSG_RECEIVE_RECHARG_REWARD{});
    while (const auto message = own.PickMsg())
        messages.onMessage(*message);
    messages.setConnection(&server);
    EXPECT_EQ(taken, 3);
}

TEST_F(Belongings, WhoPaysTwiceBecauseTheStoreIsSlowGetsBoth)
{
    int leftBehind = 0; // letters
    MessageSubject::singleton().registerListener<CMSG_MAILBOX_MAIL>(&leftBehind, [&](const auto& m) {
        for (const MailInfo& mail : m.mails)
            leftBehind += mail.content.find(R"("type":2})") != std::string::npos;
    });
    enter();
    for (const char* daysToCome : {"/paid 3111", "/paid 3211", "/paid 3221"}) {
        for (const int expected : {0, 1}) {
            leftBehind = 0;
            server.obey(daysToCome);
            run(1);
            EXPECT_EQ(leftBehind, expected) << daysToCome;
        }
    }
    MessageSubject::singleton().unregisterListener(&leftBehind);
}

TEST_F(Belongings, TimeIsNotTakenOffWhatIsDone)
{
    constexpr int kHourglass = 10101, kPiece = 102;
    const auto works = [&](auto begin, auto speed) {
        send(begin, 30 * 86'400);
        const int64_t before = has(kHourglass);
        send(speed);
        EXPECT_EQ(has(kHourglass), before) << begin.id;
    };
    CMSG_SOLDIER_NORMAL_CURE_REQUEST cure;
    cure.soldiers = {{1, 60}};
    works(
        CMSG_SOLDIER_NORMAL_PRODUCE_REQUEST{.soldierType = 1, .count = 10},
        CMSG_SOLDIER_ITEM_SPEED_PRODUCE_REQUEST{.soldierType = 1, .itemId = kHourglass, .itemCount = 1});
    works(cure, CMSG_SOLDIER_ITEM_SPEED_CURE_REQUEST{.itemId = kHourglass, .itemCount = 1});
    works(
        CMSG_TRAP_BUILD{.payment = 1, .trapId = 1, .count = 5},
        CMSG_TRAP_ITEM_ACCELERATE{.itemId = kHourglass, .count = 1});
    works(
        CMSG_SCIENCE_NORMAL_STUDY_REQUEST{.scienceId = 101},
        CMSG_SCIENCE_ITEM_SPEED{.itemId = kHourglass, .count = 1});
    works(
        CMSG_BUILDING_OPERAT_REQUEST{.operation = 8, .position = 2},
        CMSG_BUILDING_OPERAT_REQUEST{
            .operation = 17, .position = 2, .kindOrItem = kHourglass, .itemCount = 1});
    works(
        CMSG_LORD_EQUIP_NORMAL_MERGE{.configId = kPiece},
        CMSG_LORD_EQUIP_ITEM_SPEED_MERGE{.itemId = kHourglass, .count = 1});
}

TEST_F(Belongings, TheLastStageOfGrowingStaysDoneAfterALogin)
{
    constexpr int kOfHeroes = 11; // the only stage of its kind
    PowerTasksClassData stage;
    MessageSubject::singleton().registerListener<CMSG_POWER_TASKS_RETURN>(this, [&](const auto& m) {
        stage = *std::ranges::find(m.powerTasks, kOfHeroes, &PowerTasksClassData::powerTaskId);
    });
    for (const int done : {0, 1}) {
        enter();
        EXPECT_EQ(stage.state, done);
        ASSERT_EQ(stage.subTasks.size(), 1u);
        EXPECT_EQ(stage.subTasks[0].state, done) << "its reward is not offered again";
        send(CMSG_POWER_TASK_REWARD_REQUEST{.powerTaskId = kOfHeroes, .subTaskIds = {{1}}, .claimAll = 1});
    }
}

TEST_F(Belongings, NobodyPaysForTheNameThatHisLeagueHas)
{
    server.earn(kGold, 10'000);
    const int64_t before = server.has(kGold);
    const auto& own = ownLeague(server);
    send(CMSG_MODIFY_LEAGUE_STRING_VALUE{.attrType = ELeagueAttrType::LeagueName, .stringValue = own.name});
    send(CMSG_MODIFY_LEAGUE_STRING_VALUE{
        .attrType = ELeagueAttrType::ShortName, .stringValue = own.shortName});
    EXPECT_EQ(server.has(kGold), before);
    send(CMSG_MODIFY_LEAGUE_STRING_VALUE{
        .attrType = ELeagueAttrType::LeagueName, .stringValue = "The Straight Spoon"});
    EXPECT_LT(server.has(kGold), before);
}

TEST_F(Belongings, ALetterWithGiftsNeverTakesTheNumberOfOneThatMadeRoom)
{
    constexpr int kItem = 2, kSack = 10001, kFull = 30;
    const auto receive = [&](bool hasGift) {
        letters.clear();
        const auto gifts =
            hasGift ? std::vector<MailAccessory>{{kItem, kSack, 1}} : std::vector<MailAccessory>{};
        report(server, 101, "{}", gifts);
        run();
    };
    for (int i = 0; i < kFull; ++i)
        receive(true);
    const int64_t last = letters.at(0);
    receive(false);
    receive(true);
    EXPECT_GT(letters.at(0), last + 1);
}
