/*
 * Keeps count of dead soldiers by level and exchanges them for items, and separately remembers how
 * often the player has supported others at the market. countDead adds to the losses and tells the
 * client; the request for a reward uses them up. Both counts are also sent on entering.
 */
#include "Config/Xml/WarDamage.h"
#include "LocalServer/City/Barracks.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/Marches.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/League/MarketMsg.h"

namespace {
constexpr int32_t kFirstLevel = 51; // an extra attribute; the others follow it
struct Losses {
    std::map<int32_t, int64_t> soldiers; // by the number of their level's attribute
};
struct Help {
    std::map<int64_t, uint32_t> times; // by player
};
} // namespace

static void tellLosses(LocalServer& server)
{
    CMSG_SYNC_VEC_EXTRAATTR all;
    for (const auto& [number, lost] : server.data<Losses>("WarDamage").soldiers)
        all.extraAttributes.push_back({number, lost});
    server.push(all);
}

void countDead(LocalServer& server, int32_t soldier, int64_t count)
{
    if (count < 1) return;
    // The last three digits of a soldier's id are his level: 4002 has level 2, and is counted
    // under 51 + 2 - 1 = 52.
    server.data<Losses>("WarDamage").soldiers[kFirstLevel + soldier % 1000 - 1] += count;
    tellLosses(server);
}

static Responder warDamage([](LocalServer& server) {
    auto& own = server.data<Losses>("WarDamage");
    server.onEnter([&] { tellLosses(server); });
    server.on<CMSG_ARMY_LOSS_REWARD_REQUEST>([&](auto&) {
        CMSG_ARMY_LOSS_REWARD_RETURN answer;
        for (auto& [number, lost] : own.soldiers) {
            const auto* row = Army_lossrewardXml::singleton().getCellByKey(number - kFirstLevel + 1);
            // With 250 lost and 100 asked for by the row, the reward is given twice and 50 remain.
            // Without a row times is 0, which also keeps the lines below from reading it.
            const int64_t times = row && row->Soldier > 0 ? lost / row->Soldier : 0;
            if (times) lost %= row->Soldier; // the others count the next time
            for (const auto& [item, count] : times ? row->Mackup : Items<ItemCount>())
                answer.rewards.push_back({item, int32_t(count * times)});
        }
        for (const auto& [item, count] : answer.rewards)
            addItems(server, int32_t(item), int32_t(count));
        server.push(answer);
    });
});

static Responder market([](LocalServer& server) {
    auto& own = server.data<Help>("Market");
    server.onEnter([&] {
        CMSG_MARKET_INFO all;
        for (const auto& [player, times] : own.times)
            all.entries.push_back({player, times});
        server.push(all);
    });
    // The handler shares ownership of the marches, so they live as long as it does.
    server.on<CMSG_MARKET_SUPPORT>([&, marches = std::make_shared<Marches>(server)](auto& request) {
        own.times[request.targetId] = request.supportCount;
        marches->trade(request.targetId, {request.resources.begin(), request.resources.end()});
    });
});
