#include "Config/City.h"
#include "LocalServer/County.h"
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
    server.on<CMSG_FIGHT_RECORD_REQUEST>([&](auto&) { // the two that letters tell of
        CMSG_SYN_FIGHT_RECORD fights;
        for (const int8_t won : {1, 0})
            fights.records.push_back(
                {.attackerWon = won,
                 .isAttacker = won,
                 .time = server.now() - (won ? 7200 : 90'000),
                 .attackerName = playerName(server),
                 .defenderName = County::kGrumbold.name,
                 .attackerLeague = County::kSpoons.shortName,
                 .defenderLeague = County::kGrapes.shortName});
        server.push(fights);
    });
});
