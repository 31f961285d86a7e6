#pragma once
#include "LocalServer/Map/Travels.h"

class Marches;

// The player's troops that stay where they have gone: in the fields, at friends' and in tents, until he or the clock calls
// them home.
class Camps final {
public:
    explicit Camps(Marches& marches, LocalServer& server);

    void goOn(); // after a login
    void gather(const March& march);
    void stay(const March& march);
    void end(uint16_t queue);
    void endAll();
    void changePace(); // of those who gather: a bonus has begun or ended
    void tell() const;

private:
    int64_t secondsToGather(const March& march) const; // as much as it can carry
    void awaitHarvest(uint16_t queue);
    void awaitEndOfDigging(uint16_t queue); // if it is in the league's mine
    void harvest(const Stay& stay);         // of a field that is left

    Marches& m_marches;
    LocalServer& m_server;
    std::map<uint16_t, Stay>&m_gathering, &m_camping;
};
