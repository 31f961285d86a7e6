#include "LocalServer/Map/Defence.h"

#include "LocalServer/City/Barracks.h"
#include "LocalServer/City/City.h"

static std::vector<Raid::Friend> guestsOf(LocalServer& server)
{
    std::vector<Raid::Friend> guests;
    for (const auto& one : defendersOf(server, kMarchReinforce, server.playerId))
        if (!one.arriveTime) guests.push_back({one.playerId, one.playerName, one.headId, sideOf(one.armies)});
    return guests;
}

double mostDefenders(LocalServer& server)
{
    const auto& soldiers = server.data<Soldiers>("Soldier");
    double strength = 0;
    const auto add = [&](int32_t soldier, int64_t count) {
        strength +=
            strengthOf(SMarchArmyInfo{.soldierCount = uint32_t(count), .soldierId = uint32_t(soldier)});
    };
    for (const auto& [soldier, count] : soldiers.own)
        add(soldier, count);
    for (const auto& [type, count] : soldiers.away)
        add(soldierOf(server, type), count);
    for (const auto& guest : guestsOf(server))
        strength += guest.troops.strength;
    return strength;
}

Defence defendCastle(LocalServer& server, const std::vector<SMarchArmyInfo>& attackers)
{
    constexpr double kByAWholeWall = 0.5; // that its defenders are stronger
    Defence fight{.raid = {sideOf(garrisonAtHome(server)), sideOf(attackers)}};
    Raid& raid = fight.raid;
    raid.friends = guestsOf(server);
    fight.traps = springTraps(server, raid.theirs.soldiers);
    for (const SprungTrap& trap : fight.traps)
        raid.trapped += trap.caught;
    const double left = 1 - double(raid.trapped) / double(std::max<int64_t>(1, raid.theirs.soldiers));
    for (const auto& guest : raid.friends)
        raid.ours.strength += guest.troops.strength;
    raid.ours.strength *= 1 + kByAWholeWall * wallOf(server);
    raid.theirs.strength *= left;

    const double share = fallenShare(raid.ours.strength, raid.theirs.strength);
    for (auto& troop : raid.ours.troops) {
        const auto fallen = int64_t(troop.army.soldierCount * share);
        const Fallen lost = carryHome(server, int32_t(troop.army.soldierId) / 1000, fallen);
        troop.wounded = lost.wounded, troop.dead = lost.dead;
        raid.ours.wounded += troop.wounded, raid.ours.dead += troop.dead;
    }
    for (auto& guest : raid.friends)
        beat(guest.troops, share);
    beat(raid.theirs, 1 - left * (1 - fallenShare(raid.theirs.strength, raid.ours.strength)));
    return fight;
}
