#include "Config/Research.h"
#include "Config/XmlFile.h"
#include "LocalServer/Account/Praise.h"
#include "LocalServer/City/City.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "Protocol/City/ScienceMsg.h"
#include "Protocol/Events/KingRoadMsg.h"
#include "Protocol/League/LeagueHelpMsg.h"

namespace {
struct Sciences {
    std::map<int16_t, int16_t> levels = {{101, 1}, {102, 1}, {103, 1}, {104, 1}, {201, 1}};
    int16_t running = 202;
    int64_t endSec = 0; // 0: not begun
    int16_t last = 0;

    static Sciences ofNewPlayer() { return {.levels = {}, .running = 0}; }
};
} // namespace

static const EffectSource s_scienceEffects([](LocalServer& server) {
    std::vector<int> effects;
    for (const auto& [id, level] : server.data<Sciences>("Science").levels)
        if (const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(id); row && !row->LordSkil)
            if (const auto* now = lookUp(row->levels, int(level))) effects.push_back(now->EffectID);
    return effects;
});

int levelOfScience(LocalServer& server, int science)
{
    return lookUp(server.data<Sciences>("Science").levels, int16_t(science), int16_t(0));
}

int levelsOfSciences(LocalServer& server)
{
    int sum = 0;
    for (const auto& [id, level] : server.data<Sciences>("Science").levels)
        sum += level;
    return sum;
}

int researchesOf(LocalServer& server)
{
    const auto& levels = server.data<Sciences>("Science").levels;
    return int(std::ranges::count_if(levels, [](const auto& one) { return one.second > 0; }));
}

static int64_t powerAt(int16_t id, int level) // the lower levels' is in it
{
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(id);
    const auto* reached = row ? lookUp(row->levels, level) : nullptr;
    return reached ? reached->Power : 0;
}

int64_t powerOfSciences(LocalServer& server)
{
    int64_t sum = 0;
    for (const auto& [id, level] : server.data<Sciences>("Science").levels)
        sum += powerAt(id, level);
    return sum;
}

static int32_t secondsLeft(const LocalServer& server, const Sciences& own)
{
    return own.running ? int32_t(std::max<int64_t>(0, own.endSec - server.now())) : 0;
}

static void answer(LocalServer& server, Sciences& own, uint8_t operation, int16_t id)
{
    if (!id) return; // nothing runs
    if (operation == 2 && !server.hasEnded(own.endSec - freeSecondsOf(server))) return;
    own.last = id;
    if (operation == 2 || operation == 4 || operation == 5) {
        const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(id);
        if (const auto* level = row ? lookUp(row->levels, ++own.levels[id]) : nullptr) {
            praiseWork(server, level->Power - powerAt(id, own.levels[id] - 1), level->LordExp);
            constexpr int kPointsOfAMinute = 8;
            countDeed(server, Deed::Study, int64_t(level->Time) * kPointsOfAMinute / 60);
        }
        countForTask(server, CommonTask::Research, 1);
        constexpr int kResearches = 19;
        server.reached(kResearches, 0, researchesOf(server));
        constexpr int kResearch = 18;
        server.reached(kResearch, id, 1);
        server.push(CMSG_SYNC_KING_ROAD_ONE_QUEST_INFO{
            .taskType = kResearch, .taskSubType = uint32_t(id), .progress = 1});
    }
    if (operation >= 2 && operation <= 5) {
        own.running = 0;
        thankLeague(server, {.kind = 1, .research = uint16_t(id)});
    }
    server.push(CMSG_SCIENCE_OPERAT_RETURN{
        .operation = operation,
        .scienceId = id,
        .lastId = id,
        .level = own.levels[id],
        .secondsLeft = secondsLeft(server, own),
    });
}

static const auto* nextOf(Sciences& own, int16_t id) // its next level; null: there is none
{
    const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(id);
    return row ? lookUp(row->levels, own.levels[id] + 1) : nullptr;
}

static std::vector<NumberValue> costsOf(Sciences& own, int16_t id)
{
    const auto* next = nextOf(own, id);
    return next ? table::pairs(next->Resource) : NumberValues();
}

static int64_t secondsToStudy(LocalServer& server, Sciences& own, int16_t id)
{
    constexpr int kStudySpeed = 101;
    const auto* next = nextOf(own, id);
    return next ? shortened(server, next->Time, kStudySpeed) : 0;
}

static void askForResearchHelp(
    LocalServer& server, Sciences& own, bool isNew = true) // else: it has asked before
{
    const int16_t id = own.running;
    if (!id) return;
    (isNew ? askLeague : awaitHelp)(
        server, {.kind = 1, .research = uint16_t(id), .level = uint16_t(own.levels[id])},
        [&server, &own, id](int64_t seconds) {
            if (own.running != id) return;
            own.endSec -= seconds;
            answer(server, own, 6, id);
        });
}

static Responder science([](LocalServer& server) {
    auto& own = server.data<Sciences>("Science");
    server.onEnter([&] {
        if (own.running && !nextOf(own, own.running)) own.running = 0; // no table knows it
        if (own.running && !own.endSec)
            own.endSec = server.endOfWork(secondsToStudy(server, own, own.running));
        const auto left = secondsLeft(server, own);
        server.push(CMSG_SCIENCE_INFO{
            .runningId = own.running,
            .lastId = own.last,
            .secondsLeft = left,
            .levels = {own.levels.begin(), own.levels.end()}});
        askForResearchHelp(server, own, false);
    });
    onNewLeague(
        server, [] {}, [&] { askForResearchHelp(server, own); }); // what he studies since before
    const auto pay = [&](int16_t id) {
        for (const auto& [resource, amount] : costsOf(own, id))
            server.earn(resource, -amount);
    };
    server.on<CMSG_SCIENCE_NORMAL_STUDY_REQUEST>([&, pay](auto& request) {
        if (own.running || !nextOf(own, request.scienceId)) return;
        if (request.useItems) coverCosts(server, costsOf(own, request.scienceId), request.items);
        pay(request.scienceId);
        own.running = request.scienceId;
        own.endSec = server.endOfWork(secondsToStudy(server, own, own.running));
        answer(server, own, 1, own.running);
        askForResearchHelp(server, own);
    });
    server.on<CMSG_SCIENCE_GOLD_STUDY_REQUEST>([&, pay](auto& request) {
        if (own.running || !nextOf(own, request.scienceId)) return;
        coverCosts(server, costsOf(own, request.scienceId), {});
        pay(request.scienceId);
        payToFinish(server, secondsToStudy(server, own, request.scienceId));
        answer(server, own, 5, request.scienceId);
    });
    server.on<CMSG_SCIENCE_CANCEL_STUDY_REQUEST>([&](auto&) {
        if (const auto* row = ScienceConfig::singleton().getScienceInfoByScienceId(own.running))
            for (const auto& [resource, amount] : costsOf(own, own.running))
                server.earn(resource, int64_t(amount) * row->Return / 100);
        answer(server, own, 3, own.running);
    });
    server.on<CMSG_SCIENCE_HELP_REQUEST>([&](auto&) { askForResearchHelp(server, own); });
    server.on<CMSG_SCIENCE_UPGRADE_OVER>([&](auto&) { answer(server, own, 2, own.running); });
    server.on<CMSG_SCIENCE_GOLD_SPEED>([&](auto&) {
        payToFinish(server, secondsLeft(server, own));
        answer(server, own, 4, own.running);
    });
    server.on<CMSG_SCIENCE_ITEM_SPEED>([&](auto& request) {
        if (!own.running) return;
        useOnWork(server, own.endSec, request.itemId, request.count);
        answer(server, own, secondsLeft(server, own) ? 6 : 2, own.running);
    });
});
