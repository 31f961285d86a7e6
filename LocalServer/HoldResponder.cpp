#include "Config/Item.h"
#include "LocalServer/Bag.h"
#include "Protocol/BuildingMsg.h"

namespace {
struct Holds {
    int64_t taxSec = 0, eventSec = 0;
    std::map<int16_t, int16_t> events = {{100, 1}, {101, 1}}, answered;
    std::map<int32_t, int32_t> waiting = {{3, 2400}, {10001, 2}};
};
} // namespace

static Responder hold([](LocalServer& server) {
    auto& own = server.data<Holds>("Hold");
    const auto tell = [&] {
        CMSG_CPART_BUILD_DATA_INFO info{
            .lastTaxTime = own.taxSec, .lastEventTime = own.eventSec, .usedCapacity = 0, .capacity = 10'000};
        for (const auto& [position, event] : own.events)
            info.events[position] = event;
        for (const auto& [position, event] : own.answered)
            info.answeredEvents[position] = event;
        for (const auto& [id, amount] : own.waiting)
            info.rewards[id] = amount;
        server.push(info);
    };
    server.onEnter([&, tell] {
        if (!own.taxSec) own.taxSec = own.eventSec = server.now() - 3600;
        tell();
    });
    server.on<CMSG_CPART_BUILD_REFRESH_TAX_REQUEST>([&, tell](auto&) {
        own.eventSec = server.now();
        own.answered.clear();
        tell();
    });
    server.on<CMSG_CPART_BUILD_TAX_REQUEST>([&, tell](auto&) {
        CMSG_CPART_BUILD_TAX_RETURN answer;
        for (const auto& [id, amount] : own.waiting) {
            const bool isItem = ItemConfig::singleton().getItemInofByID(id);
            (isItem ? answer.items : answer.resources).push_back({id, amount});
            isItem ? addItems(server, id, amount) : server.earn(id, amount);
        }
        own.waiting.clear();
        own.taxSec = server.now();
        server.push(answer);
        tell();
    });
    server.on<CMSG_CPART_BUILD_EVENT_REQUEST>([&](auto& request) {
        own.answered[request.position] = own.events[request.position];
        CMSG_CPART_BUILD_EVENT_RETURN answer;
        for (const auto& [position, event] : own.answered)
            answer.answeredEvents[position] = event;
        if (!request.wrongAnswer) {
            answer.rewards.push_back({10001, 1});
            addItems(server, 10001, 1);
        }
        server.push(answer);
    });
    server.on<CMSG_CPART_BUILD_TOOL_REQUEST>(
        [&](auto& request) { server.push(CMSG_CPART_BUILD_TOOL_RETURN{.tool = request.tool}); });
});
