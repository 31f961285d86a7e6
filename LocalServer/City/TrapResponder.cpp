#include "Config/Building.h"
#include "LocalServer/City/Wall.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Paying.h"
#include "Protocol/City/TrapMsg.h"

#include <cmath>

namespace {
struct Traps {
    std::map<uint32_t, int32_t> own = {{1, 20}};
    int32_t trapId = 0, count = 0; // being made
    int64_t endSec = 0;

    static Traps ofNewPlayer() { return {.own = {}}; }
};
} // namespace

static void tellTraps(LocalServer& server)
{
    const auto& own = server.data<Traps>("Trap");
    CMSG_TRAP_CONSTRUCTOR_INFO info{
        .buildingId = own.trapId,
        .secondsLeft = int32_t(std::max<int64_t>(0, own.count ? own.endSec - server.now() : 0)),
        .buildingCount = own.count};
    for (const auto& [id, count] : own.own)
        info.traps[id] = count;
    server.push(info);
}

std::vector<SprungTrap> springTraps(LocalServer& server, int64_t attackers)
{
    std::vector<SprungTrap> sprung;
    for (auto& [id, count] : server.data<Traps>("Trap").own) {
        const auto* row = CTrapConfigManager::singleton().getTrap(int(id));
        const int64_t catches = row ? std::max(1, row->level) : 1; // each of them
        const auto snap = int32_t(std::min<int64_t>(count, attackers / catches));
        if (snap < 1) continue;
        attackers -= snap * catches;
        count -= (snap + 1) / 2;
        sprung.push_back({int32_t(id), (snap + 1) / 2, count, snap * catches});
    }
    if (!sprung.empty()) tellTraps(server);
    return sprung;
}

static Responder trap([](LocalServer& server) {
    auto& own = server.data<Traps>("Trap");
    const auto tell = [&] { tellTraps(server); };
    const auto collect = [&, tell] {
        const CMSG_TRAP_BUILD_END_TIP made{.trapId = own.trapId, .count = own.count};
        own.own[uint32_t(own.trapId)] += own.count;
        own.trapId = own.count = 0;
        tell();
        server.push(made);
    };
    const auto giveHalfBack = [&](int32_t trapId, int32_t count) {
        if (const auto* row = CTrapConfigManager::singleton().getTrap(trapId))
            for (const auto& [resource, amount] : row->cost)
                server.earn(resource, int64_t(amount) * count / 2);
    };
    server.onEnter(tell);
    server.on<CMSG_TRAP_BUILD>([&, tell, collect](auto& request) {
        const auto* row = CTrapConfigManager::singleton().getTrap(request.trapId);
        const bool forGold = request.payment == 2, isBusy = own.count && own.endSec > server.now();
        if (!row || request.count < 1 || (isBusy && !forGold)) return;
        constexpr int kTrapSpeed = 113;
        const auto seconds =
            shortened(server, int64_t(std::ceil(row->time * float(request.count))), kTrapSpeed);
        std::vector<NumberValue> costs;
        for (const auto& [resource, amount] : row->cost)
            costs.push_back({resource, amount * request.count});
        if (forGold || request.useItems) coverCosts(server, costs, request.items);
        for (const auto& [resource, amount] : costs)
            server.earn(resource, -amount);
        if (forGold) {
            payForTime(server, seconds);
            own.own[uint32_t(request.trapId)] += request.count;
            tell();
            server.push(CMSG_TRAP_BUILD_END_TIP{.trapId = request.trapId, .count = request.count});
            return;
        }
        if (own.count) collect(); // those who are done make room
        own.trapId = request.trapId, own.count = request.count, own.endSec = server.endOfWork(seconds);
        tell();
    });
    server.on<CMSG_TRAP_BUILD_END>([&, collect](auto&) {
        if (!own.count || !server.hasEnded(own.endSec)) return;
        collect();
        server.push(CMSG_TRAP_BUILD_END_RETURN{});
    });
    server.on<CMSG_TRAP_BUILD_CANCEL>([&, tell, collect, giveHalfBack](auto&) {
        if (own.count && own.endSec <= server.now()) collect(); // he was a moment too late
        giveHalfBack(own.trapId, own.count);
        own.trapId = own.count = 0;
        tell();
        server.push(CMSG_TRAP_BUILD_CANCEL_RETURN{});
    });
    server.on<CMSG_TRAP_GOLD_ACCELERATE>([&, tell](auto&) {
        payForTime(server, own.endSec - server.now());
        own.endSec = server.now();
        tell();
    });
    server.on<CMSG_TRAP_ITEM_ACCELERATE>([&, tell](auto& request) {
        if (own.count) useOnWork(server, own.endSec, request.itemId, request.count);
        tell();
        server.push(CMSG_TRAP_ITEM_ACCELERATE_RETURN{});
    });
    server.on<CMSG_TRAP_DESTROY>([&, tell, giveHalfBack](auto& request) {
        int32_t& left = own.own[uint32_t(request.trapId)];
        const int32_t gone = std::clamp(request.count, 0, left);
        s_hasPaid = true;
        left -= gone;
        giveHalfBack(request.trapId, gone);
        tell();
        server.push(CMSG_TRAP_DESTROY_RETURN{.trapId = request.trapId, .count = gone});
    });
});
