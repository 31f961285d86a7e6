#include "LocalServer/Account/Renumber.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Account/AttributeMsg.h"
#include "Protocol/Account/LoginMsg.h"
#include "Protocol/Account/SystemMsg.h"

// What a client needs to go on, after a login of either kind. The token brings it back after a lost connection.
static void tellUser(LocalServer& server)
{
    enum { kLeagueWar = 1, kEmperorsWar }; // games from version 1 on know them
    server.push(CMSG_SYN_VERSION_CONTROL{.versionTable = {{kLeagueWar, 1}, {kEmperorsWar, 1}}});
    server.enter();
    server.push(CMSG_USERINFO_RETURN{.reConnectToken = "local"});
}

static Responder login([](LocalServer& server) {
    // A new day may begin before he says who he is.
    if (const int64_t last = server.data<Account>("Account").now) server.playerId = last;
    server.on<CMSG_LOGIN_DISTRIBUTUON_REQUEST>(
        [&](auto&) { server.push(CMSG_LOGIN_DISTRIBUTUON_RETURN{.distributionInfo = "CountryCode=GB"}); });
    server.on<CMSG_LOGIN>([&](auto& request) { // this program is the game server, too
        server.push(CMSG_LOGIN_RETURN{
            .playerId = request.playerId,
            .gameServerHost = server.host,
            .gameServerPort = server.port,
            .loginToken = "local",
            .result = 1,
            .serverId = request.serverId > serverNextDoor(server) && request.serverId > homeServer(server)
                ? request.serverId // far away everything is as here
                : homeServer(server),
        });
    });
    server.on<CMSG_ENTER_GAME_REQUEST>([&](auto& request) {
        server.playerId = int64_t(request.playerId);
        ++server.data<int64_t>("Starts"); // of the game: a quick login is none
        auto& [now, former] = server.data<Account>("Account");
        if (now) former = now;
        now = server.playerId;
        server.push(CMSG_ENTER_GAME_RETURN{.result = 1});
    });
    server.on<CMSG_USERINFO_REQUEST>([&](auto& request) {
        server.language = request.language;
        tellUser(server);
    });
    server.on<CMSG_QUICK_LOGIN_REQUEST>([&](auto&) {
        server.push(CMSG_QUICK_LOGIN_RETURN{.result = 1});
        tellUser(server);
    });
    server.on<CMSG_KEEPLIVE>([](auto&) {});
    server.on<CMSG_KEEP_LIVE_TEST>([&](auto& request) { server.push(request); });
    server.on<CMSG_SYN_SERVER_TIME>([&](auto& request) {
        server.push(CMSG_SYN_SERVER_TIME{.clientTimeMs = request.clientTimeMs, .serverTime = server.now()});
    });
});
