#include "Config/Global.h"
#include "Config/Xml/Castle.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/City/PatrolMsg.h"

namespace {
struct Patrol {
    int16_t level = 0;
    int64_t endSec = 0; // 0: nobody is out
    std::map<int32_t, int64_t> soldiers;
};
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
    const auto comeHome = [&] {
        for (const auto& [id, count] : own.soldiers)
            muster(server, id / 1000, count);
        own = {};
    };
    const auto finish = [&, tell, comeHome] {
        constexpr int kFromThePatrol = 53;
        std::vector<NumberValue> gifts;
        if (const auto* row = Patrol_rewardXml::singleton().getCellByKey(own.level))
            for (const auto& [item, count] : row->patrol_reward)
                gifts.push_back({int32_t(item), int32_t(count)});
        sendGifts(server, gifts, kFromThePatrol);
        comeHome();
        tell();
    };
    server.onEnter([&, tell, finish] { own.endSec&& own.endSec <= server.now() ? finish() : tell(); });
    server.on<CMSG_PATROL_REQUEST>([&, finish](auto& request) {
        constexpr int kWall = 2;
        if (own.endSec && own.endSec <= server.now()) finish();
        if (!own.endSec) { // else he has asked twice
            own = {
                .level = int16_t(levelOf(cityOf(server), kWall)),
                .endSec = server.endOfWork(CGlobalConfig::singleton().PatrolTime.Time)};
            const auto& home = server.data<Soldiers>("Soldier").own;
            for (const auto& [id, count] : request.soldiers) {
                const int64_t there = lookUp(home, soldierOf(server, id / 1000), int64_t(0));
                own.soldiers[id] = std::clamp<int64_t>(count, 0, there);
                muster(server, id / 1000, -own.soldiers[id]);
            }
        }
        CMSG_PATROL_RETURN reply{.result = 1};
        fill(reply, own);
        server.push(reply);
    });
    server.on<CMSG_CANCEL_PATROL_REQUEST>([&, finish, comeHome](auto&) {
        own.endSec&& own.endSec <= server.now() ? finish() : comeHome();
        server.push(CMSG_CANCEL_PATROL_RETURN{.result = 1});
    });
    server.on<CMSG_PATROL_END>([&, finish](auto&) {
        if (own.endSec && server.hasEnded(own.endSec)) finish();
    });
});
