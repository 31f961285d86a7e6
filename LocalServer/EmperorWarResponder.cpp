#include "LocalServer/County.h"
#include "Protocol/EmperorWarMsg.h"

// The emperor's court: the player is the emperor, so he may appoint whom he likes.

namespace {
struct Court {
    std::map<uint32_t, uint32_t> kingdoms{{1, 2}}; // by office
    std::map<uint32_t, uint64_t> people{{2, 1002}};
};
} // namespace

static Responder emperorWar([](LocalServer& server) {
    auto& own = server.data<Court>("EmperorWar");
    server.onEnter([&] {
        server.push(CMSG_WORLD_BATTLEFIELD_SYS_INFO{.playerOfficialId = 1});
    });
    server.on<CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_REQUEST>([&](auto&) {
        CMSG_WORLD_BATTLE_PLAYER_OFFICIAL_RETURN reply;
        reply.playerOfficials.push_back(
            {.officialId = 1,
             .serverId = 1,
             .playerId = uint64_t(server.playerId),
             .headId = 1,
             .playerName = playerName(server)});
        for (const auto& [office, player] : own.people)
            for (const auto* one : County::kAll)
                if (uint64_t(one->id) == player)
                    reply.playerOfficials.push_back(
                        {.officialId = office,
                         .serverId = 1,
                         .playerId = player,
                         .headId = uint8_t(one->head),
                         .playerName = one->name});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_SERVER_OFFICIAL_REQUEST>([&](auto&) {
        CMSG_WORLD_BATTLE_SERVER_OFFICIAL_RETURN reply;
        for (const auto& [office, kingdom] : own.kingdoms)
            reply.serverOfficials.push_back({.officialId = office, .serverId = kingdom});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_OVERLORD_RECORD_REQUEST>([&](auto&) {
        const auto now = uint64_t(server.now());
        constexpr uint64_t kWeek = 604'800;
        server.push(CMSG_WORLD_BATTLE_OVERLORD_RECORD_RETURN{
            .records = {
                {1, 3, 2, now - 3 * kWeek, "Duke Dumpling", "The Soup Lords"},
                {2, 21, 1, now - 2 * kWeek, County::kMarrow.name, County::kSpoons.name},
                {3, 1, 1, now - kWeek, playerName(server), County::kSpoons.name}}});
    });
    server.on<CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_REQUEST>([&](auto& request) {
        std::erase_if(own.people, [&](auto& held) {
            return held.first == request.officialId || held.second == request.playerId;
        });
        if (request.appoint) own.people[request.officialId] = request.playerId;
        server.push(CMSG_WORLD_BATTLE_SET_PLAYER_OFFICIAL_RETURN{
            .result = 0,
            .officialId = request.officialId,
            .playerId = request.playerId,
            .cooldownEnd = request.appoint ? 0 : uint64_t(server.now() + 300)});
    });
    server.on<CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_REQUEST>([&](auto& request) {
        std::erase_if(own.kingdoms, [&](auto& held) {
            return held.first == request.officialId || held.second == request.serverId;
        });
        if (request.appoint) own.kingdoms[request.officialId] = request.serverId;
        server.push(CMSG_WORLD_BATTLE_SET_SERVER_OFFICIAL_RETURN{
            .result = 0, .officialId = request.officialId, .serverId = request.serverId});
    });
    server.on<CMSG_SYNC_FORCE_POWER_INFO_REQUEST>([&](auto&) {
        constexpr uint16_t kAll = 63;
        CMSG_SYNC_FORCE_POWER_INFO_RETURN reply{
            .syncMask = kAll, .nextUpdateTime = uint64_t(server.now() + 600)};
        reply.members.push_back(
            {.playerId = uint64_t(server.playerId),
             .serverId = 1,
             .playerName = playerName(server),
             .power = 120'000,
             .headId = 1,
             .authority = 32});
        for (const auto* one : County::kAll)
            reply.members.push_back(
                {.playerId = uint64_t(one->id),
                 .serverId = 1,
                 .playerName = one->name,
                 .power = uint64_t(one->castle) * 9000,
                 .headId = uint8_t(one->head),
                 .authority = one == &County::kMarrow ? 16u : 0u,
                 .warStateA = uint16_t(one->castle > 6)});
        server.push(reply);
    });
    server.on<CMSG_WORLD_BATTLE_SET_POWER_REQUEST>([&](auto& request) {
        server.push(CMSG_WORLD_BATTLE_SET_POWER_RETURN{
            .result = 0,
            .playerId = request.playerId,
            .authority = request.authority,
            .groupId = request.groupId});
    });
});
