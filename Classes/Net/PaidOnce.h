#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <optional>
#include <string>
#include <utility>
#include <vector>

class CMsg;

// What costs something goes out once: whoever asks for the same again, from another screen or the same one opened anew,
// waits for the answer to the first. A refusal or a new connection ends the wait, too. After a long silence the server is
// asked for an echo: what comes before it is the answer, else the second request goes out then. So a connection that
// stood still sells nothing twice.
class PaidOnce final : public Single<PaidOnce> {
public:
    bool isAwaited(const unsigned char* frame, int length); // else it is from now on
    bool isAnyAwaited() const;                              // a silent server isn't waited for
    void failed(const unsigned char* frame, int length);    // it did not go out
    void answered(const CMsg& message);
    void forget() { m_sent.clear(); }
    void lineBroke();
    std::vector<std::string> takeLost() { return std::exchange(m_lost, {}); } // orders without an answer
    int64_t tripMs = 0;     // of the last echo: who is slow isn't silent
    int64_t echoMs = 0;     // the time that it bears: what was sent before it is answered
    int64_t changedMs = -1; // when the last one went out, or was answered

private:
    struct Sent {
        std::string wish, frame;          // what is meant, and how it is sent
        unsigned request = 0, answer = 0; // 0: what he has left
        int64_t sinceMs = 0;
        std::optional<int64_t> echoMs = {}; // the time that the echo bears; it is asked for again
    };
    void sendAgain(); // what the last echo has not answered
    std::vector<Sent> m_sent;
    std::vector<std::string> m_lost;
};
