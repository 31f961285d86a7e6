#pragma GCC diagnostic ignored "-Wstringop-overflow" // a false alarm of g++ 12 about messages of odd length
#include "Config/Activity.h"
#include "Config/Building.h"
#include "Config/League.h"
#include "Config/Xml/League.h"
#include "LocalServer/City/City.h"
#include "LocalServer/County.h"
#include "LocalServer/Effects.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/League/LeagueMsg.h"
#include "Protocol/League/LeagueTechMsg.h"
#include "Protocol/Map/DominionMsg.h"

namespace {
struct LeagueScience {
    std::map<uint16_t, uint16_t> levels = {{1, 1}};
    uint16_t studying = 0;
    int64_t endSec = 0, nextTimeSec = 0;
    uint16_t freeTimes = 3;
    uint32_t claimed = 0, points = 30;

    static LeagueScience ofNewPlayer() { return {.levels = {}, .points = 0}; }
};

const CLeagueTechConfig& config() // read when it is needed: files may be replaced meanwhile
{
    return CLeagueTechConfig::singleton();
}
} // namespace

// By one gift.
static int64_t secondsSaved(LocalServer& server, const CLeagueTechConfig::DonateRule& rule)
{
    constexpr int kEmbassy = 25;
    const int level = std::max(1, levelOf(cityOf(server), kEmbassy));
    const auto* embassy = CBuildingFunctionConfig::singleton().getEmbassyFunction(kEmbassy, level);
    return embassy ? int64_t(float(embassy->donate_cd) * float(rule.ReduceCDMul)) : 0;
}

static const EffectSource s_leagueEffects([](LocalServer& server) {
    std::vector<int> effects;
    for (const auto& [id, level] : server.data<LeagueScience>("LeagueScience").levels)
        if (const auto* tech = config().getTechInfo(id, level)) effects.push_back(tech->EffectID);
    return effects;
});

void earnHonour(LocalServer& server, int64_t usual)
{
    constexpr int kHonour = 9, kHelpingHands = 602, kKind = 10;
    const EventPeriod period = periodOf(server, kHelpingHands);
    const auto* bonus = SpecialGlobalConfig::singleton().getInfoByID(kKind, kHelpingHands);
    const bool isMore =
        bonus && bonus->Multiple > 0 && server.now() >= period.begin && server.now() < period.end;
    if (server.earn) server.earn(kHonour, isMore ? usual * bonus->Multiple / 100 : usual);
}

static auto& levelsOf(LocalServer& server) // by league: he may leave one and come back
{
    return server.data<std::map<uint64_t, std::map<uint16_t, uint16_t>>>("LeagueLevels");
}

static Responder leagueScience([](LocalServer& server) {
    auto& own = server.data<LeagueScience>("LeagueScience");
    auto& league = ownLeague(server);
    levelsOf(server); // kept for who comes back later
    const auto tell = [&] {
        server.push(CMSG_LEAGUE_SCIENCE_INFO{
            .studyingId = own.studying,
            .secondsLeft = own.studying ? uint32_t(std::max<int64_t>(1, own.endSec - server.now())) : 0,
            .levels = {own.levels.begin(), own.levels.end()}});
    };
    const auto finish = [&, tell] { // if it is due
        if (!own.studying || own.endSec > server.now()) return;
        server.push(CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_COMPLETE{
            .techId = own.studying, .level = ++own.levels[own.studying]});
        addNews(
            server, LeagueNews::Studied, {{"science_id", own.studying}, {"level", own.levels[own.studying]}});
        own.studying = 0;
        levelsOf(server)[league.id] = own.levels;
        tell();
    };
    const auto tellTimes = [&] {
        const int most = config().getTimesFreeMax(), wait = std::max(1, config().getTimerFree());
        for (; own.nextTimeSec && own.nextTimeSec <= server.now() && own.freeTimes < most; ++own.freeTimes)
            own.nextTimeSec += wait;
        if (own.freeTimes >= most)
            own.nextTimeSec = 0;
        else if (!own.nextTimeSec)
            own.nextTimeSec = server.now() + wait;
        server.push(CMSG_SYNC_LEAGUE_DONATE_INFO_NEW{
            .donateTimes = own.freeTimes, .nextDonateTime = uint32_t(own.nextTimeSec)});
    };
    const auto useTimes = [&, tellTimes](uint32_t times) {
        own.freeTimes = uint16_t(own.freeTimes - std::min<uint32_t>(times, own.freeTimes));
        tellTimes();
    };
    const auto pay = [&](const NumberValue& price, uint32_t times) { // false: he has too little
        const int64_t sum = int64_t(price.value) * times;
        if (!times || server.has(price.id) < sum) return false;
        server.earn(price.id, -sum);
        return true;
    };
    const auto thank = [&](int64_t honour) {
        constexpr int kPoints = 100; // as much as a thousand loaves for ten
        earnHonour(server, honour);
        countWork(server, LeagueWork::Resources, honour * kPoints);
    };
    server.onNewDay([&] {
        std::vector<MailAccessory> left;
        for (const auto* row : Daily_guild_rewardXml::singleton().getDataArr())
            if (!(own.claimed >> (row->ID - 1) & 1) && int64_t(own.points) >= row->Point)
                append(left, row->RewardItem, row->RewardNature);
        sendThings(server, left);
        own.points = own.claimed = 0;
    });
    onNewLeague(
        server,
        [&] {
            const auto* known = lookUp(levelsOf(server), league.id);
            own.levels = known    ? *known
                : isSpoon(server) ? LeagueScience().levels
                                  : std::map<uint16_t, uint16_t>();
            own.studying = 0;
        },
        tell);
    server.onEnter([&, tell, tellTimes, finish] {
        tell();
        finish();
        if (own.studying) server.later(double(own.endSec - server.now()), finish);
        tellTimes();
        server.push(
            CMSG_SYN_LEAGUE_DONATE_REWARD_INFO{.rewardMask = own.claimed, .donatePoints = own.points});
    });
    server.on<CMSG_LEAGUE_SCIENCE_UPGRADE>([&, tell, finish](auto& request) {
        const auto* tech = config().getTechInfo(request.techId, own.levels[request.techId]);
        if (own.studying) return server.push(CMSG_LEAGUE_SCIENCE_ERROR{.techId = own.studying});
        if (!tech || !tech->next || int64_t(league.money) < tech->Resource.value) return;
        own.studying = request.techId;
        own.endSec = server.endOfWork(tech->Time);
        league.money -= uint64_t(tech->Resource.value);
        server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = league.money});
        server.push(CMSG_LEAGUE_SCIENCE_BROADCAST_UPGRADE_START{
            .playerName = playerName(server), .techId = request.techId});
        addNews(
            server, LeagueNews::Study,
            {{"name", playerName(server)},
             {"science_id", request.techId},
             {"level", own.levels[request.techId] + 1}});
        tell();
        server.later(double(own.endSec - server.now()), finish);
    });
    server.on<CMSG_LEAGUE_SCIENCE_DONATE_NEW_REQUEST>([&, tell, finish, useTimes, pay, thank](auto& request) {
        const auto* tech = config().getTechInfo(request.techId, own.levels[request.techId]);
        const bool isFree = !request.donateType;
        if (!tech || own.studying != request.techId || (isFree && own.freeTimes < request.donateTimes) ||
            !pay(isFree ? tech->DonateResource : config().getCritResource(), request.donateTimes))
            return;
        const auto& rule = isFree ? config().getNorDonate() : config().getCritDonate();
        thank(int64_t(rule.Honor) * request.donateTimes);
        own.endSec -= secondsSaved(server, rule) * request.donateTimes;
        server.push(CMSG_LEAGUE_SCIENCE_DONATE_NEW_RETURN{
            .donateType = request.donateType, .techId = request.techId, .donateTimes = request.donateTimes});
        if (isFree) useTimes(request.donateTimes);
        tell();
        finish();
        if (own.studying) server.later(double(own.endSec - server.now()), finish);
    });
    server.on<CMSG_DO_LEAGUE_DONATE_CRIT_NEW_REQUEST>([&, useTimes, pay, thank](auto& request) {
        const auto* row = config().getLeagueDonateData(request.donateType);
        constexpr int kGold = 2; // as often as he likes
        const bool isLimited = request.donateType != kGold;
        if (!row || (isLimited && own.freeTimes < request.donateTimes) ||
            !pay(row->Resource, request.donateTimes))
            return;
        const uint16_t factor = own.freeTimes % 3 ? 1 : 2; // now and then a gift counts double
        const int64_t money = int64_t(row->Get) * request.donateTimes * factor;
        thank(int64_t(row->Honor) * request.donateTimes * factor);
        own.points += uint32_t(money);
        league.money += uint64_t(money);
        server.push(CMSG_DO_LEAGUE_DONATE_CRIT_NEW_RETURN{
            .donateType = request.donateType, .donateTimes = request.donateTimes, .critMultiple = factor});
        server.push(CMSG_QUERY_LEAGUE_MONEY_RETURN{.leagueMoney = league.money});
        if (isLimited) useTimes(request.donateTimes);
    });
    server.on<CMSG_LEAGUE_SCIENCE_CD_END_NEW>([&, tellTimes](auto&) {
        server.hasEnded(own.nextTimeSec);
        tellTimes(); // and gives those that are due
    });
    server.on<CMSG_LEAGUE_DONATE_REWARD_REQUEST>([&](auto& request) {
        const uint32_t before = own.claimed;
        for (const auto* row : Daily_guild_rewardXml::singleton().getDataArr())
            if (const uint32_t bit = 1u << (row->ID - 1);
                request.rewardMask & ~before & bit && int64_t(own.points) >= row->Point) {
                own.claimed |= bit;
                addAll(server, row->RewardItem);
                for (const auto& [kind, amount] : row->RewardNature)
                    if (server.earn) server.earn(int(kind), amount);
            }
        server.push(CMSG_LEAGUE_DONATE_REWARD_RETURN{
            .rewardMask = request.rewardMask, .result = uint8_t(own.claimed == before)});
    });
});
