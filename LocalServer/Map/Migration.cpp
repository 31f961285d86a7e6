#include "LocalServer/Map/Migration.h"

#include "Base/DateTime.h"
#include "Config/Global.h"
#include "Config/Shop.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Account/ServerNameMsg.h"
#include "Protocol/Events/SpecialEventMsg.h"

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
        mapOfCastle(server) == homeServer(server) && armiesOut(server.data<Travels>("Travels")).empty();
}

static void leaveBehind(LocalServer& server) // what is too much for a cart, in the order of the letter
{
    constexpr int kLetter = 66;
    std::string amounts;
    bool isAny = false;
    for (const auto& [resource, most] : CGlobalConfig::singleton().MoveServer.ResLimit) {
        const int64_t rest = std::max<int64_t>(0, server.has(int(resource)) - most);
        server.earn(int(resource), -rest);
        amounts += (amounts.empty() ? "" : ",") + std::to_string(rest);
        isAny = isAny || rest;
    }
    if (isAny) sendWord(server, kLetter, amounts);
}

void migrate(LocalServer& server)
{
    if (!mayMove(server) || !payTickets(server))
        return server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 1});
    leaveBehind(server);
    auto& kingdom = server.data<Kingdom>("Kingdom");
    kingdom.number = serverNextDoor(server);
    std::swap(kingdom.name, kingdom.nameNextDoor);
    std::swap(kingdom.banner, kingdom.bannerNextDoor);
    server.setExtra(kMovedSince, kingdom.movedSec = server.now());
    server.push(CMSG_PLAYER_MIGRATE_RESULT{.migrateResult = 0}); // the game logs in there
}

void onMigration(LocalServer& server, std::function<void(std::function<void(uint32_t&)>)> change)
{
    const auto exchange = [](uint32_t& kingdom) {
        if (kingdom == 1 || kingdom == 2) kingdom = 3 - kingdom;
    };
    server.onNew(
        "Kingdom", [&server] { return int64_t(homeServer(server)); },
        [change = std::move(change), exchange] { change(exchange); });
}

static void tellMerge(LocalServer& server)
{
    constexpr int64_t kPackingSec = 2 * kDaySec;
    const int64_t begin = server.data<Kingdom>("Kingdom").mergeSec, end = begin + kPackingSec;
    if (!begin || end <= server.now()) return;
    server.push(CMSG_SYNC_MERGE_SERVER_ACTION_CONFIG{
        .merges = {
            {1,
             {.beginTime = begin,
              .endTime = end,
              .serverIds = {1, 2},
              .noticeNumber = 1,
              .tipDays = 2,
              .firstNoticeTime = begin,
              .secondNoticeTime = end}}}});
}

static Responder migration([](LocalServer& server) {
    const char* const merges = "two kingdoms become one in two days; a notice says so after the next login";
    server.onCommand("merge", merges, [&](std::istream&) {
        server.data<Kingdom>("Kingdom").mergeSec = server.now();
        tellMerge(server);
    });
    server.onEnter([&] { tellMerge(server); });
    server.on<CMSG_MIGRATE_COST_REQUEST>([&](auto&) {
        server.push(CMSG_MIGRATE_COST_RETURN{
            .migrateCost = kTickets,
            .migrateRank = 10,
            .migratePower = server.has(12),
            .migrateTime = server.data<Kingdom>("Kingdom").movedSec});
    });
});
