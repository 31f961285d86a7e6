#include "Config/Xml/Accumulation.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/Events/AccumulationMsg.h"

static Responder accumulation([](LocalServer& server) {
    auto& taken = server.data<std::map<int32_t, int32_t>>("Accumulation"); // bits by type
    constexpr int kEvent = 637;
    onNewRound(server, kEvent, [&] { taken.clear(); });
    server.onEnter([&] {
        const EventPeriod saving = periodOf(server, kEvent);
        CMSG_ACCUMULATION_INFO info{
            .rechargeRewardMask = taken[1],
            .rechargeBeginTime = saving.begin,
            .rechargeEndTime = saving.end,
            .consumptionRewardMask = taken[2],
            .consumptionBeginTime = saving.begin,
            .consumptionEndTime = saving.end};
        if (!server.isNewPlayer) info.rechargeGiftIds = {3011, 3021}, info.consumedGold = 320;
        server.push(info);
    });
    server.on<CMSG_RECEIVE_ACCUMULATION_REWARD_REQUEST>([&](auto& request) {
        taken[request.activityType] |= 1 << (request.boxIndex - 1);
        for (const auto* event : Fixed_accumulation_rewardXml::singleton().getDataArr())
            if (event->TypeID == request.activityType)
                if (const auto* box = event->getCellByKey(request.boxIndex)) addAll(server, box->Reward);
        server.push(CMSG_RECEIVE_ACCUMULATION_REWARD_RETURN{
            .activityType = request.activityType, .boxIndex = request.boxIndex});
    });
});
