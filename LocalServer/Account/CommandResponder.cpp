#include "LocalServer/LocalServer.h"
#include "LocalServer/Paying.h"
#include "Protocol/Account/PMCommandMsg.h"

static Responder command([](LocalServer& server) {
    server.on<CMSG_PM_COMMAND>([&](auto& request) {
        server.obey(request.command);
        s_hasPaid = false; // he has said so
    });
    server.onCommand("pass SECONDS", "that much time passes at once", [&](std::istream& words) {
        int64_t seconds = 0;
        words >> seconds;
        server.pass(std::max<int64_t>(0, seconds));
    });
});
