#pragma once
#include "LocalServer/LocalServer.h"

#include <optional>

// Makes the server refuse, stall, hang up or speak first, for tests from outside. Each line counts once, in place of the
// usual answer; several for one request follow each other:
//
//     CMSG_LOGIN: CMSG_LOGIN_RETURN 1001 "" 0 "" 3      refused
//     CMSG_ENTER_GAME_REQUEST:                          no answer at all
//     CMSG_USERINFO_REQUEST: wait 5; usual              five seconds late
//     CMSG_KEEP_LIVE_TEST: usual; cut                   then the connection breaks
//     at 20: CMSG_SERVER_MAINTAIN; cut                  seconds after a client has connected
//
// And two that always count:
//
//     refuse every 2                                    each second request, as refusals.txt says
//     late 4                                            all that it sends, by so many seconds
//
// A script of the game says such a line at any time: "server /script CMSG_LOGIN: cut".
class Script {
public:
    explicit Script(LocalServer& server);
    bool load(const std::string& text, std::string& problem); // false: a line can't be understood
    void clientCame();
    void update();         // what is due
    bool wantsCut() const; // and hears nothing more

private:
    struct Step {
        enum Kind { Say, Usual, Wait, Cut } kind = Say;
        std::string frame = {};
        int seconds = 0;
    };
    using Steps = std::vector<Step>;
    void run(const Steps& steps, const char* request);

    LocalServer& m_server;
    std::vector<std::pair<int, Steps>> m_timed; // seconds after the client has come
    std::optional<int64_t> m_cameMs, m_cutMs;
};
