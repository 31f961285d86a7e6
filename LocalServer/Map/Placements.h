#pragma once
#include "LocalServer/Map/Travels.h"

class Marches;

// What the player's troops put up on the map, until its time is over or somebody takes it down.
class Placements final {
public:
    explicit Placements(const Marches& marches, LocalServer& server);

    void goOn(); // after a login
    void putUp(const March& march);
    void takeDown(const March& march);

private:
    bool remove(int64_t id); // false: there was none

    const Marches& m_marches;
    LocalServer& m_server;
    Travels& m_own;
};
