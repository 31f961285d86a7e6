#pragma once
#include "LocalServer/LocalServer.h"

// What is read below a castle, and on the page of its lord.
struct Signature {
    enum Kind : uint8_t { Own, Captured, OfCaptor }; // captured: who holds him, as "ABC,Lord"
    uint8_t kind = Own;
    std::string text = {};
};
Signature signatureOf(LocalServer& server, int64_t player);
