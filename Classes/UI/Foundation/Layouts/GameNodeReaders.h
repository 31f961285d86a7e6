#pragma once
#include "Engine/Core/Single.h"

// How the game's layouts differ from the engine's: plain nodes are widgets, so they can be touched and laid out; every
// button grows while it is pressed; what is left of 3D scenes is an empty node. Made before the first layout is read.
class GameNodeReaders final : public Single<GameNodeReaders> {
public:
    void init();
};
