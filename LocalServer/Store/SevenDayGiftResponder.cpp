// Packs that bring something on each of seven days.
#include "Base/DateTime.h"
#include "Config/Xml/MonthCard.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Store/SevenDayGiftMsg.h"

namespace {
struct SevenDayPacks {
    CMSG_LUXURY_REWARD_INFO first;
    CMSG_LUXURY_NEW_REWARD_INFO second;
};
} // namespace

static constexpr int kFirstPack = 321, kNewPack = 322;
static const OnPaid s_sevenDays([](PaidPack& paid) {
    auto& own = paid.server.data<SevenDayPacks>("SevenDayGift");
    if (paid.packType == kFirstPack) {
        own.first.takenDays = 0, own.first.buyTime = paid.server.now();
        paid.server.push(own.first);
    } else if (paid.packType == kNewPack) {
        own.second.takenDays = 0, own.second.buyTime = paid.server.now();
        paid.server.push(own.second);
    }
});

static Responder sevenDays([](LocalServer& server) {
    auto& own = server.data<SevenDayPacks>("SevenDayGift");
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, 643);
        server.push(own.first);
        server.push(own.second);
        server.push(CMSG_LUXURY_NEW_CONFIG_INFO{
            .beginTime = period.begin,
            .openDuration = int32_t(7 * kDaySec),
            .closedDuration = int32_t(7 * kDaySec)});
    });
    const auto take = [&server](auto& pack, int day, const auto* row) {
        const bool isDue = row && pack.buyTime && pack.buyTime + (day - 1) * kDaySec <= server.now();
        if (const int32_t bit = isDue ? 1 << (day - 1) : 0; bit & ~pack.takenDays) {
            pack.takenDays |= bit;
            addAll(server, row->Rewards);
        }
        server.push(pack);
    };
    server.on<CMSG_RECEIVE_LUXURY_REWARD>([&, take](auto& request) {
        take(own.first, request.day, Luxury_rewardXml::singleton().getCellByKey(request.day));
    });
    server.on<CMSG_RECEIVE_LUXURY_NEW_REWARD>([&, take](auto& request) {
        take(own.second, request.day, Luxury_reward_newXml::singleton().getCellByKey(1, request.day));
    });
});
