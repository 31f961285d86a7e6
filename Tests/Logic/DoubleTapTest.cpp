#include "Logic/Pending.h"
#include "Net/PaidOnce.h"
#include "Net/SentOnce.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Lord/ItemMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Store/VipShopMsg.h"
#include "Tests/World.h"

class DoubleTap : public World {
protected:
    std::string tap(const SentOnce& button, uint16_t dominion)
    {
        button.during(
            [&] { MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{.dominionId = dominion}); });
        return server.sent();
    }
    SentOnce button;
    const std::string seven = "CMSG_DOMINION_DISCARD 7", eight = "CMSG_DOMINION_DISCARD 8";
};

TEST_F(DoubleTap, AsksOnceUntilTheServerSpeaks)
{
    EXPECT_EQ(tap(button, 7), seven);
    EXPECT_EQ(tap(button, 7), "");
    EXPECT_EQ(tap(button, 7), "");
    EXPECT_EQ(tap(SentOnce(), 7), seven); // another button
    run(1);
    server.push(CMSG_KEEP_LIVE_TEST{});
    run();
    EXPECT_EQ(tap(button, 7), seven);
    server.push(CMSG_KEEP_LIVE_TEST{}); // no answer yet
    run(0.1);
    EXPECT_EQ(tap(button, 7), "");
    run(1);
    EXPECT_EQ(tap(button, 7), seven);
    EXPECT_EQ(tap(button, 7), "");
    run(10); // silence
    EXPECT_EQ(tap(button, 7), seven);
}

TEST_F(DoubleTap, SendsWhatHasChanged) // on, off, on
{
    EXPECT_EQ(tap(button, 7), seven);
    EXPECT_EQ(tap(button, 8), eight);
    EXPECT_EQ(tap(button, 7), seven);
}

TEST_F(DoubleTap, WhatCostsSomethingWaitsForItsOwnAnswer)
{
    const auto buy = [&](int good) {
        MessageSubject::singleton().send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = good});
        return !server.sent().empty();
    };
    for (int good = 0; good < 9; ++good)
        server.once<CMSG_VIP_SHOP_BUY_REQUEST>([](auto&) {});
    EXPECT_TRUE(buy(1));
    EXPECT_TRUE(buy(2));
    server.push(CMSG_KEEP_LIVE_TEST{});
    run(4);
    EXPECT_FALSE(buy(1)) << "no answer yet";
    server.push(CMSG_VIP_SHOP_BUY_RETURN{});
    run();
    EXPECT_TRUE(buy(1));
    MessageSubject::singleton().onConnectClose();
    EXPECT_TRUE(buy(1));
    server.push(CMSG_SYSTEM_MESSAGE{}); // why not
    run();
    EXPECT_TRUE(buy(1));
    run(8);
    EXPECT_TRUE(buy(1));
}

TEST_F(DoubleTap, WhatOthersDoAnswersNoPurchase)
{
    const auto use = [&] {
        server.once<CMSG_ITEM_USE>([](auto&) {});
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = 7, .count = 1});
        return !server.sent().empty();
    };
    const auto hear = [&](auto message) {
        server.push(message);
        run(1);
    };
    EXPECT_TRUE(use());
    hear(CMSG_KEEP_LIVE_TEST{});
    hear(CMSG_CHAT_SEND_RETURN{});
    EXPECT_FALSE(use());
    hear(CMSG_ITEM_INFO{}); // what he has left
    EXPECT_TRUE(use());
    hear(CMSG_LEAGUE_ERROR{}); // why not
    EXPECT_TRUE(use());
    PaidOnce::singleton().tripMs = 5000;
    run(12);
    EXPECT_FALSE(use()) << "the connection is slow";
    run(1);
    EXPECT_TRUE(use());
}

TEST_F(DoubleTap, NobodyWaitsForAnAnswerWhileHeIsAway)
{
    int givenUp = 0;
    Pending answer([&] { ++givenUp; });
    answer.begin();
    const auto buy = [&] {
        return MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = 7}), !server.sent().empty();
    };
    server.once<CMSG_ITEM_USE>([](auto&) {});
    EXPECT_TRUE(buy());
    sleep(60);
    SSTimer::singleton().wasAway(60'000);
    run(7);
    EXPECT_EQ(givenUp, 0);
    EXPECT_FALSE(buy());
    run(1);
    EXPECT_EQ(givenUp, 1);
    EXPECT_TRUE(buy());
}

TEST_F(DoubleTap, WhatDidNotGoOutIsNotUnderWay)
{
    server.disConnectAndClearData();
    for (int time = 0; time < 2; ++time)
        button.during([] { EXPECT_FALSE(MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{})); });
}
