#include "Base/DateTime.h"
#include "Config/Xml/WishMaster.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/WishMasterMsg.h"

static int soldiersForAWish(LocalServer& server) // today; each day of a new player takes more
{
    constexpr int kFirstDays = 661;
    const auto* rules = WishXml::singleton().getCellByKey(1);
    const auto day = size_t(server.now() / kDaySec - periodOf(server, kFirstDays).begin / kDaySec);
    return rules && day < rules->Progress.size() ? rules->Progress[day] : 0;
}

static Responder wishMaster([](LocalServer& server) {
    auto& own = server.data<CMSG_SYNC_WISHMASTER_INFO>("WishMaster");
    const auto listen = [&] { // to those who were trained today
        own.wishCount = !own.rewardBeginTime && own.taskProgress >= soldiersForAWish(server);
        server.push(own);
    };
    server.onNewDay([&] {
        own.taskProgress = 0;
        if (!own.rewardBeginTime) own.offeredRewards.clear();
    });
    server.onEnter(listen);
    server.reached = [&, listen, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        constexpr int kTraining = 127;
        if (type != kTraining) return;
        own.taskProgress += value;
        listen();
    };
    server.on<CMSG_WIPE_WISHMASTER_REQUEST>([&](auto&) {
        if (!own.offeredRewards.empty()) return server.push(CMSG_WIPE_WISHMASTER_RETURN{});
        own.offeredRewards = {{10009, 2},  {10102, 5}, {10001, 20}, {10101, 10},
                              {10002, 20}, {10501, 3}, {10007, 1}};
        if (const auto* row = WishXml::singleton().getCellByKey(1)) addAll(server, row->reward);
        server.push(CMSG_WIPE_WISHMASTER_RETURN{.result = 1, .offeredRewards = own.offeredRewards});
    });
    server.on<CMSG_CHOOSE_WISHMASTER_REWARD_REQUEST>([&](auto& request) {
        const auto& wishes = request.chosenIndexes;
        const bool isWrapped = own.rewardBeginTime > server.now(); // until then he may think again
        if (!(own.wishCount || isWrapped) || wishes.size() != 1 || wishes[0] >= own.offeredRewards.size())
            return server.push(CMSG_CHOOSE_WISHMASTER_REWARD_RETURN{});
        own.chosenRewards = {own.offeredRewards[wishes[0]]};
        own.rewardBeginTime = (server.now() / kDaySec + 1) * kDaySec;
        own.wishCount = 0;
        server.push(CMSG_CHOOSE_WISHMASTER_REWARD_RETURN{.result = 1, .chosenRewards = own.chosenRewards});
    });
    server.on<CMSG_GET_WISHMASTER_REWARD_REQUEST>([&, listen](auto&) {
        if (!own.rewardBeginTime || own.rewardBeginTime > server.now())
            return server.push(CMSG_GET_WISHMASTER_REWARD_RETURN{});
        addAll(server, own.chosenRewards);
        own = {.taskProgress = own.taskProgress};
        server.push(CMSG_GET_WISHMASTER_REWARD_RETURN{.result = 1});
        listen(); // he may wish again
    });
    server.onCommand("wish", "what the player has wished for is there", [&](std::istream&) {
        if (own.rewardBeginTime) own.rewardBeginTime = server.now() - 1;
        server.push(own);
    });
});
