// Packs that bring something on each of seven days.
#include "Base/DateTime.h"
#include "Config/Xml/MonthCard.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Store/SevenDayGiftMsg.h"

namespace {
struct SevenDayPacks {
    CMSG_LUXURY_REWARD_INFO first;
    CMSG_LUXURY_NEW_REWARD_INFO second;
};
} // namespace

static constexpr int kFirstPack = 321, kNewPack = 322;

// A slow store may have sold two: then the days that the first has yet to bring come by mail.
template <class Pack, class Days>
static void beginGifts(LocalServer& server, Pack& pack, const Days& days)
{
    Prizes rest;
    for (const auto* day : days)
        if (pack.buyTime && !(pack.takenDays >> (day->ID - 1) & 1)) append(rest, day->Rewards);
    sendGifts(server, rest);
    pack.takenDays = 0, pack.buyTime = server.now();
    server.push(pack);
}

static const OnPaid s_sevenDays([](PaidPack& paid) {
    auto& own = paid.server.data<SevenDayPacks>("SevenDayGift");
    if (paid.packType == kFirstPack) {
        beginGifts(paid.server, own.first, Luxury_rewardXml::singleton().getDataArr());
    } else if (const auto* gift = Luxury_reward_newXml::singleton().getHeadByIndex(0);
               gift && paid.packType == kNewPack) {
        beginGifts(paid.server, own.second, gift->getDataArr());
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
