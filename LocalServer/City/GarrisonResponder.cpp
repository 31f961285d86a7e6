#include "Base/LookUp.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Map/BuildupMsg.h"
#include "Protocol/Map/DefendArmyMsg.h"
#include "Protocol/Map/DominionMsg.h"
#include "Protocol/Map/MapBattleMsg.h"

// Who defends the player's castle and the fort of the Crooked Spoon, and the dominions of any league: two guests each, and
// his own troops that went there.

namespace {

constexpr int kHeroesThere = 20;

struct SentHome {
    std::map<int64_t, std::vector<int64_t>> guests; // by place: who has gone
};

std::vector<uint64_t> whoComesTo(LocalServer& server, int march, int64_t place)
{
    if (march == kMarchDefendDominion) return companionsOf(server, place); // any league's members
    if (march == kMarchDefendFort && holderOfFort(server, place) == FortHolder::Grapes)
        return {uint64_t(County::kGrumbold.id)};
    if (!isSpoon(server) || (march == kMarchDefendFort && place != kFort)) return {};
    std::vector<uint64_t> all;
    for (const auto* one : {&County::kPike, &County::kNettle})
        if (one->id != place && ownLeague(server).ranks.contains(uint64_t(one->id)))
            all.push_back(uint64_t(one->id));
    return all;
}

std::vector<SLeagueBattlePlayerInfoEx> guestsAt(LocalServer& server, int march, int64_t place)
{
    const auto& gone = server.data<SentHome>("Garrisons").guests;
    std::vector<SLeagueBattlePlayerInfoEx> guests;
    uint16_t queue = 0;
    for (const uint64_t one : whoComesTo(server, march, place)) {
        ++queue;
        const auto left = gone.find(place);
        if (left != gone.end() && std::ranges::count(left->second, int64_t(one))) continue;
        const Person who = findPerson(one);
        const auto castle = uint32_t(who.castle), infantry = 50 * castle, archers = 70 * castle;
        guests.push_back(
            {.playerId = int64_t(one),
             .playerName = who.name,
             .headId = who.head,
             .exValue = queue,
             .armies = {
                 {.heroId = 4,
                  .heroQuality = 3,
                  .heroLevel = castle + 2,
                  .soldierCount = infantry,
                  .soldierId = 1002,
                  .soldierFull = infantry},
                 {.heroId = 2,
                  .heroQuality = 6,
                  .heroLevel = 2 * castle,
                  .soldierCount = archers,
                  .soldierId = 4002,
                  .soldierFull = archers}}});
    }
    return guests;
}

// When those who are still on their way set out; 0 for all others.
std::vector<uint32_t> startTimesOf(
    LocalServer& server, const std::vector<SLeagueBattlePlayerInfoEx>& defenders)
{
    const auto& marches = server.data<Travels>("Travels").marches;
    std::vector<uint32_t> times;
    for (const auto& one : defenders) {
        const auto march = std::ranges::find(marches, one.exValue, &March::queue);
        const bool isOnWay = one.arriveTime && march != marches.end();
        times.push_back(isOnWay ? uint32_t(march->startMs / 1000) : 0);
    }
    return times;
}

} // namespace

std::vector<SLeagueBattlePlayerInfoEx> defendersOf(LocalServer& server, int kind, int64_t place)
{
    auto defenders = guestsAt(server, kind, place);
    const auto& own = server.data<Travels>("Travels");
    const auto add = [&](const March& march, int64_t arriveSec) {
        if (march.kind == kind && march.target == place)
            defenders.push_back(
                {.playerId = server.playerId,
                 .playerName = playerName(server),
                 .headId = uint32_t(playerHead(server)),
                 .exValue = march.queue,
                 .arriveTime = uint32_t(arriveSec),
                 .armies = armiesOf(server, march.troops)});
    };
    for (const auto& [queue, stay] : own.camping)
        add(stay.march, 0);
    for (const March& march : own.marches)
        add(march, march.startMs / 1000 + int64_t(secondsOf(march)));
    return defenders;
}

// The embassy shows how many heroes of others are in the castle.
static Responder embassy([](LocalServer& server) {
    const auto told = std::make_shared<int>(-1); // he is not in the game
    const auto tell = [&server, told] {
        int heroes = 0;
        for (const auto& one : defendersOf(server, kMarchReinforce, server.playerId))
            heroes += int(one.armies.size());
        if (std::exchange(*told, heroes) == heroes) return;
        server.push(CMSG_SYNC_DEFEND_HERO_NUM{.defendHeroCount = uint16_t(heroes)});
        server.push(CMSG_SYNC_DEFEND_VERSION{.version = heroes});
    };
    server.onEnter([=] { *told = -1, tell(); });
    server.onChanged([=] {
        if (*told >= 0) tell();
    });
});

// Who looks at a dominion's defenders asks again when the player's troops have come or gone.
static Responder dominionVersions([](LocalServer& server) {
    server.onChanged([&server, told = std::map<int64_t, int32_t>()]() mutable {
        std::map<int64_t, int32_t> there;
        for (const auto& [queue, stay] : server.data<Travels>("Travels").camping)
            if (stay.march.kind == kMarchDefendDominion) there[stay.march.target] += queue;
        for (const auto* some : {&told, &there})
            for (const auto& [dominion, version] : *some)
                if (lookUp(told, dominion, 0) != lookUp(there, dominion, 0))
                    server.push(CMSG_SYNC_DOMINION_DEFEND_VERSION{
                        .dominionId = int32_t(dominion), .defendVersion = lookUp(there, dominion, 0)});
        told = there;
    });
});

static Responder garrisons([](LocalServer& server) {
    auto& gone = server.today<SentHome>("Garrisons"); // tomorrow they come again
    server.on<CMSG_QUERY_DEFEND_ARMY_INFO>([&](auto& request) {
        CMSG_SYNC_DEFEND_HERO_INFO_NEW reply{
            .targetId = int64_t(request.targetId), .heroCapacity = kHeroesThere};
        reply.defenders = defendersOf(server, kMarchReinforce, reply.targetId);
        for (const auto& one : reply.defenders)
            reply.defendValue += uint32_t(one.armies.size()); // as the embassy's version
        reply.defenderTimes = startTimesOf(server, reply.defenders);
        server.push(reply);
    });
    server.on<CMSG_KICK_DEFEND_ARMY>(
        [&](auto& request) { gone.guests[server.playerId].push_back(request.playerId); });
    server.on<CMSG_QUERY_DOMINION_DEFEND_INFO>([&](auto& request) {
        CMSG_SYNC_DOMINION_DEFEND_INFO_NEW reply{.dominionConfigId = uint32_t(request.dominionId)};
        reply.defenders = defendersOf(server, kMarchDefendDominion, request.dominionId);
        reply.defenderTimes = startTimesOf(server, reply.defenders);
        server.push(reply);
    });
    server.on<CMSG_QUERY_DOMINION_SIMPLE_BATTLE_INFO>([&](auto& request) {
        uint16_t heroes = 0;
        for (const auto& one : defendersOf(server, kMarchDefendDominion, request.dominionId))
            heroes += uint16_t(one.armies.size());
        server.push(CMSG_SYNC_DOMINION_SIMPLE_BATTLE_INFO{
            .dominionId = request.dominionId,
            .defendHeroCount = heroes,
            .defendHeroMax = uint16_t(heroLimitOf(int(request.dominionId), false))});
    });
    server.on<CMSG_KICK_DOMINION_DEFEND_ARMY>(
        [&](auto& request) { gone.guests[request.dominionId].push_back(request.playerId); });
    server.on<CMSG_QUERY_LEAGUEBUILD_DEFEND_INFO>([&](auto& request) {
        CMSG_SYNC_LEAGUEBUILD_DEFEND_INFO reply{.posX = request.posX, .posY = request.posY};
        if (const auto* fort = fortAt(server, request.posX, request.posY))
            reply.defenders = defendersOf(server, kMarchDefendFort, int64_t(fort->id));
        reply.marchStartTimes = startTimesOf(server, reply.defenders);
        server.push(reply);
    });
    server.on<CMSG_KICK_LEAGUE_BUILD_DEFEND_ARMY>(
        [&](auto& request) { gone.guests[kFort].push_back(int64_t(request.playerId)); });
});
