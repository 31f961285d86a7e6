#include "LocalServer/County.h"
#include "LocalServer/Leagues.h"
#include "Protocol/BuildupMsg.h"
#include "Protocol/LeagueMsg.h"
#include "Protocol/MapBattleMsg.h"

// Count Buttons gathers friends against Mill Hill, and Baron Grumbold marches to Lady Nettle's. Both begin when the
// player comes, and nobody gets hurt.

namespace {

constexpr uint64_t kRally = 601, kAttack = 602;
constexpr uint8_t kAgainstDominion = 1;
constexpr int kGatherSec = 1800, kMarchSec = 600, kMillHill = 7;

struct Wars {
    int64_t beginSec = 0;
    std::vector<SMarchArmyInfo> joined; // the player's
    uint32_t version = 1;
};

SLeagueBattlePlayerInfo playerOf(const County::Resident& one, uint32_t soldiers)
{
    return {
        .playerId = one.id,
        .playerName = one.name,
        .headId = uint32_t(one.head),
        .armies = {{.heroId = 1, .heroQuality = 1, .heroLevel = 10, .soldierCount = soldiers}}};
}

SLeagueBuildupBattleSyncInfo describeRally(LocalServer& server, const Wars& wars)
{
    SLeagueBuildupBattleSyncInfo rally{
        .battleKind = kAgainstDominion,
        .battleId = kRally,
        .buildupType = 1,
        .gatherEndTime = uint32_t(wars.beginSec + kGatherSec),
        .attackTime = uint32_t(wars.beginSec + kGatherSec + kMarchSec),
        .rallyValue1 = County::kButtons.x,
        .rallyValue2 = County::kButtons.y,
        .rallyValue3 = 10,
        .rallyValue4 = 10,
        .rallyValue5 = kMillHill,
        .rallyText = "SPN;;1;1;0;0;;;;;" + std::to_string(wars.version),
        .attackers = {playerOf(County::kButtons, 800), playerOf(County::kTansy, 500)}};
    if (!wars.joined.empty())
        rally.attackers.push_back(
            {.playerId = server.playerId,
             .playerName = playerName(server),
             .headId = 1,
             .armies = wars.joined});
    return rally;
}

SLeagueNormalBattleSyncInfo describeAttack(const Wars& wars)
{
    const auto &from = County::kGrumbold, &to = County::kNettle;
    return {
        .battleId = kAttack,
        .arriveTime = uint32_t(wars.beginSec + kMarchSec),
        .atkPlayerId = from.id,
        .atkName = from.name,
        .atkHead = uint32_t(from.head),
        .atkTileX = from.x,
        .atkTileY = from.y,
        .defPlayerId = to.id,
        .defName = to.name,
        .defHead = uint32_t(to.head),
        .defTileX = to.x,
        .defTileY = to.y,
        .battleText = "SRG;SPN;1;1;;;;;;;" + std::to_string(wars.beginSec) + ";1"};
}

} // namespace

static Responder leagueWar([](LocalServer& server) {
    const auto wars = std::make_shared<Wars>();
    const auto tell = [&server, wars] {
        const int64_t passedSec = server.now() - wars->beginSec;
        CMSG_SYNC_LEAGUE_BATTLE_COUNT all;
        if (ownLeague(server).id == 501 && passedSec < kGatherSec + kMarchSec)
            all.battles.push_back({kRally, wars->version}), all.markedBattles = all.battles;
        if (ownLeague(server).id == 501 && passedSec < kMarchSec) all.battles.push_back({kAttack, 1});
        server.push(all);
    };
    server.onEnter([&server, wars, tell] {
        *wars = {.beginSec = server.now()};
        tell();
    });
    server.on<CMSG_QUERY_LEAGUE_BATTLE>([&server, wars](auto& request) {
        CMSG_SYNC_LEAGUE_BATTLE_INFO_NEW reply{.requestSeq = request.requestSerial};
        for (const uint64_t id : request.battleIds) {
            if (id == kRally) reply.buildupBattles.push_back(describeRally(server, *wars));
            if (id == kAttack) reply.normalBattles.push_back(describeAttack(*wars));
        }
        server.push(reply);
    });
    server.on<CMSG_JOIN_BUILDUP>([wars, tell](auto& request) {
        wars->joined.clear();
        for (const QueueHeroInfo& hero : request.heroes)
            wars->joined.push_back({.heroId = hero.heroId, .soldierCount = hero.heroTroops});
        ++wars->version;
        tell();
    });
    server.on<CMSG_QUERY_LEAGUE_BATTLE_RECORD>([&server](auto&) {
        const auto ago = [&](int hours) { return uint32_t(server.now() - hours * 3600); };
        server.push(CMSG_SYNC_LEAGUE_BATTLE_RECORD{
            .lastPage = 1,
            .records = {
                {0, 1, ago(5), "The Crooked Spoon", "The Sour Grapes"},
                {1, 1, ago(30), "The Sour Grapes", "The Crooked Spoon"},
                {0, 0, ago(77), "The Crooked Spoon", "The Quiet Geese"}}});
    });
});
