// The events whose days earn boxes for a recharge.
#include "Config/Shop.h"
#include "Config/Xml/DailyRecharge.h"
#include "Config/Xml/GiftPack.h"
#include "Config/Xml/Recharge.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Events/DailyRechargeMsg.h"
#include "Protocol/Events/NoviceRechargeMsg.h"
#include "Protocol/Events/RechargeSignMsg.h"
#include "Protocol/Store/RechargeFullMsg.h"

#include <numeric>

namespace {
struct Recharges {
    // The other type is for a kingdom's first days, and this one is older.
    std::map<uint8_t, DailyRechargeInfo> types = {{2, {626, 2, {{1, {200, 1}}, {2, {0, 0}}}}}};
    uint32_t points = 0; // today's
    uint8_t finalReceived = 0;
    std::vector<uint8_t> received; // of the sign-in's days
    std::vector<int32_t> gifts;    // bought today
    bool hasToday = false;
    int64_t noviceDays = 3;           // all of them
    int32_t noviceTaken = 0;          // of today's points, by his last reward
    std::vector<int32_t> noviceWaits; // the points of other days whose rewards he has not taken

    int64_t novicePoints() const
    {
        return std::accumulate(noviceWaits.begin(), noviceWaits.end(), int64_t(points) - noviceTaken);
    }

    static Recharges ofNewPlayer() { return {.types = {{2, {626, 1, {{1, {0, 0}}}}}}, .noviceDays = 0}; }
};
constexpr int kSignEvent = 605, kDailyEvent = 626;
constexpr int kTakenDays = 75, kPointsToday = 76; // extra attributes
} // namespace

static Recharges& rechargesOf(LocalServer& server)
{
    return server.data<Recharges>("Recharge");
}

static void tellSign(LocalServer& server)
{
    const auto& own = rechargesOf(server);
    const EventPeriod period = periodOf(server, kSignEvent);
    CMSG_CHARGE_DAILY_INFO info{
        .activityId = kSignEvent,
        .beginTime = period.begin,
        .endTime = period.end,
        .finalReceived = own.finalReceived};
    for (const uint8_t received : own.received)
        info.days.push_back({1, received});
    for (const int32_t gift : own.gifts)
        info.todayGiftIds.push_back(gift);
    server.push(info);
}

static const OnPaid s_recharged([](PaidPack& paid) {
    auto& own = rechargesOf(paid.server);
    const auto* gift = Shop_giftXml::singleton().getCellByKey(paid.smallGift);
    if (!gift) return;
    own.points += uint32_t(gift->Power);
    for (auto& [type, info] : own.types)
        if (isRunning(paid.server, kDailyEvent)) {
            auto& points = info.days[uint32_t(info.currentDay)].points;
            points = std::max(points, own.points); // the last box stays earned when other days follow
        }
    paid.server.push(CMSG_DAILY_RECHARGE_POINT{.points = own.points});
    paid.server.setExtra(kPointsToday, own.novicePoints());

    own.gifts.push_back(paid.smallGift);
    const auto* sign = Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0);
    if (sign && !own.hasToday && own.points >= uint32_t(sign->ServerRechargeNum) &&
        own.received.size() < sign->getDataMap().size() && isRunning(paid.server, kSignEvent)) {
        own.hasToday = true, own.received.push_back(0);
        Prizes gifts;
        append(gifts, sign->RechargeReward); // beside the day's box
        sendGifts(paid.server, gifts, kSignEvent);
        return tellSign(paid.server);
    }
    paid.server.push(CMSG_ADD_CHARGE_DAILY_GIFT{.giftId = paid.smallGift});
});

// A day that earned its box is followed by the next; another one begins again.
static void beginDay(Recharges& own)
{
    for (auto& [type, info] : own.types) {
        const auto* row = Daily_recharge_rewardXml::singleton().getCellByKey(type, info.currentDay);
        auto& today = info.days[uint32_t(info.currentDay)];
        if (row && today.points < uint32_t(row->Recharge))
            today.points = 0;
        else if (Daily_recharge_rewardXml::singleton().getCellByKey(type, info.currentDay + 1))
            info.days[uint32_t(++info.currentDay)] = {};
    }
    const int next = int(own.noviceDays) + int(own.noviceWaits.size()) + 1;
    const auto* novice = Recharge_rewardXml::singleton().getCellByKey(next);
    const auto earned = int32_t(own.points) - std::exchange(own.noviceTaken, 0);
    if (novice && earned >= novice->Cash) own.noviceWaits.push_back(earned);
    own.points = 0;
    own.gifts.clear();
    own.hasToday = false;
}

static Prizes takeDay(Recharges& own, int type, uint32_t number) // nothing: it is not reached, or taken
{
    Prizes gifts;
    const auto* row = Daily_recharge_rewardXml::singleton().getCellByKey(type, int(number));
    auto& day = own.types[uint8_t(type)].days[number];
    if (!row || day.received || day.points < uint32_t(row->Recharge)) return gifts;
    day.received = 1;
    append(gifts, row->Reward);
    return gifts;
}

static Prizes takeDays(Recharges& own)
{
    Prizes gifts;
    for (const auto& [type, info] : own.types)
        for (const auto& [number, day] : info.days)
            append(gifts, takeDay(own, type, number));
    return gifts;
}

static Prizes takeSignedDays(Recharges& own)
{
    Prizes gifts;
    const auto* sign = Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0);
    for (size_t day = 0; sign && day < own.received.size(); ++day)
        if (const auto* row = sign->getCellByKey(int(day) + 1); row && !std::exchange(own.received[day], 1))
            append(gifts, row->RechargeDayReward);
    if (sign && own.received.size() >= sign->getDataMap().size() && !std::exchange(own.finalReceived, 1))
        append(gifts, sign->RechargeRewardFinal);
    return gifts;
}

// A full purse: who buys so much gold in time gets one reward more.
namespace {
struct FullPurse {
    int32_t gold = 0;
    bool isGiven = false;
};
constexpr int32_t kPurse = 3000, kPurseReward = 3; // gold, a row of its table
constexpr int kPurseLetter = 52;
} // namespace

static const OnPaid s_purse([](PaidPack& paid) {
    auto& own = paid.server.data<FullPurse>("RechargeFull");
    const auto* gift =
        CPackageShopConfig::singleton().getSmallGiftConfig(unsigned(paid.packType), unsigned(paid.smallGift));
    if (!gift || !isRunning(paid.server, kDailyEvent)) return;
    own.gold += gift->baseGold;
    paid.server.push(CMSG_UPDATE_FULL_RECHARGE_GOLD{.gold = own.gold});
    if (own.gold < kPurse || std::exchange(own.isGiven, true)) return;
    for (const auto* level : Full_rechargeXml::singleton().getDataArr())
        if (const auto* row = level->getCellByKey(kPurseReward)) {
            Prizes gifts;
            append(gifts, row->item);
            sendGifts(paid.server, gifts, kPurseLetter);
        }
});

static Responder fullPurse([](LocalServer& server) {
    auto& own = server.data<FullPurse>("RechargeFull");
    const auto tell = [&] { // the message has no beginning
        server.push(CMSG_SYNC_FULL_RECHARGE_INFO{
            .endTime = isRunning(server, kDailyEvent) ? periodOf(server, kDailyEvent).end : 0,
            .currentGold = own.gold,
            .targetGold = kPurse,
            .rewardKey = kPurseReward});
    };
    onNewRound(server, kDailyEvent, [&, tell] {
        own = {};
        tell();
    });
    server.onEnter(tell);
});

static Responder recharge([](LocalServer& server) {
    auto& own = rechargesOf(server);
    server.onNewDay([&] {
        beginDay(own);
        server.setExtra(kPointsToday, own.novicePoints());
    });
    mailWhatIsLeft(server, kDailyEvent, [&] { return takeDays(own); });
    mailWhatIsLeft(server, kSignEvent, [&] { return takeSignedDays(own); });
    onNewRound(server, kDailyEvent, [&] { own.types = Recharges::ofNewPlayer().types; });
    onNewRound(server, kSignEvent, [&] { own.received.clear(), own.finalReceived = 0; });
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kDailyEvent);
        server.push(CMSG_SYNC_DAILY_RECHARGE_INFO{
            .types = own.types, .beginTime = period.begin, .endTime = period.end});
        server.setExtra(kPointsToday, own.novicePoints());
        tellSign(server);
    });
    server.on<CMSG_DAILY_RECHARGE_REWARD_REQUEST>([&](auto& request) {
        const Prizes gifts = takeDay(own, request.rechargeType, request.day);
        if (gifts.empty()) return;
        addAll(server, gifts);
        server.push(CMSG_DAILY_RECHARGE_REWARD_RETURN{
            .rechargeType = request.rechargeType,
            .day = request.day,
            .rewards = {gifts.begin(), gifts.end()}});
    });
    server.on<CMSG_CHARGE_DAILY_SING_REQUEST>([&](auto& request) {
        const auto* sign = Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0);
        const auto* row = sign ? sign->getCellByKey(int(request.day)) : nullptr;
        if (!row || !request.day || request.day > own.received.size() ||
            std::exchange(own.received[size_t(request.day) - 1], 1))
            return;
        addAll(server, row->RechargeDayReward);
        server.push(CMSG_CHARGE_DAILY_SING_RETURN{.day = request.day});
    });
    server.on<CMSG_CHARGE_DAILY_REWARD_REQUEST>([&](auto&) {
        const auto* sign = Recharge_accumulation_rewardXml::singleton().getHeadByIndex(0);
        const bool hasAll = sign && own.received.size() >= sign->getDataMap().size();
        if (!hasAll || std::exchange(own.finalReceived, 1)) return;
        addAll(server, sign->RechargeRewardFinal);
        server.push(CMSG_CHARGE_DAILY_REWARD_RETURN{});
    });
    server.on<CMSG_RECEIVE_RECHARG_REWARD>([&](auto&) {
        const int64_t day = own.noviceDays + 1;
        const auto* row = Recharge_rewardXml::singleton().getCellByKey(int(day));
        if (!row || own.novicePoints() < row->Cash) return;
        addAll(server, row->Rewards);
        if (row->WifeItemID) addItems(server, row->WifeItemID, 1);
        if (own.noviceWaits.empty())
            own.noviceTaken = int32_t(own.points);
        else
            own.noviceWaits.erase(own.noviceWaits.begin());
        server.setExtra(kPointsToday, own.novicePoints());
        server.setExtra(kTakenDays, own.noviceDays = day);
    });
});
