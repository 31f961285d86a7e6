#pragma once
#include "LocalServer/LocalServer.h"
#include "LocalServer/Map/Raids.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/MarchMsg.h"

// Sends the player's troops over the map, and tells him where they are. It says yes to each march; what they find is
// gathered, defended, or beaten if they are strong enough. All that it knows is kept by the server, so anybody may make one
// for a moment. They go on while the player is away: at his next login he hears it all at once.
class Marches final {
public:
    explicit Marches(LocalServer& server) : m_server(server), m_own(server.data<Travels>("Travels")) {}

    void goOn();                             // after a login
    void leave(March march, int fights = 1); // from the castle, with soldiers that are no longer there
    bool isOut(int64_t id) { return find(id) != m_own.marches.end(); }
    void callBack(int64_t id);
    void callAllBack();                         // who works, camps or waits outside, too
    void changeMap(bool toWar);                 // the castle has; carts and scouts of the kingdom go on there
    void callHelpBack();                        // from friends, dominions and rallies of the league
    void callBackFrom(int kind, int64_t place); // that they defend, by the kind of march that leads there
    void speedUp(int64_t id, int percent);      // what is left of the way takes less
    void endStay(uint16_t queue);
    void sendHome(uint16_t queue); // from where it stays, or on its way there
    void changePace();             // of those who gather: a bonus has begun or ended
    void regainAttacks();          // on holy places
    void defend(const CMSG_START_DEFEND& request);
    void trade(int64_t player, const std::vector<NumberValue>& goods); // the cart comes back empty
    void rally(const CMSG_START_BUILDUP& request);
    void join(const CMSG_JOIN_BUILDUP& request); // a friend's rally
    void leaveRally(int64_t id);
    void callOffRallies(int64_t target); // who waits there for the others goes home

    void tell() const;               // of all that are on their way
    void tellIn(uint32_t map) const; // of those that are seen there
    void tellCamps() const;
    void tellArmy(int64_t id) const; // of a march, or of who works or camps at a place
    void tellQueue(uint16_t queue) const;

private:
    std::vector<March>::iterator find(int64_t id) { return std::ranges::find(m_own.marches, id, &March::id); }
    uint16_t freeQueue() const;
    std::pair<uint16_t, uint16_t> placeOf(int64_t target) const; // 0: nobody knows it
    void takeAlong(March& march);                                // as many of its soldiers as are at home
    void start(March march);
    void await(const March& march);
    void arrive(int64_t id, int64_t startMs);
    void stay(const March& march);
    void awaitEndOfDigging(uint16_t queue); // if it is in the league's mine
    void goHome(March march, uint16_t x, uint16_t y);
    void comeHome(const March& march);
    // What happens then, perhaps long ago.
    void at(int64_t dueMs, std::function<void(Marches& then)> what) const;
    int64_t nowMs() const { return m_dueMs ? m_dueMs : m_server.now() * 1000; }
    void gather(const March& march);
    int64_t secondsToGather(const March& march) const; // as much as it can carry
    void goOnGathering(uint16_t queue);
    void harvest(const Stay& stay); // of a field that is left
    void putUp(const March& march);
    void takeDown(const March& march);
    void awaitEndOfPlacements();
    bool removePlacement(int64_t id); // false: there was none
    void drive(const March& march);
    void fight(const March& march);
    void endFight(const March& march);
    void hunt(const March& march);              // a monster, or invaders
    void raid(const March& march);              // a castle
    void besiege(const March& march);           // a dominion
    March leaveFallen(March march, Raid& raid); // the survivors go home
    void beatMonster(const March& march);
    void chaseOff(int64_t visitor);                        // others come soon
    void reportHunt(const March& march, const Raid& hunt); // with what a beaten monster leaves
    void hurtGuardian(const March& march);
    void hurtBoss(const March& march);
    void hurtHolyGuard(const March& march);
    void restHolyGuards();
    void payAttack(int64_t count = 1);               // below 0: it is given back
    void earnVigour(const March& march, int fights); // as much as they cost; below 0: it is spent
    void payBack(const March& march);                // what it cost: it has not fought
    void loot(const std::vector<int32_t>& items);
    void awaitEndOfFight(const March& march);
    void gatherFor(March rally, int64_t endSec);
    void awaitRally(uint16_t queue);
    void endRally(uint16_t queue, int64_t id); // those who came go

    void tell(const March& march) const;
    void tellWhoIsOut() const;
    void tellRallies() const;

    LocalServer& m_server;
    Travels& m_own;
    int64_t m_dueMs = 0; // when what happens now was due; 0: the player asks for it
};
