#include "LocalServer/LocalServer.h"
#include "Protocol/City/PatrolMsg.h"

namespace {
struct Patrol {
    int16_t level = 0;
    int64_t endSec = 0; // 0: nobody is out
    std::map<int32_t, int64_t> soldiers;
};
constexpr int kWallLevel = 5; // of a new city
} // namespace

static void fill(auto& message, const Patrol& patrol)
{
    message.level = patrol.level;
    message.endTime = patrol.endSec;
    for (const auto& [id, count] : patrol.soldiers)
        message.soldiers[id] = count;
}

static Responder patrol([](LocalServer& server) {
    auto& own = server.data<Patrol>("Patrol");
    const auto tell = [&] {
        CMSG_SYNC_PATROL_INFO info;
        fill(info, own);
        server.push(info);
    };
    server.onEnter([&, tell] {
        if (own.endSec && own.endSec < server.now()) own = {};
        tell();
    });
    server.on<CMSG_PATROL_REQUEST>([&](auto& request) {
        own = {.level = kWallLevel, .endSec = server.endOfWork()};
        for (const auto& [id, count] : request.soldiers)
            own.soldiers[id] = count;
        CMSG_PATROL_RETURN reply{.result = 1};
        fill(reply, own);
        server.push(reply);
    });
    server.on<CMSG_CANCEL_PATROL_REQUEST>([&](auto&) {
        own = {};
        server.push(CMSG_CANCEL_PATROL_RETURN{.result = 1});
    });
    server.on<CMSG_PATROL_END>([&, tell](auto&) {
        own = {};
        tell();
    });
});
