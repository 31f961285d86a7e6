#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

// What a button sends when it is tapped: once. A second tap before the server has said anything sends none of it again,
// unless the server stays silent for long; nor does a finger that trembles. One of these for each button.
class SentOnce {
public:
    bool during(const std::function<void()>& tap) const; // whether something went out

    // For `MessageSubject`.
    static bool isRepeated(const unsigned char* frame, int length);
    static void failed(); // the last one did not go out
    static std::vector<std::string>
    takeUnheard(); // what the last tap sent, if the server has been silent since
    static void serverSpoke() { ++s_answers; }
    static unsigned timesSpoken() { return s_answers; }

private:
    struct Tap {
        std::vector<std::string> frames;
        int64_t sentMs = 0;
        unsigned answers = 0; // that had come by then
    };
    struct Running {
        const std::vector<std::string> before; // what is still without an answer
        std::vector<std::string> frames = {};
        bool hasSent = false;
    };
    std::shared_ptr<Tap> m_last = std::make_shared<Tap>();
    static inline unsigned s_answers = 0;
    static inline Running* s_running = nullptr;
    static inline std::shared_ptr<const Tap> s_latest; // of all buttons
};
