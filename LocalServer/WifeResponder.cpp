#include "LocalServer/LocalServer.h"
#include "Protocol/WifeMsg.h"

static Responder wife([](LocalServer& server) {
    server.on<CMSG_WIFE_CLIENT_OFFSET_TIME_REQUEST>([&](auto& request) {
        const int64_t tomorrow = server.now() + 86400;
        server.push(CMSG_WIFE_CLIENT_OFFSET_TIME_RETURN{
            .timeZone = request.timeZone, .nextScheduleTime = tomorrow, .playGameLock = 1});
    });
});
