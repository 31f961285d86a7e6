#include "Net/SentOnce.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Map/DominionMsg.h"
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

TEST_F(DoubleTap, WhatDidNotGoOutIsNotUnderWay)
{
    server.disConnectAndClearData();
    for (int time = 0; time < 2; ++time)
        button.during([] { EXPECT_FALSE(MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{})); });
}
