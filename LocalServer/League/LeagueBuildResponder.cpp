#include "Config/Xml/League.h"
#include "LocalServer/League/Empire.h"
#include "LocalServer/League/Leagues.h"
#include "Protocol/League/LeagueBuildMsg.h"
#include "Protocol/Map/MapMsg.h"

// What the league has put on the map: it grows while one looks at it.

namespace {

constexpr uint64_t kValueRate = 100'000'000; // ten a second
constexpr uint64_t kFirstId = 64001;

SLeagueBuildSynInfoBase describe(LocalServer& server, const LeagueForts& all, const LeagueFort& fort)
{
    const auto* row = Alliance_territoryXml::singleton().getCellByKey(fort.territoryId);
    const auto most = uint32_t(row ? row->building_value_max : 10'000);
    const int64_t passedSec = fort.sinceSec ? server.now() - fort.sinceSec : 0;
    const auto value = uint32_t(std::min<int64_t>(most, fort.value + passedSec * 10));
    SLeagueBuildSynInfoBase building{
        .buildingId = fort.id,
        .ownerLeagueId = ownLeague(server).id,
        .territoryId = fort.territoryId,
        .posX = fort.x,
        .posY = fort.y,
        .buildingValue = value,
        .valueRate = value < most ? kValueRate : 0,
        .buildState = uint8_t(value < most ? 1 : 3),
        .stateTime = uint64_t(server.now()),
        .leagueShortName = ownLeague(server).shortName};
    for (const auto& [resource, amount] : all.stored)
        if (row && row->building_type == 4) building.storedAmount += uint64_t(amount);
    if (row && row->building_type == 2) building.storedAmount = 50'000'00;
    return building;
}

} // namespace

void tellForts(LocalServer& server)
{
    const auto& all = server.data<LeagueForts>("LeagueForts");
    CMSG_LEAGUEBUILD_SYNC map{.serverId = 1};
    for (const LeagueFort& fort : all.forts)
        map.buildings.push_back(describe(server, all, fort));
    server.push(map);
}

static Responder leagueBuildings([](LocalServer& server) {
    auto& all = server.data<LeagueForts>("LeagueForts");
    server.onNewDay([&] { all.storedToday = 0; });
    const auto tell = [&] {
        CMSG_SELF_LEAGUEBUILD_SYNC own;
        for (const LeagueFort& fort : all.forts)
            own.buildings.push_back(describe(server, all, fort));
        server.push(own);
    };
    server.onEnter(tell);
    onNewLeague(
        server,
        [&] { all = isSpoon(server) && !server.isNewPlayer ? LeagueForts() : LeagueForts::ofNewPlayer(); },
        tell);
    server.on<CMSG_LEAGUE_BUILDING_OPERAT_REQUEST>([&](auto& request) {
        constexpr int kBuild = 1;
        CMSG_LEAGUE_BUILDING_OPERAT_RETURN reply{.operation = request.operation, .result = 1};
        reply.building.territoryId = request.territoryId;
        if (request.operation == kBuild) {
            const uint64_t id = all.forts.empty() ? kFirstId : all.forts.back().id + 1;
            all.forts.push_back({id, request.territoryId, request.posX, request.posY, 100, server.now()});
            reply.building = describe(server, all, all.forts.back());
            server.push(reply);
            return tellForts(server);
        }
        for (const LeagueFort& fort : all.forts)
            if (fort.territoryId == request.territoryId)
                server.push(CMSG_OBJECT_LEAVE_SCENE{.objectId = int64_t(fort.id), .serverId = 1});
        std::erase_if(all.forts, [&](const auto& fort) { return fort.territoryId == request.territoryId; });
        server.push(reply);
    });
    server.on<CMSG_LEAGUE_BUILDING_DETAIL_REQUEST>([&](auto& request) {
        for (const LeagueFort& fort : all.forts) {
            if (fort.territoryId != request.territoryId) continue;
            const auto building = describe(server, all, fort);
            server.push(CMSG_LEAGUE_BUILDING_DETAIL_RETURN{
                .territoryId = fort.territoryId,
                .buildingValue = building.buildingValue,
                .valueRate = building.valueRate,
                .stateTime = building.stateTime,
                .buildState = building.buildState,
                .storedAmount = building.storedAmount,
                .secondAmount = uint64_t(all.storedToday),
                .queueList =
                    {{.playerId = 1005,
                      .marchQueueId = 1,
                      .headId = 19,
                      .playerName = "Old Pike",
                      .leagueShortName = "SPN",
                      .armies =
                          {{.heroId = 4,
                            .heroQuality = 3,
                            .heroLevel = 9,
                            .soldierCount = 420,
                            .soldierId = 1002,
                            .soldierFull = 500}}}},
                .defendingSoldiers = 420});
        }
    });
    const auto tellStore = [&] {
        CMSG_STOREHOUSE_INFO_RETURN reply{.storehouseValue = uint64_t(all.storedToday)};
        for (const auto& [resource, amount] : all.stored)
            reply.contents.push_back({resource, amount});
        server.push(reply);
    };
    server.on<CMSG_STOREHOUSE_INFO_REQUEST>([=](auto&) { tellStore(); });
    server.on<CMSG_STORE_RESOURCE_REQUEST>([&, tellStore](auto& request) {
        for (const auto& one : request.resources) {
            all.stored[int32_t(one.id)] += one.value;
            all.storedToday += one.value;
            server.earn(int(one.id), -one.value);
        }
        server.push(CMSG_STORE_RESOURCE_RETURN{.result = 1});
        tellStore();
    });
    server.on<CMSG_GET_LEAGUEBUILD_RESOURCE_REQUEST>([&, tellStore](auto& request) {
        for (const auto& one : request.resources) {
            const int64_t taken = std::min<int64_t>(one.value, all.stored[int32_t(one.id)]);
            all.stored[int32_t(one.id)] -= taken;
            server.earn(int(one.id), taken);
        }
        tellStore();
    });
    server.on<CMSG_LEAGUE_BUILD_COLLECT_TIME_REQUEST>([&](auto&) {
        server.push(
            CMSG_LEAGUE_BUILD_COLLECT_TIME_RETURN{.endTime = uint64_t(server.now() + 600), .duration = 600});
    });
    server.on<CMSG_QUERY_lEAGUE_BUILD_DESTORY_INFO>([&](auto& request) {
        server.push(CMSG_SYNC_lEAGUE_BUILD_DESTORY_INFO{
            .posX = request.posX,
            .posY = request.posY,
            .endTime = uint64_t(server.now() + 900),
            .valueLeft = 3'000,
            .fullValue = 10'000});
    });
});
