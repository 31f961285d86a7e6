#pragma once
#include "Engine/Core/Single.h"

// How often another tab was chosen. It leads elsewhere as a screen does, though none opens.
struct TurnedPages final : Single<TurnedPages> {
    unsigned count = 0;
};
