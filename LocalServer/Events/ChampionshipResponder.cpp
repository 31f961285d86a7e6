#include "Config/Xml/Championship.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/Events/Season.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "LocalServer/Social/Letters.h"
#include "LocalServer/Store/PaidPack.h"
#include "Protocol/Events/ChampionshipMsg.h"

namespace {
struct Championship {
    uint32_t signedWeeks = 0;
    std::set<uint32_t> packages;
    std::map<uint32_t, uint32_t> taken = {{1, 1}, {2, 1}, {3, 1}, {4, 1}}; // by level
    bool isNewSeason = false;                                              // nobody has earned experience yet
    std::map<int32_t, std::map<int32_t, int32_t>> done = { // by week, 0 for the season, and task
        {0, {{12, 23}}},
        {1, {{2, 23}, {3, 5}, {4, 7}}}};
    std::set<uint32_t> frames; // of the chat: bought for good
    int32_t season = 1;

    static Championship ofNewSeason() { return {.taken = {}, .isNewSeason = true, .done = {}}; }
    static Championship ofNewPlayer() { return {.taken = {}, .done = {}}; }
};
using Task = Championship_taskXml::Cell;
constexpr int kEvent = 660, kWeeks = 4, kBuildingLevel = 9, kCastle = 1;
} // namespace

int levelsOfSeason(LocalServer& server)
{
    int last = 1;
    for (const auto* round : Championship_lvXml::singleton().getDataArr())
        last = std::max(last, round->Round);
    return (server.data<Championship>("Championship").season - 1) % last + 1;
}

enum { kOrdinary = 1, kAdvanced = 2 }; // rewards of a level; the second one is for those who bought a pack

int bannerOfSeason(LocalServer& server)
{
    int banner = 0;
    const int round = levelsOfSeason(server);
    for (const auto& [number, taken] : server.data<Championship>("Championship").taken)
        if (const auto* level = Championship_lvXml::singleton().getCellByKey(round, int(number));
            level && taken & kAdvanced && level->AdvancedBannerID)
            banner = level->AdvancedBannerID;
    return banner;
}

static void tellFrames(LocalServer& server, Championship& own)
{
    for (const uint32_t package : own.packages)
        if (const auto* row = Championship_packageXml::singleton().getCellByKey(int(package));
            row && row->ChatBox.size() >= size_t(own.season))
            own.frames.insert(uint32_t(row->ChatBox[size_t(own.season) - 1]));
    CMSG_SYNC_CHAMPIONSHIP_BOX_ID told;
    told.chatBoxIds = own.frames;
    server.push(told);
}

static const OnPaid s_package([](PaidPack& paid) {
    const auto* row = Championship_packageXml::singleton().getCellByKey(paid.smallGift);
    if (!row) return;
    auto& own = paid.server.data<Championship>("Championship");
    own.packages.insert(uint32_t(paid.smallGift));
    paid.server.push(CMSG_SYNC_CHAMPIONSHIP_GIFT_ID{.giftId = uint32_t(paid.smallGift)});
    tellFrames(paid.server, own);
    paid.server.earn(kAttrChampionPoints, row->Exp);
});

static ChampionshipQuestData questOf(const Task& task, int week, int32_t done)
{
    constexpr uint32_t kFinished = 3;
    const int each = std::max(1, task.Progress), times = std::min(task.Num, done / each);
    const bool isFinished = times >= task.Num;
    return {
        .questId = uint32_t(task.Id),
        .progress = uint32_t(isFinished ? 0 : done % each),
        .finishCount = uint32_t(times),
        .week = uint32_t(week),
        .state = isFinished ? kFinished : 0};
}

// Nothing: the level is not reached, or paid.
static Prizes takeLevel(
    LocalServer& server, Championship& own, const Championship_lvXml::Cell& level, uint32_t wanted)
{
    Prizes gifts;
    if (server.has(kAttrChampionPoints) < level.UpgradeExp) return gifts;
    uint32_t& taken = own.taken[uint32_t(level.ID)];
    const uint32_t fresh = wanted & (own.packages.empty() ? kOrdinary : kOrdinary | kAdvanced) & ~taken;
    taken |= fresh;
    if (fresh & kOrdinary && level.OrdinaryReward.id > 0)
        gifts.push_back({level.OrdinaryReward.id, level.OrdinaryReward.count});
    if (fresh & kAdvanced) append(gifts, level.AdvancedReward);
    return gifts;
}

static int weekOf(LocalServer& server) // of the season, from 1
{
    const EventPeriod season = periodOf(server, kEvent);
    return int((server.now() - season.begin) * kWeeks / (season.end - season.begin)) + 1;
}

static Responder championship([](LocalServer& server) {
    auto& own = server.data<Championship>("Championship");
    // What the player has built counts, whenever that was; what he does counts in its week.
    const auto count = [&](int type, int what, int value) {
        if (!isRunning(server, kEvent)) return;
        const int thisWeek = weekOf(server);
        for (const Task* task : Championship_taskXml::singleton().getDataArr()) {
            const int week = task->Weeks.empty() ? 0 : thisWeek;
            const bool isLevel = type == kBuildingLevel;
            if (task->Type != type || (isLevel && task->SubType != what)) continue;
            if (week && std::ranges::find(task->Weeks, week) == task->Weeks.end()) continue;
            if (task->Limit.on && levelOf(cityOf(server), task->Limit.on) < task->Limit.value) continue;
            int32_t& done = own.done[week][task->Id];
            const int32_t before = std::exchange(done, isLevel ? std::max(done, value) : done + value);
            if (done == before) continue;
            const auto quest = questOf(*task, week, done);
            const int64_t times = quest.finishCount - questOf(*task, week, before).finishCount;
            if (times) server.earn(kAttrChampionPoints, task->Exp * times);
            server.push(CMSG_UPDATE_QUEST_CHAMPIONSHIP{.quest = quest});
        }
    };
    server.reached = [&, count, next = server.reached](int type, int what, int value) {
        next(type, what, value);
        count(type, what, value);
    };
    const auto tellAll = [&, count] {
        count(kBuildingLevel, kCastle, castleOf(server));
        CMSG_SYN_ALL_QUEST_CHAMPIONSHIP all{.signedWeeks = own.signedWeeks};
        for (const Task* task : Championship_taskXml::singleton().getDataArr()) {
            for (const int week : task->Weeks)
                all.quests.push_back(questOf(*task, week, own.done[week][task->Id]));
            if (task->Weeks.empty()) all.quests.push_back(questOf(*task, 0, own.done[0][task->Id]));
        }
        all.boughtPackages = own.packages;
        all.receivedRewards = own.taken;
        server.push(all);
    };
    onNewRound(server, kEvent, [&] {
        Prizes left;
        if (const auto* levels = Championship_lvXml::singleton().getHeadByKey(levelsOfSeason(server)))
            for (const auto* level : levels->getDataArr())
                append(left, takeLevel(server, own, *level, ~0u));
        sendGifts(server, left);
        const auto before = std::exchange(own, Championship::ofNewSeason());
        own.frames = before.frames;
        own.season = before.season + 1;
    });
    server.onEnter([&, tellAll] {
        if (std::exchange(own.isNewSeason, false))
            server.earn(kAttrChampionPoints, -server.has(kAttrChampionPoints));
        const EventPeriod period = periodOf(server, kEvent); // a season
        const auto season = uint32_t(period.end - period.begin);
        const int64_t before = (own.season - 1) * (int64_t(season) + kWeekSec); // the game counts them
        server.push(CMSG_SYNC_CHAMPIONSHIP_CONFIG{
            .beginTime = uint64_t(period.begin - before),
            .endTime = uint64_t(period.begin) + 52 * uint64_t(season),
            .seasonDuration = season,
            .breakDuration = uint32_t(kWeekSec),
            .weekDuration = season / kWeeks,
            .advanceDisplayTime = 86'400});
        tellAll();
        tellFrames(server, own);
    });
    server.on<CMSG_QUEST_CHAMPIONSHIP_REQUEST>([tellAll](auto&) { tellAll(); });
    server.on<CMSG_GAIN_EXP_REWARD_REQUEST>([&](auto& request) {
        const uint32_t bit = isRunning(server, kEvent) ? 1u << (weekOf(server) - 1) : 0;
        if (!bit || int(request.week) != weekOf(server) || own.signedWeeks & bit)
            return server.push(CMSG_GAIN_EXP_REWARD_RETURN{.result = 1, .signedWeeks = own.signedWeeks});
        own.signedWeeks |= bit;
        if (const auto* rules = Championship_baseXml::singleton().getHeadByIndex(0))
            server.earn(kAttrChampionPoints, rules->CheckInExp);
        server.push(CMSG_GAIN_EXP_REWARD_RETURN{.result = 0, .signedWeeks = own.signedWeeks});
    });
    server.on<CMSG_GAIN_REWARD_REQUEST_CHAMPIONSHIP>([&](auto& request) {
        const int round = levelsOfSeason(server);
        for (const auto& [number, kinds] : request.claimFlags)
            if (const auto* level = Championship_lvXml::singleton().getCellByKey(round, int(number)))
                addAll(server, takeLevel(server, own, *level, uint32_t(kinds)));
        server.push(CMSG_GAIN_REWARD_RSP_CHAMPIONSHIP{
            .result = 1, .receivedRewards = own.taken, .rewardRound = round});
        if (bannerOfSeason(server)) tellCastles(server);
    });
});
