#pragma once
#include "Engine/Core/Single.h"

#include <cstdint>
#include <string>
#include <vector>

// What costs something goes out once: whoever asks for the same again, from another screen or the same one opened anew,
// waits for the answer to the first. A refusal, a new connection or a long silence ends the wait, too.
class PaidOnce final : public Single<PaidOnce> {
public:
    bool isAwaited(const unsigned char* frame, int length); // else it is from now on
    void failed(const unsigned char* frame, int length);    // it did not go out
    void answered(unsigned message);
    void forget() { m_sent.clear(); }
    int64_t tripMs = 0; // of the last echo: who is slow isn't silent

private:
    struct Sent {
        std::string frame;
        unsigned answer = 0; // 0: what he has left
        int64_t sinceMs = 0;
    };
    std::vector<Sent> m_sent;
};
