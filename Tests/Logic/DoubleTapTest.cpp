#include "Logic/GameReloadManager.h"
#include "Logic/Pending.h"
#include "Net/PaidOnce.h"
#include "Net/Taps.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Account/SystemMsg.h"
#include "Protocol/Family/ChildMsg.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/Lord/ItemMsg.h"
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
    void askForEcho()
    {
        MessageSubject::singleton().send(
            CMSG_KEEP_LIVE_TEST{.clientTimeMs = uint64_t(SSTimer::getTimeCountMS())});
        run();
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

TEST_F(DoubleTap, WhatCostsSomethingWaitsForItsOwnAnswer)
{
    const auto buy = [&](int good) {
        MessageSubject::singleton().send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = good});
        run(0.2); // an echo
        return server.sent().find("CMSG_VIP_SHOP_BUY_REQUEST") != std::string::npos;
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
    EXPECT_FALSE(buy(1));
    askForEcho();
    EXPECT_TRUE(buy(1)) << "refused without a word";
}

TEST_F(DoubleTap, AnArmySetsOffOnceThoughItsOrderIsSealed)
{
    const auto march = [&](uint16_t x) {
        server.once<CMSG_START_MARCH>([](auto&) {});
        MessageSubject::singleton().send(CMSG_START_MARCH{.marchType = 2, .tileX = x, .tileY = 620});
        run(0.2);
        return server.sent().find("CMSG_START_MARCH") != std::string::npos;
    };
    EXPECT_TRUE(march(608));
    EXPECT_FALSE(march(608)) << "no answer yet";
    EXPECT_TRUE(march(609));
    server.push(CMSG_NOTIFY_OWNER_MARCH{});
    run();
    EXPECT_TRUE(march(608));
}

TEST_F(DoubleTap, WhatOthersDoAnswersNoPurchase)
{
    const auto use = [&] {
        server.once<CMSG_ITEM_USE>([](auto&) {});
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = 7, .count = 1});
        run(0.2); // an echo
        return server.sent().find("CMSG_ITEM_USE") != std::string::npos;
    };
    const auto hear = [&](auto message) {
        server.push(message);
        run(1);
    };
    EXPECT_TRUE(use());
    hear(CMSG_KEEP_LIVE_TEST{});
    hear(CMSG_CHAT_SEND_RETURN{});
    hear(CMSG_SYN_ATTRIBUTE_CHANGE{}); // a field was harvested
    EXPECT_FALSE(use());
    hear(CMSG_ITEM_INFO{}); // what he has left
    EXPECT_TRUE(use());
    hear(CMSG_LEAGUE_ERROR{}); // why not
    EXPECT_TRUE(use());
    hear(CMSG_WIFE_CHILD_MARRY_ERROR_RETURN{});
    EXPECT_TRUE(use());
    hear(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 1});
    EXPECT_TRUE(use());
}

TEST_F(DoubleTap, AConnectionThatStandsStillSellsNothingTwice)
{
    server.once<CMSG_VIP_SHOP_BUY_REQUEST>([this](auto&) { server.push(CMSG_VIP_SHOP_BUY_RETURN{}); });
    server.delayMs = 14'000;
    size_t sold = 0;
    for (int second = 0; second < 13; ++second, run(1)) {
        Taps::singleton().during(
            [] { MessageSubject::singleton().send(CMSG_VIP_SHOP_BUY_REQUEST{.shopId = 1}); });
        sold += !server.sent().empty();
    }
    EXPECT_EQ(sold, 1u);
}

TEST_F(DoubleTap, NobodyWaitsForAnAnswerWhileHeIsAway)
{
    int givenUp = 0;
    Pending answer([&] { ++givenUp; });
    answer.begin();
    const auto buy = [&] {
        MessageSubject::singleton().send(CMSG_ITEM_USE{.itemId = 7});
        while (const auto message = server.PickMsg())
            MessageSubject::singleton().onMessage(*message);
        return server.sent().find("CMSG_ITEM_USE") != std::string::npos;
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
}

TEST_F(DoubleTap, ANewGameAwaitsNothingOfTheFormerOne)
{
    Pending answer;
    answer.begin();
    GameReloadManager::singleton().doReloaded();
    EXPECT_TRUE(answer.begin());
    EXPECT_FALSE(answer.begin());
}

TEST_F(DoubleTap, WhatDidNotGoOutIsNotUnderWay)
{
    server.disConnectAndClearData();
    for (int time = 0; time < 2; ++time)
        Taps::singleton().during(
            [] { EXPECT_FALSE(MessageSubject::singleton().send(CMSG_DOMINION_DISCARD{})); });
}
