#pragma once
#include "LocalServer/County.h"
#include "LocalServer/Map/Travels.h"

// An attack on a castle, a dominion or a monster. The stronger side wins, and the stronger the other one is, the more
// fall.
struct Raid {
    struct Troop {
        SMarchArmyInfo army;
        int64_t wounded = 0, dead = 0;
    };
    struct Side {
        std::vector<Troop> troops;
        int64_t soldiers = 0, wounded = 0, dead = 0;
        double strength = 0;
    };
    struct Friend { // fights beside the player: in a rally, or at his castle
        int64_t id = 0;
        std::string name;
        uint32_t head = 0;
        Side troops;
    };
    Side ours, theirs;
    std::vector<QueueHeroInfo> survivors; // of ours, by hero
    int64_t food = 0, sec = 0;            // that they bring; when
    std::vector<int32_t> loot;            // items that they bring
    std::vector<Friend> friends = {};
    int64_t trapped = 0; // of theirs, before anybody fought
    bool isWon() const { return ours.strength >= theirs.strength; }
};
Raid raidOf(LocalServer& server, const March& march, const std::vector<SMarchArmyInfo>& garrison);
// On monsters and invaders: who has the power that he was advised to have wins, and none of his is hurt.
Raid huntOf(LocalServer& server, const March& march);
// On a guardian, whose life falls, in parts of 10'000: he hurts nobody.
Raid blowOn(LocalServer& server, const March& march, uint32_t before, uint32_t after);

Raid::Side sideOf(const std::vector<SMarchArmyInfo>& armies);
void beat(Raid::Side& side, double share);
double fallenShare(double own, double enemy); // of a side so strong, in a fight with such an enemy

// What waits there, as scouts see it: the higher the castle, the more.
std::vector<SMarchArmyInfo> garrisonOf(int castle);
std::vector<SMarchArmyInfo> garrisonOf(
    LocalServer& server, const County::Resident& who); // fewer for an hour after a fight
void sendToBed(LocalServer& server, const County::Resident& who, const Raid& raid);
std::vector<SMarchArmyInfo> guardsOf(LocalServer& server, int dominion); // fewer, if no league holds it
// As the lists of rallies count it: soldiers, and who leads them.
double strengthOf(const SMarchArmyInfo& army);
double strengthOf(const Raid::Side& side); // without bonuses and friends
// Of all who were beaten in the fight: as many as the strength of his troops is worth.
int64_t beatenBy(const Raid& raid, const Raid::Friend& one);
int64_t beatenByFriends(const Raid& raid);
int64_t storesOf(LocalServer& server, const County::Resident& who); // food: who was robbed has less for a day
int64_t rob(LocalServer& server, const County::Resident& who, int64_t most);
