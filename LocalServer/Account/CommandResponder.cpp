#include "LocalServer/LocalServer.h"
#include "LocalServer/Paying.h"
#include "Protocol/Account/PMCommandMsg.h"
#include "Protocol/Account/SystemMsg.h"

#include <limits>

static Responder command([](LocalServer& server) {
    server.on<CMSG_PM_COMMAND>([&](auto& request) {
        server.obey(request.command);
        s_hasPaid = false; // he has said so
    });
    server.onCommand("pass SECONDS", "that much time passes at once", [&](std::istream& words) {
        int64_t seconds = 0;
        words >> seconds;
        server.pass(std::max<int64_t>(0, seconds));
        constexpr uint64_t kNoTrip = std::numeric_limits<int64_t>::max(); // it has not been asked for
        server.push(CMSG_SYN_SERVER_TIME{.clientTimeMs = kNoTrip, .serverTime = server.now()});
    });
});
