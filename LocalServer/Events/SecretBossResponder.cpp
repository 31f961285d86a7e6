#include "Config/Global.h"
#include "Config/Xml/Item.h"
#include "Config/Xml/SecretBoss.h"
#include "LocalServer/County.h"
#include "LocalServer/Lord/Bag.h"
#include "LocalServer/Map/MapLand.h"
#include "Protocol/Events/SecretBossMsg.h"

namespace {
struct Ruin { // of one way to throw
    int32_t boss = 0;
    int64_t hp = 0, fleeTime = 0, jackpot = 0;
    int32_t freeTimes = 0, throws = 0;
};
struct Ruins {
    std::map<int32_t, Ruin> modes;
    std::map<int32_t, int64_t> won; // his best share of the chest, by mode
};
constexpr int kStakeGold = 8, kFirst[] = {2, 12}, kBosses = 3, kStaySec = 3600;
} // namespace

static void nextBoss(Ruin& ruin, int mode, int64_t now)
{
    ruin.boss = ruin.boss ? kFirst[mode] + (ruin.boss - kFirst[mode] + 1) % kBosses : kFirst[mode];
    const auto* row = Secret_bossXml::singleton().getCellByKey(ruin.boss);
    ruin.hp = row ? row->Hp : 1000;
    ruin.fleeTime = now + kStaySec;
}

static NumberValue nextDrop(Ruin& ruin, int mode) // what the help shows, one after the other
{
    constexpr int kRows = 100'000, kFullEffort = 10; // of the table
    std::vector<int32_t> shown;
    for (const int row : {0, 1})
        if (const auto* drops = Drop_showXml::singleton().getCellByKey(kRows + row + mode * kFullEffort))
            shown.insert(shown.end(), {drops->itemid1, drops->itemid2, drops->itemid3, drops->itemid4});
    std::erase(shown, 0);
    if (shown.empty()) return {};
    return {shown[size_t(ruin.throws++) % shown.size()], mode ? 5 : 1};
}

static Responder secretBoss([](LocalServer& server) {
    auto& own = server.data<Ruins>("Ruins");
    const auto visit = [&](int mode) -> Ruin& {
        Ruin& ruin = own.modes[mode ? 1 : 0];
        if (!ruin.jackpot) ruin.jackpot = mode ? 48'200 : 12'340;
        if (!ruin.boss || ruin.fleeTime <= server.now()) nextBoss(ruin, mode ? 1 : 0, server.now());
        return ruin;
    };
    server.onNewDay([&] {
        for (auto& [mode, ruin] : own.modes)
            ruin.freeTimes = 0;
    });
    const auto tell = [&, visit](int mode) {
        const Ruin& ruin = visit(mode);
        server.push(CMSG_SECRET_BOSS_RETURN{
            .mode = uint8_t(mode),
            .bossId = ruin.boss,
            .bossHp = ruin.hp,
            .leaveTime = ruin.fleeTime,
            .freeTimes = ruin.freeTimes});
    };
    server.onEnter([tell] { // the city marks what is free today
        for (const int mode : {0, 1})
            tell(mode);
    });
    server.on<CMSG_SECRET_BOSS_REQUEST>([tell](auto& request) { tell(request.mode); });
    server.on<CMSG_SECRET_BOSS_LEAVE>([&, visit, tell](auto& request) {
        visit(request.mode).fleeTime = 0;
        tell(request.mode);
    });
    server.on<CMSG_SECRET_REWARD_INFO_REQUEST>([&, visit](auto& request) {
        Ruin& ruin = visit(request.mode);
        ruin.jackpot += 7 * (1 + request.mode * 4); // others throw, too
        CMSG_SECRET_REWARD_INFO_RETURN answer{.mode = request.mode, .poolGold = ruin.jackpot};
        const auto add = [&](int64_t id, const std::string& name, int64_t gold) {
            if (gold)
                answer.ranks.push_back(
                    {.winnerKey = id,
                     .gold = gold,
                     .displayNumber = int32_t(kingdomOf(server, id)),
                     .playerName = name});
        };
        add(County::kPike.id, County::kPike.name, 2'400);
        add(County::kNettle.id, County::kNettle.name, 950);
        add(server.playerId, playerName(server), own.won[request.mode]);
        std::ranges::sort(answer.ranks, std::greater(), &StakeRankInfo::gold);
        server.push(answer);
    });
    const auto stakeOf = [](int mode) {
        const auto& rules = CGlobalConfig::singleton().SecretGambling;
        return mode ? rules.Fulleffort : rules.ordinary;
    };
    const auto canHit = [&, visit, stakeOf](int mode) { // the first throw of a day is free
        return !visit(mode).freeTimes || server.has(kStakeGold) >= stakeOf(mode);
    };
    const auto hit = [&, visit, stakeOf](int mode) {
        Ruin& ruin = visit(mode);
        const int stake = stakeOf(mode);
        if (ruin.freeTimes++ > 0) {
            server.earn(kStakeGold, -stake);
            ruin.jackpot += int64_t(stake) * CGlobalConfig::singleton().SecretGambling.currency / 10'000;
        }
        ruin.hp = std::max<int64_t>(0, ruin.hp - stake * 10);
        const NumberValue drop = nextDrop(ruin, mode);
        if (drop.id) addItems(server, drop.id, drop.value);
        return drop;
    };
    const auto afterHit = [&, tell](int mode) {
        Ruin& ruin = own.modes[mode];
        if (ruin.hp) return;
        const int tenth = mode ? 1 : 10; // of the chest is what the first mode shows
        if (const auto* row = Secret_bossXml::singleton().getCellByKey(ruin.boss)) { // he was the best
            const int64_t won = ruin.jackpot / tenth * row->reward_top1 / 10'000;
            ruin.jackpot -= won * tenth;
            own.won[mode] = std::max(own.won[mode], won);
            server.earn(kStakeGold, won);
            server.push(CMSG_SECRET_WIN_BIG_REWARD{.mode = uint8_t(mode), .gold = won});
        }
        nextBoss(ruin, mode, server.now());
        tell(mode);
    };
    server.on<CMSG_ATTACK_SECRET_BOSS_REQUEST>([&, canHit, hit, afterHit, tell](auto&) {
        if (!canHit(0)) return tell(0);
        const NumberValue drop = hit(0);
        CMSG_ATTACK_SECRET_BOSS_RETURN answer{.bossId = own.modes[0].boss, .bossHp = own.modes[0].hp};
        answer.rewards.push_back(drop);
        server.push(answer);
        afterHit(0);
    });
    server.on<CMSG_ATTACK_SECRET_BOSS_TEN_REQUEST>([&, canHit, hit, afterHit, tell](auto&) {
        if (!canHit(1)) return tell(1);
        const NumberValue drop = hit(1);
        CMSG_ATTACK_SECRET_BOSS_TEN_RETURN answer{
            .mode = 1, .bossId = own.modes[1].boss, .bossHp = own.modes[1].hp};
        answer.rewards.push_back(drop);
        server.push(answer);
        afterHit(1);
    });
});
