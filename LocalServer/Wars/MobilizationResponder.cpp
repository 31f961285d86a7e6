#include "Base/DateTime.h"
#include "Config/Xml/EventHub.h"
#include "Config/Xml/Mobilization.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/Contests.h"
#include "LocalServer/Events/Counts.h"
#include "LocalServer/League/KnownLeagues.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Wars/MobilizationMsg.h"

// The league's common tasks.
static constexpr int kEvent = 630;
static constexpr int64_t kRefillSec = 1800,
                         kRoundSec = 5 * kDaySec; // then rewards are given until the next round

namespace {
struct Board {
    std::map<int32_t, int64_t> tasks; // 0, or when something new comes in its place
    int32_t own = 0;
    int64_t progress = 0, until = 0, score = 0, contribution = 0;
    int32_t taken = 0, bought = 0, done = 0;
    int64_t rewarded = 0;   // when he chose what the round brought
    bool takesPart = false; // his league, in this round
    int32_t grade = 2;      // its own
};
struct Mobilization {
    LocalServer& server;
    Board& own = server.data<Board>("Mobilization");

    static const League_event_taskXml& rows() { return League_event_taskXml::singleton(); }
    int64_t beginSec() const { return roundBeginOf(server, kEvent, kRoundSec); }
    int64_t passedSec() const { return server.now() - beginSec(); }
    bool hasJoined() const // with enough members; a league that has begun goes on with fewer
    {
        const auto* rules = League_eventXml::singleton().getHeadByIndex(0);
        if (!rules || passedSec() < 0 || !ownLeague(server).id) return false;
        const auto members = std::ranges::count_if(
            ownLeague(server).ranks, [](const auto& one) { return one.second > kApplicant; });
        return own.takesPart = own.takesPart || (!isOver() && members >= rules->NeedMemberNum);
    }
    bool isDone() const
    {
        const auto* row = rows().getCellByKey(own.own);
        return row && own.progress >= row->Progress;
    }
    void finishTask() const
    {
        const int32_t points = rows().getCellByKey(own.own)->Score;
        own.score += points, own.contribution += points, ++own.done;
        leaveTask();
    }
    void keepUp() const // with the time: his own may be over, and others there again
    {
        if (own.until <= server.now()) isDone() ? finishTask() : leaveTask();
        for (auto& [task, refill] : own.tasks)
            if (refill <= server.now()) refill = 0;
        if (own.tasks.empty())
            for (const auto* row : rows().getDataArr())
                own.tasks[row->Id] = 0;
    }
    void tellTasks() const
    {
        keepUp();
        CMSG_MOBILIZATION_ACTION_TASK_INFO_RETURN answer{
            .leagueScore = own.score,
            .taskId = own.own,
            .progress = int32_t(own.progress),
            .taskEndTime = own.until,
            .leagueLevel = uint8_t(own.grade),
            .joined = hasJoined(),
            .rewardAvailable = hasJoined() && !own.rewarded};
        for (const auto& [task, refill] : own.tasks)
            answer.tasks.push_back({task, refill});
        server.push(answer);
    }
    void refillLater(int task) const
    {
        own.tasks[task] = server.now() + kRefillSec;
        server.push(CMSG_SYNC_MOBILIZATION_TASK_DELETE{.taskId = task, .refreshTime = own.tasks[task]});
        server.later(double(kRefillSec), [self = *this, task] {
            self.own.tasks[task] = 0;
            self.server.push(CMSG_SYNC_MOBILIZATION_TASK_REFRESH{.taskId = task});
        });
    }
    bool isOver() const { return passedSec() >= kRoundSec; } // rewards are given
    Prizes unchosen() const // the first of each level that the league has reached
    {
        Prizes gifts;
        for (const auto* level : League_event_rewardXml::singleton().getDataArr())
            if (!own.rewarded && isReached(*level))
                gifts.push_back({level->ItemReward.at(0).id, level->ItemReward.at(0).count});
        return gifts;
    }
    EventPeriod period() const { return {beginSec(), beginSec() + kRoundSec}; }
    std::vector<MobilizationActionRankRecord> rank(const EventPeriod& period = {}) const // the leagues
    {
        const OwnLeague& league = ownLeague(server);
        std::vector<MobilizationActionRankRecord> all = {
            {0, 1, own.score, league.name, league.shortName},
            {0, 1, 910, "The Patient Kettles", "KTL"},
            {0, 1, 640, "Two Wise Goats", "TWG"},
            {0, 1, 420, "The Sour Grapes", "SRG"},
            {0, 1, 310, "Friends of Mud", "MUD"},
            {0, 1, 260, "Day Owls", "OWL"},
            {0, 1, 190, "The Even Pies", "PIE"},
            {0, 1, 120, "The Quiet Geese", "GSE"},
            {0, 1, 60, "Swift Snails", "SNL"},
            {0, 1, 10, "Somewhere in the Fog", "FOG"}};
        all.erase(
            std::remove_if(
                all.begin() + 1, all.end(),
                [&](const auto& one) { return one.leagueShortName == league.shortName; }),
            all.end()); // it may be one of them
        if (!league.id) all.erase(all.begin());
        for (auto& one : all)
            if (one.leagueShortName != league.shortName) one.score = soFar(server, period, one.score);
        std::ranges::sort(all, std::greater(), &MobilizationActionRankRecord::score);
        for (int rank = 0; auto& one : all)
            one.rank = ++rank;
        return all;
    }
    static int placeIn(const std::vector<MobilizationActionRankRecord>& all, const OwnLeague& league)
    {
        const auto own =
            std::ranges::find(all, league.shortName, &MobilizationActionRankRecord::leagueShortName);
        return league.id && own != all.end() ? own->rank : 0;
    }
    Prizes prizes() const // for the league's place
    {
        Prizes gifts;
        const auto* rules = League_eventXml::singleton().getHeadByIndex(0);
        const int place = placeIn(rank(), ownLeague(server));
        if (!place || !rules || own.score < rules->NeedScore || place > rules->LeagueRewardRank) return gifts;
        if (const auto* row = League_event_rank_rewardXml::singleton().getCellByKey(place))
            append(gifts, row->ItemReward);
        return gifts;
    }
    int nextGrade() const // the first leagues rise, the last ones fall
    {
        const auto* rules = League_eventXml::singleton().getHeadByIndex(0);
        const auto all = rank();
        const int place = placeIn(all, ownLeague(server));
        if (!place || !rules || !own.takesPart) return own.grade;
        const int highest = int(rules->getDataArr().size());
        if (place <= rules->UpLevel)
            return own.score < rules->NeedScore ? own.grade : std::min(own.grade + 1, highest);
        return place > int(all.size()) - rules->DownLevel ? std::max(own.grade - 1, 1) : own.grade;
    }
    int timesLeft() const // that he may take a task
    {
        const auto* grade = League_eventXml::singleton().getCellByKey(1, own.grade);
        return grade ? grade->QuestNum - own.taken + own.bought : 0;
    }
    bool isReached(const League_event_rewardXml::Cell& level) const
    {
        return level.LimitRank <= own.grade && level.Score <= own.score;
    }
    void leaveTask() const { own.own = 0, own.progress = own.until = 0; }
    void tellTakes() const
    {
        server.setExtra(73, own.taken - own.bought);
        server.setExtra(74, own.bought);
    }
};
} // namespace

void countForTask(LocalServer& server, CommonTask task, int64_t amount)
{
    Board& own = server.data<Board>("Mobilization");
    const auto* row = Mobilization::rows().getCellByKey(own.own);
    if (!row || own.own != int(task) || own.until <= server.now()) return;
    own.progress = std::min<int64_t>(row->Progress, own.progress + amount);
    server.push(CMSG_SYNC_MOBILIZATION_UPDATE_MY_TASK{.taskId = own.own, .progress = own.progress});
}

void countHarvest(LocalServer& server, int resource, int64_t amount)
{
    if (resource == kAttrFood) countForTask(server, CommonTask::Food, amount);
    if (resource == kAttrWood) countForTask(server, CommonTask::Wood, amount);
}

static Responder mobilization([](LocalServer& server) {
    const Mobilization event{server};
    Board& own = event.own;
    payPlace(
        server, kEvent, [event] { return event.prizes(); }, kRoundSec);
    onNewRound(server, kEvent, [event, &server, &own] {
        sendGifts(server, event.unchosen());
        const int grade = event.nextGrade();
        own = {.grade = grade};
        event.tellTakes();
    });
    server.onNewDay([event, &own] {
        if (!own.taken) return;
        own.taken = own.bought = 0;
        event.tellTakes(); // he may be in the game
    });
    onNewLeague(
        server,
        [event, &server, &own] { // the points stay with the former one
            if (event.isOver()) sendGifts(server, event.unchosen());
            own = {.taken = own.taken, .bought = own.bought, .rewarded = own.rewarded};
        },
        [event] { event.tellTakes(); }); // the game has forgotten them
    server.onEnter([event, &server, &own] {
        event.tellTakes();
        server.push(CMSG_SYNC_MOBILIZATION_ACTION{
            .activityId = kEvent,
            .firstRoundTime = event.beginSec(),
            .roundDuration = kRoundSec,
            .roundInterval = int32_t(kEventCycleSec - kRoundSec)});
        server.push(CMSG_SYNC_MOBILIZATION_MY_TASK{
            .joined = own.takesPart, .taskId = own.own, .progress = own.progress, .taskEndTime = own.until});
    });
    server.on<CMSG_MOBILIZATION_ACTION_TASK_INFO_REQUEST>([event](auto&) { event.tellTasks(); });
    server.on<CMSG_MOBILIZATION_ACTION_STATUS_REQUEST>(
        [&](auto&) { server.push(CMSG_MOBILIZATION_ACTION_STATUS_RETURN{.leagueScore = own.score}); });
    server.on<CMSG_MOBILIZATION_GET_TASK_REQUEST>([event, &server, &own](auto& request) {
        event.keepUp();
        const auto* row = event.rows().getCellByKey(request.taskId);
        if (!row || own.own || own.tasks[row->Id] || event.timesLeft() <= 0)
            return server.push(CMSG_MOBILIZATION_GET_TASK_RETURN{.result = 1});
        own.own = request.taskId, own.progress = 0, own.until = server.now() + row->Time;
        ++own.taken;
        event.tellTakes();
        server.push(CMSG_MOBILIZATION_GET_TASK_RETURN{.taskId = own.own, .taskEndTime = own.until});
        event.refillLater(own.own);
    });
    server.on<CMSG_MOBILIZATION_GIVE_UP_TASK_REQUEST>([event, &server](auto& request) {
        event.leaveTask();
        server.push(CMSG_MOBILIZATION_GIVE_UP_TASK_RETURN{.taskId = request.taskId});
    });
    server.on<CMSG_MOBILIZATION_DELETE_TASK_REQUEST>(
        [event](auto& request) { event.refillLater(request.taskId); });
    server.on<CMSG_MOBILIZATION_FINISH_TASK_REQUEST>([event, &server, &own](auto& request) {
        if (request.taskId != own.own || !event.isDone())
            return server.push(CMSG_MOBILIZATION_FINISH_TASK_RETURN{.result = 1, .taskId = request.taskId});
        event.finishTask();
        server.push(CMSG_MOBILIZATION_FINISH_TASK_RETURN{
            .taskId = request.taskId, .personalScore = own.contribution, .leagueScore = own.score});
    });
    server.on<CMSG_BUY_MOBILIZATION_TASK_TIMES_REQUEST>([event, &server, &own](auto&) {
        constexpr int kTasks = 3;
        for (const auto* row : ConsumptionXml::singleton().getDataArr())
            if (row->type == kTasks && own.bought < row->Limit) {
                if (row->Price < 0 || !spend(server, {kAttrGold, row->Price})) break;
                ++own.bought;
                event.tellTakes();
                return server.push(CMSG_BUY_MOBILIZATION_TASK_TIMES_RETURN{});
            }
        server.push(CMSG_BUY_MOBILIZATION_TASK_TIMES_RETURN{.result = 1});
    });

    server.on<CMSG_MOBILIZATION_ACTION_RANK_INFO_REQUEST>([event, &server](auto& request) {
        server.push(CMSG_MOBILIZATION_ACTION_RANK_INFO_RETURN{
            .history = request.history,
            .ranks = event.rank(request.history ? EventPeriod() : event.period())});
    });
    server.on<CMSG_MOBILIZATION_CONTRIBUTE_INFO_REQUEST>([&server, &own](auto& request) {
        CMSG_MOBILIZATION_CONTRIBUTE_INFO_RETURN answer{
            .history = request.history,
            .contributions = {
                {server.playerId, own.contribution, own.done},
                {County::kMarrow.id, 150, 2},
                {County::kPike.id, 80, 1},
                {County::kTansy.id, 30, 1}}};
        const bool haveFriendsHelped = own.score > own.contribution;
        std::erase_if(answer.contributions, [&](const auto& one) {
            const bool isFriend = one.playerId != server.playerId;
            return !ownLeague(server).ranks.contains(uint64_t(one.playerId)) ||
                (isFriend && !haveFriendsHelped);
        });
        server.push(answer);
    });
    server.on<CMSG_MOBILIZATION_REWARD_CONFIG_REQUEST>([&server](auto&) {
        CMSG_MOBILIZATION_REWARD_CONFIG_RETURN answer;
        for (const auto* level : League_event_rewardXml::singleton().getDataArr())
            for (const auto& [id, count] : level->ItemReward)
                answer.rewards[uint8_t(level->Level)].push_back({id, count});
        server.push(answer);
    });
    server.on<CMSG_MOBILIZATION_GET_REWARD_REQUEST>([event, &server, &own](auto& request) {
        if (std::exchange(own.rewarded, server.now()))
            return server.push(CMSG_MOBILIZATION_GET_REWARD_RETURN{.result = 1});
        for (int level = 1; const uint8_t choice : request.choices)
            if (const auto* row = League_event_rewardXml::singleton().getCellByKey(level++);
                row && event.isReached(*row) && choice < row->ItemReward.size())
                addItems(server, row->ItemReward[choice].id, row->ItemReward[choice].count);
        server.push(CMSG_MOBILIZATION_GET_REWARD_RETURN{});
    });
});
