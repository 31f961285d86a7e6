#include "Config/City.h"
#include "LocalServer/County.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Map/Travels.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/City/WatchTowerMsg.h"

namespace {
struct Wall {
    int64_t durability = 5200, fireEndSec = 1; // 1: it begins to burn at the first login

    static Wall ofNewPlayer() { return {.durability = 1000, .fireEndSec = 0}; }
};
} // namespace

static Responder cityDefence([](LocalServer& server) {
    auto& own = server.data<Wall>("CityDefence");
    const auto tellFire = [&] {
        const int64_t left = std::max<int64_t>(0, own.fireEndSec - server.now());
        server.push(CMSG_SYN_CITYDEFENSE_FIRE{.fireTime = int32_t(left)});
    };
    server.onEnter([&, tellFire] {
        if (own.fireEndSec == 1) own.fireEndSec = server.now() + 900;
        server.setExtra(12, own.durability);
        if (own.fireEndSec > server.now()) tellFire();
    });
    server.on<CMSG_ADD_CITYDEFENSE_REQUEST>([&](auto&) {
        const auto& rules = CCityHpConfig::singleton().info;
        server.setExtra(12, own.durability += rules.ReplyWear);
        server.setExtra(25, rules.ReplyTime);
    });
    server.on<CMSG_OUTFIRE_REQUEST>([&, tellFire](auto&) {
        server.earn(1, -CCityHpConfig::singleton().info.getOutFireGold());
        own.fireEndSec = 0;
        tellFire();
    });
    server.on<CMSG_FIGHT_RECORD_REQUEST>([&](auto&) {
        CMSG_SYN_FIGHT_RECORD fights; // the oldest first
        const auto add = [&](const County::Resident& enemy, int8_t isWon, int64_t time) {
            fights.records.push_back(
                {.attackerWon = isWon,
                 .isAttacker = isWon,
                 .time = time,
                 .attackerName = playerName(server),
                 .defenderName = enemy.name,
                 .attackerLeague = ownLeague(server).shortName,
                 .defenderLeague = enemy.league.shortName});
        };
        if (!server.isNewPlayer) { // the two that letters tell of
            add(County::kGrumbold, 0, server.now() - 7 * 3600);
            add(County::kGrumbold, 1, server.now() - 2 * 3600);
        }
        for (const auto& [time, castle] : server.data<Travels>("Travels").raids)
            if (const auto* who = residentOf(castle)) add(*who, 1, time);
        server.push(fights);
    });
});
