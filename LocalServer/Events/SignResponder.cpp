// Gifts for those who come: the days of the month and of the first week, stayBoxes for staying, meals, and what a growing
// castle brings.
#include "Base/DateTime.h"
#include "Config/Activity.h"
#include "Config/Xml/Castle.h"
#include "Config/Xml/EventHub.h"
#include "Config/Xml/Novice.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Events/DailySignMsg.h"

#include <ctime>

namespace {
struct Signs {
    int32_t month = 0, signedDays = 0, appended = 0;
    int64_t lastDay = 0; // signed; in days since 1970
    int32_t box = 1;
    int64_t boxDue = 0;
    int32_t firstDays = 1;
    int64_t nextFirstDay = 0;
    int64_t huntDay = 0;    // of the last gift for hunters
    int32_t daysBefore = 0; // of this month, when the player was not here yet
    int64_t lastSeen = 0;

    static Signs ofNewPlayer() { return {.firstDays = 0}; }
};
struct Taken { // bits
    int64_t gifts = 0, fund = 0, meals = 0, mealDay = 0;
    bool hasFund = false;
};
} // namespace

static std::vector<SignConfigInfo> daysOfMonth()
{
    static constexpr NumberValue kGifts[] = {{10001, 3}, {10101, 2}, {10002, 3}, {10701, 1}, {10102, 1},
                                             {10003, 3}, {10004, 2}, {10006, 1}, {10103, 1}, {10009, 1}};
    std::vector<SignConfigInfo> days;
    for (int32_t day = 1; day <= 30; ++day) {
        const NumberValue& gift = kGifts[size_t(day - 1) % std::size(kGifts)];
        days.push_back(
            {.day = day, .appendCost = 10 * std::min(day, 5), .itemId = gift.id, .itemCount = gift.value});
        if (day % 7 == 0) days.back().resourceType = 1, days.back().resourceCount = 50;
        if (day % 5 == 0) days.back().vipLevel = 1 + day / 10, days.back().vipMultiple = 2;
    }
    return days;
}

static Responder month([](LocalServer& server) {
    auto& own = server.data<Signs>("Signs");
    const auto canAppend = [&] { // a day that has passed
        const time_t now = time_t(server.now());
        const bool isSignedToday = own.lastDay == server.now() / kDaySec;
        const int withToday = own.signedDays + !isSignedToday; // whose gift is free: perhaps the last one
        return size_t(withToday) < daysOfMonth().size() && own.daysBefore + withToday < gmtime(&now)->tm_mday;
    };
    const auto tell = [&, canAppend] {
        const time_t now = time_t(server.now());
        const std::tm date = *gmtime(&now);
        const bool isFirst = !own.month, hasBeenHere = isFirst && !server.isNewPlayer;
        if (std::exchange(own.month, date.tm_year * 12 + date.tm_mon) != own.month) {
            own.signedDays = hasBeenHere ? std::min(3, date.tm_mday) : 0, own.appended = 0;
            own.daysBefore = isFirst && !hasBeenHere ? date.tm_mday - 1 : 0;
        }
        server.push(CMSG_SYN_SIGN_INFO{
            .todaySigned = own.lastDay == server.now() / kDaySec,
            .signIndex = own.signedDays,
            .appendTimes = own.appended,
            .canAppendSign = canAppend()});
    };
    const auto give = [&] {
        const auto days = daysOfMonth();
        if (size_t(own.signedDays) >= days.size()) return false;
        const SignConfigInfo& day = days[size_t(own.signedDays++)];
        const int times = day.vipLevel && server.has(kAttrVipLevel) >= day.vipLevel ? day.vipMultiple : 1;
        day.resourceCount ? server.earn(day.resourceType, day.resourceCount * times)
                          : addItems(server, day.itemId, day.itemCount * times);
        return true;
    };
    server.onEnter([&, tell] {
        if (!own.month && !server.isNewPlayer)
            own.lastDay = server.now() / kDaySec; // nothing disturbs the first day
        server.push(CMSG_SYN_SIGN_CONFIG{.days = daysOfMonth()});
        tell();
    });
    server.on<CMSG_MONTH_REFRESH_REQUEST>(
        [&](auto&) { server.push(CMSG_SYN_SIGN_CONFIG{.days = daysOfMonth()}); });
    server.on<CMSG_SIGN_REQUEST>([&, tell, give](auto&) {
        if (own.lastDay != server.now() / kDaySec && give()) own.lastDay = server.now() / kDaySec;
        tell();
    });
    server.on<CMSG_APPEND_SIGN_REQUEST>([&, canAppend, tell, give](auto&) {
        const int64_t price = 10 * std::min(own.appended + 1, 5);
        if (canAppend() && server.has(kAttrGold) >= price && give())
            ++own.appended, server.earn(kAttrGold, -price);
        tell();
    });
});

static Responder stayBoxes([](LocalServer& server) {
    auto& own = server.data<Signs>("Signs");
    const auto begin = [&] {
        const auto* box = OnlineXml::singleton().getHeadByKey(own.box);
        own.boxDue = server.now() + (box ? box->Time : 0);
        own.lastSeen = server.now();
    };
    const auto tell = [&] {
        const bool isLeft = OnlineXml::singleton().getHeadByKey(own.box);
        const int64_t left = std::max<int64_t>(0, own.boxDue - server.now());
        server.push(CMSG_NEW_SYN_ONLINE_INFO{
            .onlineRewardIndex = isLeft ? own.box : -1, .remainSeconds = int32_t(left)});
    };
    server.onNewDay([&, begin] {
        own.box = 1;
        begin();
    });
    server.onEnter([&, begin, tell] {
        if (!own.boxDue) begin();
        if (own.lastSeen) own.boxDue += server.now() - own.lastSeen; // only the time in the game counts
        own.lastSeen = server.now();
        tell();
    });
    server.onChanged([&] { own.lastSeen = server.now(); });
    server.on<CMSG_NEW_ONLINE_REWARD_REQUEST>([&, begin, tell](auto&) {
        const auto* box = OnlineXml::singleton().getHeadByKey(own.box);
        if (box && server.hasEnded(own.boxDue)) {
            CMSG_NEW_ONLINE_REWARD_SUCCESS opened;
            for (const int32_t item : box->DropItem) // all that the screen shows in it
                opened.rewards.push_back({item, item == box->Drop.first ? box->Drop.second : 1});
            addAll(server, opened.rewards);
            server.push(opened);
            ++own.box;
            begin();
        }
        tell();
    });
});

static Responder hunt([](LocalServer& server) {
    auto& own = server.data<Signs>("Signs");
    constexpr int kHunt = 656;
    server.onEnter([&] { server.setExtra(45, own.huntDay == server.now() / kDaySec); });
    server.on<CMSG_RECEIVE_SIGN_ACTIVITY>([&](auto&) {
        const auto* gift = SpecialGlobalConfig::singleton().getInfoByID(7, kHunt);
        if (!gift || !isRunning(server, kHunt) || own.huntDay == server.now() / kDaySec) return;
        own.huntDay = server.now() / kDaySec;
        addAll(server, gift->Item);
        server.setExtra(45, 1);
    });
});

static Responder firstDays([](LocalServer& server) {
    auto& own = server.data<Signs>("Signs");
    server.onEnter([&] {
        if (!own.nextFirstDay) own.nextFirstDay = (server.now() / kDaySec + !server.isNewPlayer) * kDaySec;
        server.setExtra(33, own.nextFirstDay);
        server.setExtra(34, own.firstDays);
    });
    server.on<CMSG_RECEIVE_REWARD_REQUEST>([&](auto&) {
        const auto* day = Novice_rewardXml::singleton().getCellByKey(own.firstDays + 1);
        if (!day || server.now() < own.nextFirstDay) return server.push(CMSG_RECEIVE_REWARD_RETURN{});
        addAll(server, day->noviceReward);
        ++own.firstDays;
        own.nextFirstDay = (own.nextFirstDay / kDaySec + 1) * kDaySec; // also one that has passed
        server.setExtra(33, own.nextFirstDay);
        server.push(CMSG_RECEIVE_REWARD_RETURN{
            .signValue = own.nextFirstDay, .signCount = uint8_t(own.firstDays), .success = 1});
    });
});

static constexpr int kFundPack = 353;
static const OnPaid s_fund([](PaidPack& paid) {
    if (paid.packType != kFundPack) return;
    paid.server.data<Taken>("CastleRewards").hasFund = true;
    paid.server.setExtra(49, 1);
});

static Responder castle([](LocalServer& server) {
    auto& own = server.data<Taken>("CastleRewards");
    server.onEnter([&] {
        server.setExtra(48, own.gifts);
        server.setExtra(49, own.hasFund);
        server.setExtra(50, own.fund);
        if (std::exchange(own.mealDay, server.now() / kDaySec) != own.mealDay) own.meals = 0;
        server.setExtra(78, own.meals);
    });
    const auto take = [&server](int64_t& taken, int step) {
        const int64_t bit = int64_t(1) << (step - 1);
        return step > 0 && !(std::exchange(taken, taken | bit) & bit);
    };
    server.on<CMSG_RECEIVE_CITY_LV_REWARD>([&, take](auto& request) {
        const auto* row = Castle_up_rewardXml::singleton().getCellByKey(request.rewardIndex);
        if (!row || castleOf(server) < row->Level || !take(own.gifts, request.rewardIndex)) return;
        addAll(server, row->Reward, server.has(kAttrVipLevel) >= row->Vip ? 2 : 1);
        server.setExtra(48, own.gifts);
    });
    server.on<CMSG_RECEIVE_CITY_FUND_REWARD>([&, take](auto& request) {
        const auto& steps = Castle_fundXml::singleton().getHeadByIndex(0)->getDataArr();
        const auto found = std::ranges::find(steps, request.rewardIndex, [](auto* step) { return step->ID; });
        if (found == steps.end() || !own.hasFund || castleOf(server) < (*found)->Level ||
            !take(own.fund, int(std::ranges::distance(steps.begin(), found)) + 1))
            return;
        const auto* row = *found;
        addAll(server, row->Item);
        for (const auto& [attribute, amount] : row->Reward)
            server.earn(attribute, amount);
        server.setExtra(50, own.fund);
    });
    server.on<CMSG_FIXED_TIME_REQUEST>([&, take](auto& request) {
        const auto* meal = Collect_energyXml::singleton().getCellByKey(request.fixedTimeId);
        const int64_t hour = server.now() % kDaySec / 3600;
        const bool isNow = meal && hour >= meal->FixedTimeMin && hour < meal->FixedTimeMax;
        if (!isNow || !take(own.meals, request.fixedTimeId))
            return server.push(CMSG_FIXED_TIME_RETURN{.fixedTimeId = request.fixedTimeId});
        for (const auto& [type, id, count] : meal->Reward)
            type == 1 ? server.earn(id, count) : addItems(server, id, count);
        server.push(CMSG_FIXED_TIME_RETURN{.fixedTimeId = request.fixedTimeId, .result = 1});
    });
});
