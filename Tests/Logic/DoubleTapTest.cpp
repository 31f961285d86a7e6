#include "Logic/GameReloadManager.h"
#include "Logic/Pending.h"
#include "Net/Taps.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MarchMsg.h"
#include "Protocol/Social/ChatMsg.h"
#include "Protocol/Store/VipShopMsg.h"
#include "Tests/World.h"

class DoubleTap : public World {
protected:
    std::string tap(uint16_t dominion)
    {
        Taps::singleton().during(
            [&] { MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{.dominionId = dominion}); }, this);
        return server.sent();
    }
    const std::string seven = "CMSG_DOMINION_DISCARD 7", eight = "CMSG_DOMINION_DISCARD 8";
};

TEST_F(DoubleTap, AsksOnceUntilItIsAnswered)
{
    EXPECT_EQ(tap(7), seven);
    EXPECT_EQ(tap(7), "");
    server.push(CMSG_CHAT_SEND_RETURN{}); // something else
    EXPECT_EQ(tap(7), "");
    run();
    EXPECT_EQ(tap(7), seven);
}

TEST_F(DoubleTap, SendsWhatHasChanged) // on, off, on
{
    EXPECT_EQ(tap(7), seven);
    EXPECT_EQ(tap(8), eight);
    EXPECT_EQ(tap(7), seven);
}

TEST_F(DoubleTap, WhatCostsSomethingGoesOutOnceWhoeverAsks)
{
    const CMSG_VIP_SHOP_BUY_REQUEST good{.shopId = 1}, other{.shopId = 2};
    const CMSG_START_MARCH march{.marchType = 2, .tileX = 608, .tileY = 620}; // is sealed, each time anew
    const auto isSent = [this](auto request) {
        MessageSubject::singleton().send(request); // from anywhere, and after its tap
        return !server.sent().empty();
    };
    server.delayMs = 14'000;
    EXPECT_TRUE(isSent(good));
    EXPECT_TRUE(isSent(other));
    EXPECT_TRUE(isSent(march));
    run(13);
    EXPECT_FALSE(isSent(good));
    EXPECT_FALSE(isSent(march));
    run(1);
    EXPECT_TRUE(isSent(good));

    server.delayMs = 0;
    run(14);
    server.once<CMSG_VIP_SHOP_BUY_REQUEST>([](auto&) {});
    EXPECT_TRUE(isSent(good));
    run();
    EXPECT_TRUE(isSent(good)) << "it was refused without a word";
}

TEST_F(DoubleTap, NobodyWaitsForAnAnswerWhileHeIsAway)
{
    int givenUp = 0;
    Pending answer([&] { ++givenUp; });
    answer.begin();
    sleep(60);
    SSTimer::singleton().wasAway(60'000);
    run(7);
    EXPECT_EQ(givenUp, 0);
    run(1);
    EXPECT_EQ(givenUp, 1);
}

TEST_F(DoubleTap, ANewGameAwaitsNothingOfTheFormerOne)
{
    Pending answer;
    answer.begin();
    GameReloadManager::singleton().doReloaded();
    EXPECT_TRUE(answer.begin());
    EXPECT_FALSE(answer.begin());
}
