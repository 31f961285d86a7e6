#pragma once
#include "Engine/Core/Signal.h"
#include "Engine/Core/Single.h"

// Tells of each request that goes out, by its id.
struct SentRequests final : Single<SentRequests> {
    Signal<unsigned> sent;
};
