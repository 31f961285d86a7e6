#include "LocalServer/Map/Migration.h"

#include "Config/Global.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"

// Two tickets take a castle to another kingdom, once a day. What it can't carry stays behind, as the player was told.

static constexpr int kTickets = 2, kMovedSince = 85; // the latter is an extra attribute

static bool payTickets(LocalServer& server)
{
    const auto* good =
        CItemShopConfig::singleton().getItemShopCfgInfoByID(CGlobalConfig::singleton().ServerMigrate.ShopId);
    return good && spendItems(server, good->valueType, kTickets);
}

static bool mayMove(LocalServer& server)
{
    const int64_t readySec =
        server.data<Kingdom>("Kingdom").movedSec + CGlobalConfig::singleton().Migrate.MigrateTimeCD;
    return int64_t(ownLeague(server).leader) != server.playerId && readySec <= server.now() &&
        armiesOut(server.data<Travels>("Travels")).empty();
}

void migrate(LocalServer& server)
{
    if (!mayMove(server) || !payTickets(server))
        return server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 1});
    for (const auto& [resource, most] : CGlobalConfig::singleton().MoveServer.ResLimit)
        server.earn(int(resource), std::min<int64_t>(0, most - server.has(int(resource))));
    auto& kingdom = server.data<Kingdom>("Kingdom");
    kingdom.number = serverNextDoor(server);
    std::swap(kingdom.name, kingdom.nameNextDoor);
    std::swap(kingdom.banner, kingdom.bannerNextDoor);
    server.setExtra(kMovedSince, kingdom.movedSec = server.now());
    server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 0}); // the game logs in there
}

static Responder migration([](LocalServer& server) {
    server.on<CMSG_MIGRATE_COST_REQUEST>([&](auto&) {
        server.push(CMSG_MIGRATE_COST_RETURN{
            .migrateCost = kTickets,
            .migrateRank = 10,
            .migratePower = server.has(12),
            .migrateTime = server.data<Kingdom>("Kingdom").movedSec});
    });
});
