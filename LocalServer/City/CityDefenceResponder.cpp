#include "Base/Rate.h"
#include "Config/City.h"
#include "LocalServer/City/City.h"
#include "LocalServer/City/Wall.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/Attackers.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/WatchTowerMsg.h"
#include "Protocol/Map/MapMsg.h"

namespace {
struct Wall {
    int64_t durability = 5200, fireEndSec = 0;
    int64_t repairSec = 0; // from then on it may be repaired again
    int64_t burntSec = 0;  // what the fire has cost is reckoned up to then
    int64_t most = 0;      // when nothing is damaged

    static Wall ofNewPlayer() { return {.durability = 1000}; }
};
} // namespace

static int64_t mostDurability(LocalServer& server) // as the game reckons it
{
    constexpr int kWall = 2, kEffect = 109;
    const auto* row =
        CBuildingFunctionConfig::singleton().getWallFunction(kWall, levelOf(cityOf(server), kWall));
    return row ? atRate(row->wear, 1 + effectOf(server, kEffect) / 10'000.) : 0;
}

static void strengthen(LocalServer& server) // a higher wall has no more holes than it had
{
    auto& own = server.data<Wall>("CityDefence");
    const int64_t most = mostDurability(server), before = std::exchange(own.most, most);
    if (before && most != before)
        server.setExtra(12, own.durability = std::max<int64_t>(0, own.durability + most - before));
}

bool isWallOnFire(LocalServer& server)
{
    return server.data<Wall>("CityDefence").fireEndSec > server.now();
}

static void tellFire(LocalServer& server)
{
    const int64_t left = std::max<int64_t>(0, server.data<Wall>("CityDefence").fireEndSec - server.now());
    server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = int32_t(left)});
    tellCastles(server);
}

double wallOf(LocalServer& server)
{
    const auto most = double(mostDurability(server));
    return most > 0 ? std::clamp(double(server.data<Wall>("CityDefence").durability) / most, 0., 1.) : 0;
}

// The castle stands again in another place, and what the last attackers took is back.
static void rebuild(LocalServer& server)
{
    constexpr int kMovedLetter = 262;
    auto& own = server.data<Wall>("CityDefence");
    server.setExtra(12, own.durability = mostDurability(server));
    own.fireEndSec = 0;
    tellFire(server);
    moveElsewhere(server);
    server.earn(kAttrFood, std::exchange(attackersOf(server).booty, 0));
    server.push(CMSG_NOTIFY_CASTLE_REBUILD{});
    report(server, 101, R"({"type":)" + std::to_string(kMovedLetter) + R"(,"value":""})");
}

static void damage(LocalServer& server, int64_t wear)
{
    auto& own = server.data<Wall>("CityDefence");
    server.setExtra(12, own.durability = std::max<int64_t>(0, own.durability - wear));
    const bool isAtHome = mapOfCastle(server) == homeServer(server); // in a war it stays where it is
    if (!own.durability && mostDurability(server) && isAtHome) rebuild(server);
}

static void burn(LocalServer& server) // until the fire is out
{
    auto& own = server.data<Wall>("CityDefence");
    const auto& rules = CCityHpConfig::singleton().info;
    if (rules.DeductTime < 1) return; // there is no such table
    const int64_t times = (std::min(server.now(), own.fireEndSec) - own.burntSec) / rules.DeductTime;
    if (times > 0) {
        own.burntSec += times * rules.DeductTime;
        damage(server, times * rules.DeductWear);
    }
    if (own.fireEndSec > server.now()) return server.later(rules.DeductTime, [&server] { burn(server); });
    if (std::exchange(own.fireEndSec, 0)) tellFire(server); // it is out
}

void setWallOnFire(LocalServer& server)
{
    constexpr int kTornDown = 5; // so many of them take it all
    auto& own = server.data<Wall>("CityDefence");
    const bool burnsAlready = own.fireEndSec > server.now();
    own.fireEndSec = server.now() + CCityHpConfig::singleton().info.BurnTime;
    damage(server, mostDurability(server) / kTornDown);
    tellFire(server);
    if (burnsAlready) return;
    own.burntSec = server.now();
    burn(server);
}

static Responder cityDefence([](LocalServer& server) {
    auto& own = server.data<Wall>("CityDefence");
    const auto tellRepair = [&] { // as the seconds that are left
        server.setExtra(25, std::max<int64_t>(0, own.repairSec - server.now()));
    };
    server.onEnter([&, tellRepair] {
        if (!own.burntSec) own.burntSec = server.now();
        strengthen(server);
        server.setExtra(12, own.durability);
        tellRepair();
        burn(server);
        if (own.fireEndSec > server.now()) tellFire(server);
    });
    server.onChanged([&] { strengthen(server); });
    server.on<CMSG_ADD_CITYDEFENSE_REQUEST>([&, tellRepair](auto&) {
        if (own.repairSec > server.now()) return;
        const auto& rules = CCityHpConfig::singleton().info;
        const int64_t more = std::min<int64_t>(rules.ReplyWear, mostDurability(server) - own.durability);
        server.setExtra(12, own.durability += std::max<int64_t>(0, more));
        own.repairSec = server.now() + rules.ReplyTime;
        tellRepair();
    });
    server.on<CMSG_OUTFIRE_REQUEST>([&](auto&) {
        const int price = CCityHpConfig::singleton().info.getOutFireGold();
        if (own.fireEndSec > server.now() && spend(server, {kAttrGold, price})) own.fireEndSec = 0;
        tellFire(server);
    });
    server.on<CMSG_FIGHT_RECORD_REQUEST>([&](auto&) {
        CMSG_SYN_FIGHT_RECORD fights; // the oldest first
        const auto add = [&](const County::Resident& enemy, bool isAttack, bool isWon, int64_t time) {
            fights.records.push_back(
                {.attackerWon = isWon,
                 .isAttacker = isAttack,
                 .time = time,
                 .attackerName = playerName(server),
                 .defenderName = enemy.name,
                 .attackerLeague = ownLeague(server).shortName,
                 .defenderLeague = tagOf(server, enemy)});
        };
        if (!server.isNewPlayer) { // the two that letters tell of
            add(County::kGrumbold, false, false, firstVisit(server) - 7 * 3600);
            add(County::kGrumbold, true, true, firstVisit(server) - 2 * 3600);
        }
        const auto& travels = server.data<Travels>("Travels");
        for (const auto& [time, castle] : travels.raids)
            if (const auto* who = residentOf(castle))
                add(*who, true, !travels.lostRaids.contains(time), time);
        const Attackers& attackers = attackersOf(server);
        for (const auto& [time, castle] : attackers.fights)
            if (const auto* who = residentOf(castle)) add(*who, false, !attackers.lost.contains(time), time);
        std::ranges::stable_sort(fights.records, {}, &FightRecordInfo::time);
        server.push(fights);
    });
});
