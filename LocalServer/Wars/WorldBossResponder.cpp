#include "Base/DateTime.h"
#include "Config/Xml/WorldBoss.h"
#include "LocalServer/County.h"
#include "LocalServer/Events/EventCalendar.h"
#include "LocalServer/League/Leagues.h"
#include "LocalServer/League/Residents.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/BattleTroops.h"
#include "LocalServer/Social/Letters.h"
#include "Protocol/Account/ExtraAttributeMsg.h"
#include "Protocol/Wars/WorldBossMsg.h"

namespace {
struct Boss {
    int64_t score = 0, recoverTime = 0;
    int32_t taken = 0, attacks = 3;
};
constexpr int kRecoverySec = 1800;
constexpr int64_t kTakingSec = 600, kStandingSec = 3 * kDaySec - kTakingSec;
} // namespace

static CMSG_WORLD_BOSS_ACTION_RETURN rankFighters(
    LocalServer& server, const Boss& own, const EventPeriod& period)
{
    CMSG_WORLD_BOSS_ACTION_RETURN all{.myRank = -1, .myScore = own.score};
    constexpr int64_t kAFight = 10'000;
    int64_t score = 800'000; // all of them together leave him alive
    const auto add = [&](int64_t id, int64_t points, const std::string& name, const std::string& league) {
        all.rankList.push_back({id, int32_t(all.rankList.size()), points, name, league});
    };
    const auto addPlayer = [&] { // once, if he has fought
        if (!own.score || all.myRank >= 0) return;
        all.myRank = int32_t(all.rankList.size());
        add(server.playerId, own.score, playerName(server), ownLeague(server).shortName);
    };
    for (const auto* one : County::kAll) {
        const int64_t now = soFar(server, period, score) / kAFight * kAFight;
        if (own.score > now) addPlayer();
        if (now) add(one->id, now, one->name, tagOf(server, *one));
        score = score * 2 / 3;
    }
    addPlayer();
    return all;
}

// His level, and what is left of his life there. Who is beaten rises again, as long as he has another level.
static std::pair<int32_t, int64_t> lifeLeft(const CMSG_WORLD_BOSS_ACTION_RETURN& fighters)
{
    int64_t hurt = 0;
    for (const auto& one : fighters.rankList)
        hurt += one.score;
    int32_t id = 0;
    for (const auto* level : World_boss_setXml::singleton().getDataArr()) {
        id = level->ID;
        if (hurt < level->hp) return {id, level->hp - hurt};
        hurt -= level->hp;
    }
    return {id, 0};
}

static Prizes takeLevels( // of those that are beaten
    LocalServer& server, Boss& own, const EventPeriod& period, int first, int last)
{
    constexpr int kStages = 3;
    Prizes gifts;
    const auto [id, hp] = lifeLeft(rankFighters(server, own, period));
    const auto* boss = World_boss_setXml::singleton().getCellByKey(id);
    const int beaten = !boss ? 0 : hp ? boss->lv - 1 : boss->lv;
    for (int level = first; level <= std::min(last, beaten); ++level) {
        const auto* row = World_boss_rewardXml::singleton().getCellByKey(kStages, level);
        if (!row || own.taken >> (level - 1) & 1) continue;
        own.taken |= 1 << (level - 1);
        append(gifts, row->MarkReward);
    }
    return gifts;
}

static Prizes prizesOfPlace(LocalServer& server, const Boss& own)
{
    constexpr int kPlaces = 2;
    Prizes gifts;
    const auto* rows = World_boss_rewardXml::singleton().getHeadByKey(kPlaces);
    const int place = rankFighters(server, own, {}).myRank + 1;
    for (size_t i = 0; place && rows && i < rows->getDataArr().size(); ++i) {
        const auto* row = rows->getDataArr()[i];
        const auto& range = row->MarkAward; // one place, or the first and the one after the last
        if (!range.empty() && range[0] <= place && place < (range.size() > 1 ? range[1] : range[0] + 1))
            append(gifts, row->MarkReward);
    }
    return gifts;
}

static int boxesFor(int64_t hurt) // that he has dropped in a fight; one at least for who has hurt him
{
    if (hurt < 1) return 0;
    const auto* boxes = World_boss_rewardXml::singleton().getHeadByKey(1);
    const auto isDropped = [hurt](const auto* box) {
        return !box->MarkAward.empty() && box->MarkAward[0] <= hurt;
    };
    return boxes ? std::max(1, int(std::ranges::count_if(boxes->getDataArr(), isDropped))) : 1;
}

// He stands there for nearly the whole event, then there is time for the rewards.
static Responder worldBoss([](LocalServer& server) {
    auto& own = server.data<Boss>("Boulder"); // under his old name files hold other members
    const auto event = [] { return World_bossXml::singleton().getCellByIndex(0); };
    const auto tellAttacks = [&, event] {
        const int most = event() ? event()->max_attack : 0;
        if (own.attacks >= most) own.recoverTime = 0;
        server.push(CMSG_SYNC_WORLD_BOSS_ATTACK_TIMES{
            .attackLeftTimes = own.attacks, .recoverTime = own.recoverTime});
    };
    const auto recover = [&, event] { // also what came back while he was away
        const int most = event() ? event()->max_attack : 0;
        for (; own.attacks < most && own.recoverTime && own.recoverTime <= server.now(); ++own.attacks)
            own.recoverTime += kRecoverySec;
    };
    const auto period = [&, event] {
        const int64_t begin = event() ? roundBeginOf(server, event()->ActivityID, kStandingSec) : 0;
        return EventPeriod{begin, begin + kStandingSec};
    };
    const auto fighters = [&, period] { return rankFighters(server, own, period()); };
    const auto round = [&, event] { return event() ? roundOf(server, event()->ActivityID) : 0; };
    server.onNew("WorldBoss", round, [&] {
        sendGifts(server, takeLevels(server, own, {}, 1, 31));
        sendGifts(server, prizesOfPlace(server, own), event()->ActivityID);
        own = { // fights that have come back are still his
            .recoverTime = own.recoverTime,
            .attacks = std::max(own.attacks, Boss().attacks)};
    });
    server.onEnter([&, event, tellAttacks, recover, period] {
        if (!event()) return;
        recover();
        if (!own.recoverTime) own.recoverTime = server.now() + kRecoverySec;
        const int64_t begin = period().begin;
        server.push(CMSG_SYNC_WORLD_BOSS_ACTION_CONFIG{
            .firstRoundStart = begin,
            .eventEndTime = begin + kStandingSec + kTakingSec,
            .battleSeconds = int32_t(kStandingSec),
            .restSeconds = int32_t(kTakingSec)});
        tellAttacks();
    });
    server.on<CMSG_WORLD_BOSS_ACTION_REQUEST>([&, fighters](auto&) {
        CMSG_WORLD_BOSS_ACTION_RETURN answer = fighters();
        std::tie(answer.bossId, answer.bossHp) = lifeLeft(answer);
        answer.rewardMask = own.taken;
        server.push(answer);
    });
    server.on<CMSG_WORLD_BOSS_LV_REWARD_INFO_REQUEST>([&, fighters](auto&) {
        const auto [id, hp] = lifeLeft(fighters());
        server.push(
            CMSG_WORLD_BOSS_LV_REWARD_INFO_RETURN{.bossId = id, .bossHp = hp, .rewardMask = own.taken});
    });
    server.on<CMSG_WORLD_BOSS_ACTION_REWARD_REQUEST>([&, period](auto& request) {
        const Prizes gifts = takeLevels(server, own, period(), std::max(1, request.level), request.level);
        addAll(server, gifts);
        server.push(
            CMSG_WORLD_BOSS_ACTION_REWARD_RETURN{.level = request.level, .result = uint8_t(gifts.empty())});
    });
    server.on<CMSG_WORLD_BOSS_TIMES_CD_END>([&, tellAttacks, recover](auto&) {
        if (server.hasEnded(own.recoverTime)) recover();
        tellAttacks();
    });
    server.on<CMSG_WORLD_BOSS_CHALLENGE_REQUEST>([&, fighters](auto& request) {
        isBattleReported(server) = false;
        const auto [id, hp] = lifeLeft(fighters());
        server.push(CMSG_WORLD_BOSS_CHALLENGE_RETURN{
            .bossId = id, .bossHp = hp, .heroArmies = enlist(server, request.queueHeroes)});
    });
    server.on<CMSG_WORLD_BOSS_BATTLE_RESULT_REQUEST>([&, tellAttacks, recover](auto& request) {
        if (std::exchange(isBattleReported(server), true)) // he has not heard the answer
            return server.push(CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN{.result = 0});
        recover();
        if (!own.recoverTime) own.recoverTime = server.now() + kRecoverySec;
        own.attacks = std::max(0, own.attacks - 1); // only now: a fight that is cut short costs none
        tellAttacks();
        own.score += request.battleValue;
        constexpr int kChest = 10009;
        const int boxes = boxesFor(request.battleValue);
        addItems(server, kChest, boxes);
        CMSG_WORLD_BOSS_BATTLE_RESULT_RETURN answer{.result = 0};
        if (boxes) answer.rewardList = {{kChest, boxes}};
        server.push(answer);
    });
});
