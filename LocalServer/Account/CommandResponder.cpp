#include "LocalServer/LocalServer.h"
#include "LocalServer/Paying.h"
#include "Protocol/Account/PMCommandMsg.h"

static Responder command([](LocalServer& server) {
    server.on<CMSG_PM_COMMAND>([&](auto& request) {
        server.obey(request.command);
        s_hasPaid = false; // he has said so
    });
});
