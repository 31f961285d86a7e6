#include "Base/DateTime.h"
#include "Config/Xml/WishMaster.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/WishMasterMsg.h"

static constexpr int kSoldiers = 100; // of the workshop: enough for a wish on any day

static Responder wishMaster([](LocalServer& server) {
    auto& own = server.data<CMSG_SYNC_WISHMASTER_INFO>("WishMaster");
    server.onNewDay([&] {
        if (!own.rewardBeginTime) own.offeredRewards.clear();
    });
    server.onEnter([&] {
        if (own.offeredRewards.empty()) own.taskProgress = kSoldiers, own.wishCount = 1;
        server.push(own);
    });
    server.on<CMSG_WIPE_WISHMASTER_REQUEST>([&](auto&) {
        own.offeredRewards = {{10009, 2},  {10102, 5}, {10001, 20}, {10101, 10},
                              {10002, 20}, {10501, 3}, {10007, 1}};
        if (const auto* row = WishXml::singleton().getCellByKey(1)) addAll(server, row->reward);
        server.push(CMSG_WIPE_WISHMASTER_RETURN{.result = 1, .offeredRewards = own.offeredRewards});
    });
    server.on<CMSG_CHOOSE_WISHMASTER_REWARD_REQUEST>([&](auto& request) {
        own.chosenRewards.clear();
        for (const uint8_t gift : request.chosenIndexes)
            if (gift < own.offeredRewards.size()) own.chosenRewards.push_back(own.offeredRewards[gift]);
        own.rewardBeginTime = (server.now() / kDaySec + 1) * kDaySec;
        own.wishCount = 0;
        server.push(CMSG_CHOOSE_WISHMASTER_REWARD_RETURN{.result = 1, .chosenRewards = own.chosenRewards});
    });
    server.on<CMSG_GET_WISHMASTER_REWARD_REQUEST>([&](auto&) {
        addAll(server, own.chosenRewards);
        own = {.taskProgress = kSoldiers, .wishCount = 1};
        server.push(CMSG_GET_WISHMASTER_REWARD_RETURN{.result = 1});
        server.push(own); // he can wish again
    });
    server.onCommand("wish", [&](std::istream&) { // what was chosen is there already
        if (own.rewardBeginTime) own.rewardBeginTime = server.now() - 1;
        server.push(own);
    });
});
