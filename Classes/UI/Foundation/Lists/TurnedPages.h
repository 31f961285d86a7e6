#pragma once
#include "Engine/Core/Single.h"

// How often another tab or letter was chosen, or a row unfolded. It leads elsewhere as a screen does, though none opens.
struct TurnedPages final : Single<TurnedPages> {
    unsigned count = 0;
};
