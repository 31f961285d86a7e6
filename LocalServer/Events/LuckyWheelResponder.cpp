#include "Config/Item.h"
#include "Config/Xml/LuckyWheel.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Events/LuckyWheelMsg.h"

static Prizes takeStages(WheelTurnInfo& own, int wanted) // their bits
{
    Prizes gifts;
    if (const auto* round = Wheel_of_gift_cycleXml::singleton().getHeadByKey(1))
        for (const auto* box : round->getDataArr()) {
            const int bit = 1 << (box->Stage - 1);
            if (!(wanted & bit) || own.openedStages & bit || own.turnedCount < box->StageTimes) continue;
            own.openedStages |= bit;
            append(gifts, box->Reward);
        }
    return gifts;
}

static Responder luckyWheel([](LocalServer& server) {
    auto& turns = server.data<std::map<int32_t, WheelTurnInfo>>("LuckyWheel");
    constexpr int kEvent = 1;
    server.onNewDay([&] {
        for (auto& [wheel, own] : turns)
            own.discountTurnsUsed = own.todayTurns = 0;
    });
    onNewRound(server, kEvent, [&] {
        for (auto& [wheel, own] : turns)
            sendGifts(server, takeStages(own, ~0));
        turns.clear();
    });
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kEvent);
        server.push(CMSG_SYNC_WHEEL_INFO{
            .wheels = {{.beginTime = period.begin, .endTime = period.end, .wheelType = 1, .roundIndex = 1}},
            .turnInfo = turns});
    });
    server.on<CMSG_WHEEL_TURN_REQUEST>([&](auto& request) {
        const auto* round = Wheel_of_gift_cycleXml::singleton().getHeadByKey(1);
        if (!round || !drawPrize(round->Drop)) return;
        const auto cost = request.turns > 1 ? round->CostItem5 : round->CostItem1;
        const auto* wheel = Wheel_of_giftXml::singleton().getCellByKey(request.wheelType);
        constexpr int kFree = 1, kCheaper = 2, kWhole = 10'000;
        const int64_t part =
            wheel && request.turnType == kCheaper ? wheel->DailyDiscountTimes.factor : kWhole;
        if (request.turnType != kFree) addItems(server, cost.id, -int32_t(cost.count * part / kWhole));
        CMSG_WHEEL_TURN_RETURN answer{
            .turns = request.turns, .wheelType = request.wheelType, .turnType = request.turnType};
        for (int i = 0; i < request.turns; ++i) {
            const auto& prize = *drawPrize(round->Drop);
            answer.rewards.push_back({prize.ID, int32_t(prize.Num)});
            addItems(server, prize.ID, int32_t(prize.Num));
        }
        auto& own = turns[request.wheelType];
        own.freeTurnsUsed += request.turnType == 1;
        own.discountTurnsUsed += request.turnType == 2;
        own.todayTurns += request.turns;
        own.turnedCount += request.turns;
        server.push(answer);
    });
    server.on<CMSG_WHEEL_REWARD_REQUEST>([&](auto& request) {
        const Prizes gifts = takeStages(turns[request.wheelType], request.stageBit);
        addAll(server, gifts);
        server.push(CMSG_WHEEL_REWARD_RETURN{
            .stageBit = request.stageBit, .wheelType = request.wheelType, .result = gifts.empty()});
    });
});
