#pragma once
#include "LocalServer/Map/Travels.h"
#include "Protocol/Map/BuildupMsg.h"

class Marches;

// Friends gather at a castle, and set off together: those that the player calls, and his troops in a friend's.
class Rallies final {
public:
    explicit Rallies(Marches& marches, LocalServer& server);

    void goOn(); // after a login
    void call(const CMSG_START_BUILDUP& request);
    void join(const CMSG_JOIN_BUILDUP& request);
    void leave(int64_t id); // who has called it calls it off
    void leaveAll();
    void callOff(int64_t target);                        // who waits there for the others goes home
    void follow(int64_t target, uint16_t x, uint16_t y); // it has moved; who is on his way goes on
    void tell() const;

private:
    void gather(March rally, int64_t endSec);
    void await(uint16_t queue);
    void setOff(uint16_t queue, int64_t id);

    Marches& m_marches;
    LocalServer& m_server;
    std::map<uint16_t, Stay>& m_own;
};
