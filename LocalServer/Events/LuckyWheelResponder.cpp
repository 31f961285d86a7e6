#include "Config/Item.h"
#include "Config/Xml/LuckyWheel.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Events/LuckyWheelMsg.h"

#include <optional>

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

// What a turn takes. The first ones are free, some of each day cheaper; the client says which it is. None: he has no such.
using TurnCost = Wheel_of_gift_cycleXml::CITEMCOST;
static std::optional<TurnCost> costOf(const CMSG_WHEEL_TURN_REQUEST& request, const WheelTurnInfo& own)
{
    enum { kFree = 1, kCheaper = 2 };
    constexpr int kOne = 1, kMany = 5, kWhole = 10'000;
    const auto* round = Wheel_of_gift_cycleXml::singleton().getHeadByKey(1);
    const auto* wheel = Wheel_of_giftXml::singleton().getCellByKey(request.wheelType);
    if (!round || !wheel || own.todayTurns + int64_t(request.turns) > round->DailyLimit) return {};
    if (request.turns == kMany) return round->CostItem5;
    if (request.turns != kOne) return {};
    TurnCost cost = round->CostItem1;
    const auto& cheaper = wheel->DailyDiscountTimes;
    if (request.turnType == kFree) {
        if (own.freeTurnsUsed >= wheel->FreeTimes) return {};
        cost.count = 0;
    } else if (request.turnType == kCheaper) {
        if (own.discountTurnsUsed >= cheaper.times) return {};
        cost.count = decltype(cost.count)(int64_t(cost.count) * cheaper.factor / kWhole);
    }
    return cost;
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
        const auto cost = costOf(request, lookUp(turns, request.wheelType, {}));
        if (!round || !drawPrize(round->Drop) || !cost || !spendItems(server, cost->id, cost->count)) return;
        CMSG_WHEEL_TURN_RETURN answer{
            .turns = request.turns, .wheelType = request.wheelType, .turnType = request.turnType};
        for (int i = 0; i < request.turns; ++i) {
            const auto& prize = *drawPrize(round->Drop);
            answer.rewards.push_back({prize.ID, int32_t(prize.Num)});
            addItems(server, prize.ID, int32_t(prize.Num));
        }
        auto& own = turns[request.wheelType];
        own.freeTurnsUsed += request.turns == 1 && request.turnType == 1;
        own.discountTurnsUsed += request.turns == 1 && request.turnType == 2;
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
