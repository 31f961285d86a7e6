#include "Config/Xml/WeeklyPass.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Store/WeeklyPassMsg.h"

static constexpr int kPack = 341;
static const OnPaid s_passPaid([](PaidPack& paid) {
    constexpr int kThirdGear = 2;
    if (paid.packType != kPack) return;
    auto& own = paid.server.data<CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN>("WeeklyPass");
    own.unlockFlags |= kThirdGear;
    paid.server.push(
        CMSG_SYNC_SUPERCHAMPIONSHIP_GIFT_ID{.actionId = own.actionId, .unlockFlags = own.unlockFlags});
});

static constexpr int kPass = 1;
static int neededAt(int level) // for the next one; 0: there is none
{
    const auto* row = Weekly_passXml::singleton().getCellByKey(kPass);
    const auto* next = row ? Weekly_pass_lvXml::singleton().getCellByKey(row->LevelExp, level) : nullptr;
    return next ? next->Exp : 0;
}

static Prizes takeLevels(CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN& own, int first, int last)
{
    Prizes gifts;
    const int open = 4 | (own.unlockFlags & 1 ? 2 : 0) | (own.unlockFlags & 2 ? 1 : 0);
    for (int level = first; level <= std::min(last, own.level); ++level) {
        const int fresh = open & ~std::exchange(own.takenRewards[level], own.takenRewards[level] | open);
        if (const auto* rewards = Weekly_pass_rewardXml::singleton().getCellByKey(1, level)) {
            if (fresh & 4) append(gifts, rewards->Gear1);
            if (fresh & 2) append(gifts, rewards->Gear2);
            if (fresh & 1) append(gifts, rewards->Gear3);
        }
    }
    return gifts;
}

static Responder weeklyPass([](LocalServer& server) {
    constexpr int kEvent = 646;
    auto& own = server.data<CMSG_SUPERCHAMPIONSHIP_ACTION_RETURN>("WeeklyPass");
    if (!std::exchange(own.actionId, kPass) && !server.isNewPlayer)
        own.level = 2, own.exp = 3, own.takenRewards = {{1, 4}};
    mailWhatIsLeft(server, kEvent, [&] { return takeLevels(own, 1, own.level); });
    onNewRound(server, kEvent, [&] {
        own = {.actionId = kPass};
        sellAgain(server, kPack);
    });
    server.onEnter([&] {
        const EventPeriod period = periodOf(server, kEvent);
        server.push(CMSG_SYNC_SUPERCHAMPIONSHIP_CONFIG{
            .actions = {{kPass, uint64_t(period.begin), uint64_t(period.end)}}});
    });
    server.on<CMSG_SUPERCHAMPIONSHIP_ACTION_REQUEST>([&](auto&) {
        own.levelExp = neededAt(own.level);
        server.push(own);
    });
    server.on<CMSG_SUPERCHAMPIONSHIP_SHOWACTION_REQUEST>([&](auto&) {
        server.push(CMSG_SUPERCHAMPIONSHIP_SHOWACTION_RETURN{
            .actionId = kPass,
            .level = own.level,
            .levelExp = neededAt(own.level),
            .exp = own.exp,
            .unlockFlags = own.unlockFlags});
    });
    server.on<CMSG_SUPERCHAMPIONSHIP_DONATE_REQUEST>([&](auto& request) {
        const auto* row = Weekly_passXml::singleton().getCellByKey(kPass);
        if (!row || !request.count || own.level >= row->LevelCap ||
            !spendItems(server, row->Item, request.count))
            return server.push(CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN{.actionId = kPass, .result = 1});
        own.exp += int32_t(request.count);
        for (int needed; (needed = neededAt(own.level)) && own.exp >= needed; ++own.level)
            own.exp -= needed;
        own.levelExp = neededAt(own.level);
        server.push(CMSG_SUPERCHAMPIONSHIP_DONATE_RETURN{
            .actionId = kPass,
            .level = own.level,
            .exp = own.exp,
            .levelExp = own.levelExp,
            .critMultiplier = 1});
    });
    server.on<CMSG_SUPERCHAMPIONSHIP_REWARD_REQUEST>([&](auto& request) {
        const Prizes gifts =
            takeLevels(own, request.takeAll ? 1 : request.level, request.takeAll ? own.level : request.level);
        if (gifts.empty()) return server.push(own); // it came too late, or twice
        addAll(server, gifts);
        server.push(CMSG_SUPERCHAMPIONSHIP_REWARD_RETURN{
            .actionId = kPass,
            .takeAll = request.takeAll,
            .level = request.level,
            .takenGears = own.takenRewards[request.takeAll ? own.level : request.level]});
    });
    server.on<CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_REQUEST>([&](auto&) {
        const auto* row = Weekly_passXml::singleton().getCellByKey(kPass);
        if (!row || own.unlockFlags & 1 || !spend(server, {kAttrGold, row->Gold}))
            return server.push(CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_RETURN{.actionId = kPass, .result = 1});
        own.unlockFlags |= 1;
        server.push(
            CMSG_SUPERCHAMPIONSHIP_GOLD_UNLOCK_RETURN{.actionId = kPass, .unlockFlags = own.unlockFlags});
    });
});
