#include "LocalServer/City/City.h"
#include "LocalServer/Events/Counts.h"
#include "Protocol/City/BankMsg.h"

namespace {
struct Investment {
    int32_t gold = 0, rate = 0; // percent
    uint8_t plan = 0;
    int16_t bankLevel = 1;
    int64_t endSec = 0;
};
} // namespace

static Responder bank([](LocalServer& server) {
    auto& own = server.data<Investment>("Bank");
    server.onEnter([&] {
        server.push(CMSG_INVEST_INFO{
            .goldAmount = own.gold,
            .planIndex = own.plan,
            .investEndTime = own.endSec,
            .bankLevel = own.bankLevel});
    });
    server.on<CMSG_INVEST_REQUEST>([&](auto& request) {
        const int level = levelOf(cityOf(server), 10);
        const BankFunction* row = CBuildingFunctionConfig::singleton().getBankFunction(10, level);
        if (!row || request.planIndex >= row->trade_interest.size()) return;
        if (own.gold || request.goldAmount < 1 || server.has(kAttrGold) < request.goldAmount) return;
        const TradeInterest& plan = row->trade_interest[request.planIndex];
        own = {
            request.goldAmount, plan.firstRate + plan.secondRate, request.planIndex, int16_t(level),
            server.endOfWork(plan.term)};
        server.earn(kAttrGold, -own.gold);
        countSpentGold(server, -own.gold); // it is still his
        server.push(
            CMSG_INVEST_RETURN{.goldAmount = own.gold, .planIndex = own.plan, .investEndTime = own.endSec});
    });
    const auto giveBack = [&](int32_t gold) {
        server.earn(kAttrGold, gold);
        own = {};
        return gold;
    };
    server.on<CMSG_INVEST_CANCEL_REQUEST>([&, giveBack](auto&) {
        if (own.gold) server.push(CMSG_INVEST_CANCEL_RETURN{.goldReturned = giveBack(own.gold)});
    });
    server.on<CMSG_INVEST_EARN_REQUEST>([&, giveBack](auto&) {
        if (!own.gold || !server.hasEnded(own.endSec)) return;
        const int64_t interest = int64_t(own.gold) * own.rate / 100;
        server.push(CMSG_INVEST_EARN_RETURN{.goldEarned = giveBack(own.gold + int32_t(interest))});
    });
});
